using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Controls the camera for a while. Only one trigger does so at a time: a replaced one leaves the camera alone while it fades out.
/// </summary>
public abstract class CameraTrigger : BaseTrigger
{
    double blendStartTime;
    float blendSeconds;
    CameraSetting startSetting = new(), targetSetting = new();
    bool isBlending, isFadingOut;

    public float
        myFadeinTime = 2, // seconds in which the camera reaches its new setting
        mySmoothPart = 0.6f; // fraction of this time in which it speeds up and slows down

    protected CameraSetting Current { get; private set; } = new();

    static FollowCameraController? FollowCamera => FollowCameraController.Instance.OrNull();
    bool HasCamera => TriggerManager.Instance?.GetMutexTrigger(typeof(CameraDistTrigger)) == this;

    protected abstract CameraSetting GetTargetSetting(CameraSetting current);

    protected override void WhenStarted()
    {
        if (FollowCamera is not { } camera || !this.IsAlive())
        {
            EndAndDestroy();
            return;
        }
        // Read the setting first: the previous trigger releases the camera when it ends, but this one continues from there.
        Current = camera.GetCurrentSetting();
        TriggerManager.Instance?.NotifyStartMutexTrigger(typeof(CameraDistTrigger), this);
        camera.myTempSetting = Current;
        camera.myAllowSmoothMove = false;
        targetSetting = GetTargetSetting(Current);
        Blend(myFadeinTime);
    }

    void Blend(float seconds)
    {
        startSetting = Current;
        blendStartTime = Time.Seconds;
        blendSeconds = seconds;
        isBlending = true;
    }

    protected override void EachFrame()
    {
        if (!isBlending || !HasCamera || FollowCamera is not { } camera) return;
        var progress = blendSeconds <= 0 ? 1 : MathUtils.SmoothPercent((float)(Time.Seconds - blendStartTime) / blendSeconds, mySmoothPart);
        camera.myTempSetting = Current = CameraSetting.Lerp(startSetting, isFadingOut ? camera.mySetting : targetSetting, progress);
        isBlending = isFadingOut || progress < 1;
    }

    public void OnTriggerFadeout(float seconds)
    {
        isFadingOut = true;
        Blend(seconds);
    }

    public void OnTriggerEnd()
    {
        if (!HasCamera) return;
        TriggerManager.Instance!.NotifyEndMutexTrigger(typeof(CameraDistTrigger), this);
        if (FollowCamera is not { } camera) return;
        camera.myTempSetting = null;
        camera.myAllowSmoothMove = true;
    }
}

/// <summary>Moves the camera closer or farther away.</summary>
public sealed class CameraDistTrigger : CameraTrigger
{
    public float myDistAdd, myDistScale = 1;

    protected override CameraSetting GetTargetSetting(CameraSetting current)
    {
        var setting = current.Clone();
        setting.dist = current.dist * myDistScale + myDistAdd;
        return setting;
    }
}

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
        if (Obj.Get<PositionTrigger>() is { myPositionSet: false } positionTrigger) positionTrigger.OnPositionSet += Shake;
        else Shake();
    }

    void Shake()
    {
        isShaking = true;
        amount = myAmount;
        if (myHalfDis > 0 && Obj.Get<PositionTrigger>() != null && FollowCamera?.FollowObj is { } followed)
            amount *= MathF.Pow(0.5f, Vector3.Distance(followed.Position, Obj.Position) / myHalfDis);
        if (ScaleBySkillScale) amount *= Skill?.Scale ?? 1;
        if (Obj.Get<TimeToLiveTrigger>() is { } lifetime) lifetime.myUseRealTime = lifetime.myUseUnScaledTime = true;
    }

    protected override void EachFrame()
    {
        myTimeElapsed += Time.Delta;
        if (myTimeElapsed >= myTime)
        {
            EndAndDestroy();
            return;
        }
        if (!isShaking || FollowCamera is not { } camera || !IsActiveShake) return;
        var remaining = 1 - myTimeElapsed / myTime;
        camera.myOffset = amount * remaining * new Vector3(RandomFactor(), RandomFactor(), RandomFactor());

        static float RandomFactor() => RandomUtils.Range(-1f, 1f);
    }

    bool IsActiveShake => TriggerManager.Instance?.GetMutexTrigger(GetType()) == this;

    public void OnTriggerEnd()
    {
        if (!IsActiveShake) return;
        TriggerManager.Instance!.NotifyEndMutexTrigger(this);
        if (FollowCamera is { } camera) camera.myOffset = Vector3.Zero;
    }
}
