using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

// A part of a weapon is launched: a fist on a spring, a ball on a string. The server decides when it flies, sticks and returns.

/// <summary>Base class for these actions. While one of them runs, the part is detached from the weapon.</summary>
public abstract class WeaponPartAction : WeaponAction, IWeaponPartPosAction
{
    SceneObject? myFlyPart;

    public abstract Vector3 GetPartPos();
    public abstract Quaternion GetPartRot();

    protected float Elapsed => TimeManager.Instance.CalcTimeElapsed(myEntity.StartTime);

    /// <param name="effect">ID of the effect that connects part and weapon while the action lasts; 0 or less for none.</param>
    protected void Detach(int effect)
    {
        myFlyPart = myWeapon.myFlyPart;
        if (myFlyPart == null)
        {
            LogUtils.Error($"{GetType().Name} StartImpl myFlyPart == null");
            return;
        }
        myFlyPart.SetParent(null, keepWorld: true);
        UpdateImpl();
        AddEffects(TriggerManager.Instance?.ExecuteTrigger(effect, myFlyPart, myWeapon.Obj));
    }

    protected override void UpdateImpl()
    {
        if (myFlyPart != null) (myFlyPart.Position, myFlyPart.Rotation) = (GetPartPos(), GetPartRot());
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (!IsPartStillDetached()) myWeapon.ResetFlyPart();
    }

    public override void ClearOnDestroy() => myWeapon.ResetFlyPart();

    /// <summary>Whether another of these actions keeps the part detached.</summary>
    protected virtual bool IsPartStillDetached() => false;
}

public class WeaponPartFlyAction : WeaponPartAction
{
    IAnimation? myTrack;

    protected WeaponPartFlyActionEntity myFlyEntity => (WeaponPartFlyActionEntity)myEntity;

    protected override void StartImpl()
    {
        myTrack = myFlyEntity.TrackName != "" ? AnimationManager.Instance.GetAnimationData(myFlyEntity.TrackName) : null;
        Detach(myFlyEntity.FlyEffectId);
    }

    public override Vector3 GetPartPos() => Pose.Pos;
    public override Quaternion GetPartRot() => Pose.Rot;

    (Vector3 Pos, Quaternion Rot) Pose =>
        myTrack.GetPose(myFlyEntity.StartPos, myFlyEntity.Rot, myFlyEntity.Speed * Elapsed, myFlyEntity.MaxLength);

    protected override bool IsPartStillDetached() => myActionAgent.IsCurrentActionType(MyActionType.WeaponPartBack)
        || myActionAgent.IsCurrentActionType(MyActionType.WeaponPartFixed)
        || myActionAgent.IsCurrentActionType(MyActionType.WeaponPartStay);
}

/// <summary>The part follows a character.</summary>
public class WeaponPartFlyTraceAction : WeaponPartFlyAction
{
    MyCharacter? myTraceCharacter;

    protected override void StartImpl()
    {
        myTraceCharacter = Find<MyCharacter>(((WeaponPartFlyTraceActionEntity)myEntity).TraceId);
        base.StartImpl();
    }

    protected override void UpdateImpl()
    {
        if (myTraceCharacter.IsAlive()) TurnTo(myTraceCharacter.Obj.Position);
        base.UpdateImpl();
    }

    void TurnTo(Vector3 target)
    {
        var toTarget = (target - myFlyEntity.StartPos) with { Y = 0 };
        if (toTarget.LengthSquared() > Const.Epsilon) myFlyEntity.Rot = Space.LookAlong(toTarget);
    }
}

/// <summary>The part returns to wherever the weapon is by then. The action entity defines how long that takes.</summary>
public class WeaponPartBackAction : WeaponPartAction
{
    IAnimation? myTrack;
    float returnSeconds;

    WeaponPartBackActionEntity myBackEntity => (WeaponPartBackActionEntity)myEntity;

    protected override void StartImpl()
    {
        var back = myBackEntity;
        DebugUtils.AssertPositive(back.Speed, nameof(back.Speed));
        myTrack = back.TrackName != "" ? AnimationManager.Instance.GetAnimationData(back.TrackName) : null;
        returnSeconds = back.GetDuration(myWeapon.myWeaponEntity!) - back.StartDelay;
        Detach(back.EffectId);
        if (myWeapon.myOwner is { } owner) TriggerManager.Instance?.ExecuteTrigger(back.SourceTriggerId, owner.Obj, null);
    }

    public override Vector3 GetPartPos()
    {
        var (from, to) = (myBackEntity.StartPos, myWeapon.FlyPartHome);
        var progress = returnSeconds <= 0 ? 1 : Math.Clamp((Elapsed - myBackEntity.StartDelay) / returnSeconds, 0, 1);
        if (myTrack == null) return Vector3.Lerp(from, to, progress);
        myTrack.Sample(progress * myTrack.GetTotalTime(), out var pos, out _, out _);
        return to + Space.Rotate(GetPartRot(), pos) * Vector3.Distance(from, to) / TrackPath.RecordedLength;
    }

    /// <summary>The part keeps pointing away from the weapon.</summary>
    public override Quaternion GetPartRot()
    {
        var awayFromWeapon = myBackEntity.StartPos - myWeapon.Obj.Position;
        return awayFromWeapon.LengthSquared() < Const.Epsilon ? myWeapon.Obj.Rotation : Space.LookAlong(awayFromWeapon);
    }
}

/// <summary>The part is stuck in place and may pull its owner there.</summary>
public class WeaponPartFixedAction : WeaponPartAction
{
    WeaponPartFixedActionEntity myFixedEntity => (WeaponPartFixedActionEntity)myEntity;

    protected override void StartImpl()
    {
        DebugUtils.AssertPositive(myFixedEntity.BackSpeed, nameof(myFixedEntity.BackSpeed));
        Detach(myFixedEntity.BackEffectId);
    }

    public override Vector3 GetPartPos() => myFixedEntity.FixedPos;
    public override Quaternion GetPartRot() => myFixedEntity.FixedRot;

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        base.EndImpl(isBreak, nextAction);
        myWeapon.myOwner?.myActionAgent.EndActionByType(MyActionType.OwnerMoveByWeaponPart, true);
    }
}

/// <summary>The part sticks to a character and moves along.</summary>
public class WeaponPartStayAction : WeaponPartAction
{
    MyCharacter? myCureCharacter;

    protected override void StartImpl()
    {
        var stay = (WeaponPartStayActionEntity)myEntity;
        myCureCharacter = Find<MyCharacter>(stay.CureCharacterId);
        Detach(stay.CureEffectId);
    }

    public override Vector3 GetPartPos()
    {
        var weaponPos = myWeapon.Obj.Position;
        return myCureCharacter.IsAlive() ? myCureCharacter.Obj.Position with { Y = weaponPos.Y } : weaponPos;
    }

    public override Quaternion GetPartRot()
    {
        var toPart = (GetPartPos() - myWeapon.Obj.Position) with { Y = 0 };
        return toPart.LengthSquared() < Const.Epsilon ? Quaternion.Identity : Space.LookAlong(toPart);
    }

    /// <summary>While the weapon is held, a following action returns the part.</summary>
    protected override bool IsPartStillDetached() => myActionAgent.IsCurrentActionType(MyActionType.WeaponArmed);
}
