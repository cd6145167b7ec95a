/*
 * Moves an item from its start pose to a target. ItemFlightAction holds what item flights share:
 * the effect, the loaded track and an end that leaves the item in place. ItemMoveAction sets the
 * start pose, then on each update turns the time since the entity's start into a distance and
 * places the item on a straight line or, if a track was loaded, along that track. Positions come
 * from the total distance, not from frame steps, so a late start catches up at once.
 */
using System.Numerics;
using Base;
using Common;

namespace Client;

/// <summary>Base class for flights of an item, with an effect that lasts as long as the flight.</summary>
public abstract class ItemFlightAction : BaseAction
{
    protected IAnimation? myTrack;

    /// <summary>Starts the flight's effect on behalf of the skill that caused it. Without that skill there is no effect.</summary>
    protected void ShowEffect(int effectId, int skillId)
    {
        if (Find<MyGameObject>(skillId) is { } skill)
            AddEffects(TriggerManager.Instance?.ExecuteTrigger(effectId, myObject.Obj, myObject.Obj, skill.Obj));
    }

    /// <summary>The item stays where the flight has taken it.</summary>
    protected override void EndImpl(bool isBreak, BaseAction? nextAction) { }
}

/// <summary>An item flies to a position or an object, straight or along a recorded track.</summary>
public class ItemMoveAction : ItemFlightAction
{
    ItemMoveActionEntity myMoveAction => (ItemMoveActionEntity)myEntity;

    Vector3 Target
    {
        get
        {
            // An id below 1 means there is no target object. Otherwise the object's current
            // position is read on every call, so the flight follows a moving target; TargetPos
            // steps in if the object can't be found.
            if (myMoveAction.TargetObj < 1) return myMoveAction.TargetPos;
            if (myMoveAction.TargetObj != myObject.myEntity?.Id)
                return Find<MyGameObject>(myMoveAction.TargetObj)?.Obj.Position ?? myMoveAction.TargetPos;
            LogUtils.Error("WeaponMove TargetPos Cannt not depand on own pos.");
            return Vector3.Zero;
        }
    }

    protected override void StartImpl()
    {
        (myObject.Obj.Rotation, myObject.Obj.Position) = (myMoveAction.StartRot, myMoveAction.StartPos);
        LogUtils.Info($"Item Move Actin Start, StartPos:{myMoveAction.StartPos}, TargetPos:{Target}");
        DebugUtils.AssertPositive(myMoveAction.Speed, "");
        ShowEffect(myMoveAction.EffectID, myMoveAction.SkillId);
        TriggerManager.Play(TriggerManager.Instance?.myItemHopTrigger, myObject.Obj);
        if (myMoveAction.TrackName is { Length: > 0 } name) myTrack = AnimationManager.Instance.GetAnimationData(name);
    }

    protected override void UpdateImpl()
    {
        var target = Target;
        var covered = TimeManager.Instance.CalcTimeElapsed(myMoveAction.StartTime) * myMoveAction.Speed;
        if (myTrack == null) FlyStraight(target - myMoveAction.StartPos, covered);
        else FlyAlong(myTrack, target - myMoveAction.StartPos, covered);
        // The flight ends by closeness, not by time. The limit is a squared distance, so about
        // 0.03 units is near enough.
        if (Vector3.DistanceSquared(target, myObject.Obj.Position) < 0.001f) myShouldEnd = true;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction) => LogEnd("Item Move Actin End");
    public override void ClearOnDestroy() => LogEnd("Item Move Actin End On Destroy");

    void LogEnd(string message) => LogUtils.Info($"{message}, CurrentPos:{myObject.Obj.Position}, TargetObj:{myMoveAction.TargetObj}");

    void FlyStraight(Vector3 toTarget, float covered)
    {
        var length = toTarget.Length();
        var dir = length < Const.Epsilon ? Space.Forward : toTarget / length;
        // The clamp stops the item on the target: with 5 units to go and 7 covered, it moves 5. At
        // zero length it gives 0, so the substitute direction has no influence.
        myObject.Obj.Position = myMoveAction.StartPos + dir * Math.Clamp(covered, 0, length);
    }

    void FlyAlong(IAnimation track, Vector3 toTarget, float covered)
    {
        var length = toTarget.Length();
        // The sample point is the share of the way covered, such as 0.4 for 4 of 10 units. At zero
        // length it is 1, which avoids a division by zero.
        track.Sample(length < Const.Epsilon ? 1 : covered / length, out var pos, out var rotation, out var scale);
        var facing = Space.LookAlong(toTarget);
        myObject.Obj.LocalScale = myMoveAction.StartScale * scale;
        myObject.Obj.Rotation = facing * rotation;
        myObject.Obj.Position = myMoveAction.StartPos + Space.Rotate(facing, pos) * (length / Const.STANDARD_TRACK_LENGTH);
    }
}
