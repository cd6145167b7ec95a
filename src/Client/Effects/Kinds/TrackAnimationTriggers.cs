using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Moves an effect along a recorded track, laid from one point to another and stretched to their distance. It goes by the match's clock: a
/// frame that comes late finds the effect where it belongs by then.
/// </summary>
public sealed class TrackAnimationTrigger : PositionTrigger
{
    /// <summary>How long the recorded tracks are.</summary>
    const float STANDARD_TRACK_LENGTH = 10;

    IAnimation? myAnimtion;
    long myTime;
    Vector3 myTrackPos, myTrackScale = Vector3.One;
    Vector3? myPrePos;
    Quaternion myTrackRot = Quaternion.Identity;
    float distance, myEndTime, fastForward;
    bool preEnded, ended;

    /// <summary>
    /// Where the track begins, and where it ends: points as <see cref="TriggerHelper"/> names them, and places as those see them.
    /// </summary>
    public string myBoneName = "", myTargetBoneName = "";
    public Vector3 myOffset, myTargetOffset;

    /// <summary>Whether the end is a point of the one at whom the effect is aimed.</summary>
    public bool myTargetOnTriggerTarget;
    public string myAnimationName = "";

    /// <summary>Whether the track is stretched so that it ends at its end, and whether it then gets wider and higher too.</summary>
    public bool myEnableTrackScale = true, myTrackScaleX, myTrackScaleY;
    public float mySpeed = 1;

    /// <summary>Takes as long for a long way as for a short one.</summary>
    public bool myScaleSpeedByDist;

    /// <summary>Looks where it flies, rather than as the track says.</summary>
    public bool myUseFlyDir = true;
    public bool myTrackFixToGround, myLoop;

    /// <summary>Seconds of the track: 0 for all of it, below 0 for ever. It stays at the end for a while more.</summary>
    public float myDuration, myStayTime;

    /// <summary>Takes the track along when the one moves whom the effect is for.</summary>
    public bool myFollowSource;
    public bool myFixPosBySourceRot = true;

    /// <summary>Hides what the effect shows as long as he at whom the track ends can't be seen.</summary>
    public bool myHideWhileSourceInvisible;
    public bool myUseGunDistanceScale = true, myUseGunSpeedScale = true;

    /// <summary>Starts so many seconds before the end.</summary>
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
        if (myHideWhileSourceInvisible && GetEndObject(myTargetOnTriggerTarget)?.FindInParents<MyGameObject>() is { } end) FollowVisibility(end);
        EachFrame();
        FirePositionSet();
    }

    SceneObject? StartObject => TriggerHelper.GetParentObj(this, attachToSource: true, myBoneName).OrNull();
    SceneObject? GetEndObject(bool isTarget) => TriggerHelper.GetParentObj(this, attachToSource: !isTarget, myTargetBoneName).OrNull();

    void LayTrack(bool endsAtTarget)
    {
        var (start, startRotation) = PointOf(StartObject, myBoneName, myOffset);
        var (end, _) = PointOf(GetEndObject(endsAtTarget), myTargetBoneName, myTargetOffset);
        if (myTrackFixToGround) end.Y = Utils.ToGround(end).Y + myTargetOffset.Y;
        var way = end - start;
        distance = way.Length();
        myTrackPos = start;
        myTrackRot = distance > Const.Epsilon ? Space.LookAlong(way) : startRotation;
    }

    protected override void EachFrame()
    {
        if (ended || myAnimtion == null) return;
        var speed = mySpeed * SpeedScale;
        var t = (TimeManager.Instance.CalcTimeElapsed(myTime) + fastForward) * speed;
        Place(myAnimtion, t);
        if (myEndTime <= 0) return;
        if (myPreEndTrigger != null && !preEnded && myEndTime - t < myPreEndTime * speed)
        {
            preEnded = true;
            StartChildEffect(myPreEndTrigger);
        }
        if (t < myEndTime) return;
        ended = true;
        EndAndDestroy();
    }

    void Place(IAnimation track, float t)
    {
        if (myLoop) t %= track.GetTotalTime();
        track.Sample(t, out var p, out var turn, out _);
        if (myFollowSource) LayTrack(endsAtTarget: false);
        var at = myTrackPos + RotateToTrack(p * myTrackScale);
        if (myUseFlyDir)
        {
            var way = at - (myPrePos ?? at);
            // One that hasn't moved yet looks ahead, also one that is seen late.
            if (t == 0 || myPrePos == null)
            {
                track.Sample(t + 0.01f, out var next, out _, out _);
                way = Space.Rotate(myTrackRot, next - p);
            }
            if (way.LengthSquared() > Const.Epsilon) Obj.Rotation = Space.LookAlong(way);
            myPrePos = at;
        }
        else Obj.Rotation = myTrackRot * turn;
        Obj.Position = at;
        if (Skill is { } skill) Obj.LocalScale = new(skill.Scale);
    }

    Vector3 RotateToTrack(Vector3 p) => myFixPosBySourceRot ? Space.Rotate(myTrackRot, p) : p;
}

/// <summary>The same for an element that flies from one element to another.</summary>
public sealed class TrackAnimationUITrigger : BaseTrigger
{
    IAnimation? myAnimtion;
    long myTime;
    Vector3 myTrackPos, myTrackScale;
    Quaternion myTrackRot;
    float myEndTime;
    bool ended;

    /// <summary>How long the track is, upwards.</summary>
    public float myStandardLength = 10;
    public Vector3 myTargetOffset, mySourceOffset;
    public string myAnimationName = "";
    public float mySpeed = 1;
    public bool myLoop;

    /// <summary>Seconds of the track: 0 for all of it, below 0 for ever.</summary>
    public float myDuration;

    protected override void WhenStarted()
    {
        myAnimtion = AnimationManager.Instance.GetAnimationData(myAnimationName);
        if (myAnimtion == null || !myTarget.IsAlive())
        {
            if (myAnimtion == null) LogUtils.Error($"There is no track {myAnimationName} for {Obj.Name}.");
            EndAndDestroy();
            return;
        }
        myTime = TimeManager.Instance.GetTime();
        myEndTime = myDuration != 0 ? myDuration : myAnimtion.GetTotalTime();
        myTrackPos = PointOf(mySource, mySourceOffset);
        var way = PointOf(myTarget, myTargetOffset) - myTrackPos;
        myTrackRot = way.Length() > Const.Epsilon ? Space.RotationBetween(Space.Up, way) : mySource.LocalRotation;
        var bend = myParam?.GetValueOrDefault(EffectParams.ScaleOffset) as Vector3? ?? Vector3.One;
        myTrackScale = new Vector3(way.Length() / myStandardLength) * bend;
        Place(myAnimtion, 0);

        static Vector3 PointOf(SceneObject obj, Vector3 offset) =>
            obj.LocalPosition with { Z = 0 } + Space.Rotate(obj.LocalRotation, offset * obj.LocalScale);
    }

    protected override void EachFrame()
    {
        if (ended || myAnimtion == null) return;
        var t = TimeManager.Instance.CalcTimeElapsed(myTime) * mySpeed * SpeedScale;
        Place(myAnimtion, t);
        if (myEndTime <= 0 || t < myEndTime) return;
        ended = true;
        EndAndDestroy();
    }

    void Place(IAnimation track, float t)
    {
        track.Sample(myLoop ? t % track.GetTotalTime() : t, out var p, out var turn, out _);
        Obj.LocalPosition = myTrackPos + Space.Rotate(myTrackRot, p * myTrackScale);
        Obj.LocalRotation = myTrackRot * turn;
    }
}
