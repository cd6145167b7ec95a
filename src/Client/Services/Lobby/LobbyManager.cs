using Common;
using Engine;

namespace Client;

/// <summary>Takes the player from the lobby into a match and back.</summary>
public sealed class LobbyManager
{
    /// <summary>Seconds that the player waits for the server to let him out. He leaves in any case.</summary>
    const float LeaveTimeoutSeconds = 5;

    /// <summary>The player who has left a match without being heard, and its mode. The server is told as soon as it can be.</summary>
    (int Player, int Mode)? unconfirmedExit;

    LobbyManager() => ConnectManager.Instance.OnReConnectPlayerSuccess += () => ResendExit(unconfirmedExit?.Mode ?? 0);

    public static LobbyManager Instance { get; } = new();

    static MeManager Me => MeManager.Instance;

    // ---- into a match

    /// <summary>The player has been given a place in a match.</summary>
    public void MsgStartGame(LobbyStartGameMsg msg)
    {
        Me.ResetGame();
        unconfirmedExit = null;
        (Me.GameServerIp, Me.GameServerPort) = (msg.Ip, msg.Port);
        (Me.GameManagerHandle, Me.GameCookie) = (msg.ManagerHandle, msg.Cookie);
        ConnectManager.Instance.LinkGame(0);
        UserOperateBlockManager.Instance.BeginMatchEntry();
    }

    /// <summary>The match is here, whole.</summary>
    public void ApplyStartGame(Game? game, int gameHandle, int faction, bool isObserve)
    {
        var before = MeManager.MainGame;
        if (game != null && game.Id == before?.Id) game.PlayerKillRecorder.MergeCounts(before.PlayerKillRecorder);
        Me.ResetGameContent();
        Me.Game = game;
        Me.GameHandle = gameHandle;
        Me.MeFaction = faction;
        Me.IsObserve = isObserve;
        if (game == null) LogUtils.Error("ApplyStartGame, Game == null");
        else if (!isObserve) Me.SelectPlayedMode(game.Info);
    }

    /// <param name="characterId">The player's character, or the one he watches; 0 while he has none.</param>
    public void HandleStartGameComplete(int characterId)
    {
        if (MeManager.MainGame == null)
        {
            // Its record couldn't be read.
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

    /// <summary>Goes back into the match that still runs.</summary>
    public void ResumeGame() => OperResumeGame.DoOperation((_, errCode) =>
    {
        if (errCode != 0) MyEventManager.FireEnterGameFailed();
    });

    // ---- out of a match

    public void ExitGame(Action<PlayerExitGameResponse?, int>? callback)
    {
        var player = MeManager.MainPlayer?.Id ?? 0;
        var mode = MeManager.MainGame?.Info?.ClassId ?? Me.ReEnterGameClassId;
        var link = ConnectManager.Instance.ConnectCookie;
        Leave(SendExit, (reply, errCode) =>
        {
            if (errCode is LinkErrCode.ERR_TIME_OUT or LinkErrCode.ERR_INVALID_HANDLE)
            {
                unconfirmedExit = (player, mode);
                // The link may have been lost and be back already.
                var now = ConnectManager.Instance;
                if (now.Status == ConnectStatus.Success && now.ConnectCookie != link) SendExit(null);
            }
            callback?.Invoke(reply, errCode);
        });
    }

    /// <summary>Tells the server once more that the player has left a match of this mode, if it hasn't heard that.</summary>
    /// <returns>Whether he had.</returns>
    public bool ResendExit(int mode)
    {
        if (unconfirmedExit == null || unconfirmedExit != (MeManager.MainPlayer?.Id, mode)) return false;
        SendExit(null);
        return true;
    }

    /// <summary>The answer counts even if the player didn't wait for it.</summary>
    void SendExit(Action<PlayerExitGameResponse?, int>? answered) => OperExitGame.DoOperation((reply, errCode) =>
    {
        unconfirmedExit = null;
        answered?.Invoke(reply, errCode);
        if (reply?.PunishDict is { Count: > 0 } penalties && MeManager.MainPlayer != null) AwardManager.Instance.Punish(penalties);
    });

    /// <summary>
    /// Shows the lobby. Who still has a match leaves it first; who has seen his result says that he is back, since his room waits for him.
    /// </summary>
    public void ReturnToLobby()
    {
        if (MeManager.MainGame != null)
        {
            ExitGame(static (_, _) => MySceneManager.Instance.EnterLobbyScene());
            return;
        }
        SendExit(null);
        MySceneManager.Instance.EnterLobbyScene();
    }

    public void ExitObserveGame() => Leave(OperExitObserveGame.DoOperation, (_, _) => MySceneManager.Instance.EnterLobbyScene());

    public void MsgDestroyGame() => SafeInvoke.Run(() =>
    {
        if (MeManager.MainGame is { } game) HandleGameClosed(game.End);
    });

    /// <summary>Leads home whoever has no match any more. If it hadn't ended, he is told so.</summary>
    void HandleGameClosed(bool hasEnded)
    {
        Me.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
        if (!hasEnded) ConnectManager.Instance.GameExitReason = LanguageManager.Instance.GetText("msg_game_not_exist");
        SendExit(null);
        MyEventManager.FireGameDestroy();
    }

    /// <summary>The player was put out of a match. One that he isn't in any more only costs him the penalty.</summary>
    public void MsgKickoutGame(GameKickOutMsg msg) => SafeInvoke.Run(() =>
    {
        var game = MeManager.MainGame;
        var isElsewhere = game != null && game.Id != msg.GameId;
        if (game != null && !isElsewhere) Drop();
        // The way home comes first, whatever the penalty says.
        if (!isElsewhere) MyEventManager.FireGameKickout();
        if (msg.PunishDict is { Count: > 0 } penalties) AwardManager.Instance.Punish(penalties);
    });

    /// <summary>Tells the server that the player leaves and drops the match with its answer, or without one if it doesn't come.</summary>
    static void Leave(Action<Action<PlayerExitGameResponse?, int>> tell, Action<PlayerExitGameResponse?, int> left)
    {
        var isGone = false;
        var network = MyKeelNetwork.Instance;
        if (Me.PlayerHandle < 0 || !network.PlayerNetwork.Connected)
        {
            Finish(null, LinkErrCode.ERR_INVALID_HANDLE);
            return;
        }
        tell(Finish);
        if (!isGone) network.After(LeaveTimeoutSeconds, () => Finish(null, LinkErrCode.ERR_TIME_OUT));

        void Finish(PlayerExitGameResponse? reply, int errCode)
        {
            if (isGone) return;
            isGone = true;
            Drop();
            left(reply, errCode);
        }
    }

    static void Drop()
    {
        MyKeelNetwork.Instance.DoAllBehaviours();
        Me.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
    }
}
