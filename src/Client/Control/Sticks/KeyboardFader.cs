using Engine;

namespace Client;

/// <summary>
/// Changes the size and opacity of touch controls while the player uses the keyboard or the mouse, so that they cover less of the match.
/// </summary>
public sealed class KeyboardFader : Component
{
    const float FadeSeconds = 0.2f;

    /// <summary>0 for touch, 1 for the keyboard, and between them during the transition.</summary>
    float progress;

    public Group myGroup;

    /// <summary>Opacity and scale while the keyboard is in use.</summary>
    public float myOpacity, myScale = 1;

    /// <summary>The joystick that the object belongs to, if any. While it is dragged with the mouse, the object is visible.</summary>
    public JoyStick? myStick;

    bool IsFaded => !Input.LastInputWasTouch && myStick is not { myDown: true };

    protected override void WhenCreated() => Show(IsFaded ? 1 : 0);

    protected override void EachFrame()
    {
        var target = IsFaded ? 1 : 0;
        if (progress == target) return;
        var step = Time.Delta / FadeSeconds;
        Show(Math.Clamp(target, progress - step, progress + step));
    }

    void Show(float newProgress)
    {
        progress = newProgress;
        myGroup.Opacity = float.Lerp(1, myOpacity, progress);
        Obj.LocalScale = new(float.Lerp(1, myScale, progress));
    }
}
