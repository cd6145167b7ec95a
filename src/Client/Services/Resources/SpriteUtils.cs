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
    public static Sprite? GetRewardSprite(RewardInfo reward) => ResourceManager.LoadSprite(reward.RewardType switch
    {
        RewardType.Character or RewardType.CharacterSkin => GameEntityManager.Instance.GetEntityInfo(reward.Id)?.Icon ?? "",
        RewardType.Emotion => $"emotion/{reward.Id}",
        RewardType.Spray => $"Spray/{reward.Id}",
        RewardType.WeaponKit => $"weaponKit/{reward.Id}",
        RewardType.PlayerIcon => $"PlayerIcon/pi{reward.Id % 1000}",
        _ => $"pose/{reward.Id}",
    });
}
