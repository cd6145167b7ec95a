using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Turns the front of its object to the camera.</summary>
[LateOrder(55)]
public sealed class CameraBillboard : Component
{
    /// <summary>Turns the object about the vertical axis only. Children at z &lt; 0 then appear behind the toy.</summary>
    public bool myUpright;

    protected override void WhenStarted() => LateFrame();

    protected override void LateFrame()
    {
        if (Camera.Main?.Obj is not { } camera) return;
        Obj.Rotation = (myUpright ? Space.Rotation(0, Space.Yaw(camera.Forward), 0) : camera.Rotation) * Space.Rotation(0, 180, 0);
    }
}

/// <summary>Makes its object pop up when it appears, and shrink while the effect fades out.</summary>
public sealed class PopAnimation : SpeedScaledObj
{
    static readonly Curve spring = Curve.Smooth(new(0, 0.2f), new(0.6f, 1.15f), new(1, 1));

    Vector3 size;
    float time, shrinkSeconds;

    /// <summary>Seconds in which the object pops up.</summary>
    public float myTime = 4 / 30f;

    protected override void WhenEnabled()
    {
        if (time == 0) size = Obj.LocalScale;
        Show();
    }

    public void OnBreakRender(float seconds) => (shrinkSeconds, time) = (MathF.Max(seconds, 0.01f), 0);

    protected override void EachFrame()
    {
        time += DeltaTimeScaled;
        if (time < (shrinkSeconds > 0 ? shrinkSeconds : myTime) + DeltaTimeScaled) Show();
    }

    void Show() => Obj.LocalScale = size * (shrinkSeconds > 0 ? MathF.Max(0, 1 - time / shrinkSeconds) : spring.Evaluate(time / myTime));
}

/// <summary>Stretches its object forwards and pulls it back, like a tongue or a spring.</summary>
public sealed class StretchAnimation : SpeedScaledObj
{
    float time;

    /// <summary>Length of the object over time, in seconds.</summary>
    public Curve? myLength;

    protected override void WhenEnabled() => Show();

    protected override void EachFrame()
    {
        time += DeltaTimeScaled;
        Show();
    }

    void Show() => Obj.LocalScale = Obj.LocalScale with { Z = myLength?.Evaluate(time) ?? 1 };
}
