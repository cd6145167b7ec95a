using Engine;

namespace Client;

/// <summary>Stands on the root of every window and tells the window manager how to show it.</summary>
public sealed class PopupWindow : Component, ILineEnd
{
    /// <summary>What lies under the window.</summary>
    public WinMaskType myMaskType;

    /// <summary>Covers the whole screen: the windows under it are hidden.</summary>
    public bool myFullscreen;

    /// <summary>Opens under those that are open: it tells something, and takes nobody away from what he does.</summary>
    public bool myUnderOthers;

    /// <summary>Closes with a click beside the window.</summary>
    public bool myAutoClose;

    /// <summary>The place in the queue, if the window waits.</summary>
    public OrderedPopupPriority Priority { get; set; }

    /// <summary>How often the window was opened or put into the queue.</summary>
    internal int OpenCount;

    internal bool IsClosing;

    /// <summary>What had the focus when the window came. It gets the focus back.</summary>
    internal Control? PreviousFocus;

    public event Action<PopupWindow>? OnCloseEvent;

    public void OnMaskClick()
    {
        // Pointers pass through a window that has just come: the second press of a double click was meant for what has opened it.
        var hasJustCome = Obj.Get<Group>() is { Target: false };
        if (myAutoClose && !hasJustCome) WindowManager.Instance.Close(Obj);
    }

    /// <summary>The message with which the window manager tells a window that it closes.</summary>
    public void OnClose() => OnCloseEvent?.Invoke(this);

    /// <summary>Whoever ends a line in the window means its answer, even if another window has come over it meanwhile.</summary>
    public void LineEnded() => ButtonHotkey.TryPress(Key.Enter, this);

    // The first state shows before the window is drawn for the first time.
    protected override void WhenStarted() => Obj.Get<Animator>()?.Evaluate(0);
}
