/*
 * Writes a random offset to the follow camera each frame, within limits that shrink linearly to
 * zero over myTime. WhenStarted claims the mutex slot for this type, then Shake fixes the
 * strength, either at once or when PositionTrigger reports its position. EachFrame and
 * OnTriggerEnd touch the camera only while this effect holds the slot.
 */
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Shakes the camera. The shaking weakens with the effect's distance from the object that the camera follows.</summary>
public sealed class CameraShakeSimpleTrigger : BaseTrigger
{
    float myTimeElapsed;
    Vector3 amount;
    bool isShaking;

    /// <summary>Maximum movement of the camera along its own axes.</summary>
    public Vector3 myAmount = Vector3.One;
    public float myTime = 0.5f;

    /// <summary>Distance at which the shaking is half as strong; 0 or below for the same strength everywhere.</summary>
    public float myHalfDis = 5;
    public bool ScaleBySkillScale;

    static FollowCameraController? FollowCamera => FollowCameraController.Instance.OrNull();

    protected override void WhenStarted()
    {
        if (!this.IsAlive()) return;
        TriggerManager.Instance?.NotifyStartMutexTrigger(this);
        // The strength depends on Obj.Position, so Shake has to wait until PositionTrigger has set
        // it.
        if (Obj.Get<PositionTrigger>() is { myPositionSet: false } positionTrigger) positionTrigger.OnPositionSet += Shake;
        else Shake();
    }

    void Shake()
    {
        isShaking = true;
        amount = myAmount;
        // Each myHalfDis of distance halves the strength: at distance 10 with myHalfDis 5, 0.5^2
        // leaves a quarter.
        if (myHalfDis > 0 && Obj.Get<PositionTrigger>() != null && FollowCamera?.FollowObj is { } followed)
            amount *= MathF.Pow(0.5f, Vector3.Distance(followed.Position, Obj.Position) / myHalfDis);
        if (ScaleBySkillScale) amount *= Skill?.Scale ?? 1;
        if (Obj.Get<TimeToLiveTrigger>() is { } lifetime) lifetime.myUseRealTime = lifetime.myUseUnScaledTime = true;
    }

    protected override void EachFrame()
    {
        // The clock also runs while Shake waits for the position, so a late position shortens the
        // shaking.
        myTimeElapsed += Time.Delta;
        if (myTimeElapsed >= myTime)
        {
            EndAndDestroy();
            return;
        }
        if (!isShaking || FollowCamera is not { } camera || !IsActiveShake) return;
        // After 0.2 of 0.5 seconds, 0.6 of the strength remains.
        var remaining = 1 - myTimeElapsed / myTime;
        camera.myOffset = amount * remaining * new Vector3(RandomFactor(), RandomFactor(), RandomFactor());

        static float RandomFactor() => RandomUtils.Range(-1f, 1f);
    }

    bool IsActiveShake => TriggerManager.Instance?.GetMutexTrigger(GetType()) == this;

    public void OnTriggerEnd()
    {
        // A replaced shake must not reset the offset that its successor is writing.
        if (!IsActiveShake) return;
        TriggerManager.Instance!.NotifyEndMutexTrigger(this);
        if (FollowCamera is { } camera) camera.myOffset = Vector3.Zero;
    }
}
