using Engine;

namespace Client;

/// <summary>
/// Lets keys stand for a button: Escape closes, Enter does what the window asks for, and a mode's own button can have its letter. They
/// count for the uppermost window that knows the key, and not while somebody writes.
/// </summary>
public sealed class AnswerKey : Component
{
    static readonly List<AnswerKey> inPlay = [];

    public Button myButton;
    public List<Key> myKeys = [];

    protected override void WhenEnabled() => inPlay.Add(this);
    protected override void WhenDisabled() => inPlay.Remove(this);

    /// <summary>Presses the button of a key. Whoever has to wait can only go back by keys.</summary>
    /// <param name="window">Where it lies; none for what lies under all windows.</param>
    /// <returns>Whether there is one.</returns>
    public static bool Press(Key key, PopupWindow? window)
    {
        if (key != Key.Escape && Focus.HasToWait()) return true;
        var found = inPlay.Find(answer => answer.myKeys.Contains(key) && answer.Obj.GetAbove<PopupWindow>() == window);
        if (found == null) return false;
        found.myButton.Submitted();
        return true;
    }
}
