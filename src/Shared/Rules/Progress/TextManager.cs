namespace Common;

/// <summary>What is said about the experience gained in a match.</summary>
public sealed class TextManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "exp_message.csv";

    /// <summary>Text keys by the experience from which they hold, the largest last.</summary>
    readonly SortedList<int, string> messages = [];

    public static TextManager Instance { get; } = new();

    protected override void Load() =>
        CsvUtils.Read(File, row => row.AddTo(messages, "exp", row.Get<int>("exp"), row.Get<string>("message")));

    /// <summary>The keys of all its texts.</summary>
    public IEnumerable<string> Keys => messages.Values;

    /// <summary>The message for an amount; an empty text below the smallest one.</summary>
    public string GetExpMessage(int exp)
    {
        var key = messages.LastOrDefault(message => message.Key <= exp).Value;
        return key == null ? "" : Host.Current.GetText(key);
    }
}
