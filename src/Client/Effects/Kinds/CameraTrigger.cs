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
