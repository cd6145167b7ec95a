/*
 * Numbers the requests, because the record alone does not tell them apart: several ids name the
 * same one, such as PlayerRequestData or IntRequest. The ids rise down the list without a repeat,
 * in blocks with gaps between them. Where a comment names a record, both ends have to agree on the
 * id and on that record's field order. The values are constants, which the compiler copies into
 * the assemblies that use them, so a changed number reaches those only when they are rebuilt too.
 */
namespace Common;

/// <summary>Ids of requests. The comments name the request and reply records that the client uses.</summary>
public static class ReqType
{
    /// <summary>
    /// The base that FormatReqId subtracts: AAA_LOGIN, 1001, is shown as 1. To look up a number
    /// from a log, add 1000 first. A logged 1102 stands for 2102, PLAYER_DEBUG_AWARD, and not for
    /// PLAYER_TEAM_TRANSFER, whose full id is 1102 and which is logged as 102. FormatReqId does not
    /// check the range, so an id below 1000 comes out negative. A change here shifts the logged
    /// numbers but not the ids, since each id is written out in full.
    /// </summary>
    public const int RPC_START = 1000;
    public const int AAA_LOGIN = 1001; // AAALoginRequest
    public const int AAA_DESTROY = 1002;
    public const int AAA_ROBOT_CONNECT = 1003;
    public const int AAA_GET_PLAYER_INFO = 1004;
    public const int AAA_REGISTER = 1005; // AAARegisterRequest
    public const int AAA_BROADCAST = 1006;

    /// <summary>
    /// 1007 has no name here, and there are more such gaps below. Each value is explicit, so adding
    /// or removing an entry does not renumber the ones after it.
    /// </summary>
    public const int AAA_BROADCAST_REWARD = 1008;

    public const int PLAYER_START_GAME = 1050; // PlayerStartGameRequest
    /// <summary>
    /// Exit and resume name the same record, so only the id says which of the two is meant.
    /// </summary>
    public const int PLAYER_EXIT_GAME = 1051; // PlayerRequestData
    public const int PLAYER_RESUME_GAME = 1052; // PlayerRequestData
    public const int PLAYER_PING = 1053; // PlayerPingRequest

    public const int PLAYER_MAIL = 1056; // RequestData
    public const int PLAYER_CHANGE_NAME = 1057; // PlayerChangeNameRequest
    public const int PLAYER_CHANGE_ICON = 1058; // PlayerChangeIconRequest
    public const int PLAYER_ROBOT_TEAM_JOIN = 1059;
    public const int PLAYER_AWARD = 1060;

    public const int PLAYER_PUNISH = 1063;
    public const int PLAYER_DC_OPERATE = 1064; // PlayerDCOperateRequest
    public const int PLAYER_GAME_RECORD = 1065;
    public const int PLAYER_FEEDBACK = 1066; // DCFeedbackReq
    public const int PLAYER_TRANSFER = 1067;
    public const int PLAYER_CHANGE_GENDER = 1068; // PlayerChangeGenderRequest
    public const int PLAYER_CHAT_ADD_MESSAGE = 1069; // PlayerChatMessageRequest
    public const int PLAYER_CHAT_SUBSCRIBE = 1070; // PlayerChatSubscribeRequest
    /// <summary>
    /// Takes a plain UIntRequest, unlike PLAYER_CHAT_SUBSCRIBE, so code that reads one of the pair
    /// cannot read the other.
    /// </summary>
    public const int PLAYER_CHAT_UNSUBSCRIBE = 1071; // UIntRequest
    public const int PLAYER_BLOCK_CHAT = 1072;
    public const int PLAYER_UPLOAD_IMAGE = 1073; // PlayerUploadImageRequest, answered by PlayerUploadImageResponse

    /// <summary>
    /// Deleting an image and changing the spray both send an IntRequest. What its number means
    /// depends on the id, so a mix-up of the two would still be read without an error.
    /// </summary>
    public const int PLAYER_DELETE_IMAGE = 1075; // IntRequest
    public const int PLAYER_CHANGE_SPRAY = 1076; // IntRequest
    public const int PLAYER_GET_OSS_TOKEN = 1077; // RequestData
    public const int PLAYER_EDIT_IMAGE = 1078; // PlayerEditImageRequest
    public const int PLAYER_GAME_STYLE_RECORD = 1079;
    public const int PLAYER_WEAR_WEAPON_KIT = 1080; // IntArrayRequest
    public const int PLAYER_TAKEOFF_WEAPON_KIT = 1081; // IntArrayRequest
    public const int PLAYER_GAME_ADD_WEAPON_EXP = 1082;
    /// <summary>
    /// Takes a single number, whereas wearing and taking off kits take an array.
    /// </summary>
    public const int PLAYER_SELL_KIT = 1083; // IntRequest

    /// <summary>
    /// PlayerTeamCreateRequest holds the same three fields as PlayerTeamTransferRequest, but here
    /// the mode and the faction are both sent as Int32.
    /// </summary>
    public const int PLAYER_TEAM_CREATE = 1090; // PlayerTeamCreateRequest
    public const int PLAYER_TEAM_JOIN = 1091; // PlayerTeamJoinRequest, answered by TeamResponse
    public const int PLAYER_TEAM_LEAVE = 1092; // RequestData
    public const int PLAYER_TEAM_SIT = 1093; // PlayerTeamSitRequest
    /// <summary>
    /// Shares PlayerTeamSitRequest with PLAYER_TEAM_SIT. The record has only the faction and the
    /// index of the seat, so the id decides between taking a free seat and asking its holder for
    /// it.
    /// </summary>
    public const int PLAYER_TEAM_ASK_SIT = 1094; // PlayerTeamSitRequest
    public const int PLAYER_TEAM_INVITE = 1095; // PlayerTeamInviteRequest
    public const int PLAYER_INVITE_JOIN_TEAM = 1096;
    public const int PLAYER_TEAM_START_GAME = 1097; // RequestData
    public const int PLAYER_TEAM_KICK = 1098; // PlayerTeamKickRequest
    public const int PLAYER_TEAM_SWITCH = 1099; // PlayerTeamSwitchRequest
    public const int PLAYER_TEAM_ADD_ROBOT = 1100; // PlayerTeamAddRobotRequest

    /// <summary>
    /// PlayerTeamTransferRequest sends the mode as UInt16 and the faction as SByte, so it is
    /// shorter than the create request and the two cannot be read by the same code. A mode id has
    /// to lie between 0 and 65535 to fit.
    /// </summary>
    public const int PLAYER_TEAM_TRANSFER = 1102; // PlayerTeamTransferRequest

    public const int PLAYER_NOTIFICATION_GET = 1140; // RequestData

    /// <summary>
    /// PlayerOpenChestRequest adds no fields to PlayerRequestData. The reply sends the number of
    /// rewards as a byte, so one reply can list at most 255 of them.
    /// </summary>
    public const int PLAYER_OPEN_CHEST = 1160; // PlayerOpenChestRequest, answered by PlayerOpenChestResponse
    public const int PLAYER_COLLECTION_ACTIVE = 1161; // PlayerCollectionActiveRequest
    public const int PLAYER_COLLECTION_EQUIP = 1162; // IntRequest

    public const int PLAYER_TOP_GET = 1170; // IntRequest
    public const int PLAYER_TOP_UPDATE = 1171;

    public const int PLAYER_GET_GAME_RECORD = 1180; // PlayerGetGameRecordRequest

    public const int LOBBY_DESTROY_GAME = 1200;
    public const int LOBBY_NOTIFY_GAME_END = 1201;
    public const int LOBBY_KICK_OUT_GAME = 1202;
    public const int LOBBY_START_GAME_TEAM = 1203;

    public const int LOBBY_KICK_OUT_OBSERVE_GAME = 1205;

    public const int LOBBY_NOTIFY_GAME_START = 1208;

    /// <summary>
    /// These four follow the order of the LogType enum: LOG_DEBUG plus the value of LogType.Error,
    /// 1250 + 3, is LOG_ERROR, 1253. Keep the two in step if either changes.
    /// </summary>
    public const int LOG_DEBUG = 1250;
    public const int LOG_INFO = 1251;
    public const int LOG_WARN = 1252;
    public const int LOG_ERROR = 1253;
    /// <summary>
    /// One id covers all levels, because LogRequest carries its LogType in the record instead of in
    /// the id.
    /// </summary>
    public const int CLIENT_LOG = 1254; // LogRequest

    public const int GAME_MOVE = 1300; // MoveRequest, answered by ActionResponse
    public const int GAME_STOP = 1301; // StopRequest

    public const int GAME_END_ACTION = 1304;
    public const int GAME_DESTROY_ENTITY = 1305;

    public const int GAME_THROW_WEAPON = 1307;
    public const int GAME_WEAPON_FLY_END = 1308;
    public const int GAME_CATCH_WEAPON = 1309; // GameRequestData, answered by ActionResponse
    public const int GAME_CATCH_CHARACTER = 1310; // CatchCharacterRequest, answered by CatchCharacterResponse
    public const int GAME_DROP_CHARACTER = 1311; // GameRequestData
    public const int GAME_THROW_CHARACTER = 1312;
    public const int GAME_SWITCH_WEAPON = 1313; // GameRequestData
    public const int GAME_ACTION_CHANGE_TYPE = 1314;
    public const int GAME_PICK_SPARE_WEAPON = 1315; // PickWeaponRequest
    public const int GAME_TOUCH_ITEM = 1316;
    public const int GAME_FALL = 1317; // FallRequest, answered by ActionResponse
    public const int GAME_END_FALL = 1318; // FallEndRequest
    public const int GAME_END_SKILL = 1319; // ActionEndRequest, answered by ActionEndResponse
    /// <summary>
    /// The attack and throw buttons share AttackBtnRequest, so the id has to say which button it
    /// was and whether it went up or down. Do not work out one id from the other: attack has up at
    /// 1320 and down at 1321, the action button has down at 1342 and up at 1343, and throw has up
    /// at 1322 but down at 1345.
    /// </summary>
    public const int GAME_BTN_ATTACK_UP = 1320; // AttackBtnRequest
    public const int GAME_BTN_ATTACK_DOWN = 1321; // AttackBtnRequest
    public const int GAME_BTN_THROW_UP = 1322; // AttackBtnRequest
    public const int GAME_DAMAGE = 1323;
    public const int GAME_BTN_AIM_ATTACK_UP = 1324; // AimAttackBtnRequest
    public const int GAME_BTN_AIM_ATTACK_DOWN = 1325; // AimAttackBtnRequest
    public const int GAME_BTN_AIM_EXIT = 1326; // GameRequestData
    public const int GAME_SKILL_TRIGGER = 1327;
    public const int GAME_SKILL_TRIGGER_END = 1328;

    public const int GAME_EMOTION = 1331; // EmotionRequest
    public const int GAME_TURN = 1332; // TurnRequest, answered by ActionResponse
    public const int GAME_STOP_TURN = 1333; // RequestData
    public const int GAME_ACTION = 1334;
    public const int GAME_FAKE_ATTACK_DOWN = 1335;
    public const int GAME_BTN_SKILL_UP = 1336; // SkillBtnRequest
    public const int GAME_BTN_SKILL_DOWN = 1337; // SkillBtnRequest
    public const int GAME_ACTION_LIST = 1338;
    public const int GAME_COLLIDER_ENABLE = 1339;
    public const int GAME_STORE_UPDATE_GOODS = 1340;
    public const int GAME_BUY_ITEM = 1341; // BuyItemRequest
    public const int GAME_BTN_ACTION_DOWN = 1342; // GameRequestData
    public const int GAME_BTN_ACTION_UP = 1343; // GameRequestData
    public const int GAME_BTN_SKILL_AIM_UP = 1344; // SkillBtnAimRequest
    public const int GAME_BTN_THROW_DOWN = 1345; // AttackBtnRequest
    public const int GAME_CURE = 1346;

    /// <summary>
    /// Easily confused with GAME_BTN_AIM_ATTACK_UP, 1324. The records differ as well:
    /// AttackBtnAimRequest here, AimAttackBtnRequest there.
    /// </summary>
    public const int GAME_BTN_ATTACK_AIM_UP = 1349; // AttackBtnAimRequest
    public const int GAME_VOICE_MSG = 1350; // VoiceMsgRequest
    public const int GAME_EXTRA_ANIMATION = 1351; // ExtraAnimationRequest
    public const int GAME_SPRAY = 1352; // SprayRequest
    public const int GAME_BAG_CLICK = 1353; // IntRequest
    public const int GAME_BAG_PICK = 1354; // PickToBagRequest
    public const int GAME_BAG_DROP = 1355; // IntRequest
    public const int GAME_FORCE_SPAWN_WEAPON = 1356; // WeaponSpawnRequest
    /// <summary>
    /// Uses the same request and reply records as GAME_MOVE, so a handler has to look at the id to
    /// know which movement it is. Its end, however, is a bare RequestData, while GAME_STOP takes a
    /// StopRequest.
    /// </summary>
    public const int GAME_SECONDARY_MOVE = 1357; // MoveRequest, answered by ActionResponse
    public const int GAME_SECONDARY_MOVE_END = 1358; // RequestData
    public const int GAME_PLANE_DROP = 1359; // RequestData

    /// <summary>
    /// The GAME_ ids go on here after a jump from 1359, and again at 2101 for debugging, so a
    /// single range check does not cover that prefix.
    /// </summary>
    public const int GAME_CHARACTER_RELIVE = 1500;
    public const int GAME_SPAWN_ENTITY = 1501;
    public const int GAME_UPDATE_ROBOT_INFO = 1502;
    public const int GAME_DRIVE_AI = 1503;
    public const int GAME_DRIVE_AI_PRECISE = 1504;
    public const int GAME_DRIVE_PHY = 1505;
    public const int GAME_SPAWN_WEAPON = 1506;
    public const int GAME_CHECK_COMPLETE = 1507;
    public const int GAME_SPAWN_MONSTER = 1508;
    public const int GAME_CLIENT_READY = 1509; // GameRequestData
    /// <summary>
    /// The three steps of a character change each have their own record: a number here, no more
    /// than GameRequestData for the start, and a bool for the end.
    /// </summary>
    public const int GAME_CHANGE_CHARACTER = 1510; // IntRequest
    public const int GAME_CHANGE_CHARACTER_START = 1511; // GameRequestData
    public const int GAME_CHANGE_CHARACTER_END = 1512; // BoolRequest

    public const int GAME_RESTART_MATCH = 1530;

    public const int GAME_MONSTER_DEFENCE_BATCH = 1540;

    /// <summary>
    /// The guide has its own ids for driving AI and for spawning and destroying entities, separate
    /// from GAME_DRIVE_AI, GAME_SPAWN_ENTITY and GAME_DESTROY_ENTITY. Of each pair, only the
    /// guide's id has a client record noted.
    /// </summary>
    public const int GAME_GUIDE_DRIVE_AI = 1550; // DriveAiRequest
    public const int GAME_GUIDE_SPAWN_ENTITY = 1551; // GuideSpawnEntityRequest
    public const int GAME_GUIDE_ENEMY_APPEAR = 1552; // GameRequestData
    public const int GAME_GUIDE_DESTROY_ENTITY = 1553; // DestroyEntityRequest
    public const int GAME_GUIDE_END_GAME = 1554; // GameRequestData
    public const int GAME_GUIDE_RECORD_PROGRESS = 1555; // IntRequest

    public const int ROBOT_REGISTER = 1600;
    public const int ROBOT_START_GAME = 1601;
    public const int ROBOT_ENTER_TEAM = 1602;

    public const int PLAYER_INFO_ONLINE = 1704;
    public const int PLAYER_INFO_IN_GAME = 1705;

    public const int PLAYER_INFO_GET = 1709; // PlayerInfoGetRequest

    public const int PLAYER_INFO_MARK_DIRTY = 1711;
    public const int PLAYER_INFO_GET_STATUS = 1712; // PlayerInfoGetStatusRequest
    public const int PLAYER_INFO_SEARCH = 1713;

    public const int TEAM_KICK_SERVICE = 1850;
    public const int TEAM_SET_STATUS = 1851;

    public const int SQL_QUERY = 1900;
    public const int SQL_INSERT = 1901;
    public const int SQL_UPDATE = 1902;
    public const int SQL_DELETE = 1903;
    public const int SQL_STATE_CHANGE = 1904;
    public const int SQL_UPDATE_SELF = 1905;
    public const int SQL_STATEMENT_QUERY = 1906;

    /// <summary>
    /// Not the id that the client uses with PlayerDCOperateRequest, which is PLAYER_DC_OPERATE,
    /// 1064.
    /// </summary>
    public const int DC_OPERATE = 2000;
    public const int DC_PLAYER_ITEM = 2001;
    public const int DC_GAME_BEHAVIOUR = 2002;
    public const int DC_START_GAME = 2003;
    public const int DC_END_GAME = 2004;

    public const int DC_REGISTER = 2007;
    public const int DC_CHANGE_NAME = 2008;
    public const int DC_CHANGE_ICON = 2009;
    public const int DC_TEAM = 2010;

    public const int DC_BUY_WEAPON = 2012;
    public const int DC_LOGIN = 2013;
    public const int DC_RECONNECT = 2014;
    public const int DC_DISCONNECT = 2015;
    public const int DC_PLAYER_COUNT = 2016;
    public const int DC_GAME_COUNT = 2017;
    public const int DC_TEAM_COUNT = 2018;

    public const int DC_LEVEL = 2020;
    public const int DC_RANK = 2021;
    public const int DC_HIDERANK = 2022;
    public const int DC_FEEDBACK = 2023;
    public const int DC_GAME = 2024;
    public const int DC_ACTIVE_CHARACTER = 2025;

    public const int DC_PICK_WEAPON = 2027;
    public const int DC_CHANGE_GENDER = 2028;
    public const int DC_DEVICE = 2029;
    public const int DC_CHEST_AWARD = 2030;
    public const int DC_ACTIVE_COLLECTION = 2031;
    public const int DC_EQUIP_COLLECTION = 2032;
    public const int DC_XJL_COMPLETE_COUNT = 2033;
    public const int DC_GUIDE_GAME_PROGRESS = 2034;
    public const int DC_WEAPON_KIT = 2035;

    public const int GAME_DEBUG_ADD_SPEED = 2101; // DebugSpeedRequest
    /// <summary>
    /// Uses PlayerAwardRequest, whose dictionary sends item types as bytes and its count as a byte,
    /// so one request holds at most 255 kinds of item.
    /// </summary>
    public const int PLAYER_DEBUG_AWARD = 2102; // PlayerAwardRequest
    public const int GAME_DEBUG_CHANGE_SCORE = 2103; // DebugGameScoreRequest

    public const int GM_ADD_NOTICE = 2200;
    public const int GM_REMOVE_NOTICE = 2201;
    public const int GM_SET_PRIVILEGE = 2202;
    public const int GM_BAN_PLAYER = 2203;
    public const int GM_BLOCK_CHAT = 2204;
    public const int GM_SEND_MESSAGE = 2205;
    public const int GM_EDIT_MESSAGE = 2206;
    public const int GM_DELETE_MESSAGE = 2207;
    public const int GM_QUERY_MESSAGE = 2208;
    public const int GM_ADD_PROP = 2209;
    public const int GM_FORCE_DESTROY_GAME = 2210; // GMPlayerForceDestroyGameRequest
    public const int GM_QUERY_LOBBY_GAMA_INFO = 2211; // PlayerRequestData
    public const int GM_LOBBY_CLOSE_NODE = 2212;
    public const int GM_LOBBY_CANCEL_CLOSE_NODE = 2213;
    public const int GM_AAA_CLOSE_NODE = 2214;
    public const int GM_AAA_CANCEL_CLOSE_NODE = 2215;

    public const int NOTICE_GET = 2300;

    public const int PLAYER_OBSERVE_GAME = 2400; // PlayerObserveGameRequest
    public const int PLAYER_EXIT_OBSERVE_GAME = 2401; // PlayerRequestData
    public const int PLAYER_REQUEST_GAME_LIST = 2402; // PlayerGameListRequest

    public const int PM_CREATE = 2500;
    public const int PM_DESTROY = 2501;
    public const int PM_DISCONNECT = 2502;
    public const int PM_RECONNECT = 2503; // IntArrayRequest
    public const int PM_LOGIN_PREPARE = 2504;
    public const int PM_CONNECT = 2505; // IntArrayRequest
    public const int PM_ALIVE = 2506;
    public const int PM_CLOSE_NODE = 2507;

    /// <summary>
    /// The first four ids lie 50 above their PM_ namesakes, but the rest do not: PM_CONNECT is 2505
    /// and GAMA_CONNECT is 2557. Look each one up instead of adding 50.
    /// </summary>
    public const int GAMA_CREATE = 2550;
    public const int GAMA_DESTROY = 2551;
    public const int GAMA_DISCONNECT = 2552;
    public const int GAMA_RECONNECT = 2553;
    public const int GAMA_PRE_START = 2554;

    public const int GAMA_PRE_START_TEAM = 2556;
    public const int GAMA_CONNECT = 2557; // IntArrayRequest

    public const int GAMA_PLAYER_EXIT = 2559;
    public const int GAMA_PLAYER_KICKOUT = 2560;
    public const int GAMA_PRE_OBSERVE = 2561;
    public const int GAMA_ALIVE = 2562;
    public const int GAMA_CLOSE_NODE = 2563;

    public const int SCHEDULE_REGISTER = 2700;

    public const int START_REWARD = 2750;
    public const int PLAYER_REWARD_CHEST = 2751;
    public const int PLAYER_REQUEST_CHEST = 2752;

    public const int PLAYER_ADD_FOLLOW = 2801; // PlayerFollowRequest
    /// <summary>
    /// Adding and removing a follow share PlayerFollowRequest, so the id alone carries the
    /// direction.
    /// </summary>
    public const int PLAYER_REMOVE_FOLLOW = 2802; // PlayerFollowRequest
    public const int PLAYER_ADD_FANS = 2803;
    public const int PLAYER_REMOVE_FANS = 2804;
    public const int PLAYER_GET_FRIENDS = 2805; // PlayerGetFriendsRequest
    public const int PLAYER_SEARCH = 2806; // StringRequest

    public const int PLAYER_GET_RELATION = 2808; // IntRequest
    public const int PLAYER_ADD_BOTH_FOLLOW = 2809;
    public const int PLAYER_REMOVE_BOTH_FOLLOW = 2810;

    public const int CHAT_ADD_MESSAGE = 2900;
    public const int CHAT_SUBSCRIBE = 2901;
    public const int CHAT_UNSUBSCRIBE = 2902;

    public const int HTTP_GET = 3000;
    public const int HTTP_POST = 3001;
    public const int HTTP_RESPONSE = 3002;

    public const int OSS_TOKEN = 3050;

    // Image files on servers without a cloud image store
    public const int PICTURE_LOAD = 3060; // StringRequest, answered by PictureResponse
    public const int PICTURE_SAVE = 3061; // PictureSaveRequest
    /// <summary>
    /// Takes the same StringRequest as PICTURE_LOAD, so sending the wrong one of these two ids
    /// would delete a picture instead of loading it.
    /// </summary>
    public const int PICTURE_DELETE = 3062; // StringRequest

    /// <summary>Returns the id as logs show it, relative to <see cref="RPC_START"/>.</summary>
    public static int FormatReqId(int id) => id - RPC_START;
}
