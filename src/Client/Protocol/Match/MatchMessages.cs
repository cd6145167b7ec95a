using Common;
using KeelNetClient;

namespace Client;

// Entering, starting and ending a match. Static handlers run immediately, even if the scene doesn't show the match yet.

/// <summary>Receives the match that the player enters. Its terrain, entities and players follow in further messages.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_START)]
public static class MsgGameStart
{
    public static void OnMessage(NetMessage message)
    {
        var start = (GameStartMsg)message.data!;
        if (start.NowTime != 0) TimeManager.Instance.HandleServerTime(start.NowTime, reset: true);
        else LogUtils.Error("MsgGameStart now time == 0");
        LobbyManager.Instance.ApplyStartGame(start.TargetGame, start.Handle, start.Faction, start.IsObserve);
    }
}

/// <summary>Completes the entry when the match has been fully received. The message identifies the player's own character.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_START_COMPLETE)]
public static class MsgGameStartComplete
{
    public static void OnMessage(NetMessage message) => LobbyManager.Instance.HandleStartGameComplete(((GameIntMsg)message.data!).Val);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_PLAYER_ADD)]
public static class MsgGamePlayerAdd
{
    public static void OnMessage(NetMessage message)
    {
        foreach (var player in ((PlayerListMsg)message.data!).PlayerList)
            if (player != null) MeManager.Instance.AddGamePlayer(player);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_PLAYER_REMOVE)]
public static class MsgGamePlayerRemove
{
    public static void OnMessage(NetMessage message)
    {
        var me = MeManager.Instance;
        var id = ((GameIntMsg)message.data!).Val;
        if (me.FindGamePlayer(id) is { } player) me.RemoveGamePlayer(player);
        else LogUtils.Error($"Game player not found, playerId: {id}");
    }
}

/// <summary>Starts the countdown to the match when enough players have joined.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_WAIT_COUNT_DOWN)]
public sealed class MsgWaitCountDown : MsgGameBase<GameLongMsg>
{
    protected override void DoMessage(GameLongMsg msg)
    {
        Game.WaitCountTime = msg.Val;
        Game.FireWaitCountdown();
    }
}

/// <summary>Cancels the countdown when a player has left and the match is waiting for others again.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_WAIT_COUNT_DOWN_END)]
public static class MsgWaitCountDownEnd
{
    /// <summary>Waits for the scene, like the countdown that it cancels. Otherwise, it could run before the countdown.</summary>
    public static void OnMessage(NetMessage message) => MsgGameBase.RunWhenShown(() =>
    {
        var game = MeManager.MainGame!;
        game.WaitCountTime = 0;
        game.FireWaitCountdownEnd();
    });
}

/// <summary>Starts the match.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_WAIT_END)]
public sealed class MsgGameWaitEnd : MsgGameBase
{
    protected override void DoMessage(GameMessageData msg)
    {
        Game.Started = true;
        Game.StartTime = msg.NowTime;
        Game.FireGameStart();
        Game.FireAfterGameStart();
        MyGame.Instance?.DoOnWaitEnd();
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_GAME_COMPLETE)]
public sealed class MsgGameComplete : MsgGameBase<GameCompleteMsg>
{
    protected override void DoMessage(GameCompleteMsg msg) =>
        Game.GameComplete(msg.Win, msg.WinFaction, msg.AwardDict, msg.Mvp, msg.MoneyReason, msg.Rank, msg.KillCount);
}

/// <summary>Leaves a match that the server has closed for everybody.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DESTROY)]
public static class MsgGameDestroy
{
    public static void OnMessage(NetMessage message) => LobbyManager.Instance.MsgDestroyGame();
}

/// <summary>Leaves a match from which the server has removed the player.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_KICK_OUT)]
public static class MsgGameKickOut
{
    public static void OnMessage(NetMessage message) => LobbyManager.Instance.MsgKickoutGame((GameKickOutMsg)message.data!);
}
