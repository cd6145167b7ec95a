using Common;

namespace Client;

// Toys that carry others, and hooks that hold them. Their action entities link both sides: when the held object's action ends, so does the
// holder's.

/// <summary>The character carries another one.</summary>
public class CatchCharacterAction : TimedAction
{
    MyCharacter Carrier => (MyCharacter)myObject;

    protected override void StartImpl() => Carrier.myAnimationController.UpdateWeaponPostfix();

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        Carrier.myAnimationController.UpdateWeaponPostfix();
        myActionAgent.EndActionByCookie(((CatchCharacterActionEntity)myEntity).ShieldActionCookie);
    }
}

/// <summary>Throws the carried character, whose flight is a separate action.</summary>
public class ThrowCharacterAction : TimedAction
{
    protected override void StartImpl()
    {
        ((MyCharacter)myObject).myMoveAgent.SetRotation(((ThrowCharacterActionEntity)myEntity).Rot);
        TriggerManager.Play(TriggerManager.Instance?.myThrowCharacterTrigger, myObject.Obj);
    }
}
