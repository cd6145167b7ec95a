using System.Numerics;

namespace Common;

/// <summary>Constants that client and servers share. Times are in seconds.</summary>
public static class Const
{
    // Addresses of services on the servers
    public const int HANDLE_START = 204;
    public const int PRE_HANDLE_COUNT = 6;
    public const int AAA_HANDLE = 210;
    public const int GM_HANDLE = 211;
    public const int LOCAL_LOG_HANDLE = 204;

    public const string CONFIG_PATH = "Bundles/Config/";

    /// <summary>Prefix of the text keys that translate robots' names. The robot's name follows it.</summary>
    public const string ROBOT_NAME_KEY = "robot_name_";
    public const int SERIALIZE_FLAG = 0xFEDCBA9;
    public const float Epsilon = 0.00001f;

    // Factions and classes with a special role
    public const int WEAPON_FACTION = 100;
    public const int MonsterFaction = 9999;
    public const int DEF_CHARACTER_ID = 100;
    public const int NOVICE_GAME_CLASS_ID = 34;
    public const int NOVICE_CHARACTER_CLASS_ID = 110;
    public const int NOVICE_WEAPON_CLASS_ID = 0;
    public const int GAME_TRAINING_CLASS_ID = 24;
    public const int SUPPLY_BOX_CLASS_ID = 327;
    public const int EXP_ITEM_ID = 557;
    public const int EXP_ITEM_VALUE = 25;

    /// <summary>The plain character that demonstrates poses.</summary>
    public const int BLACK_MAN_ID = 299;

    // The areas of the navigation mesh that entities may enter
    public const int NAV_MASK = 8;
    public const int NAV_MASK_ROBOT = 12;
    public const int NAV_MASK_ROBOT_TARGET = 44;
    public const int NAV_MASK_DROP = 44;
    public const int NAV_MASK_ENTITY = 0;
    public const int NAV_MASK_WEAPON_FLY = 0;

    // Server timeouts
    public const float MATCH_SUCCESS_TIME_OUT = 30;
    public const float TEAM_OFFLINE_KICK_TIME = 120;
    public const float GAME_OFFLINE_KICK_TIME = 300;
    public const float GAME_END_DESTROY_TIME = 300;
    public const float PLAYER_OFFLINE_DISCONNECT_TIME = 60;
    public const float WAIT_OFFLINE_KICK_TIMEOUT = 5;
    public const float ALL_OFFLINE_DESTROY_GAME_TIMEOUT = 60;
    public const float START_GAME_CONNECT_TIMEOUT = 30;
    public const float CHANGE_CHARACTER_TIMEOUT = 30;
    public const float WAIT_COUNT_DOWN_TIME = 10;

    // Matches
    public const int DEF_AI_RANK = 5;
    public const int STANDARD_ROBOT_RANK = 4;
    public const int BAG_CAPACITY = 8;
    public const float RUSH_DELAY = 4;
    public const int ROLL_THROW_INDEX = 1;
    public const float STANDARD_TRACK_LENGTH = 10;
    public static readonly Vector3 STANDARD_TRACK_END_POS = new(0, 0, 10);
    public const int GRID_TERRAIN_ADD_MSG_MAX_LENGTH = 256;
    public const int DEF_NODE_WEIGHT = 10000;

    // Limits of a player's data
    public const float PLAYER_EQUIP_WEAPON_COUNT = 6;
    public const int NAME_MAX_LENGTH = 12;
    public const int MAX_EMOJI_PER_TYPE = 1000;
    public const int MAX_COMMON_EMOJI_COUNT = 10;
    public const int MAX_FOLLOWER = 100;
    public const int RECENTLY_MAX = 10;

    /// <summary>Players with at most this score don't lose any of it when they lose a match.</summary>
    public const int PROTECT_RANK_STAR = 10;

    public static readonly IReadOnlyDictionary<PlayerItemType, int> PlayerItemMaxValue = new Dictionary<PlayerItemType, int>
    {
        [PlayerItemType.Money] = 999999999,
        [PlayerItemType.Diamond] = 999999999,
        [PlayerItemType.Score] = 999999999,
        [PlayerItemType.HideScore] = 999999999,
        [PlayerItemType.Exp] = 999999999,
        [PlayerItemType.Medal] = 999999999,
        [PlayerItemType.Chest] = 10,
    };

    // What new players own
    public const int DEF_CHEST_AMOUNT = 5;
    public static readonly IReadOnlyList<int> DEF_ACTIVE_CHARACTER = [110];
    public static readonly IReadOnlyList<int> DEF_ACTIVE_EMOTION = [1000, 1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 1009];
    public static readonly IReadOnlyList<int> DEF_ACTIVE_ANIMATION = [];
    public static readonly IReadOnlyList<int> DEF_ACTIVE_SPRAY = [];
    public static readonly IReadOnlyList<int> DEF_WIN_ACTION = [6000];
    public static readonly IReadOnlyList<int> DEF_LOSE_ACTION = [5000];
    public static readonly IReadOnlyList<int> DEF_MVP_ACTION = [7000];
    public static readonly IReadOnlyList<int> DEF_PLAYER_ICON = [7000, 7001, 7002, 7003, 7004, 7005];
    public static readonly IReadOnlyList<int> DEF_VOICE = [8000, 8001, 8002, 8003, 8004];
    public static readonly IReadOnlyList<string> DEF_SPRAY = ["Spray/2000"];

    /// <summary>Kit ids with their number of copies.</summary>
    public static readonly IReadOnlyDictionary<int, int> DEF_KITS =
        new Dictionary<int, int> { [8000] = 1, [8001] = 2, [8002] = 1, [8003] = 3, [8004] = 2 };

    // Chests and the store
    /// <summary>When players get their daily chests: year, month, day, hour and minute of a daily <see cref="ScheduleDate"/>.</summary>
    public static readonly IReadOnlyList<string> DAILY_REWARD_SCHEDULE = ["0 0 0 6 0", "0 0 0 6 0", "0 0 0 12 0", "0 0 0 18 0"];
    public const int DAILY_REWARD_CHEST = 1;
    public const int CHEST_NEED_MEDAL = 10;
    public const int REWARD_PER_CHEST = 3;

    /// <summary>The products of the store, with the number of diamonds in each.</summary>
    public static readonly IReadOnlyDictionary<string, int> IAP_PRODUCT_INFO = new Dictionary<string, int>
    {
        ["com.varn.tumblix.diamond.6"] = 60,
        ["com.varn.tumblix.diamond.30"] = 330,
        ["com.varn.tumblix.diamond.68"] = 800,
        ["com.varn.tumblix.diamond.128"] = 1600,
        ["com.varn.tumblix.diamond.328"] = 4300,
        ["com.varn.tumblix.diamond.648"] = 9000,
    };

    // Chat and lists
    public const float SEND_CHAT_FREQUENCY = 0.5f;
    public const int SEND_COUNT_ONCE = 10;
    public const int SEND_POOL_SIZE = 20;
    public const int ITEM_COUNT_PER_PAGE = 20;
    public const int TOP_MAX = 100;

    // Images made by players; sizes in pixels and bytes
    public const int MAX_IMAGE = 11;
    public const int MAX_SPRAY = 4;
    public const int MAX_PHOTO = 7;
    public const int IMAGE_DEFAULT_SIZE = 32;
    public const int IMAGE_MAX_SIZE = 262144;
    public const int DRAW_HISTORY_SIZE = 10;
    public static readonly IReadOnlyList<int> SUPPORT_RESULUTION = [16, 32, 64];

    public const string ATLAS_CHARACTER = "character";
    public const string ATLAS_SKILL = "skill";
    public const string ATLAS_WEAPON = "weapon";
}
