/*
 * Hides a character or weapon on start and shows it again on end; a character also can't move
 * meanwhile.
 */
namespace Client;

/// <summary>Takes the object out of play and hides it.</summary>
public class DisableAction : BaseAction
{
    protected override void StartImpl() => Show(false);
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => Show(true);

    /// <summary>
    /// Objects that are neither character nor weapon stay as they are.
    /// </summary>
    void Show(bool isShown)
    {
        if (myObject is MyCharacter character)
        {
            character.SetVisible(isShown, VisibleFlag.DISABLE);
            character.myMoveAgent.SetMoveEnable(isShown);
        }
        else if (myObject is Weapon weapon) weapon.SetVisible(isShown, VisibleFlag.DISABLE);
    }
}
