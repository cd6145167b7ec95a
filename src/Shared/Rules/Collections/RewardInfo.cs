namespace Common;

/// <summary>How rare a reward is; higher is better.</summary>
public enum RewardQuality { White, Green, Blue, Purple, Gold }

/// <summary>The type of a reward. Each type has its own collection in the player's data.</summary>
public enum RewardType
{
    Character, Emotion, ExtraAnimation, Spray, WinAction, LoseAction, MVPAction, CharacterSkin, PlayerIcon, Voice, WeaponKit
}

/// <summary>Something that players can collect.</summary>
/// <param name="Id">The id of the reward and of the thing itself, for example a character's class id.</param>
/// <param name="Name">A text key.</param>
/// <param name="CharacterId">The character that a skin belongs to; for characters, their own id.</param>
/// <param name="Agio">The fraction of the price that the player gets back for selling it, in fixed point.</param>
/// <param name="ItemType">The currency of the price.</param>
/// <param name="CanDrop">Whether chests can contain it.</param>
/// <param name="CanRepeat">Whether a player can own several.</param>
public sealed record RewardInfo(
    int Id, string Name, RewardType RewardType, RewardQuality Quality, int CharacterId, int Price, int Agio,
    PlayerItemType ItemType, bool CanDrop, bool CanBuy, bool CanRepeat)
{
    /// <summary>
    /// The name of its image; "" for voices, which have none, and for characters and skins, whose image is named in their own files.
    /// </summary>
    public string Picture => RewardType switch
    {
        RewardType.Character or RewardType.CharacterSkin or RewardType.Voice => "",
        RewardType.Emotion => $"emotion/{Id}",
        RewardType.Spray => $"Spray/{Id}",
        RewardType.WeaponKit => $"weaponKit/{Id}",
        RewardType.PlayerIcon => Player.IconName(Id),
        _ => $"pose/{Id}",
    };

    /// <summary>What the player gets for selling it, before rounding down to whole coins.</summary>
    public float ResalePrice => Price * Agio / (float)Formula.FLOAT_SCALE;

    /// <summary>Returns the reward with an id, or null if there is none.</summary>
    public static RewardInfo? Find(int id) => RewardManager.Instance.GetRewardInfo(id);
}
