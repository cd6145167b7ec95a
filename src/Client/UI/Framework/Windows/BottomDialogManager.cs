using Common;

namespace Client;

/// <summary>One line of a <see cref="BottomDialog"/>.</summary>
/// <param name="myPrefab">Template of the speaker.</param>
/// <param name="myAnim">Animation of the speaker; "" keeps the current one.</param>
/// <param name="myText">Key of the text.</param>
public sealed record DialogText(string myPrefab, string myAnim, string myText);

/// <summary>Lines of the <see cref="BottomDialog"/>, in numbered groups.</summary>
public sealed class BottomDialogManager : ConfigManager
{
    const string CsvFile = Const.CONFIG_PATH + "bottom_dialog.csv";

    readonly Dictionary<int, List<DialogText>> myTexts = [];

    public static BottomDialogManager Instance { get; } = new();

    protected override void Load() => CsvUtils.Read(CsvFile, row =>
    {
        var line = new DialogText(row.Get<string>("icon_prefab"), row.Get("icon_anim", "")!, row.Get<string>("text"));
        var id = row.Get<int>("id");
        if (!myTexts.TryGetValue(id, out var lines)) myTexts[id] = lines = [];
        lines.Add(line);
    });

    /// <summary>Returns the lines of a group, or an empty list if there is no such group.</summary>
    public IReadOnlyList<DialogText> GetTexts(int id) => myTexts.GetValueOrDefault(id) ?? [];

    /// <summary>Shows the lines of a group.</summary>
    /// <returns>The dialog, which raises an event when it closes, or null if there is no such group.</returns>
    public BottomDialog? Popup(int id) => myTexts.TryGetValue(id, out var lines) ? BottomDialog.Popup(lines) : null;
}
