using System.Numerics;
using Base;

namespace Client;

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
