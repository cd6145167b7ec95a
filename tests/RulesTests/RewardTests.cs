/*
 * Checks how RewardManager draws the contents of chests and how rewards and weapon kits are
 * sorted, described and counted. The draws take their randomness from Host.Current, which some
 * tests replace with a seeded or a rigged generator before they call RandomReward. The counters
 * passed to it are changed by each draw and carry the history of bad luck from one to the next.
 * Expected ids and odds come from the shipped tables, which the constructor loads.
 */
using Common;
using static Common.RewardQuality;

namespace RulesTests;

public class RewardTests
{
    public RewardTests() => Shipped.Load();

    [Fact]
    public void The_contents_of_ten_thousand_chests_match_the_promised_odds()
    {
        const int Draws = 30000;
        // With a fixed seed the measured shares are the same in each run, so the test can't fail
        // by chance.
        Host.Current = new Host { Random = new Random(7) };
        Dictionary<RewardQuality, int> counters = [], drawn = [];
        for (var i = 0; i < Draws; i++)
        {
            var reward = RewardManager.Instance.RandomReward(0, counters, null);
            Assert.True(reward.CanDrop);
            drawn[reward.Quality] = drawn.GetValueOrDefault(reward.Quality) + 1;
        }
        // The counters stay in use over all draws, so the shares include the guaranteed rewards.
        // The tolerance of 0.012 is absolute: gold may lie between 0.023 and 0.047.
        foreach (var (quality, fraction) in new[] { (White, 0.35), (Green, 0.26), (Blue, 0.24), (Purple, 0.11), (Gold, 0.035) })
            Assert.Equal(fraction, drawn[quality] / (double)Draws, 0.012);
    }

    [Fact]
    public void The_first_chest_of_a_new_player_holds_three_blue_things()
    {
        // The first argument is 1 here and 0 in the other tests. It makes each draw blue even with
        // empty counters.
        for (var i = 0; i < Const.REWARD_PER_CHEST; i++) Assert.Equal(Blue, RewardManager.Instance.RandomReward(1, [], null).Quality);
    }

    [Fact]
    public void A_good_reward_is_guaranteed_after_long_bad_luck()
    {
        Host.Current = new Host { Random = new Worst() };
        // The first draw brings the counters to 40 and 12 and still gives white. The second is
        // then forced to be gold, although purple is due as well. The third is white again.
        Dictionary<RewardQuality, int> counters = new() { [Gold] = 39, [Purple] = 11 };
        var draws = Enumerable.Range(0, 3).Select(_ => RewardManager.Instance.RandomReward(0, counters, null).Quality).ToList();
        Assert.Equal([White, Gold, White], draws);
        // Gold resets the lower counters along with its own. The last draw then adds 1 to each
        // quality above white, so the purple guarantee that was due is used up too.
        Assert.Equal(new() { [Gold] = 1, [Purple] = 1, [Blue] = 1, [Green] = 1, [White] = 0 }, counters);

        // The guarantee doesn't prevent a better reward.
        Host.Current = new Host { Random = new Best() };
        Assert.Equal(Gold, RewardManager.Instance.RandomReward(0, new() { [Purple] = 12 }, null).Quality);
    }

    /// <summary>Always draws the last reward, which is the plainest.</summary>
    sealed class Worst : Random
    {
        /// <summary>
        /// Overrides just this overload, so the draw has to use it for the rigged result to appear.
        /// </summary>
        public override int Next(int minValue, int maxValue) => maxValue - 1;
    }

    /// <summary>
    /// Picks the first reward, the opposite end from Worst.
    /// </summary>
    sealed class Best : Random
    {
        public override int Next(int minValue, int maxValue) => minValue;
    }

    [Fact]
    public void Excluded_reward_types_are_never_drawn()
    {
        for (var i = 0; i < 200; i++)
        {
            var reward = RewardManager.Instance.RandomReward(0, [], [RewardType.WeaponKit]);
            Assert.NotEqual(RewardType.WeaponKit, reward.RewardType);
        }
    }

    [Fact]
    public void Collections_begin_with_the_plainest_and_cheapest()
    {
        foreach (var type in Enum.GetValues<RewardType>())
        {
            var rewards = RewardManager.Instance.GetRewardsByType(type).ConvertAll(id => RewardInfo.Find(id)!);
            // Both sorts are stable, so rewards of equal quality and price may stay in whatever
            // order the manager lists them.
            Assert.Equal(rewards.OrderBy(static reward => reward.Quality).ThenBy(static reward => reward.Price), rewards);
        }
        // Players should need weeks to collect everything.
        var collected = RewardManager.Instance.Rewards.Count(reward => reward.CanDrop && reward.RewardType != RewardType.WeaponKit);
        Assert.InRange(collected, 95, int.MaxValue);
    }

    [Fact]
    public void Kits_are_listed_copy_by_copy_with_the_best_first()
    {
        // A kit with a count of 0 is left out, and the two copies of 8000 stand side by side.
        var kits = WeaponKitManager.BreakKits(new() { [8001] = 1, [8000] = 2, [8002] = 0, [8016] = 1, [8020] = 1 });
        Assert.Equal([8020, 8016, 8000, 8000, 8001], kits);
    }

    [Fact]
    public void Two_billion_copies_of_a_kit_are_not_counted_one_by_one()
    {
        // Together these counts exceed the range of int, and a list with an entry for each copy
        // would exhaust the memory. The list is cut to a bounded length that is still long enough
        // to choose from.
        var player = new Player { ActiveWeaponKitIds = { [8000] = int.MaxValue, [8001] = int.MaxValue } };
        Assert.True(player.HasKitFor(304));
        Assert.InRange(player.GetOwnKitsByWeapon(304).Count, 100, 10_000);
    }

    [Fact]
    public void Golden_kits_change_skills()
    {
        var kit = WeaponKitInfo.Find(8021)!;
        Assert.True(kit.Unique);
        // Params holds values of different types under its keys: a list of steps for ComboSkill,
        // but a plain number for BrokenSkill. Readers have to cast by key.
        var steps = Assert.IsType<List<WeaponComboSkillInfo>>(kit.Params![WeaponKitParamType.ComboSkill]);
        Assert.Equal([13030, 13033, 13034, 13035], steps.Select(step => step.SkillId));
        Assert.Equal(1, steps[3].Time);
        Assert.Equal(13083, WeaponKitInfo.Find(8022)!.Params![WeaponKitParamType.BrokenSkill]);
        Assert.Equal("{\"MeleeSpeedScale\":800},", WeaponKitManager.Instance.GetPropDesc(8000));
    }
}
