using Common;
using Engine;

namespace Client;

/// <summary>Moves the player from the lobby into a match and back.</summary>
public sealed class LobbyManager
{
    /// <summary>Seconds to wait for the server's confirmation when leaving a match. After that, the player leaves anyway.</summary>
    const float LeaveTimeoutSeconds = 5;

    /// <summary>
    /// The player and mode of a match that the player has left without the server's confirmation. The server is informed again as soon as
    /// possible.
    /// </summary>
    (int Player, int Mode)? unconfirmedExit;

    LobbyManager() => ConnectManager.Instance.OnReConnectPlayerSuccess += () => ResendExit(unconfirmedExit?.Mode ?? 0);

    public static LobbyManager Instance { get; } = new();

    static MeManager Me => MeManager.Instance;

    // ---- entering a match

    /// <summary>Connects to the game server when the lobby has assigned the player to a match.</summary>
    public void MsgStartGame(LobbyStartGameMsg msg)
    {
        Me.ResetGame();
        unconfirmedExit = null;
        (Me.GameServerIp, Me.GameServerPort) = (msg.Ip, msg.Port);
        (Me.GameManagerHandle, Me.GameCookie) = (msg.ManagerHandle, msg.Cookie);
        ConnectManager.Instance.LinkGame(0);
        UserOperateBlockManager.Instance.BeginMatchEntry();
    }

    /// <summary>Stores the match when the game server has sent all of its data.</summary>
    public void ApplyStartGame(Game? game, int gameHandle, int faction, bool isObserve)
    {
        var previousGame = MeManager.MainGame;
        if (game != null && game.Id == previousGame?.Id) game.PlayerKillRecorder.MergeCounts(previousGame.PlayerKillRecorder);
        Me.ResetGameContent();
        Me.Game = game;
        Me.GameHandle = gameHandle;
        Me.MeFaction = faction;
        Me.IsObserve = isObserve;
        if (game == null) LogUtils.Error("ApplyStartGame, Game == null");
        else if (!isObserve) Me.SelectPlayedMode(game.Info);
    }

    /// <param name="characterId">The player's character, or the one being watched; 0 if there is none yet.</param>
    public void HandleStartGameComplete(int characterId)
    {
        if (MeManager.MainGame == null)
        {
            // The match data couldn't be read, so return to the lobby.
            UserOperateBlockManager.Instance.EndMatchEntry();
            HandleGameClosed(hasEnded: false);
            return;
        }
        if (Me.IsObserve)
        {
            Me.ObserveCharacterId = characterId;
            Me.ObserveCharacterEntity = Me.Game?.Find<CharacterEntity>(characterId);
        }
        else if (characterId > 0) Me.CharacterEntity = Me.Game?.Find<CharacterEntity>(characterId);
        MyEventManager.FireEnterGame();
        UserOperateBlockManager.Instance.EndMatchEntry();
    }

    /// <summary>Returns to the match that is still running.</summary>
    public void ResumeGame() => OperResumeGame.DoOperation((_, errCode) =>
    {
        if (errCode != 0) MyEventManager.FireEnterGameFailed();
    });

    // ---- leaving a match

    public void ExitGame(Action<PlayerExitGameResponse?, int>? callback)
    {
        var player = MeManager.MainPlayer?.Id ?? 0;
        var mode = MeManager.MainGame?.Info?.ClassId ?? Me.ReEnterGameClassId;
        var connectCookie = ConnectManager.Instance.ConnectCookie;
        Leave(SendExit, (reply, errCode) =>
        {
            if (errCode is LinkErrCode.ERR_TIME_OUT or LinkErrCode.ERR_INVALID_HANDLE)
            {
                unconfirmedExit = (player, mode);
                // If the client has reconnected in the meantime, inform the server again over the new connection.
                var connection = ConnectManager.Instance;
                if (connection.Status == ConnectStatus.Success && connection.ConnectCookie != connectCookie) SendExit(null);
            }
            callback?.Invoke(reply, errCode);
        });
    }

    /// <summary>Informs the server again that the player has left a match of this mode, if the server hasn't confirmed that yet.</summary>
    /// <returns>Whether a confirmation was missing.</returns>
    public bool ResendExit(int mode)
    {
        if (unconfirmedExit == null || unconfirmedExit != (MeManager.MainPlayer?.Id, mode)) return false;
        SendExit(null);
        return true;
    }

    /// <summary>Informs the server that the player is leaving.</summary>
    /// <param name="callback">Handles the reply; null to apply only the penalties.</param>
    void SendExit(Action<PlayerExitGameResponse?, int>? callback) => OperExitGame.DoOperation((reply, errCode) =>
    {
        unconfirmedExit = null;
        if (callback != null) callback(reply, errCode);
        else ApplyPenalties(reply?.PunishDict);
    });

    /// <summary>Applies penalties to the player. If that fails, the player still returns to the lobby.</summary>
    static void ApplyPenalties(Dictionary<PlayerItemType, int>? penalties)
    {
        if (penalties is { Count: > 0 } && MeManager.MainPlayer != null) SafeInvoke.Run(() => AwardManager.Instance.Punish(penalties));
    }

    /// <summary>Shows the lobby. A player who is still in a match leaves it first.</summary>
    public void ReturnToLobby()
    {
        if (MeManager.MainGame == null) MySceneManager.Instance.EnterLobbyScene();
        else ExitGame(static (_, _) => MySceneManager.Instance.EnterLobbyScene());
    }

    public void ExitObserveGame() => Leave(OperExitObserveGame.DoOperation, (_, _) => MySceneManager.Instance.EnterLobbyScene());

    public void MsgDestroyGame() => SafeInvoke.Run(() =>
    {
        if (MeManager.MainGame is { } game) HandleGameClosed(game.End);
    });

    /// <summary>Returns the player to the lobby when the match no longer exists, with a message if it hadn't ended.</summary>
    void HandleGameClosed(bool hasEnded)
    {
        Me.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
        if (!hasEnded) ConnectManager.Instance.GameExitReason = LanguageManager.Instance.GetText("msg_game_not_exist");
        SendExit(null);
        MyEventManager.FireGameDestroy();
    }

    /// <summary>Removes the player from a match. If the player is in another match by now, that one continues.</summary>
    public void MsgKickoutGame(GameKickOutMsg msg) => SafeInvoke.Run(() =>
    {
        if (MeManager.MainGame is { } game && game.Id == msg.GameId) DropMatch();
        ApplyPenalties(msg.PunishDict);
        MyEventManager.FireGameKickout();
    });

    /// <summary>Sends the request to leave and drops the match when the reply arrives, or after a timeout.</summary>
    static void Leave(Action<Action<PlayerExitGameResponse?, int>> send, Action<PlayerExitGameResponse?, int> completed)
    {
        var hasLeft = false;
        var network = MyKeelNetwork.Instance;
        if (Me.PlayerHandle < 0 || !network.PlayerNetwork.Connected)
        {
            Finish(null, LinkErrCode.ERR_INVALID_HANDLE);
            return;
        }
        var (matchCookie, wasInMatch) = (Me.GameCookie, MeManager.MainGame != null);
        send(Finish);
        if (!hasLeft) network.After(LeaveTimeoutSeconds, () =>
        {
            // Do nothing if the match has ended in another way meanwhile, because the player may already be in the next one.
            if (matchCookie == Me.GameCookie && wasInMatch == (MeManager.MainGame != null)) Finish(null, LinkErrCode.ERR_TIME_OUT);
        });

        void Finish(PlayerExitGameResponse? reply, int errCode)
        {
            var isLate = hasLeft;
            hasLeft = true;
            if (!isLate) DropMatch();
            ApplyPenalties(reply?.PunishDict);
            if (!isLate) completed(reply, errCode);
        }
    }

    static void DropMatch()
    {
        MyKeelNetwork.Instance.DoAllBehaviours();
        Me.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
    }
}
