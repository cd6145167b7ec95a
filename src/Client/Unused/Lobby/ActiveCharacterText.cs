/*
 * Pairs the number of the player's active characters with the number of character rewards.
 */
using Common;

namespace Client;

public sealed class ActiveCharacterText : CollectionCount
{
    protected override (int, int) Count(Player player, RewardManager rewards) =>
        (player.ActiveCharacterIds.Count, rewards.GetRewardsByType(RewardType.Character).Count);
}
