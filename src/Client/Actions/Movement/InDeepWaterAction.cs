/*
 * Makes a character swim for as long as the status lasts, and refreshes its weapon postfix on
 * start and, if it is still alive, on end.
 */
using Engine;

namespace Client;

/// <summary>A toy swims and doesn't hold out its weapon.</summary>
public sealed class InDeepWaterAction : StatusAction
{
    protected override void StartImpl()
    {
        base.StartImpl();
        // Without a character, only the base class's start applies.
        if (myCharacter == null) return;
        myCharacter.myAnimationController.UpdateWeaponPostfix();
        myCharacter.myAnimationController.OnSwim();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        if (myCharacter.IsAlive()) myCharacter.myAnimationController.UpdateWeaponPostfix();
    }
}
