/*
 * Connects a slider and an image to CharacterHpUI: the base class gets the bar's object from here,
 * and Show writes the health to the slider as it comes.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Shows a character's health on a slider.</summary>
public sealed class AttachHpUI : CharacterHpUI
{
    public Slider mySlider;
    public Image myHPImg;

    protected override SceneObject Bar => mySlider.Obj;
    protected override void Show(float health, Colour colour) => (mySlider.Value, myHPImg.Colour) = (health, colour);
}
