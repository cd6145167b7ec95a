namespace Common;

/// <summary>The messages about the experience gained in a match.</summary>
public sealed class TextManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "exp_message.csv";

    /// <summary>Text keys by the minimum experience for which they are shown, in ascending order.</summary>
    readonly SortedList<int, string> messages = [];

    public static TextManager Instance { get; } = new();

    protected override void Load() =>
        CsvUtils.Read(File, row => row.AddTo(messages, "exp", row.Get<int>("exp"), row.Get<string>("message")));

    /// <summary>The text keys of all messages.</summary>
    public IEnumerable<string> Keys => messages.Values;

    /// <summary>Returns the message for an amount of experience, or "" if it is too low for any message.</summary>
    public string GetExpMessage(int exp)
    {
        var key = messages.LastOrDefault(message => message.Key <= exp).Value;
        return key == null ? "" : Host.Current.GetText(key);
    }
}
