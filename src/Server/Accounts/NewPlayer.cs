using Common;

namespace Server;

/// <summary>The initial record of a new player. Players choose their names themselves.</summary>
static class NewPlayer
{
    // Icons and voices have their own ranges of ids among all collectable items.
    static readonly int[] icons = [9000, 9001, 9002, 9003, 9004, 9005], voices = [9100, 9101, 9102, 9103, 9104];

    public static Player Create(int id, string userName) => new()
    {
        Id = id,
        UserName = userName,
        CharacterClassId = Const.DEF_ACTIVE_CHARACTER[0],
        ItemDict = { [PlayerItemType.Chest] = Const.DEF_CHEST_AMOUNT },
        ActiveCharacterIds = [.. Const.DEF_ACTIVE_CHARACTER],
        ActiveEmotionIds = [.. Const.DEF_ACTIVE_EMOTION],
        ActiveAnimationIds = [.. Const.DEF_ACTIVE_ANIMATION],
        ActiveSprayIds = [.. Const.DEF_ACTIVE_SPRAY],
        ActiveWinActionIds = [.. Const.DEF_WIN_ACTION],
        ActiveLoseActionIds = [.. Const.DEF_LOSE_ACTION],
        ActiveMVPActionIds = [.. Const.DEF_MVP_ACTION],
        ActivePlayerIconIds = [.. icons],
        ActiveVoiceIds = [.. voices],
        ActiveWeaponKitIds = new Dictionary<int, int>(Const.DEF_KITS),
        RewardChestId = DailyChests.CurrentMinute,
    };

    /// <summary>
    /// Replaces a toy or skin that this version of the game doesn't have: the toy with the first one, the skin with the toy's default. The
    /// player still owns the originals.
    /// </summary>
    public static void EnsureValidToy(Player player)
    {
        if (!IsKnown(player.CharacterClassId)) player.CharacterClassId = Const.DEF_ACTIVE_CHARACTER[0];
        foreach (var (toy, skin) in player.SelectedCharacterSkinId)
            if (!IsKnown(skin)) player.SelectedCharacterSkinId.Remove(toy);

        static bool IsKnown(int classId) => GameEntityManager.Instance.GetEntityInfo(classId) is CharacterInfo;
    }

    /// <summary>Gives players who have no spray the first built-in one.</summary>
    public static void EnsureSpray(Player player)
    {
        if (player.ImageURLDict.Values.Any(image => image?.ImageType == ImageType.Spray)) return;
        player.SprayIndex = player.AddImage(Const.DEF_SPRAY[0], [], ImageType.Spray, true).Index;
    }
}
