using Common;
using Engine;

namespace Client;

/// <summary>
/// What the host of the lobby has still to tell a player of this machine. Whoever starts the next match at once hears it at a later visit.
/// </summary>
static class UnheardHints
{
    static string Key => $"{MeManager.MainPlayer?.Id}_unheard_hints";
    static string[] Kept => Preferences.Current.Get(Key, "").Split(',', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>In the order of their table.</summary>
    public static IEnumerable<Guide> All
    {
        get
        {
            var kept = Kept;
            return GuideTable.Instance.GuideDict.Values.Where(hint => kept.Contains($"{hint.Id}"));
        }
    }

    public static void Add(Guide hint) => Preferences.Current.Set(Key, string.Join(',', Kept.Append($"{hint.Id}").Distinct()));

    public static void Remove(Guide hint)
    {
        var kept = Kept;
        if (kept.Contains($"{hint.Id}")) Preferences.Current.Set(Key, string.Join(',', kept.Where(id => id != $"{hint.Id}")));
    }
}
