namespace Client;

public class BubbleNormalAction : BaseAction;

/// <summary>Hides the bubble while a character is inside, because the character's status shows a larger one around it.</summary>
public class BubbleCoverAction : BaseAction
{
    protected override void StartImpl() => (myObject as Bubble)?.SetVisible(false, VisibleFlag.HIDE);
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => (myObject as Bubble)?.SetVisible(true, VisibleFlag.HIDE);
}
