using Common;

namespace Server;

/// <summary>
/// The contents of a chest, without duplicates. Beginners get rewards that they can use, and the very first one is a skin
/// for their toy if possible.
/// </summary>
/// <param name="openedCount">How many chests the player has opened before.</param>
sealed class ChestContents(Player player, int openedCount)
{
    // Rows in the table of chest rules.
    const int AnyChest = 0, FirstChest = 1;

    /// <summary>How many chests a player opens as a beginner.</summary>
    const int BeginnerChestCount = 3;

    readonly HashSet<int> drawnIds = [];

    /// <param name="draws">For each quality, the number of draws since the player last got a reward of that quality or better.</param>
    public RewardInfo Draw(Dictionary<RewardQuality, int> draws)
    {
        var rewards = RewardManager.Instance;
        var rule = openedCount == 0 && rewards.Rules.Count > FirstChest ? FirstChest : AnyChest;
        var reward = rewards.RandomReward(rule, draws, [RewardType.Character], GetRating);
        drawnIds.Add(reward.Id);
        return reward;
    }

    int GetRating(RewardInfo reward)
    {
        if (drawnIds.Contains(reward.Id)) return 0;
        if (openedCount >= BeginnerChestCount || !CanUse(reward)) return 1;
        var isVeryFirst = openedCount == 0 && drawnIds.Count == 0;
        return isVeryFirst && reward.RewardType == RewardType.CharacterSkin ? 3 : 2;
    }

    /// <summary>
    /// Whether the player can use a reward. A kit needs an unlocked weapon that it fits, and a skin needs its toy. Everything except kits
    /// must also be new to the player.
    /// </summary>
    bool CanUse(RewardInfo reward) => reward.RewardType switch
    {
        RewardType.WeaponKit => WeaponKitManager.Instance.InfoDict[reward.Id].FitWeapons.Exists(IsUnlocked),
        RewardType.CharacterSkin => player.ActiveCharacterIds.Contains(reward.CharacterId) && !player.ExistCollection(reward.Id),
        _ => !player.ExistCollection(reward.Id),
    };

    bool IsUnlocked(int weapon) => !EntityLimitManager.Instance.IsLimit(player.Rank, weapon);
}
