using Engine;

namespace Client;

/// <summary>
/// Keys that press a button, for example Escape to close a window or Enter to confirm it. A key only works in the topmost window that uses
/// it, and not while the player is typing.
/// </summary>
public sealed class ButtonHotkey : Component
{
    static readonly List<ButtonHotkey> enabledKeys = [];

    public Button myButton;
    public List<Key> myKeys = [];

    protected override void WhenEnabled() => enabledKeys.Add(this);
    protected override void WhenDisabled() => enabledKeys.Remove(this);

    /// <summary>Presses the button of a key. While the client waits for a server, all keys except Escape are ignored.</summary>
    /// <param name="window">The window that contains the button, or null for a button below all windows.</param>
    /// <returns>False if no button uses the key, otherwise true, even if the key was ignored.</returns>
    public static bool TryPress(Key key, PopupWindow? window)
    {
        if (key != Key.Escape && Focus.IsBusy()) return true;
        var found = enabledKeys.Find(hotkey => hotkey.myKeys.Contains(key) && hotkey.Obj.FindInParents<PopupWindow>() == window);
        if (found == null) return false;
        if (window is not { IgnoresKeys: true }) found.myButton.Submitted();
        return true;
    }
}
