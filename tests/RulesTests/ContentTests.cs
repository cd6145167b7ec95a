/*
 * Checks the shipped tables against the constants, texts and rules that rely on them, so that a
 * change to one without the other is noticed. Each test calls Shipped.Load first and then reads
 * through static lookups and managers; the test of the texts also has to initialise the managers
 * of games and statuses.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Common;

namespace RulesTests;

public class ContentTests
{
    [Fact]
    public void A_new_player_owns_only_things_that_exist()
    {
        Shipped.Load();
        int[] actions = [.. Const.DEF_WIN_ACTION, .. Const.DEF_LOSE_ACTION, .. Const.DEF_MVP_ACTION];
        int[] owned = [.. Const.DEF_ACTIVE_CHARACTER, .. Const.DEF_ACTIVE_EMOTION, .. actions, .. Const.DEF_KITS.Keys];
        // One lookup serves all these kinds of ids, so they can share a list. Assert.All reports
        // each id that is not found, not just the first.
        Assert.All(owned, id => Assert.NotNull(RewardInfo.Find(id)));
    }

    [Fact]
    public void The_numbers_in_texts_match_what_happens()
    {
        Shipped.Load();
        GameManager.Instance.Init();
        StatusCatalogue.Instance.Init();
        static float Health(int item) => ((ItemPassiveBuffInfo)GameEntityManager.Instance.GetEntityInfo(item)!).Hp;
        static float Seconds(int status) => StatusCatalogue.Instance.GetStatusInfo(status)!.Time;
        static T Mode<T>(int id) where T : GameInfo => (T)GameManager.Instance.GetGameInfo(id)!;
        var bomb = Mode<GameInfoTeamC4>(18);
        // Pairs each text with the numbers it has to name, in the order in which they appear
        // there. The numbers come from the game's data, so changing a value there makes the test
        // point to the text.
        Dictionary<string, float[]> promises = new()
        {
            ["503_memo"] = [Health(503)],
            ["504_memo"] = [Health(504)],
            ["512_memo"] = [Seconds(21024)],
            ["513_memo"] = [Seconds(21025)],
            ["517_memo"] = [-StatusCatalogue.Instance.GetStatusInfo(21039)!.Damage],
            ["11001_memo"] = [Seconds(21020)],
            ["11101_memo"] = [SkillInfo.Find(11101)!.MaxAimDist],
            ["11501_memo"] = [Seconds(21021)],
            ["accessory_1010_memo"] = [bomb.QuickDisposeTime, bomb.DisposeTime],
            ["game_12_goal"] = [Mode<GameInfoTeamStar>(12).CompleteStar],
            ["game_16_goal"] = [Mode<GameInfoTeamMine>(16).CompleteMine],
        };
        var texts = CsvUtils.OpenCSV<string>(Const.CONFIG_PATH + "text_name.csv", "key");
        foreach (var (key, numbers) in promises)
            foreach (var language in (string[])["en_US", "zh_CN"])
            {
                // All the digits of a text count, so a number too many fails as well. The pattern
                // sees no minus sign, which is why the damage of 21039 is negated above, and it
                // would split 2.5 into 2 and 5, so only whole numbers can match.
                var digits = Regex.Matches(texts[key].Get<string>(language), @"\d+");
                var found = digits.Select(static number => float.Parse(number.Value, CultureInfo.InvariantCulture));
                Assert.True(numbers.SequenceEqual(found), $"{key}, {language}: the game now uses {string.Join(" and ", numbers)}.");
            }
    }

    [Fact]
    public void A_losing_streak_does_not_lock_weapons_again()
    {
        Shipped.Load();
        // With 3 stars, for example, a new player wins three times and then loses three times.
        // What is closed at the rank he ends with must equal what was closed at his peak.
        for (var stars = 1; stars <= 60; stars++)
        {
            var player = new Player();
            for (var won = 0; won < stars; won++) Award(player, 1);
            var closed = EntityLimitManager.Instance.LimitDict[player.Rank];
            for (var lost = 0; lost < stars; lost++) Award(player, -1);
            Assert.Equal(closed, EntityLimitManager.Instance.LimitDict[player.Rank]);
        }

        // Stars are given one at a time, so each change of rank on the way happens as it would in
        // play.
        static void Award(Player player, int stars) => player.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = stars });
    }
}
