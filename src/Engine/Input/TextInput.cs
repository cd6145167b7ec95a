namespace Engine;

/// <summary>
/// Tells the window whether the player is editing text, and where. Only then does the system offer an input method for Chinese and
/// show an on-screen keyboard.
/// </summary>
public static class TextInput
{
    static string localClipboard = "";

    /// <summary>Rectangle of the edited text field, in interface units from the lower left; null while no text is edited.</summary>
    public static Rect? InputArea { get; internal set; }

    /// <summary>Reads the system's clipboard. Set by the window; without one, copied text stays within the program.</summary>
    public static Func<string> ReadClipboard { get; set; } = () => localClipboard;
    public static Action<string> WriteClipboard { get; set; } = text => localClipboard = text;
}
