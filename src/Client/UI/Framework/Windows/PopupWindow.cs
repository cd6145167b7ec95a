using Engine;

namespace Client;

/// <summary>Component on the root of every window, which tells the <see cref="WindowManager"/> how to show it.</summary>
public sealed class PopupWindow : Component, ILineEnd
{
    /// <summary>How long a window or question that the player didn't open ignores keys, in seconds.</summary>
    internal const float KeyDelaySeconds = 0.25f;

    public WinMaskType myMaskType;

    /// <summary>Whether the window covers the whole screen, so that the windows below it are hidden.</summary>
    public bool myFullscreen;

    /// <summary>Whether the window opens below the others, because it only informs the player and must not interrupt them.</summary>
    public bool myUnderOthers;

    /// <summary>Whether a click outside the window closes it.</summary>
    public bool myAutoClose;

    /// <summary>
    /// Whether the window can open without the player's action, for example when a friend invites them or another window closes. It then
    /// ignores keys for a moment.
    /// </summary>
    public bool myOpensUnasked;

    /// <summary>Priority of the window while it is queued.</summary>
    public OrderedPopupPriority Priority { get; set; }

    /// <summary>How many times the window was opened or queued.</summary>
    internal int OpenCount;

    internal bool IsClosing;
    double openTime;

    /// <summary>The control that had the focus when the window opened, and gets it back when the window closes.</summary>
    internal Control? PreviousFocus;

    public event Action<PopupWindow>? OnCloseEvent;

    /// <summary>Whether the window ignores keys, because they may have been meant for what was there before it opened.</summary>
    public bool IgnoresKeys => myOpensUnasked && Time.UnscaledSeconds - openTime < KeyDelaySeconds;

    public void OnMaskClick()
    {
        // Ignore clicks until the window catches pointers: they may be the second click of a double click on the button that opened it.
        var hasJustOpened = Obj.Get<Group>() is { Target: false };
        if (myAutoClose && !hasJustOpened) WindowManager.Instance.Close(Obj);
    }

    /// <summary>Called by the window manager when the window opens, or when it is opened again with new content.</summary>
    public void OnOpen() => openTime = Time.UnscaledSeconds;

    /// <summary>Called by the window manager when the window closes.</summary>
    public void OnClose() => OnCloseEvent?.Invoke(this);

    /// <summary>
    /// Presses the Enter button of the window when the player finishes a text field in it with Enter, even if another window has opened
    /// above it.
    /// </summary>
    public void LineEnded() => ButtonHotkey.TryPress(Key.Enter, this);

    // Apply the first frame of the animation before the window is drawn for the first time.
    protected override void WhenStarted() => Obj.Get<Animator>()?.Evaluate(0);
}
