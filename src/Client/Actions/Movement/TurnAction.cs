using Common;

namespace Client;

/// <summary>
/// Turns the character until the action ends; then it faces its running direction again. The local player's character has already turned.
/// </summary>
public class TurnAction : CharacterAction
{
    protected override void StartImpl()
    {
        if (myCharacter != MeManager.MainCharacter) Turn();
    }

    protected void Turn()
    {
        var turn = (TurnActionEntity)myEntity;
        myCharacter!.myMoveAgent.Turn(turn.Dir, Formula.Int2Float(turn.TurnTime));
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (nextAction?.myType != myType) myCharacter!.myMoveAgent.UpdateRotation();
    }
}
