using Engine;

namespace Client;

/// <summary>Shows a cooldown on a slider.</summary>
public sealed class CDSlider : CDBarBase
{
    public Slider mySlider;

    public override void SetValue(float fraction) => mySlider.Value = fraction;
}
