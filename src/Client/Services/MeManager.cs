using Common;
using Engine;

namespace Client;

/// <summary>
/// The client's data about the local player: the player's record and team, the addresses of the servers, and the state of the match that
/// the player is in.
/// </summary>
public sealed partial class MeManager : Component
{
    const int None = -1;
    const string EmojiKey = "player_common_emoji", ModeKey = "mode", LevelKey = "level_told";

    Player? player;
    GameInfo? selectedGameInfo;
    int announcedLevel;

    public static MeManager Instance { get; private set; } = null!;

    public static Player? MainPlayer => Instance.Player;
    public static Team? MainTeam => Instance.Team;

    /// <summary>The current match, or null outside of one.</summary>
    public static Game? MainGame => Instance.Game;

    public static CharacterEntity? MainCharacterEntity => Instance.CharacterEntity;
    public static int MainObserveCharacterId => Instance.ObserveCharacterId;
    public static CharacterEntity? MainObserveCharacterEntity => Instance.ObserveCharacterEntity;

    /// <summary>
    /// The faction of the local player's character or, for a spectator, of the watched character. Without a character, the faction that the
    /// match has assigned.
    /// </summary>
    public static int Faction =>
        (MainCharacterEntity ?? MainObserveCharacterEntity)?.Faction ?? Instance.MeFaction;

    // ---- the lobby

    public event Action? OnPlayerUpdate, OnPlayerReset, OnSelectedGameUpdate;

    public Player? Player
    {
        get => player;
        set
        {
            if (player == value) return;
            player = value;
            if (player != null)
            {
                LoadEmoji(player);
                LoadMode(player);
                AnnouncedLevel = Preferences.Current.Get(GetPreferenceKey(player, LevelKey), player.Level);
            }
            // An error in a listener must not keep the player out of the lobby.
            SafeInvoke.Raise(OnPlayerUpdate, static listener => listener());
        }
    }

    /// <summary>The mode selected in the lobby. It is saved for the player's next start.</summary>
    public GameInfo? SelectedGameInfo
    {
        get => selectedGameInfo;
        set
        {
            if (selectedGameInfo == value) return;
            selectedGameInfo = value;
            if (player != null && value != null) Preferences.Current.Set(GetPreferenceKey(player, ModeKey), value.ClassId);
            OnSelectedGameUpdate?.Invoke();
        }
    }

    /// <summary>The level up to which the lobby has announced new features to the player.</summary>
    public int AnnouncedLevel
    {
        get => announcedLevel;
        set
        {
            announcedLevel = value;
            Preferences.Current.Set(GetPreferenceKey(player!, LevelKey), value);
        }
    }

    public Team? Team { get; set; }

    /// <summary>The drawing that the lobby opens again as soon as its player is back.</summary>
    public InterruptedDrawing? InterruptedDrawing { get; set; }

    /// <summary>The mode of a match that the player can return to; less than 1 if there is none.</summary>
    public int ReEnterGameClassId { get; set; }

    // ---- the player server

    /// <summary>The handle that receives the player's requests; negative while the player isn't connected.</summary>
    public int PlayerHandle { get; set; } = None;

    public string PlayerServerIp { get; set; } = "";
    public int PlayerServerPort { get; set; }
    public int PlayerManagerHandle { get; set; } = None;
    public int PlayerId { get; set; }
    public int PlayerCookie { get; set; }

    /// <summary>Identifies the player on this computer, because two servers can use the same id.</summary>
    public (int PlayerId, ServerConfig Server) Account => (PlayerId, ChannelManager.Instance.CurrentServer);

    // ---- the game server and the match

    public event Action<GamePlayerInfo>? OnGamePlayerAdd, OnGamePlayerRemove;

    public string GameServerIp { get; set; } = "";
    public int GameServerPort { get; set; }
    public int GameManagerHandle { get; set; } = None;
    public int GameCookie { get; set; }

    /// <summary>The handle that receives requests in a match; negative outside of one.</summary>
    public int GameHandle { get; set; } = None;

    public Game? Game { get; set; }
    public int MeFaction { get; set; } = None;
    public bool IsObserve { get; set; }

    /// <summary>The players in the match, in the order in which they joined.</summary>
    public List<GamePlayerInfo> GamePlayerList { get; private set; } = [];

    public CharacterEntity? CharacterEntity { get; set; }
    public int ObserveCharacterId { get; set; } = None;
    public CharacterEntity? ObserveCharacterEntity { get; set; }

    MyCharacter? myCharacter;

    /// <summary>Raised with the old and the new character.</summary>
    public event Action<MyCharacter?, MyCharacter?>? OnCharacterUpdated;

    public static MyCharacter? MainCharacter => Instance.MyCharacter;

    /// <summary>The object that shows the local player's character.</summary>
    public MyCharacter? MyCharacter
    {
        get => myCharacter;
        set
        {
            if (myCharacter.OrNull() == value) return;
            var old = myCharacter;
            if (old.IsAlive()) Unfollow(old);
            myCharacter = value;
            value?.myMoveAgent.OnMoveDeviation += MoveDeviated;
            SafeInvoke.Raise(OnCharacterUpdated, listener => listener(old, value), $"{nameof(MeManager)} {nameof(OnCharacterUpdated)}");
        }
    }

    public void ResetAll()
    {
        ResetPlayer();
        ResetPlayerConn();
        ResetGame();
    }

    public void ResetPlayer()
    {
        PlayerHandle = None;
        Player = null;
        Team = null;
        ReEnterGameClassId = 0;
        OnPlayerReset?.Invoke();
    }

    public void ResetPlayerConn()
    {
        (PlayerServerIp, PlayerServerPort) = ("", 0);
        PlayerManagerHandle = None;
        PlayerId = 0;
    }

    public void ResetGame()
    {
        ResetGameContent();
        (GameServerIp, GameServerPort) = ("", 0);
        GameManagerHandle = None;
    }

    public void ResetGameContent()
    {
        Game = null;
        GamePlayerList = [];
        CharacterEntity = null;
        ObserveCharacterId = None;
        ObserveCharacterEntity = null;
        MyCharacter = null;
        GameHandle = None;
        MeFaction = None;
        ReEnterGameClassId = 0;
    }

    public bool IsMeCharacter(MyCharacter character) => character.myCharacterEntity is { } entity && IsMeCharacter(entity);
    public bool IsMeCharacter(CharacterEntity character) => character.IsPlayer && character.PlayerID == Player?.Id;

    public void AddGamePlayer(GamePlayerInfo info)
    {
        GamePlayerList.Add(info);
        if (Game != null) Game.Players[info.PlayerId] = info;
        OnGamePlayerAdd?.Invoke(info);
    }

    public void RemoveGamePlayer(GamePlayerInfo info)
    {
        GamePlayerList.Remove(info);
        OnGamePlayerRemove?.Invoke(info);
    }

    public GamePlayerInfo? FindGamePlayer(int playerId) => GamePlayerList.Find(info => info.PlayerId == playerId);

    protected override void WhenCreated() => Instance = this;

    /// <summary>
    /// Selects a mode that is being played, so that it is selected in the lobby afterwards. The tutorial and practice don't count, nor
    /// does a friend's mode that is still locked for the player.
    /// </summary>
    public void SelectPlayedMode(GameInfo mode)
    {
        if (mode.NormalGame && player != null && !FunctionLimitManager.Instance.IsGameLimit(player, mode.ClassId)) SelectedGameInfo = mode;
    }

    static string GetPreferenceKey(Player player, string key) => $"{player.Id}_{key}";

    static void LoadEmoji(Player player)
    {
        var key = GetPreferenceKey(player, EmojiKey);
        Preferences.Current.Rename(EmojiKey, key);
        player.LoadCommonEmoji(Preferences.Current.Get(key, ""));
        player.OnCommonEmojiUpdate += () => Preferences.Current.Set(key, player.SaveCommonEmoji());
    }

    /// <summary>Selects the player's last mode. If that is locked, nothing is selected, and the lobby offers the first mode.</summary>
    void LoadMode(Player player)
    {
        var mode = Preferences.Current.Get(GetPreferenceKey(player, ModeKey), 0);
        SelectedGameInfo = FunctionLimitManager.Instance.IsGameLimit(player, mode) ? null : GameManager.Instance.GetGameInfo(mode);
    }
}
