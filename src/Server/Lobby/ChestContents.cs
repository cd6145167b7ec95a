using Common;

namespace Server;

/// <summary>
/// What is in a chest. Nothing comes twice out of one; a beginner gets only what he can use, and first of all a look for his toy.
/// </summary>
/// <param name="opened">How many chests he has opened before.</param>
sealed class ChestContents(Player player, int opened)
{
    // The rows of the table of chest rules
    const int AnyChest = 0, FirstChest = 1;

    /// <summary>So many chests know that he has just begun.</summary>
    const int BeginnerChestCount = 3;

    readonly HashSet<int> drawn = [];

    /// <param name="draws">How long he has been without each quality.</param>
    public RewardInfo Draw(Dictionary<RewardQuality, int> draws)
    {
        var rewards = RewardManager.Instance;
        var rule = opened == 0 && rewards.Rules.Count > FirstChest ? FirstChest : AnyChest;
        var reward = rewards.RandomReward(rule, draws, [RewardType.Character], WeightOf);
        drawn.Add(reward.Id);
        return reward;
    }

    int WeightOf(RewardInfo reward)
    {
        if (drawn.Contains(reward.Id)) return 0;
        if (opened >= BeginnerChestCount || !CanUse(reward)) return 1;
        var isVeryFirst = opened == 0 && drawn.Count == 0;
        return isVeryFirst && reward.RewardType == RewardType.CharacterSkin ? 3 : 2;
    }

    /// <summary>
    /// Whether he hasn't got it yet and can do something with it: a look needs its toy, a kit a weapon that is open to him.
    /// </summary>
    bool CanUse(RewardInfo reward) => reward.RewardType switch
    {
        RewardType.WeaponKit => WeaponKitManager.Instance.InfoDict[reward.Id].FitWeapons.Exists(IsUnlocked),
        RewardType.CharacterSkin => player.ActiveCharacterIds.Contains(reward.CharacterId) && !player.ExistCollection(reward.Id),
        _ => !player.ExistCollection(reward.Id),
    };

    bool IsUnlocked(int weapon) => !EntityLimitManager.Instance.IsLimit(player.Rank, weapon);
}
