using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves an effect along a recorded track, which is placed between two points and stretched to their distance. Uses match time, so that the
/// effect is in the right place even after a slow frame.
/// </summary>
public sealed class TrackAnimationTrigger : PositionTrigger
{
    /// <summary>Length of the recorded tracks.</summary>
    const float STANDARD_TRACK_LENGTH = 10;

    IAnimation? myAnimtion;
    long myTime;
    Vector3 myTrackPos, myTrackScale = Vector3.One;
    Vector3? myPrePos;
    Quaternion myTrackRot = Quaternion.Identity;
    float distance, myEndTime, fastForward;
    bool preEndStarted, hasEnded;

    /// <summary>Names of the points where the track starts and ends; see <see cref="TriggerHelper"/>.</summary>
    public string myBoneName = "", myTargetBoneName = "";

    /// <summary>Offsets relative to these points.</summary>
    public Vector3 myOffset, myTargetOffset;

    /// <summary>Whether the end point belongs to the effect's target rather than its source.</summary>
    public bool myTargetOnTriggerTarget;
    public string myAnimationName = "";

    public bool
        myEnableTrackScale = true, // stretches the track to reach its end point
        myTrackScaleX, // also stretches its width
        myTrackScaleY; // also stretches its height

    public float mySpeed = 1;

    /// <summary>Makes the effect equally fast at any distance. Otherwise, every flight takes the same time.</summary>
    public bool myScaleSpeedByDist;

    /// <summary>Faces the direction of flight instead of using the track's rotation.</summary>
    public bool myUseFlyDir = true;
    public bool myTrackFixToGround, myLoop;

    public float
        myDuration, // seconds of the track: 0 for all of it, negative to continue forever
        myStayTime; // seconds that the effect stays at the end

    /// <summary>Moves the track along with the effect's source.</summary>
    public bool myFollowSource;
    public bool myFixPosBySourceRot = true;

    /// <summary>Hides the effect while the object at the end of the track is invisible.</summary>
    public bool myHideWhileSourceInvisible;
    public bool myUseGunDistanceScale = true, myUseGunSpeedScale = true;

    /// <summary>Starts <see cref="myPreEndTime"/> seconds before the end.</summary>
    public SceneObject? myPreEndTrigger;
    public float myPreEndTime;

    public void OnTriggerFastForward(float seconds) => fastForward += seconds;

    protected override void WhenStarted()
    {
        myAnimtion = AnimationManager.Instance.GetAnimationData(myAnimationName);
        if (myAnimtion == null)
        {
            LogUtils.Error($"There is no track {myAnimationName} for {Obj.Name}.");
            EndAndDestroy();
            return;
        }
        myTime = TimeManager.Instance.GetTime();
        var length = myDuration > 0 ? myDuration : myAnimtion.GetTotalTime();
        myEndTime = myDuration < 0 ? -1 : length + myStayTime;
        LayTrack(myTargetOnTriggerTarget);
        if (Shot is { } gun && myUseGunDistanceScale) distance *= gun.GunDistanceScale;
        if (myScaleSpeedByDist) mySpeed *= STANDARD_TRACK_LENGTH / MathF.Max(Const.Epsilon, distance);
        if (Shot is { } shot && myUseGunSpeedScale) mySpeed *= shot.GunFlySpeedScale;
        if (myEnableTrackScale)
        {
            var stretch = distance / STANDARD_TRACK_LENGTH;
            myTrackScale = new(myTrackScaleX ? stretch : 1, myTrackScaleY ? stretch : 1, stretch);
        }
        if (myHideWhileSourceInvisible && GetEndObject(myTargetOnTriggerTarget)?.FindInParents<MyGameObject>() is { } end)
            FollowVisibility(end);
        EachFrame();
        FirePositionSet();
    }

    SceneObject? StartObject => TriggerHelper.GetParentObj(this, attachToSource: true, myBoneName).OrNull();
    SceneObject? GetEndObject(bool isTarget) => TriggerHelper.GetParentObj(this, attachToSource: !isTarget, myTargetBoneName).OrNull();

    void LayTrack(bool endsAtTarget)
    {
        var (start, startRotation) = GetPoint(StartObject, myBoneName, myOffset);
        var (end, _) = GetPoint(GetEndObject(endsAtTarget), myTargetBoneName, myTargetOffset);
        if (myTrackFixToGround) end.Y = Utils.ToGround(end).Y + myTargetOffset.Y;
        var toEnd = end - start;
        distance = toEnd.Length();
        myTrackPos = start;
        myTrackRot = distance > Const.Epsilon ? Space.LookAlong(toEnd) : startRotation;
    }

    protected override void EachFrame()
    {
        if (hasEnded || myAnimtion == null) return;
        var speed = mySpeed * SpeedScale;
        var t = (TimeManager.Instance.CalcTimeElapsed(myTime) + fastForward) * speed;
        Place(myAnimtion, t);
        if (myEndTime <= 0) return;
        if (myPreEndTrigger != null && !preEndStarted && myEndTime - t < myPreEndTime * speed)
        {
            preEndStarted = true;
            StartChildEffect(myPreEndTrigger);
        }
        if (t < myEndTime) return;
        hasEnded = true;
        EndAndDestroy();
    }

    void Place(IAnimation track, float t)
    {
        if (myLoop) t %= track.GetTotalTime();
        track.Sample(t, out var trackPoint, out var trackRotation, out _);
        if (myFollowSource) LayTrack(endsAtTarget: false);
        var position = myTrackPos + RotateToTrack(trackPoint * myTrackScale);
        if (myUseFlyDir)
        {
            var direction = position - (myPrePos ?? position);
            // Before the effect has moved, face along the track, even if the effect starts late.
            if (t == 0 || myPrePos == null)
            {
                track.Sample(t + 0.01f, out var next, out _, out _);
                direction = Space.Rotate(myTrackRot, next - trackPoint);
            }
            if (direction.LengthSquared() > Const.Epsilon) Obj.Rotation = Space.LookAlong(direction);
            myPrePos = position;
        }
        else Obj.Rotation = myTrackRot * trackRotation;
        Obj.Position = position;
        if (Skill is { } skill) Obj.LocalScale = new(skill.Scale);
    }

    Vector3 RotateToTrack(Vector3 p) => myFixPosBySourceRot ? Space.Rotate(myTrackRot, p) : p;
}
