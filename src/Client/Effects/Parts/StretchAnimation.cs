using Base;

namespace Client;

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
