namespace Common;

/// <summary>How rare a reward is; higher is better.</summary>
public enum RewardQuality { White, Green, Blue, Purple, Gold }

/// <summary>What a reward is, which also tells the collection that it belongs to.</summary>
public enum RewardType
{
    Character, Emotion, ExtraAnimation, Spray, WinAction, LoseAction, MVPAction, CharacterSkin, PlayerIcon, Voice, WeaponKit
}

/// <summary>Something that players collect.</summary>
/// <param name="Id">Also the id of the thing itself, such as a character's class.</param>
/// <param name="Name">A text key.</param>
/// <param name="CharacterId">The character that a skin belongs to.</param>
/// <param name="Agio">The share of the price that selling it brings, in fixed point.</param>
/// <param name="ItemType">The currency of the price.</param>
/// <param name="CanDrop">It can be in a chest.</param>
/// <param name="CanRepeat">A player can own several.</param>
public sealed record RewardInfo(
    int Id, string Name, RewardType RewardType, RewardQuality Quality, int CharacterId, int Price, int Agio,
    PlayerItemType ItemType, bool CanDrop, bool CanBuy, bool CanRepeat)
{
    /// <summary>The name of its picture; "" for what is only heard, and for toys and their looks, whose own files name it.</summary>
    public string Picture => RewardType switch
    {
        RewardType.Character or RewardType.CharacterSkin or RewardType.Voice => "",
        RewardType.Emotion => $"emotion/{Id}",
        RewardType.Spray => $"Spray/{Id}",
        RewardType.WeaponKit => $"weaponKit/{Id}",
        RewardType.PlayerIcon => Player.IconName(Id),
        _ => $"pose/{Id}",
    };

    /// <summary>What selling it brings. A part of a coin isn't paid.</summary>
    public float ResalePrice => Price * Agio / (float)Formula.FLOAT_SCALE;

    /// <summary>The thing of a number; none if nobody can collect that.</summary>
    public static RewardInfo? Find(int id) => RewardManager.Instance.GetRewardInfo(id);
}
