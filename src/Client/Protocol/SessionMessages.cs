using Common;
using KeelNetClient;

namespace Client;

/// <summary>The player is connected: here is his record. Without one that can be read there is nobody to play.</summary>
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
        // Only the client knows what he hasn't looked at.
        if (me.Player is { } before && before.Id == player.Id) player.NewCollections = before.NewCollections;
        me.ResetPlayer();
        me.PlayerHandle = connect.Handle;
        me.Player = player;
        MyEventManager.FirePlayerConnect(connect.EnterLobby);
    });
}

/// <summary>The account has logged in elsewhere.</summary>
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
    public static void OnMessage(NetMessage message) => SafeInvoke.Run(() => Session.End("msg_kick_out"));
}

/// <summary>A match still runs that the player can return to. He isn't asked about one that he has left already.</summary>
[MessageHandler(MessageSource.Player, MsgType.GAME_RE_ENTER)]
public static class MsgReEnterGame
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<LobbyReEnterMsg>(nameof(MsgReEnterGame), message, (_, match) =>
        {
            if (LobbyManager.Instance.ResendExit(match.ClassId)) return;
            MeManager.Instance.ReEnterGameClassId = match.ClassId;
            MyEventManager.FireReEnterGame(match.ClassId);
        });
}

/// <summary>A match has a place for the player. Whoever comes from a room is told of it again when he is back.</summary>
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
    /// <summary>Leads the player back to the login window, which tells him why.</summary>
    public static void End([TextKey] string reason)
    {
        ConnectManager.Instance.Leave(LanguageManager.Instance.GetText(reason));
        MyEventManager.FirePlayerKickout();
    }
}
