namespace Common;

/// <summary>All rewards that players can collect, and the rules by which chests select them.</summary>
public sealed class RewardManager : ConfigManager
{
    const string RuleFile = Const.CONFIG_PATH + "reward_rule.csv";
    const string RewardFile = Const.CONFIG_PATH + "reward_config.csv";

    readonly List<RewardRule> rules = [];
    readonly Dictionary<int, RewardInfo> rewards = [];

    readonly List<int>[] idsByType = [.. Enum.GetNames<RewardType>().Select(_ => new List<int>())];

    /// <summary>The rewards of each quality that chests can contain.</summary>
    readonly List<RewardInfo>[] rewardsByQuality = [.. Enum.GetNames<RewardQuality>().Select(_ => new List<RewardInfo>())];

    public static RewardManager Instance { get; } = new();

    /// <summary>All qualities, best first.</summary>
    public static IReadOnlyList<RewardQuality> Qualitys { get; } =
        [RewardQuality.Gold, RewardQuality.Purple, RewardQuality.Blue, RewardQuality.Green, RewardQuality.White];

    public IReadOnlyCollection<RewardInfo> Rewards => rewards.Values;
    public IReadOnlyList<RewardRule> Rules => rules;

    protected override void Load()
    {
        try
        {
            ConfigException.Collect(
                () => CsvUtils.Read(
                    RuleFile, row => rules.Add(new RewardRule(ReadByQuality(row, "weight_"), ReadByQuality(row, "minTimes_")))),
                () => CsvUtils.Read(RewardFile, Add));
        }
        finally
        {
            foreach (var ids in idsByType) ids.Sort(RewardSortRule);
        }
    }

    static Dictionary<RewardQuality, int> ReadByQuality(CsvRow row, string prefix)
    {
        Dictionary<RewardQuality, int> values = [];
        foreach (var quality in Qualitys) values[quality] = row.Get<int>(prefix + quality);
        return values;
    }

    void Add(CsvRow row)
    {
        var reward = new RewardInfo(
            row.Get<int>("id"), row.Get<string>("name"), row.Get<RewardType>("reward_type"), row.Get<RewardQuality>("quality"),
            row.Get<int>("character_id"), row.Get<int>("price"), row.Get<int>("agio"), row.Get<PlayerItemType>("item_type"),
            row.Get<bool>("can_drop"), row.Get<bool>("can_buy"), row.Get<bool>("can_repeat"));
        row.AddTo(rewards, "id", reward.Id, reward);
        idsByType[(int)reward.RewardType].Add(reward.Id);
        if (reward.CanDrop) rewardsByQuality[(int)reward.Quality].Add(reward);
    }

    public RewardInfo? GetRewardInfo(int id) => rewards.GetValueOrDefault(id);

    /// <summary>Returns the reward ids of a type, lowest quality and price first.</summary>
    public List<int> GetRewardsByType(RewardType type) => idsByType[(int)type];

    /// <summary>Returns the number of rewards, not counting weapon kits.</summary>
    public int GetTotalRewardNumber() => rewards.Values.Count(reward => reward.RewardType != RewardType.WeaponKit);

    /// <summary>
    /// Compares two ids by quality, then price, then id. It compares weighted sums in which one coin counts as much as 100 ids, so ids that
    /// are far apart can outweigh a small difference in price.
    /// </summary>
    public int RewardSortRule(int x, int y)
    {
        var (a, b) = (rewards[x], rewards[y]);
        return Math.Sign((a.Price - b.Price) * 100L + (a.Quality - b.Quality) * 10000000L + (x - y));
    }

    /// <summary>Selects a random reward for a chest.</summary>
    /// <param name="counters">
    /// For each quality, how many rewards the player has drawn since the last one of that quality or better. Updated by this method.
    /// </param>
    /// <param name="blackList">Reward types to exclude.</param>
    /// <param name="rating">Rates a reward for the player. Only the candidates with the highest rating are considered.</param>
    /// <exception cref="InvalidOperationException">There is no allowed reward of the selected quality or a lower one.</exception>
    public RewardInfo RandomReward(
        int rule, Dictionary<RewardQuality, int> counters, IReadOnlyCollection<RewardType>? blackList, Func<RewardInfo, int>? rating = null)
    {
        var drawn = rules[rule].QualitySelector.SelectByWeight();
        var quality = Qualitys.FirstOrDefault(better => better > drawn && IsGuaranteed(better), drawn);
        foreach (var other in Qualitys) counters[other] = other > quality ? counters.GetValueOrDefault(other) + 1 : 0;

        foreach (var poolQuality in Qualitys.SkipWhile(better => better > quality))
        {
            var pool = rewardsByQuality[(int)poolQuality].FindAll(reward => blackList?.Contains(reward.RewardType) != true);
            if (pool.Count == 0) continue;
            if (rating != null) pool = pool.GroupBy(rating).MaxBy(group => group.Key)!.ToList();
            return RandomUtils.Pick(pool);
        }
        throw new InvalidOperationException($"Chest rule {rule} finds no reward of quality {quality} or below.");

        bool IsGuaranteed(RewardQuality quality)
        {
            var times = rules[rule].MinTimes[quality];
            return times > 0 && counters.GetValueOrDefault(quality) >= times;
        }
    }
}
