/*
 * Flies an interface element from mySource to myTarget by replaying a recorded animation that is
 * moved, turned and stretched to fit between them. WhenStarted measures both elements once and
 * stores the track's position, rotation and scale. EachFrame turns the elapsed match time into
 * track time, and Place samples the track there. The end points aren't measured again, so a target
 * that moves later isn't followed.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Moves an element of the interface along a recorded track to another element.</summary>
public sealed class TrackAnimationUITrigger : BaseTrigger
{
    IAnimation? myAnimtion;
    long myTime;
    Vector3 myTrackPos, myTrackScale;
    Quaternion myTrackRot;
    float myEndTime;
    bool hasEnded;

    /// <summary>Length of the recorded track, which points upwards.</summary>
    public float myStandardLength = 10;
    public Vector3 myTargetOffset, mySourceOffset;
    public string myAnimationName = "";
    public float mySpeed = 1;
    public bool myLoop;

    /// <summary>Seconds of the track: 0 for all of it, negative to continue forever.</summary>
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
        // A negative duration stays negative here, and EachFrame then never reaches an end.
        myEndTime = myDuration != 0 ? myDuration : myAnimtion.GetTotalTime();
        myTrackPos = GetPoint(mySource, mySourceOffset);
        var toTarget = GetPoint(myTarget, myTargetOffset) - myTrackPos;
        // If both points coincide there is no direction to turn to, so the source's own rotation
        // is used.
        myTrackRot = toTarget.Length() > Const.Epsilon ? Space.RotationBetween(Space.Up, toTarget) : mySource.LocalRotation;
        var scaleOffset = myParam?.GetValueOrDefault(EffectParams.ScaleOffset) as Vector3? ?? Vector3.One;
        // With a standard length of 10, a target 25 units away gives a factor of 2.5 on each axis,
        // before scaleOffset.
        myTrackScale = new Vector3(toTarget.Length() / myStandardLength) * scaleOffset;
        Place(myAnimtion, 0);

        static Vector3 GetPoint(SceneObject obj, Vector3 offset) =>
            obj.LocalPosition with { Z = 0 } + Space.Rotate(obj.LocalRotation, offset * obj.LocalScale);
    }

    protected override void EachFrame()
    {
        if (hasEnded || myAnimtion == null) return;
        var t = TimeManager.Instance.CalcTimeElapsed(myTime) * mySpeed * SpeedScale;
        Place(myAnimtion, t);
        // Both values are track time: at double speed, a 3-second track ends after 1.5 seconds.
        if (myEndTime <= 0 || t < myEndTime) return;
        hasEnded = true;
        EndAndDestroy();
    }

    void Place(IAnimation track, float t)
    {
        track.Sample(myLoop ? t % track.GetTotalTime() : t, out var trackPoint, out var trackRotation, out _);
        Obj.LocalPosition = myTrackPos + Space.Rotate(myTrackRot, trackPoint * myTrackScale);
        Obj.LocalRotation = myTrackRot * trackRotation;
    }
}
