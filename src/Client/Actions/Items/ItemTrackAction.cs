/*
 * Plays a recorded track relative to the item's start pose and scale. Each update samples the
 * track at the time elapsed since the entity's start time, so an action that starts late joins in
 * the middle of the track. The action ends by time alone, and the inherited end leaves the item at
 * its last pose.
 */
using Base;
using Common;

namespace Client;

/// <summary>An item follows a recorded track from its start position.</summary>
public class ItemTrackAction : ItemFlightAction
{
    ItemTrackActionEntity myTrackAction => (ItemTrackActionEntity)myEntity;

    protected override void StartImpl()
    {
        (myObject.Obj.Rotation, myObject.Obj.Position) = (myTrackAction.StartRot, myTrackAction.StartPos);
        myObject.Obj.LocalScale = new(myTrackAction.StartScale);
        ShowEffect(myTrackAction.EffectID, myTrackAction.SkillId);
        myTrack = AnimationManager.Instance.GetAnimationData(myTrackAction.TrackName);
    }

    protected override void UpdateImpl()
    {
        var obj = myObject.Obj;
        var time = TimeManager.Instance.CalcTimeElapsed(myTrackAction.StartTime);
        if (myTrack != null)
        {
            myTrack.Sample(time, myTrackAction.SampleType, myTrackAction.TrackTime, out var pos, out var rotation, out var scale);
            obj.LocalScale = myTrackAction.StartScale * scale;
            obj.Rotation = Space.NormalizeOrIdentity(myTrackAction.StartRot) * rotation;
            obj.Position = myTrackAction.StartPos + Space.Rotate(myTrackAction.StartRot, pos);
        }
        // This check stands outside the track branch, so without a track the item stays at its
        // start pose and the action still ends after TrackTime.
        if (time >= myTrackAction.TrackTime) myShouldEnd = true;
    }

    public override void ClearOnDestroy() => LogUtils.Info($"Item Track Actin End On Destroy, CurrentPos:{myObject.Obj.Position}");
}
