using System.Numerics;
using Common;
using Engine;

namespace Client;

// Toys that carry others, and hooks that hold them. The end of what is held ends the holding, too: that stands in the records.

/// <summary>Carries somebody.</summary>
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

/// <summary>Something else decides where it is, until it is put down.</summary>
public abstract class HeldAction : BaseAction
{
    /// <summary>None when a thing is held.</summary>
    protected MyCharacter? myCharacter => myObject as MyCharacter;

    /// <summary>Where it is held; none when that has gone.</summary>
    protected abstract SceneObject? Slot { get; }

    /// <summary>He goes nowhere by himself. The end of the action lets him walk again.</summary>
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
        // Who is thrown flies off from where he is.
        if (nextAction is not LinearFlyAction) PutDown();
        myCharacter?.myAnimationController.OnCatchedEnd();
    }

    public override void ClearOnDestroy() => PutDown();

    /// <summary>Where the server says, else straight down.</summary>
    void PutDown()
    {
        if (myEndInfo is PosActionEndInfo) base.EndImpl(isBreak: true, null);
        else myObject.SetPosition(Utils.ToGround(myObject.Obj.Position));
    }
}

/// <summary>Is carried.</summary>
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

/// <summary>Hangs on a part that a weapon has sent out, and is pulled to the weapon when the part is back.</summary>
public class CatchedByWeaponPartAction : HeldAction
{
    protected Weapon? myWeapon;
    (double Time, Vector3 From)? myPull;

    CatchedByWeaponPartActionEntity myCatchedEntity => (CatchedByWeaponPartActionEntity)myEntity;

    protected override SceneObject? Slot => myWeapon.IsAlive() ? myWeapon.myCatchSlot : null;

    protected override void StartImpl()
    {
        base.StartImpl();
        myCharacter?.myAnimationController.OnCatched();
        myWeapon = Find<Weapon>(myCatchedEntity.CatchWeaponId);
        myWeapon?.myActionAgent.OnActionEnd += WeaponActionEnded;
        FollowSlot();
    }

    void WeaponActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action?.myType == MyActionType.WeaponPartBack && myCatchedEntity.DropDelay > 0) myPull = (Time.Seconds, myObject.Obj.Position);
    }

    protected override void UpdateImpl()
    {
        if (myPull is not { } pull) FollowSlot();
        else if (myWeapon.IsAlive())
        {
            var share = MathF.Min(1, (float)(Time.Seconds - pull.Time) / myCatchedEntity.DropDelay);
            myObject.Obj.Position = Vector3.Lerp(pull.From, myWeapon.GetPartPos(), MathUtils.SmoothPercent(share, 1));
        }
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        var catcher = Release();
        if (catcher == null || myCharacter == null || !myWeapon.IsAlive()) return;
        // Who catches a friend can do it again at once.
        if (!catcher.IsFriendOf(myCharacter)) myWeapon.DoCd(myCatchedEntity.Cd);
    }

    public override void ClearOnDestroy()
    {
        base.ClearOnDestroy();
        Release();
    }

    /// <returns>Who has held it.</returns>
    MyCharacter? Release()
    {
        myWeapon?.myActionAgent.OnActionEnd -= WeaponActionEnded;
        var catcher = Find<MyCharacter>(myCatchedEntity.SourceInfo?.Id ?? 0);
        catcher?.myActionAgent.EndActionByCookie(myCatchedEntity.CatchCookie);
        return catcher;
    }
}

/// <summary>It hurts, too. What is seen of that goes on by itself when he leaves the match.</summary>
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

/// <summary>Throws whom it has carried. He flies by an action of his own.</summary>
public class ThrowCharacterAction : TimedAction
{
    protected override void StartImpl()
    {
        ((MyCharacter)myObject).myMoveAgent.SetRotation(((ThrowCharacterActionEntity)myEntity).Rot);
        TriggerManager.Play(TriggerManager.Instance?.myThrowCharacterTrigger, myObject.Obj);
    }
}
