using Common;
using Engine;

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

/// <summary>The object is held: something else controls its position until it is put down.</summary>
public abstract class HeldAction : BaseAction
{
    /// <summary>Null if the held object isn't a character.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;

    /// <summary>The slot that the object follows; null if the holder is gone.</summary>
    protected abstract SceneObject? Slot { get; }

    /// <summary>Stops the character and keeps it from moving until the action ends.</summary>
    protected override void StartImpl()
    {
        myCharacter?.myMoveAgent.Halt();
        myCharacter?.myMoveAgent.SetMoveEnable(false);
    }

    protected void FollowSlot()
    {
        if (Slot is { } slot) (myObject.Obj.Position, myObject.Obj.Rotation) = (slot.Position, slot.Rotation);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // Don't put down a thrown character, because its flight starts from where it is.
        if (nextAction is not LinearFlyAction) PutDown();
        myCharacter?.myAnimationController.OnCatchedEnd();
    }

    public override void ClearOnDestroy() => PutDown();

    /// <summary>Puts the object down where the server says, or otherwise on the ground directly below.</summary>
    void PutDown()
    {
        if (myEndInfo is PosActionEndInfo) base.EndImpl(isBreak: true, null);
        else myObject.SetPosition(Utils.ToGround(myObject.Obj.Position));
    }
}

/// <summary>The object is carried by a character.</summary>
public class CatchedAction : HeldAction
{
    MyCharacter? myCatchCharacter;

    protected override SceneObject? Slot => myCatchCharacter.IsAlive() ? myCatchCharacter.myCatchCharacterSlot : null;

    protected override void StartImpl()
    {
        base.StartImpl();
        if (!myActionAgent.IsCurrentActionType(MyActionType.CatchCharacter)) myCharacter?.myAnimationController.OnCatched();
        myCatchCharacter = Find<MyCharacter>(((CatchedActionEntity)myEntity).CatchCharacterId);
        if (!myActionAgent.IsRebuilding) myObject.Obj.FindInChildren<BodyMotion>()?.Lift(myObject.Obj.Position);
    }

    protected override void UpdateImpl() => FollowSlot();
}

/// <summary>The object hangs on a weapon part that also hurts it. The damage effect keeps playing if the object leaves the match.</summary>
public class CatchedWithDamageByWeaponPartAction : CatchedByWeaponPartAction
{
    SceneObject? myEffect;

    protected override void StartImpl()
    {
        base.StartImpl();
        var effect = ((CatchedWithDamageByWeaponPartActionEntity)myEntity).DamageEffectId;
        myEffect = TriggerManager.Instance?.ExecuteTrigger(effect, myObject.Obj, myWeapon?.myOwner?.Obj);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        TriggerManager.EndTrigger(myEffect);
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
