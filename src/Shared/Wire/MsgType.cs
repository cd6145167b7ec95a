/*
 * Numbers the messages that servers push, so that the receiver can tell from the id which record
 * to read. The ids are written out in full and grouped in blocks with gaps: player from 11001,
 * game from 11050, team from 11500, notice from 11600, lobby at 11650, chat from 11700 and two
 * more game ids from 11750. Some ids share a record class, so a handler has to be chosen by id,
 * not by class. Constants are copied into the assemblies that use them, so a changed number needs
 * a rebuild of both sender and receiver.
 */
namespace Common;

/// <summary>Ids of the messages that servers push to clients. The comments name the record that the client expects.</summary>
public static class MsgType
{
    /// <summary>
    /// The base that FormatMsgId subtracts: 11051 is shown as 51 and 11500 as 500. The ids aren't
    /// derived from it, so changing it alters the logged numbers but no id.
    /// </summary>
    public const int MSG_START = 11000;
    public const int PLAYER_LOGIN_REPLACE = 11001;
    public const int PLAYER_AWARD = 11002; // PlayerAwardMsg
    /// <summary>
    /// Shares its record class with PLAYER_AWARD, so only the id tells the two apart, and a change
    /// to the fields of PlayerAwardMsg affects both.
    /// </summary>
    public const int PLAYER_PUNISH = 11003; // PlayerAwardMsg
    public const int PLAYER_REWARD_CHEST = 11004; // PlayerRewardChestMsg
    public const int PLAYER_FANS_ADD = 11005;
    public const int PLAYER_FANS_REMOVE = 11006;
    public const int PLAYER_BE_INVITE_GAME = 11007; // PlayerInviteJoinTeamMsg
    public const int PLAYER_BOTH_FOLLOW_ADD = 11008;
    public const int PLAYER_BOTH_FOLLOW_REMOVE = 11009;
    public const int PLAYER_GAME_DATA_UPDATE = 11010; // IntMsg
    public const int PLAYER_KICK_OUT = 11011;
    public const int PLAYER_CONNECT = 11012; // PlayerConnectMsg
    public const int PLAYER_WEAPON_EXP_UPDATE = 11013; // IntDictMsg

    /// <summary>
    /// The numbers from 11014 to 11049 aren't assigned here, so player messages can be added
    /// without renumbering the game block that starts here.
    /// </summary>
    public const int GAME_RE_ENTER = 11050; // LobbyReEnterMsg
    public const int GAME_ENTITY_APPEAR = 11051; // EntityAppearMsg
    public const int GAME_ENTITY_DISAPPEAR = 11052; // EntityDisappearMsg
    public const int GAME_ENTITY_LIST_APPEAR = 11053; // EntityListAppearMsg
    public const int GAME_DESTROY = 11054;
    public const int GAME_KICK_OUT = 11055; // GameKickOutMsg

    /// <summary>
    /// Not to be confused with LOBBY_GAME_START, which has another id, 11650, and another record.
    /// </summary>
    public const int GAME_START = 11057; // GameStartMsg
    public const int GAME_RECONNECT = 11058;

    public const int GAME_GRID_TERRAIN_UPDATED = 11064; // GameGridTerrainUpdatedMsg
    public const int GAME_GRID_TERRAIN_CLEAR_LIST = 11065; // GameGridTerrainClearListMsg
    public const int GAME_START_COMPLETE = 11066; // GameIntMsg

    /// <summary>
    /// Uses the same record as GAME_ENTITY_LIST_APPEAR, while the next id, despite its similar
    /// name, has a record of its own.
    /// </summary>
    public const int GAME_ENTITY_ADD = 11068; // EntityListAppearMsg
    public const int GAME_GRID_TERRAIN_ENTITY_ADD = 11069; // GridTerrainEntityListAppearMsg
    public const int GAME_GRID_TERRAIN_CLEAR_GRID = 11070; // GameGridTerrainClearGridMsg
    public const int GAME_GRID_TERRAIN_GRID_UPDATED = 11071; // GameGridTerrainGridUpdatedMsg
    /// <summary>
    /// Uses the same record as GAME_ENTITY_APPEAR. Code that looks only at the class of the record
    /// would take one for the other.
    /// </summary>
    public const int GAME_ME_CHARACTER_CREATE = 11072; // EntityAppearMsg
    /// <summary>
    /// Adding and removing aren't symmetrical: this message comes with a PlayerListMsg, the removal
    /// with a GameIntMsg.
    /// </summary>
    public const int GAME_PLAYER_ADD = 11073; // PlayerListMsg
    public const int GAME_PLAYER_REMOVE = 11074; // GameIntMsg
    public const int GAME_CHANGE_CHARACTER_TIME = 11075; // GameLongMsg

    public const int GAME_ACTION = 11100; // ActionMsg

    public const int GAME_SKILL_ACTION = 11102; // SkillActionMsg
    public const int GAME_HIT = 11103; // HitMsg

    public const int GAME_DROP_CHARACTER = 11105; // DropCharacterMsg
    public const int GAME_ACTION_WITH_ENTITY = 11106; // ActionWithEntityMsg
    public const int GAME_ACTION_END = 11107; // ActionEndMsg
    /// <summary>
    /// Single and list forms are separate messages with separate records: GAME_ACTION and this one,
    /// GAME_ACTION_END and GAME_ACTION_END_LIST. A handler for one form can't read the other.
    /// </summary>
    public const int GAME_ACTION_LIST = 11108; // ActionListMsg
    public const int GAME_TOUCH_ITEM = 11109; // TouchItemMsg
    public const int GAME_DROP_ENTITY = 11110; // DropEntityMsg
    public const int GAME_SET_EXP = 11111; // SetExpMsg
    public const int GAME_SET_BULLET = 11112; // WeaponBulletMsg
    public const int GAME_SIMPLE_HIT = 11113; // SimpleHitMsg
    public const int GAME_ACTION_END_LIST = 11114; // ActionEndListMsg

    public const int GAME_FIX_POS = 11116; // FixPosMsg
    public const int GAME_EMOTION = 11117; // EmotionMsg
    public const int GAME_SPEEK = 11118; // SpeekMsg
    public const int GAME_SWITCH_WEAPON = 11119; // SwitchWeaponMsg
    public const int GAME_TRANSFER_BULLET = 11120; // TransferBulletMsg
    public const int GAME_SKILL_READY = 11121; // SkillReadyMsg
    public const int GAME_ENTITY_SPAWN = 11122; // EntitySpawnMsg
    public const int GAME_ENTITY_SPAWN_PREPARE = 11123; // EntitySpawnPrepareMsg
    public const int GAME_STORE_UPDATE_GOODS = 11124; // StoreUpdateGoodsMsg
    public const int GAME_BUY = 11125; // BuyMsg
    public const int GAME_ADD_MONEY = 11126; // AddMoneyMsg
    /// <summary>
    /// Entering and leaving share StoreMenuMsg, so the direction is known only from the id.
    /// </summary>
    public const int GAME_ENTER_STORE = 11127; // StoreMenuMsg
    public const int GAME_LEAVE_STORE = 11128; // StoreMenuMsg
    public const int GAME_SHOW_ACTION_BTN = 11129; // ActionBtnMsg
    /// <summary>
    /// Comes with the general GameMessageData instead of the ActionBtnMsg of GAME_SHOW_ACTION_BTN,
    /// so the two need different handling.
    /// </summary>
    public const int GAME_HIDE_ACTION_BTN = 11130; // GameMessageData
    public const int GAME_BREAK_SHIELD = 11131; // BreakShieldMsg
    public const int GAME_DEBUG_TAG = 11132; // DebugTagMsg
    public const int GAME_WEAPON_ENEGY = 11133; // WeaponEnegyMsg
    public const int GAME_VOICE_MSG = 11134; // GameVoiceMsg
    public const int GAME_EXTRA_ANIMATION = 11135; // ExtraAnimationMsg
    public const int GAME_SPRAY = 11136; // SprayMsg
    /// <summary>
    /// Adding and removing both use GameIntMsg, so the id has to be kept with the record until it
    /// is handled.
    /// </summary>
    public const int GAME_BAG_PICKABLE_ADD = 11137; // GameIntMsg
    public const int GAME_BAG_PICKABLE_REMOVE = 11138; // GameIntMsg
    public const int GAME_STORE_IN_TYPE_UPDATE_GOODS = 11139; // StoreInTypeUpdateGoodsMsg
    public const int GAME_PATROL_SKILL_ENTITY_MOVE = 11140; // PatrolSkillEntityMoveMsg
    public const int GAME_PATROL_SKILL_ENTITY_STOP = 11141; // PatrolSkillEntityStopMsg
    public const int GAME_PATROL_SKILL_ENTITY_DIE = 11142; // PatrolSkillEntityDieMsg
    public const int GAME_ENTITY_RESET = 11143; // EntityListMsg

    /// <summary>
    /// The list form of GAME_ENTITY_DISAPPEAR. It stands far from the other appear and disappear
    /// ids, which are 11051 to 11053.
    /// </summary>
    public const int GAME_ENTITY_LIST_DISAPPEAR = 11145; // EntityListDisappearMsg
    public const int GAME_FIX_POS_ROT = 11146; // FixPosRotMsg
    public const int GAME_BALL_ROLL = 11147; // BallRollMsg
    public const int GAME_SWEEP_ROBOT_RESTART_MOVE = 11148; // SweepRobotRestartMoveMsg

    /// <summary>
    /// The pattern of add, remove and update recurs for star, mine and monster kill data, with
    /// separate record classes for each. An extension of one set doesn't reach the others.
    /// </summary>
    public const int GAME_DATA_ADD = 11200; // GameDataAddMsg
    public const int GAME_DATA_REMOVE = 11201; // GameDataRemoveMsg
    public const int GAME_DATA_UPDATE = 11202; // GameDataUpdateMsg
    public const int GAME_CHARACTER_RELIVE = 11203; // CharacterReliveMsg
    public const int GAME_FACTION_SCORE_UPDATE = 11204; // FactionScoreUpdateMsg
    public const int GAME_GAME_COMPLETE = 11205; // GameCompleteMsg
    public const int GAME_KILL_CONTRIBUTE = 11206; // KillContributeMsg
    public const int GAME_RESTART_MATCH = 11207;
    public const int GAME_END_MATCH = 11208; // GameMatchEndMsg
    public const int GAME_START_MATCH = 11209; // GameMessageData
    public const int GAME_RESET_MATCH = 11210; // ResetMatchMsg
    public const int GAME_STAR_DATA_ADD = 11211; // CharacterStarDataAddMsg
    public const int GAME_STAR_DATA_REMOVE = 11212; // CharacterStarDataRemoveMsg
    public const int GAME_STAR_DATA_UPDATE = 11213; // CharacterStarDataUpdateMsg
    public const int GAME_STAR_COMPLETE_UPDATE = 11214; // CharacterStarCompleteUpdateMsg
    public const int GAME_CHARACTER_AI_STATE_UPDATE = 11215; // CharacterAIStateUpdateMsg
    public const int GAME_MINE_DATA_ADD = 11216; // CharacterMineDataAddMsg
    public const int GAME_MINE_DATA_REMOVE = 11217; // CharacterMineDataRemoveMsg
    public const int GAME_MINE_DATA_UPDATE = 11218; // CharacterMineDataUpdateMsg
    public const int GAME_MINE_COMPLETE_UPDATE = 11219; // TeamMineCompleteUpdateMsg
    public const int GAME_NOVICE_SHOW_EXIT_TIP = 11220; // GameNoviceShowExitTipMsg
    public const int GAME_WAIT_END = 11221; // GameMessageData
    public const int GAME_WAIT_COUNT_DOWN = 11222; // GameLongMsg
    /// <summary>
    /// Start and end carry a GameIntMsg, but GAME_CHANGE_CHARACTER between them carries a
    /// GameDulIntMsg, so the three can't share one cast.
    /// </summary>
    public const int GAME_CHANGE_CHARACTER_START = 11223; // GameIntMsg
    public const int GAME_CHANGE_CHARACTER = 11224; // GameDulIntMsg
    public const int GAME_CHANGE_CHARACTER_END = 11225; // GameIntMsg
    public const int GAME_WAIT_COUNT_DOWN_END = 11226;

    public const int GAME_DEBUG_POS_DICT = 11230; // PosDictMsg

    public const int GAME_MONSTER_DEFENCE_BATCH = 11250; // MonsterDefenceBatchMsg
    public const int GAME_MONSTER_DEFENCE_BATCH_END = 11251; // MonsterDefenceBatchEndMsg

    public const int GAME_MONSTER_KILL_DATA_ADD = 11260; // MonsterKillDataAddMsg
    public const int GAME_MONSTER_KILL_DATA_REMOVE = 11261; // MonsterKillDataRemoveMsg
    public const int GAME_MONSTER_KILL_DATA_UPDATE = 11262; // MonsterKillDataUpdateMsg

    /// <summary>
    /// The three C4 messages share C4Msg but aren't adjacent: GAME_EXPLODE_C4 is 11284, and 11285
    /// belongs to something else. Compare with the constants, not with a range.
    /// </summary>
    public const int GAME_PLACE_C4 = 11280; // C4Msg
    public const int GAME_DISPOSE_C4 = 11281; // C4Msg

    public const int GAME_EXPLODE_C4 = 11284; // C4Msg
    public const int GAME_EXCHANGE_ROLE = 11285;

    public const int GAME_VUDUR_STEP = 11290; // VudurStepMsg

    public const int TEAM_MEMBER_ADD = 11500; // TeamPlayerJoinMsg
    public const int TEAM_MEMBER_REMOVE = 11501; // TeamPlayerLeaveMsg
    public const int TEAM_SIT = 11502; // TeamPlayerSitMsg
    public const int TEAM_ASK_SIT = 11503; // TeamPlayerAskSitMsg
    public const int TEAM_MEMBER_KICK = 11504; // TeamKickMsg
    public const int TEAM_SWITCH = 11505; // TeamPlayerSwitchMsg
    public const int TEAM_TRANSFER = 11506; // TeamTransferMsg
    public const int TEAM_CREATE = 11507; // TeamCreateMsg

    public const int NOTICE_ADD = 11600; // NoticeAddMsg
    public const int NOTICE_REMOVE = 11601; // NoticeRemoveMsg

    public const int LOBBY_GAME_START = 11650; // LobbyStartGameMsg

    public const int CHAT_MESSAGE_ADD = 11700; // ChatAddMessageMsg
    public const int CHAT_UNSCRIBE = 11701; // GameUIntMsg

    /// <summary>
    /// This id and the next lie above the team, notice, lobby and chat blocks. A range test for
    /// game messages that ends at GAME_VUDUR_STEP, 11290, would miss both.
    /// </summary>
    public const int GAME_DATA_COUNTS = 11750; // GameDataCountsMsg
    /// <summary>
    /// GameLongMsg also comes with GAME_CHANGE_CHARACTER_TIME and GAME_WAIT_COUNT_DOWN, so the
    /// record alone doesn't say which time is meant.
    /// </summary>
    public const int GAME_PHASE_START_TIME = 11751; // GameLongMsg

    /// <summary>Returns the id as logs show it, relative to <see cref="MSG_START"/>.</summary>
    public static int FormatMsgId(int id) => id - MSG_START;
}
