using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Takes the camera over for a while and gives it back. One at a time has it; whoever is ended by his successor, and fades, lets him be.
/// </summary>
public abstract class CameraTrigger : BaseTrigger
{
    double start;
    float length;
    CameraSetting from = new(), targetSetting = new();
    bool isBlending, isFadingOut;

    /// <summary>Seconds in which the camera goes over, and the share of them in which it speeds up and slows down.</summary>
    public float myFadeinTime = 2, mySmoothPart = 0.6f;

    protected CameraSetting Current { get; private set; } = new();

    static FollowCameraController? FollowCamera => FollowCameraController.Instance.OrNull();
    bool HasCamera => TriggerManager.Instance?.GetMutexTrigger(typeof(CameraDistTrigger)) == this;

    /// <summary>Where the camera is to go from a setting.</summary>
    protected abstract CameraSetting GetTargetSetting(CameraSetting before);

    protected override void WhenStarted()
    {
        if (FollowCamera is not { } eye || !this.IsAlive())
        {
            EndAndDestroy();
            return;
        }
        // The one that had the camera gives it back as it ends; this one goes on from where it was.
        Current = eye.GetCurrentSetting();
        TriggerManager.Instance?.NotifyStartMutexTrigger(typeof(CameraDistTrigger), this);
        eye.myTempSetting = Current;
        eye.myAllowSmoothMove = false;
        targetSetting = GetTargetSetting(Current);
        Blend(myFadeinTime);
    }

    void Blend(float seconds)
    {
        from = Current;
        start = Time.Seconds;
        length = seconds;
        isBlending = true;
    }

    protected override void EachFrame()
    {
        if (!isBlending || !HasCamera || FollowCamera is not { } eye) return;
        var share = length <= 0 ? 1 : MathUtils.SmoothPercent((float)(Time.Seconds - start) / length, mySmoothPart);
        eye.myTempSetting = Current = CameraSetting.Lerp(from, isFadingOut ? eye.mySetting : targetSetting, share);
        isBlending = isFadingOut || share < 1;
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
        if (FollowCamera is not { } eye) return;
        eye.myTempSetting = null;
        eye.myAllowSmoothMove = true;
    }
}

/// <summary>Brings the camera nearer or takes it farther away.</summary>
public sealed class CameraDistTrigger : CameraTrigger
{
    public float myDistAdd, myDistScale = 1;

    protected override CameraSetting GetTargetSetting(CameraSetting before)
    {
        var setting = before.Clone();
        setting.dist = before.dist * myDistScale + myDistAdd;
        return setting;
    }
}

/// <summary>Shakes the camera, the less the farther away the effect is from what it follows.</summary>
public sealed class CameraShakeSimpleTrigger : BaseTrigger
{
    float myTimeElapsed;
    Vector3 amount;
    bool isShaking;

    /// <summary>How far the camera is moved at most, along its own axes.</summary>
    public Vector3 myAmount = Vector3.One;
    public float myTime = 0.5f;

    /// <summary>The distance at which half is left; 0 or below for the same everywhere.</summary>
    public float myHalfDis = 5;
    public bool ScaleBySkillScale;

    static FollowCameraController? FollowCamera => FollowCameraController.Instance.OrNull();

    protected override void WhenStarted()
    {
        if (!this.IsAlive()) return;
        TriggerManager.Instance?.NotifyStartMutexTrigger(this);
        if (Obj.Get<PositionTrigger>() is { myPositionSet: false } place) place.OnPositionSet += Shake;
        else Shake();
    }

    void Shake()
    {
        isShaking = true;
        amount = myAmount;
        if (myHalfDis > 0 && Obj.Get<PositionTrigger>() != null && FollowCamera?.FollowObj is { } followed)
            amount *= MathF.Pow(0.5f, Vector3.Distance(followed.Position, Obj.Position) / myHalfDis);
        if (ScaleBySkillScale) amount *= Skill?.Scale ?? 1;
        if (Obj.Get<TimeToLiveTrigger>() is { } life) life.myUseRealTime = life.myUseUnScaledTime = true;
    }

    protected override void EachFrame()
    {
        myTimeElapsed += Time.Delta;
        if (myTimeElapsed >= myTime)
        {
            EndAndDestroy();
            return;
        }
        if (!isShaking || FollowCamera is not { } eye || !IsActiveShake) return;
        var left = 1 - myTimeElapsed / myTime;
        eye.myOffset = amount * left * new Vector3(RandomFactor(), RandomFactor(), RandomFactor());

        static float RandomFactor() => RandomUtils.Range(-1f, 1f);
    }

    bool IsActiveShake => TriggerManager.Instance?.GetMutexTrigger(GetType()) == this;

    public void OnTriggerEnd()
    {
        if (!IsActiveShake) return;
        TriggerManager.Instance!.NotifyEndMutexTrigger(this);
        if (FollowCamera is { } eye) eye.myOffset = Vector3.Zero;
    }
}
