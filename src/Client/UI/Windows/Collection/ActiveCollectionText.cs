/*
 * Gives the base class two totals over the same reward types: what the player has collected and
 * what exists.
 */
using Common;

namespace Client;

public sealed class ActiveCollectionText : CollectionCount
{
    /// <summary>
    /// Each type needs a collection list, because Count doesn't handle null.
    /// </summary>
    static readonly RewardType[] countedTypes =
    [
        RewardType.Character, RewardType.CharacterSkin, RewardType.Emotion, RewardType.ExtraAnimation,
        RewardType.WinAction, RewardType.LoseAction, RewardType.MVPAction,
    ];

    protected override (int, int) Count(Player player, RewardManager rewards) =>
        (countedTypes.Sum(type => player.GetCollectionList(type)!.Count), countedTypes.Sum(type => rewards.GetRewardsByType(type).Count));
}
