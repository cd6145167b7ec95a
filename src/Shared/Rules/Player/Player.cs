namespace Common;

/// <summary>
/// The record of a player. The client receives a copy when it connects, without the password, the statistics and other fields that only
/// servers need. After each accepted request, it updates its copy by the same rules as the server.
/// </summary>
public sealed partial class Player : MySerializable
{
    public int Id;

    /// <summary>The id of the connection on the server.</summary>
    public int Connection = -1;

    public string UserName = "";

    /// <summary>The account's password. It is never sent.</summary>
    public string? Password;

    public string Name = "";
    public GenderType Gender;

    /// <summary>The path of a built-in image, or the file name of an image that the player made.</summary>
    public string Icon = "PlayerIcon/pi0";

    public int CharacterClassId = Const.DEF_CHARACTER_ID;
    public bool IsRobot, IsBan;

    /// <summary>Whether the player is a game master and sees their tools. The server checks its own copy for each request.</summary>
    public bool IsGM;

    public long BlockChatTime;
    public Dictionary<PlayerItemType, int> ItemDict = [];

    /// <summary>The ids of recently met players, most recent first.</summary>
    public List<int> RecentlyPlayerList = [];

    // Owned rewards, by id
    public List<int> ActiveCharacterIds = [], ActiveEmotionIds = [], ActiveAnimationIds = [], ActiveSprayIds = [],
        ActiveWinActionIds = [], ActiveLoseActionIds = [], ActiveMVPActionIds = [], ActiveCharacterSkinIds = [],
        ActivePlayerIconIds = [], ActiveVoiceIds = [];

    // Rewards in use
    public int WinActionId = Const.DEF_WIN_ACTION[0], LoseActionId = Const.DEF_LOSE_ACTION[0], MVPActionId = Const.DEF_MVP_ACTION[0];

    /// <summary>The selected skin of each character.</summary>
    public Dictionary<int, int> SelectedCharacterSkinId = [];

    /// <summary>The images that the player made, by index.</summary>
    public Dictionary<int, ImageInfo?> ImageURLDict = [];

    /// <summary>The highest image index assigned so far.</summary>
    public int ImageMaxIndex;

    /// <summary>The indices of the images in use.</summary>
    public int SprayIndex, IconIndex;

    /// <summary>The kits on each weapon, by slot; 0 for an empty slot.</summary>
    public Dictionary<int, List<int>> WeaponKits = [];

    /// <summary>The number of unused copies of each kit, which the player owns but hasn't put on a weapon.</summary>
    public Dictionary<int, int> ActiveWeaponKitIds = [];

    /// <summary>The experience that each weapon has gained since its last level.</summary>
    public Dictionary<int, int> WeaponExpDict = [];

    public Dictionary<int, int> WeaponExpLevelDict = [];

    /// <summary>The number of matches played to the end. Matches without rewards, such as a repeated tutorial, don't count.</summary>
    public int DataEndCount;

    /// <summary>Sent, but not used.</summary>
    public int TestIndex;

    // Only set on servers
    public int DataGameCount, DataWinCount, DataConWinCount, DataConLoseCount, DataRank, DataScore, DataKill, DataKillSelf,
        DataKillFriend, DataDie, OpenChestCount;

    /// <summary>The id of the last gift of chests that the player received. For daily chests, it is the minute of the gift.</summary>
    public int RewardChestId = -1;

    /// <summary>The statistics of each mode.</summary>
    public Dictionary<int, PlayerGameData> DataGameRecord = [];

    /// <summary>The match styles of each mode.</summary>
    public Dictionary<int, PlayerGameStyleInfo> GameStyleInfo = [];

    // Only set on clients
    public List<PlayerBriefInfo>? FollowInfoList, FansInfoList;

    /// <summary>New rewards that the player hasn't looked at yet.</summary>
    public List<int> NewCollections = [];

    /// <summary>Recently used emotions, most recent first. They are stored on the device.</summary>
    public List<int> CommonEmojiIds = [];

    int level = 1, rank = 1, hideRank = 1, followersCount, fansCount, bothFollowCount;

    /// <summary>Calculated from the experience.</summary>
    public int Level { get => level; set => SetField(ref level, value, OnLevelUpdate); }

    /// <summary>Calculated from the score.</summary>
    public int Rank { get => rank; set => SetField(ref rank, value, OnRankUpdate); }

    /// <summary>Calculated from the hidden score.</summary>
    public int HideRank { get => hideRank; set => SetField(ref hideRank, value, OnHideRankUpdate); }

    /// <summary>The number of players that this player follows.</summary>
    public int FollowersCount { get => followersCount; set => SetField(ref followersCount, value, OnFollowersCountUpdate); }

    /// <summary>The number of players who follow this player and are followed back.</summary>
    public int BothFollowCount { get => bothFollowCount; set => SetField(ref bothFollowCount, value, OnBothFollowCountUpdate); }

    /// <summary>The number of players who follow this player.</summary>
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

    /// <summary>Raised with the previous number.</summary>
    public event Action<Player, int>? OnFansCountUpdate;

    void SetField(ref int field, int value, Action<Player>? changed)
    {
        if (field == value) return;
        field = value;
        changed?.Invoke(this);
    }

    /// <summary>The file name of the spray in use.</summary>
    public string? SprayFileName => ImageURLDict.GetValueOrDefault(SprayIndex)?.FileName;

    /// <summary>Returns the id of the skin selected for a character, or the character's own id if no skin is selected.</summary>
    public int GetSelectedSkin(int characterClassId) => SelectedCharacterSkinId.GetValueOrDefault(characterClassId, characterClassId);

    public int GetWeaponExpLevel(int weaponClassId) => WeaponExpLevelDict.GetValueOrDefault(weaponClassId, 1);
    public int GetWeaponExp(int weaponClassId) => WeaponExpDict.GetValueOrDefault(weaponClassId);
    public int GetKitCount(int kitId) => ActiveWeaponKitIds.GetValueOrDefault(kitId);

    /// <summary>Returns the match styles of a mode. If there are none yet, creates them.</summary>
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
