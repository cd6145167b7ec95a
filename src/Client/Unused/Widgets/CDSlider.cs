using Engine;

namespace Client;

/// <summary>A cool-down along a track.</summary>
public sealed class CDSlider : CDBarBase
{
    public Slider mySlider;

    public override void SetValue(float fraction) => mySlider.Value = fraction;
}
