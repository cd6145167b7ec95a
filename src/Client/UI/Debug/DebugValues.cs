using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>A number that can be dragged or typed: the slider and the field follow each other.</summary>
public abstract class DebugValue : Component
{
    public Slider mySlider;
    public InputField myValue;

    protected float Current { get; private set; }

    /// <summary>What the ends of the slider stand for. The number may lie outside when it is typed.</summary>
    protected abstract (float Left, float Right) Range { get; }

    protected virtual string Format => "F0";

    /// <summary>Follows the player from now on.</summary>
    protected void Begin(float value)
    {
        Current = value;
        ShowOnSlider();
        ShowInField();
        mySlider.Changed += Drag;
        myValue.Changed += Type;
    }

    protected virtual void Apply(float value) { }

    void Drag(float share)
    {
        var value = float.Lerp(Range.Left, Range.Right, share);
        if (Format == "F0") value = MathF.Truncate(value);
        if (value == Current) return;
        Current = value;
        Apply(value);
        ShowInField();
    }

    void Type(string text)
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

/// <summary>The own character's speed. It holds once the control is put away.</summary>
public sealed class SpeedControl : DebugValue
{
    public int myMinSpeed, myMaxSpeed;

    protected override (float, float) Range => (myMinSpeed, myMaxSpeed);

    protected override void WhenStarted() => Begin(Speed);

    protected override void WhenDisabled()
    {
        if (MeManager.MainCharacterEntity != null && (int)Current != Speed) OperAddSpeed.DoOperation((int)Current);
    }

    static int Speed => Formula.GetProp(MeManager.MainCharacterEntity?.PropDict, PropType.Speed);
}

/// <summary>How far the camera stands from what it follows: farthest on the left.</summary>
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
        Begin(FollowCameraController.Instance!.GetCurrentSetting().dist);
    }

    protected override void Apply(float value)
    {
        if (FollowCameraController.Instance?.GetCurrentSetting() is { } setting) setting.maxDist = setting.dist = value;
    }
}
