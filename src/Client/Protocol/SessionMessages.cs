using Common;
using KeelNetClient;

namespace Client;

/// <summary>Receives the player's record after connecting. If it can't be read, the session ends.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_CONNECT)]
public static class MsgPlayerConnect
{
    public static void OnMessage(NetMessage message) => SafeInvoke.Run(() =>
    {
        if (message.data is not PlayerConnectMsg { Player: { } player } connect)
        {
            Session.End("no_connection");
            return;
        }
        var me = MeManager.Instance;
        // Keep the list of new items, because the server doesn't know which ones the player has looked at.
        if (me.Player is { } previous && previous.Id == player.Id) player.NewCollections = previous.NewCollections;
        me.ResetPlayer();
        me.PlayerHandle = connect.Handle;
        me.Player = player;
        MyEventManager.FirePlayerConnect(connect.EnterLobby);
    });
}

/// <summary>Ends the session, because the account has logged in elsewhere.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_LOGIN_REPLACE)]
public static class MsgLoginReplace
{
    public static void OnMessage(NetMessage message) => SafeInvoke.Run(() =>
    {
        ConnectManager.Instance.Leave(null);
        MyEventManager.FireLoginReplace();
    });
}

[MessageHandler(MessageSource.Player, MsgType.PLAYER_KICK_OUT)]
public static class MsgPlayerKickout
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer(nameof(MsgPlayerKickout), _ => Session.End("msg_kick_out"));
}

/// <summary>Offers to return to a match that is still running, unless the player has already left it.</summary>
[MessageHandler(MessageSource.Player, MsgType.GAME_RE_ENTER)]
public static class MsgReEnterGame
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<LobbyReEnterMsg>(nameof(MsgReEnterGame), message, (_, match) =>
        {
            if (LobbyManager.Instance.ResendExit(match.ClassId)) return;
            MeManager.Instance.ReEnterGameClassId = match.ClassId;
            // The client may have assumed that the match ended with its server.
            if (ConnectManager.Instance.GameExitReason != null)
                ConnectManager.Instance.GameExitReason = LanguageManager.Instance.GetText("msg_game_lost");
            MyEventManager.FireReEnterGame(match.ClassId);
        });
}

/// <summary>
/// Enters the match to which the lobby has assigned the player. Clears the team, which the server sends again after the match.
/// </summary>
[MessageHandler(MessageSource.Player, MsgType.LOBBY_GAME_START)]
public static class MsgLobbyStartGame
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<LobbyStartGameMsg>(message, start =>
    {
        LobbyManager.Instance.MsgStartGame(start);
        MeManager.Instance.Team = null;
    });
}

static class Session
{
    /// <summary>Returns the player to the login window, which shows the reason.</summary>
    public static void End([TextKey] string reason)
    {
        ConnectManager.Instance.Leave(LanguageManager.Instance.GetText(reason));
        MyEventManager.FirePlayerKickout();
    }
}
