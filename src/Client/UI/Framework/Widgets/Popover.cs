using Engine;

namespace Client;

/// <summary>
/// Small panel that closes automatically when the player presses anything outside it, presses Escape, or opens another such panel. The
/// press outside still has its normal effect, and Escape closes the panel before any window.
/// </summary>
/// <remarks>
/// The panel counts as open while this component is enabled. If the panel is opened and closed by activating its object, nothing else is
/// needed. If it slides, it must enable this component once it is open, and handle <see cref="Closing"/>.
/// </remarks>
public sealed class Popover : Component
{
    /// <summary>Button that opens and closes the panel. A press on it doesn't count as outside.</summary>
    public SceneObject? myOpener;

    long myOpeningFrame;

    /// <summary>The open panel, or null.</summary>
    public static Popover? Open { get => openPanel.OrNull(); private set => openPanel = value; }
    static Popover? openPanel;

    /// <summary>Raised when the panel should close. Without a handler its object is deactivated.</summary>
    public event Action? Closing;

    protected override void WhenEnabled()
    {
        var previous = Open;
        (Open, myOpeningFrame) = (this, Time.Frame);
        previous?.Close();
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
        // Ignore the frame in which the panel opened, because its events may include the press that opened it.
        if (Time.Frame == myOpeningFrame) return;
        foreach (var input in Input.Events)
        {
            if (input.Kind != InputKind.PointerDown || IsWithin(Pointers.HoveredElement(input.Pointer))) continue;
            Close();
            return;
        }
    }

    bool IsWithin(SceneObject? element)
    {
        for (; element != null; element = element.Parent)
            if (element == Obj || element == myOpener) return true;
        return false;
    }
}
