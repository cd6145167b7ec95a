using Engine;

namespace Client;

/// <summary>
/// Lets keys stand for a button: Escape closes, Enter does what the window asks for, and a mode's own button can have its letter. They
/// count for the uppermost window that knows the key, and not while somebody writes.
/// </summary>
public sealed class ButtonHotkey : Component
{
    static readonly List<ButtonHotkey> enabledKeys = [];

    public Button myButton;
    public List<Key> myKeys = [];

    protected override void WhenEnabled() => enabledKeys.Add(this);
    protected override void WhenDisabled() => enabledKeys.Remove(this);

    /// <summary>Presses the button of a key. Whoever has to wait can only go back by keys.</summary>
    /// <param name="window">Where it lies; none for what lies under all windows.</param>
    /// <returns>Whether there is one.</returns>
    public static bool TryPress(Key key, PopupWindow? window)
    {
        if (key != Key.Escape && Focus.IsBusy()) return true;
        var found = enabledKeys.Find(answer => answer.myKeys.Contains(key) && answer.Obj.FindInParents<PopupWindow>() == window);
        if (found == null) return false;
        found.myButton.Submitted();
        return true;
    }
}
