namespace Common;

/// <summary>
/// All that the player server knows of an account. The client gets it whole when it connects; afterwards it changes its
/// copy by the same rules as the server, after the server has agreed.
/// </summary>
public sealed partial class Player : MySerializable
{
    public int Id;

    /// <summary>The number of the connection on the server's side.</summary>
    public int Connection = -1;

    public string UserName = "";

    /// <summary>What the account is proved with; it never travels.</summary>
    public string? Password;

    public string Name = "";
    public GenderType Gender;

    /// <summary>The path of a built-in picture, or the name of one that the player made.</summary>
    public string Icon = "PlayerIcon/pi0";

    public int CharacterClassId = Const.DEF_CHARACTER_ID;
    public bool IsRobot, IsBan;

    /// <summary>Shows the tools of game masters. Servers decide on each of their requests by themselves.</summary>
    public bool IsGM;

    public long BlockChatTime;
    public Dictionary<PlayerItemType, int> ItemDict = [];

    /// <summary>Ids of players met lately, the last one first.</summary>
    public List<int> RecentlyPlayerList = [];

    // What he owns, by reward id
    public List<int> ActiveCharacterIds = [], ActiveEmotionIds = [], ActiveAnimationIds = [], ActiveSprayIds = [],
        ActiveWinActionIds = [], ActiveLoseActionIds = [], ActiveMVPActionIds = [], ActiveCharacterSkinIds = [],
        ActivePlayerIconIds = [], ActiveVoiceIds = [];

    // What he has chosen of it
    public int WinActionId = Const.DEF_WIN_ACTION[0], LoseActionId = Const.DEF_LOSE_ACTION[0], MVPActionId = Const.DEF_MVP_ACTION[0];

    /// <summary>The chosen skin of each character.</summary>
    public Dictionary<int, int> SelectedCharacterSkinId = [];

    /// <summary>Pictures that the player made, by their index.</summary>
    public Dictionary<int, ImageInfo?> ImageURLDict = [];

    /// <summary>The highest index given to a picture so far.</summary>
    public int ImageMaxIndex;

    /// <summary>The pictures in use.</summary>
    public int SprayIndex, IconIndex;

    /// <summary>The kits worn on each weapon, a slot each; 0 for an empty one.</summary>
    public Dictionary<int, List<int>> WeaponKits = [];

    /// <summary>How many of each kit he owns and doesn't wear.</summary>
    public Dictionary<int, int> ActiveWeaponKitIds = [];

    /// <summary>The experience of each weapon towards its next level.</summary>
    public Dictionary<int, int> WeaponExpDict = [];

    public Dictionary<int, int> WeaponExpLevelDict = [];

    /// <summary>Matches played to the end.</summary>
    public int DataEndCount;

    /// <summary>Carried and never looked at.</summary>
    public int TestIndex;

    // Only servers know these
    public int DataGameCount, DataWinCount, DataConWinCount, DataConLoseCount, DataRank, DataScore, DataKill, DataKillSelf,
        DataKillFriend, DataDie, OpenChestCount;

    /// <summary>The last gift of chests that was given.</summary>
    public int RewardChestId = -1;

    /// <summary>The totals and the styles of each mode.</summary>
    public Dictionary<int, PlayerGameData> DataGameRecord = [];
    public Dictionary<int, PlayerGameStyleInfo> GameStyleInfo = [];

    // Only clients know these
    public List<PlayerBriefInfo>? FollowInfoList, FansInfoList;

    /// <summary>Things that he got and hasn't looked at.</summary>
    public List<int> NewCollections = [];

    /// <summary>The emotions used last, the last one first. They are kept on the device.</summary>
    public List<int> CommonEmojiIds = [];

    int level = 1, rank = 1, hideRank = 1, followersCount, fansCount, bothFollowCount;

    /// <summary>Follows from the experience.</summary>
    public int Level { get => level; set => SetField(ref level, value, OnLevelUpdate); }

    /// <summary>Follows from the score.</summary>
    public int Rank { get => rank; set => SetField(ref rank, value, OnRankUpdate); }

    /// <summary>Follows from the hidden score.</summary>
    public int HideRank { get => hideRank; set => SetField(ref hideRank, value, OnHideRankUpdate); }

    /// <summary>How many he follows.</summary>
    public int FollowersCount { get => followersCount; set => SetField(ref followersCount, value, OnFollowersCountUpdate); }

    /// <summary>How many follow him, and he them.</summary>
    public int BothFollowCount { get => bothFollowCount; set => SetField(ref bothFollowCount, value, OnBothFollowCountUpdate); }

    /// <summary>How many follow him.</summary>
    public int FansCount
    {
        get => fansCount;
        set
        {
            if (fansCount == value) return;
            var before = fansCount;
            fansCount = value;
            OnFansCountUpdate?.Invoke(this, before);
        }
    }

    public event Action<Player>? OnLevelUpdate, OnRankUpdate, OnHideRankUpdate, OnFollowersCountUpdate, OnBothFollowCountUpdate;

    /// <summary>Raised with the number before.</summary>
    public event Action<Player, int>? OnFansCountUpdate;

    void SetField(ref int field, int value, Action<Player>? changed)
    {
        if (field == value) return;
        field = value;
        changed?.Invoke(this);
    }

    /// <summary>The file of the spray in use.</summary>
    public string? SprayFileName => ImageURLDict.GetValueOrDefault(SprayIndex)?.FileName;

    /// <summary>The skin chosen for a character; the character itself when there is none.</summary>
    public int GetSelectedSkin(int characterClassId) => SelectedCharacterSkinId.GetValueOrDefault(characterClassId, characterClassId);

    public int GetWeaponExpLevel(int weaponClassId) => WeaponExpLevelDict.GetValueOrDefault(weaponClassId, 1);
    public int GetWeaponExp(int weaponClassId) => WeaponExpDict.GetValueOrDefault(weaponClassId);
    public int GetKitCount(int kitId) => ActiveWeaponKitIds.GetValueOrDefault(kitId);

    /// <summary>The styles of a mode; empty ones the first time.</summary>
    public PlayerGameStyleInfo GetGameStyleInfo(int gameClassId)
    {
        if (!GameStyleInfo.TryGetValue(gameClassId, out var info)) GameStyleInfo[gameClassId] = info = new();
        return info;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
        w.String(ref UserName);
        w.String(ref Name);
        w.Byte(ref Gender);
        w.String(ref Icon);
        w.UInt16(ref CharacterClassId);
        w.Byte(ref level);
        w.Byte(ref rank);
        w.Dict(ref ItemDict, Codecs.Byte, Codecs.Int32, CollectionOptions.CountAsByte);
        w.Int32(ref followersCount);
        w.Int32(ref fansCount);
        w.Int32(ref bothFollowCount);
        w.Bool(ref IsGM);
        w.List(ref ActiveCharacterIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveEmotionIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveAnimationIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveSprayIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveWinActionIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveLoseActionIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveMVPActionIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref ActiveVoiceIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.List(ref RecentlyPlayerList, Codecs.Int32, CollectionOptions.CountAsByte);
        w.UInt16(ref WinActionId);
        w.UInt16(ref LoseActionId);
        w.UInt16(ref MVPActionId);
        w.List(ref ActiveCharacterSkinIds, Codecs.Int32, CollectionOptions.CountAsByte);
        w.Dict(ref SelectedCharacterSkinId, Codecs.UInt16, Codecs.Int32, CollectionOptions.CountAsByte);
        w.List(ref ActivePlayerIconIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.Bool(ref IsRobot);
        w.Bool(ref IsBan);
        w.Dict(ref ImageURLDict, Codecs.UInt16, Codecs.Record, CollectionOptions.CountAsByte);
        w.UInt16(ref ImageMaxIndex);
        w.UInt16(ref SprayIndex);
        w.UInt16(ref IconIndex);
        w.Byte(ref TestIndex);
        w.Int32(ref DataEndCount);
        w.Dict(ref WeaponKits, Codecs.Int32, Codecs.Int32List);
        w.Dict(ref ActiveWeaponKitIds, Codecs.Int32, Codecs.Int32);
        w.Dict(ref WeaponExpDict, Codecs.Int32, Codecs.Int32);
        w.Dict(ref WeaponExpLevelDict, Codecs.Int32, Codecs.Int32);
    }
}
