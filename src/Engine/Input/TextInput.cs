namespace Engine;

/// <summary>
/// Tells the window whether somebody is writing, and where. Only then does the system compose Chinese letters and show an
/// on-screen keyboard.
/// </summary>
public static class TextInput
{
    static string localClipboard = "";

    /// <summary>The line that is written to, in interface units from the lower left; none while nobody writes.</summary>
    public static Rect? InputArea { get; internal set; }

    /// <summary>Reads and writes the system's clipboard; the window sets them.</summary>
    public static Func<string> ReadClipboard { get; set; } = () => localClipboard;
    public static Action<string> WriteClipboard { get; set; } = text => localClipboard = text;
}
