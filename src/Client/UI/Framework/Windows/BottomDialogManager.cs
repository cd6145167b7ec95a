using Common;

namespace Client;

/// <summary>A line of the talking strip.</summary>
/// <param name="myPrefab">Who says it, and how he moves meanwhile; nothing for as before.</param>
/// <param name="myText">The key of the words.</param>
public sealed record DialogText(string myPrefab, string myAnim, string myText);

/// <summary>What is said in the talking strip: groups of lines by their numbers.</summary>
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

    /// <summary>The lines of a group; none when there is no such group.</summary>
    public IReadOnlyList<DialogText> GetTexts(int id) => myTexts.GetValueOrDefault(id) ?? [];

    /// <summary>Lets a group of lines be said. The dialog tells when it closes.</summary>
    /// <returns>None when there is no such group.</returns>
    public BottomDialog? Popup(int id) => myTexts.TryGetValue(id, out var lines) ? BottomDialog.Popup(lines) : null;
}
