using Common;
using Engine;

namespace Client;

public static class SpriteUtils
{
    public static Sprite? GetPlayerItemTypeSprite(PlayerItemType type) => ResourceManager.LoadSprite($"PlayerItemType/{type}");

    /// <summary>Returns the icon of a toy, weapon, trick or any other entity.</summary>
    public static Sprite? GetEntitySprite(int classId) =>
        ResourceManager.LoadSprite(GameEntityManager.Instance.GetEntityInfo(classId)?.Icon ?? "");

    /// <summary>Returns the icon of a collectible reward.</summary>
    public static Sprite? GetRewardSprite(RewardInfo reward) =>
        reward.RewardType is RewardType.Character or RewardType.CharacterSkin
            ? GetEntitySprite(reward.Id)
            : ResourceManager.LoadSprite(reward.Picture);
}
