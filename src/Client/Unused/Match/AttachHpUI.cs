using Base;
using Engine;

namespace Client;

/// <summary>The same with a slider.</summary>
public sealed class AttachHpUI : CharacterHpUI
{
    public Slider mySlider;
    public Image myHPImg;

    protected override SceneObject Bar => mySlider.Obj;
    protected override void Show(float health, Colour colour) => (mySlider.Value, myHPImg.Colour) = (health, colour);
}
