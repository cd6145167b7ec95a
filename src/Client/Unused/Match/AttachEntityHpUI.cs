/*
 * Hands the health value unscaled to a slider, whose range must therefore suit it.
 */
using Engine;

namespace Client;

public sealed class AttachEntityHpUI : EntityHpUI
{
    public Slider mySlider;

    protected override void Show(float health) => mySlider.Value = health;
}
