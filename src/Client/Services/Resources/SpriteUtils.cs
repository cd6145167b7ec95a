using Common;
using Engine;

namespace Client;

public static class SpriteUtils
{
    public static Sprite? GetPlayerItemTypeSprite(PlayerItemType type) => ResourceManager.LoadSprite($"PlayerItemType/{type}");

    /// <summary>The picture of a toy, a weapon, a trick or whatever else has a number.</summary>
    public static Sprite? GetEntitySprite(int classId) =>
        ResourceManager.LoadSprite(GameEntityManager.Instance.GetEntityInfo(classId)?.Icon ?? "");

    /// <summary>The picture of a thing that players collect.</summary>
    public static Sprite? GetRewardSprite(RewardInfo reward) =>
        reward.RewardType is RewardType.Character or RewardType.CharacterSkin
            ? GetEntitySprite(reward.Id)
            : ResourceManager.LoadSprite(reward.Picture);
}
