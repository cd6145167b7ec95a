/*
 * Applies chat and notice messages from the server to ChatManager and NoticeManager. The attribute
 * on a class ties its OnMessage to a message type, and LobbyHandler passes on the typed content,
 * except when a channel is cleared.
 */
using Common;
using KeelNetClient;

namespace Client;

[MessageHandler(MessageSource.Player, MsgType.CHAT_MESSAGE_ADD)]
public static class MsgPlayerChatAddMessage
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<ChatAddMessageMsg>(nameof(MsgPlayerChatAddMessage), message,
            (_, chat) => ChatManager.Instance.AddMessage(chat.ChannelID, chat.MessageList));
}

/// <summary>Clears a channel to which the player is no longer subscribed.</summary>
[MessageHandler(MessageSource.Player, MsgType.CHAT_UNSCRIBE)]
public static class MsgChatUnscribe
{
    /// <summary>
    /// Reads the content directly instead of through LobbyHandler, so the data must be a
    /// GameUIntMsg.
    /// </summary>
    public static void OnMessage(NetMessage message) => ChatManager.Instance.Clear(((GameUIntMsg)message.data!).Val);
}

[MessageHandler(MessageSource.Player, MsgType.NOTICE_ADD)]
public static class MsgNoticeAdd
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.Handle<NoticeAddMsg>(message, add => NoticeManager.Instance.AddNotice(add.Notice!));
}

[MessageHandler(MessageSource.Player, MsgType.NOTICE_REMOVE)]
public static class MsgNoticeRemove
{
    /// <summary>
    /// Only the id is sent, so it must match that of a notice added earlier.
    /// </summary>
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.Handle<NoticeRemoveMsg>(message, remove => NoticeManager.Instance.RemoveNotice(remove.NoticeID));
}
