using System.Numerics;
using Engine;

namespace Client;

/// <summary>The knob on a held button that shows where the finger drags it.</summary>
public sealed class SkillBtnJoyStick : DelayedShow
{
    public SceneObject myBackground, myButton;

    /// <summary>Maximum distance of the knob from the centre.</summary>
    public float myRadiusView = 80;

    /// <summary>The knob that is currently visible, if any.</summary>
    public static SkillBtnJoyStick? Current { get; private set; }

    protected override SceneObject Content => myBackground;

    protected override void SetShown(bool shown)
    {
        base.SetShown(shown);
        if (shown) Current = this;
        else if (Current == this) Current = null;
    }

    public void OnDrag(PointerEvent pointer) =>
        myButton.LocalPosition = new(JoyStick.ClampToRadius(JoyStick.GetLocalPoint(myBackground, pointer), myRadiusView), 0);

    public void OnPointerUp(PointerEvent pointer)
    {
        myButton.LocalPosition = Vector3.Zero;
        Hide();
    }
}

/// <summary>Fades its group while another button is held, so that the other button's aim can be seen.</summary>
public sealed class DragFader : Component
{
    public Group myGroup;
    public float myOpacity = 0.4f;

    protected override void EachFrame() => myGroup.Opacity = SkillBtnJoyStick.Current is { } held && held.Obj != Obj ? myOpacity : 1;
}
