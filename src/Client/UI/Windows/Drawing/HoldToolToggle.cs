using Engine;

namespace Client;

/// <summary>
/// A tool that draws while its key is held or a finger is on its button. Dragging this finger also moves the pen. The mouse only selects
/// the tool.
/// </summary>
public sealed class HoldToolToggle : Toggle, IDrag
{
    public Key myKey;

    bool held, hasFinger;

    /// <summary>Raised with true when the key or the button is pressed, and with false when it is released.</summary>
    public event Action<bool>? OnHeld;
    public event Action<System.Numerics.Vector2>? OnDragged;

    public override void PointerPressed(PointerEvent pointer)
    {
        base.PointerPressed(pointer);
        hasFinger = pointer.Pointer > 0;
    }

    public void Dragged(PointerEvent pointer)
    {
        if (hasFinger) OnDragged?.Invoke(pointer.Delta);
    }

    protected override void EachFrame()
    {
        var isTouched = hasFinger && IsPressed;
        var isHeld = IsUsable && (isTouched || Input.IsHeld(myKey));
        if (held == isHeld) return;
        held = isHeld;
        OnHeld?.Invoke(isHeld);
    }
}
