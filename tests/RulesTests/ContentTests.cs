using System.Text.RegularExpressions;
using Base;
using Common;

namespace RulesTests;

public partial class ContentTests
{
    [Fact]
    public void Every_text_that_the_program_asks_for_exists()
    {
        var keys = new[] { "game", "common", "window", "message", "name", "other", "error" }
            .SelectMany(table => CsvUtils.OpenCSVList($"{Const.CONFIG_PATH}text_{table}.csv")).Select(row => (string)row["key"]!).ToHashSet();
        var missing = Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, "src"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => TextKey().Matches(File.ReadAllText(file)).Select(key => key.Groups[1].Value))
            .Where(key => !keys.Contains(key));
        Assert.Empty(missing);
    }

    [GeneratedRegex("GetText(?:OrNull)?\\(\"([^\"{]+)\"")]
    private static partial Regex TextKey();

    [Fact]
    public void A_new_player_owns_things_that_exist()
    {
        Shipped.Load();
        int[] ids = [.. Const.DEF_ACTIVE_CHARACTER, .. Const.DEF_ACTIVE_EMOTION, .. Const.DEF_WIN_ACTION, .. Const.DEF_LOSE_ACTION, .. Const.DEF_MVP_ACTION, .. Const.DEF_KITS.Keys];
        Assert.All(ids, id => Assert.NotNull(RewardManager.Instance.GetRewardInfo(id)));
    }

    [Fact]
    public void The_check_names_what_is_wrong()
    {
        // A copy of the shipped tables with a mistake of each kind
        using var content = new TestContent([.. Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, Const.CONFIG_PATH), "*", SearchOption.AllDirectories)
            .Select(file => (Path.GetRelativePath(Path.Combine(ContentFolder.Path, Const.CONFIG_PATH), file), Spoil(Path.GetFileName(file), File.ReadAllText(file))))]);
        var problems = ConfigCheck.Run().Select(problem => Line().Replace($"{problem}"["Bundles/Config/".Length..], "")).ToList();
        Assert.Contains("text_name.csv: column \"zh_CN\": a value is missing.", problems);
        Assert.Contains("text_error.csv: There is no text TEAM_FULL.", problems);
        Assert.Contains("weapon_kits.csv: column \"weapons\": there is no weapon 399.", problems);
        Assert.Contains("reward_config.csv: column \"quality\": \"Bleu\" is no RewardQuality.", problems);
        Assert.Contains("entity_limit.csv: column \"closed_1\": there is no entity 396.", problems);
    }

    static string Spoil(string file, string text) => file switch
    {
        "text_name.csv" => text.Replace("Mop,毛毛", "Mop,"),
        "text_error.csv" => text.Replace("TEAM_FULL,", "TEAM_FUL,"),
        "weapon_kits.csv" => text.Replace("[304]", "[399]"),
        "reward_config.csv" => text.Replace("4001_name,CharacterSkin,Blue", "4001_name,CharacterSkin,Bleu"),
        "entity_limit.csv" => text.Replace("1,306", "1,396"),
        _ => text,
    };

    [GeneratedRegex(", line \\d+")]
    private static partial Regex Line();
}
