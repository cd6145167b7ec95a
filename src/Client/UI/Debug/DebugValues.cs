using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>A number with a slider and a text field that stay in sync.</summary>
public abstract class DebugValue : Component
{
    public Slider mySlider;
    public InputField myValue;

    protected float Current { get; private set; }

    /// <summary>Values at the two ends of the slider. Typed numbers may be outside this range.</summary>
    protected abstract (float Left, float Right) Range { get; }

    protected virtual string Format => "F0";

    /// <summary>Shows the initial value and starts to handle changes by the user.</summary>
    protected void Init(float value)
    {
        Current = value;
        ShowOnSlider();
        ShowInField();
        mySlider.Changed += HandleSliderChanged;
        myValue.Changed += HandleTextChanged;
    }

    protected virtual void Apply(float value) { }

    void HandleSliderChanged(float fraction)
    {
        var value = float.Lerp(Range.Left, Range.Right, fraction);
        if (Format == "F0") value = MathF.Truncate(value);
        if (value == Current) return;
        Current = value;
        Apply(value);
        ShowInField();
    }

    void HandleTextChanged(string text)
    {
        var style = Format == "F0" ? NumberStyles.Integer : NumberStyles.Float;
        if (!float.TryParse(text, style, CultureInfo.InvariantCulture, out var value)) return;
        if (!float.IsFinite(value) || value == Current) return;
        Current = value;
        Apply(value);
        ShowOnSlider();
    }

    void ShowOnSlider() => mySlider.SetQuietly(Math.Clamp((Current - Range.Left) / (Range.Right - Range.Left), 0, 1));
    void ShowInField() => myValue.SetQuietly(Current.ToString(Format, CultureInfo.InvariantCulture));
}

/// <summary>Speed of the local player's character. A new value is sent to the server when the control is hidden.</summary>
public sealed class SpeedControl : DebugValue
{
    public int myMinSpeed, myMaxSpeed;

    protected override (float, float) Range => (myMinSpeed, myMaxSpeed);

    protected override void WhenStarted() => Init(Speed);

    protected override void WhenDisabled()
    {
        if (MeManager.MainCharacterEntity != null && (int)Current != Speed) OperAddSpeed.DoOperation((int)Current);
    }

    static int Speed => Formula.GetProp(MeManager.MainCharacterEntity?.PropDict, PropType.Speed);
}

/// <summary>
/// Distance between the camera and its target. The slider runs from far to near, so <see cref="myMinDepth"/> is the greater distance.
/// </summary>
public sealed class ViewDepthControl : DebugValue
{
    public float myMinDepth = 10, myMaxDepth = 1;

    protected override (float, float) Range => (myMinDepth, myMaxDepth);
    protected override string Format => "F3";

    protected override void WhenStarted()
    {
        if (FollowCameraController.Instance is not { } camera) return;
        if (camera.myInit) StartFollowing();
        else this.Listen(camera, nameof(camera.OnInit), StartFollowing);
    }

    void StartFollowing()
    {
        this.StopListening();
        Init(FollowCameraController.Instance!.GetCurrentSetting().dist);
    }

    protected override void Apply(float value)
    {
        if (FollowCameraController.Instance?.GetCurrentSetting() is { } setting) setting.maxDist = setting.dist = value;
    }
}
