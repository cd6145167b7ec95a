namespace Client;

/// <summary>
/// Names of windows. Each is also the name of the window's template, unless this game doesn't have the window, and usually of its class.
/// New windows don't have to be added here.
/// </summary>
public static class WindowName
{
    public const string CONNECT_PANEL = "ConnectPanel";
    public const string MESSAGE_DIALOG = "MessageDialog";
    public const string START_GAME_PANEL = "StartGamePanel";
    public const string RECONNECT_PANEL = "ReconnectPanel";
    public const string RE_ENTER_GAME_PANEL = "ReEnterGamePanel";
    public const string RE_ENTER_GAME_TRAINING_NOVICE_PANEL = "ReEnterGameTrainingNovicePanel";
    public const string ARENA_COMPLETE_PANEL = "ArenaCompletePanel";
    public const string ME_RELIVE_PANEL = "MeRelivePanel";
    public const string ENTER_NAME_PANEL = "EnterNamePanel";
    public const string ALL_PLAYER_PANEL = "AllPlayerPanel";
    public const string MAIL_PANEL = "MailPanel";
    public const string TEAM_PANEL = "TeamPanel";
    public const string SELECT_ICON_PANEL = "SelectIconPanel";
    public const string SELECT_SPRAY_PANEL = "SelectSprayPanel";
    public const string QR_CODE_SCAN_PANEL = "QRCodeScanPanel";
    public const string QR_CODE_INPUT_PANEL = "QRCodeInputPanel";
    public const string QR_CODE_PANEL = "QRCodePanel";
    public const string CONFIRM_DIALOG = "ConfirmDialog";
    public const string BUTTON_3_DIALOG = "Button3Dialog";
    public const string TEAM_GAME_PANEL = "TeamGamePanel";
    public const string ENTER_TEAM_ID_PANEL = "EnterTeamIDPanel";
    public const string SERVER_LIST_PANEL = "ServerListPanel";
    public const string WEAPON_PANEL = "WeaponPanel";
    public const string WEAPON_INFO_PANEL = "WeaponInfoPanel";
    public const string AWARD_PANEL = "AwardPanel";
    public const string PUNISH_PANEL = "PunishPanel";
    public const string LEVEL_UP_PANEL = "LevelUpPanel";
    public const string GAME_TEAM_COMPLETE_PANEL = "GameTeamCompletePanel";
    public const string GAME_END_PANEL = "GameEndPanel";
    public const string RANK_SCORE_PANEL = "RankScorePanel";
    public const string RANK_CHANGE_PANEL = "RankChangePanel";
    public const string GM_PANEL = "GMPanel";
    public const string GM_GAME_LIST_PANEL = "GMGameListPanel";
    public const string FEEDBACK_PANEL = "FeedbackPanel";
    public const string CHARACTER_PANEL = "CharacterPanel";
    public const string WEAPON_MANUAL_PANEL = "WeaponManualPanel";
    public const string IAP_STORE_PANEL = "IAPStorePanel";
    public const string PLAYER_INFO_PANEL = "PlayerInfoPanel";
    public const string ACCOUNT_PANEL = "AccountPanel";
    public const string INVITE_PANEL = "InvitePanel";
    public const string UPDATE_GAME_PANEL = "UpdateGamePanel";
    public const string CHEST_REWARD_PANEL = "ChestRewardPanel";
    public const string FORCE_CLICK_CHEST_PANEL = "ForceClickChestPanel";
    public const string COLLECTION_PANEL = "CollectionPanel";
    public const string CHAT_ROOM_PANEL = "ChatRoomPanel";
    public const string GAME_INDIVIDUAL_COMPLETE_PANEL = "GameIndividualCompletePanel";
    public const string DRAW_PANEL = "DrawPanel";
    public const string IMAGE_RESULUTION_DIALOG = "ImageResulutionDialog";
    public const string IMAGE_LIST_PANEL = "DrawImageListPanel";
    public const string CHANGE_CHARACTER_PANEL = "ChangeCharacterPanel";
    public const string CHARACTER_DETAIL_PANEL = "CharacterDetailPanel";
    public const string CHARACTER_LIST_PANEL = "CharacterListPanel";
    public const string LOGIN_PANEL = "LoginPanel";
    public const string GAME_COMPLETE_MVP_PRE_PANEL = "GameCompleteMvpPrePanel";
    public const string BOTTOM_DIALOG = "BottomDialog";
    public const string WEAPON_KITS_PANEL = "WeaponKitsPanel";
    public const string GAME_GUIDE_COMPLETE_PANEL = "GameGuideCompletePanel";
    public const string OPEN_UNIQUE_SKILL_PANEL = "OpenUniqueSkillPanel";
    public const string OPEN_SWITCH_PANEL = "OpenSwitchPanel";
    public const string OPEN_ROLL_PANEL = "OpenRollPanel";
    public const string ENTITY_UNLOCK_PANEL = "EntityUnlockPanel";
    public const string AllWeaponKitPanel = "AllWeaponKitPanel";
    public const string GM_GAMA_INFO_LIST_PANEL = "GMGaMaInfoListPanel";
    public const string KIT_FIT_WEAPON_PANEL = "KitFitWeaponsPanel";
    public const string FRIEND_PANEL = "FriendPanel";
    public const string TOP_PANEL = "TopPanel";
}
