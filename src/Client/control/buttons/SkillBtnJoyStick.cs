using System.Numerics;
using Engine;

namespace Client;

/// <summary>The knob on a held button, which shows where the finger drags it.</summary>
public sealed class SkillBtnJoyStick : DelayedShow
{
    public SceneObject myBackground, myButton;

    /// <summary>How far the knob leaves the middle.</summary>
    public float myRadiusView = 80;

    protected override SceneObject Shown => myBackground;

    public void OnDrag(PointerEvent pointer) =>
        myButton.LocalPosition = new(JoyStick.Within(JoyStick.PointOn(myBackground, pointer), myRadiusView), 0);

    public void OnPointerUp(PointerEvent pointer)
    {
        myButton.LocalPosition = Vector3.Zero;
        Hide();
    }
}
