using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Fades the joystick while the player moves by keyboard, so that it doesn't cover its corner of the screen. It returns when the pointer is
/// over it.
/// </summary>
public sealed class KeyboardFader : Component
{
    const float FadeSeconds = 0.3f;

    bool isFaded;

    public Group myGroup;
    public SceneObject myStick;
    public float myOpacity = 0.25f;

    /// <summary>Whether something else covers the joystick's corner. The joystick is then invisible but still works.</summary>
    public bool IsCovered { get; set; }

    protected override void EachFrame()
    {
        if (IsHovered) isFaded = false;
        else if (MyControlManager.Instance?.IsMovingByKeys == true) isFaded = true;
        var targetOpacity = isFaded ? myOpacity : 1;
        if (IsCovered) targetOpacity = 0;
        var difference = targetOpacity - myGroup.Opacity;
        if (difference != 0) myGroup.Opacity += Math.Clamp(difference, -Time.Delta / FadeSeconds, Time.Delta / FadeSeconds);
    }

    bool IsHovered => Vector2.Distance(Input.PointerPosition, Canvas.ToScreen(myStick.Position)) < myStick.Area!.Size.X / 2;
}
