using Engine;

namespace Client;

/// <summary>A button that reports when it is pressed and released. If it is hidden while held, it is released.</summary>
public class DownUpButton : Button
{
    public event Action<PointerEvent>? OnDown, OnUp;

    public bool IsDown { get; private set; }

    public override void PointerPressed(PointerEvent pointer)
    {
        base.PointerPressed(pointer);
        if (!IsPressed) return;
        IsDown = true;
        OnDown?.Invoke(pointer);
    }

    public override void PointerReleased(PointerEvent pointer)
    {
        base.PointerReleased(pointer);
        if (!IsDown) return;
        IsDown = false;
        OnUp?.Invoke(pointer);
    }

    /// <summary>When activated by keyboard, the button is pressed and released immediately.</summary>
    public override void Submitted()
    {
        PointerPressed(new PointerEvent());
        PointerReleased(new PointerEvent());
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        if (IsDown) PointerReleased(new PointerEvent());
    }
}
