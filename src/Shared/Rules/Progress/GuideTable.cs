namespace Common;

/// <summary>All guides, and when each of them starts.</summary>
public sealed class GuideTable : ConfigManager
{
    const string File = Const.CONFIG_PATH + "guide.csv";

    public static GuideTable Instance { get; } = new();

    public Dictionary<int, Guide> GuideDict { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var guide = new Guide(row.Get<int>("id"), row.Get<GuideScene>("scene"), row.Get<GuideEvent>("event"), row.Get<int>("index"),
            row.Get<string>("prefab"), row.Get<bool>("repeat"), row.Get<int>("priority"));
        row.AddTo(GuideDict, "id", guide.Id, guide);
    });

    public Guide? GetGuide(int id) => GuideDict.GetValueOrDefault(id);

    /// <summary>Returns the guides that start when an event reaches a value, in the order of the table.</summary>
    public IEnumerable<Guide> GetGuides(GuideEvent guideEvent, int index) =>
        GuideDict.Values.Where(guide => guide.Event == guideEvent && guide.Index == index);
}
