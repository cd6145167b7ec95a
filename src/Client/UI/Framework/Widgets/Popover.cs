using Engine;

namespace Client;

/// <summary>
/// Makes a small panel go away by itself: a press beside it closes it and still does what it hits, Escape closes it before any window, and
/// the next panel that opens closes this one.
/// </summary>
/// <remarks>
/// It counts as open while this component is enabled. A panel that comes and goes by being switched on and off needs nothing else; one that
/// slides enables it when it has come, and listens to <see cref="Closing"/>.
/// </remarks>
public sealed class Popover : Component
{
    /// <summary>The button that opens the panel and closes it: a press on it isn't beside.</summary>
    public SceneObject? myOpener;

    long myOpeningFrame;

    /// <summary>The panel that is open now.</summary>
    public static Popover? Open { get => open.OrNull(); private set => open = value; }
    static Popover? open;

    /// <summary>Lets the panel close in its own way. Otherwise its object is switched off.</summary>
    public event Action? Closing;

    protected override void WhenEnabled()
    {
        var before = Open;
        (Open, myOpeningFrame) = (this, Time.Frame);
        before?.Close();
    }

    protected override void WhenDisabled()
    {
        if (Open == this) Open = null;
    }

    public void Close()
    {
        if (Closing == null) Obj.Active = false;
        else Closing();
    }

    protected override void EachFrame()
    {
        // The press that has opened the panel may still be among the events.
        if (Time.Frame == myOpeningFrame) return;
        foreach (var input in Input.Events)
        {
            if (input.Kind != InputKind.PointerDown || IsWithin(Pointers.HoveredElement(input.Pointer))) continue;
            Close();
            return;
        }
    }

    bool IsWithin(SceneObject? over)
    {
        for (; over != null; over = over.Parent)
            if (over == Obj || over == myOpener) return true;
        return false;
    }
}
