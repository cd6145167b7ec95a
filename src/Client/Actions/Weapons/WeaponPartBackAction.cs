/*
 * Moves a launched part back to its weapon, straight or along a recorded track. StartImpl sets the
 * track and duration before Detach, which already places the part through GetPartPos and
 * GetPartRot.
 */
using System.Numerics;
using Base;
using Common;

namespace Client;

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
        // Clamping holds the part at its start during the delay. With a delay of 0.2 and
        // returnSeconds of 0.5, progress at 0.5 seconds is 0.6.
        var progress = returnSeconds <= 0 ? 1 : Math.Clamp((Elapsed - myBackEntity.StartDelay) / returnSeconds, 0, 1);
        if (myTrack == null) return Vector3.Lerp(from, to, progress);
        myTrack.Sample(progress * myTrack.GetTotalTime(), out var pos, out _, out _);
        // The track is laid out from the weapon's end and scaled to the gap: at distance 5,
        // offsets are halved.
        return to + Space.Rotate(GetPartRot(), pos) * Vector3.Distance(from, to) / TrackPath.RecordedLength;
    }

    /// <summary>The part keeps pointing away from the weapon.</summary>
    public override Quaternion GetPartRot()
    {
        var awayFromWeapon = myBackEntity.StartPos - myWeapon.Obj.Position;
        return awayFromWeapon.LengthSquared() < Const.Epsilon ? myWeapon.Obj.Rotation : Space.LookAlong(awayFromWeapon);
    }
}
