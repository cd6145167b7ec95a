/*
 * Keeps the player's follower counts current when the server reports a change. Each message moves
 * one count by one through LobbyHandler.HandleForPlayer, and its content isn't read.
 */
using Common;
using KeelNetClient;

namespace Client;

[MessageHandler(MessageSource.Player, MsgType.PLAYER_FANS_ADD)]
public static class MsgPlayerFansAdd
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer(nameof(MsgPlayerFansAdd), player => player.FansCount++);
}

[MessageHandler(MessageSource.Player, MsgType.PLAYER_FANS_REMOVE)]
public static class MsgPlayerFansRemove
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer(nameof(MsgPlayerFansRemove), player => player.FansCount--);
}

/// <summary>
/// FollowOperation also changes this count, when the player's own follow or unfollow turns out to
/// be mutual. A new total must therefore take both places into account.
/// </summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_BOTH_FOLLOW_ADD)]
public static class MsgPlayerBothFollowAdd
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer(nameof(MsgPlayerBothFollowAdd), player => player.BothFollowCount++);
}

[MessageHandler(MessageSource.Player, MsgType.PLAYER_BOTH_FOLLOW_REMOVE)]
public static class MsgPlayerBothFollowRemove
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer(nameof(MsgPlayerBothFollowRemove), player => player.BothFollowCount--);
}
