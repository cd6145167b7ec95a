/*
 * Sends the player's chat requests and updates the local chat once the server has agreed.
 * Subscribing, unsubscribing and sending go through Operation.Do, whereas the notices use
 * GameNetUtils directly and leave the result to the caller.
 */
using Common;

namespace Client;

/// <summary>Sends a chat message. A message that isn't allowed is rejected locally, and a dialog shows the reason.</summary>
public static class OperPlayerChatSendMessage
{
    public static void DoOperation(uint channel, string content, Action<ResponseData?, int>? callback = null)
    {
        // Trim first, so that the text that is checked is the text that is sent.
        content = content.Trim();
        var problem = ChatManager.Instance.CanSend(channel, content);
        if (problem != 0)
        {
            LogUtils.Info(nameof(OperPlayerChatSendMessage));
            ShowError(channel, problem);
            // The callback isn't called in this case; the dialog is the only feedback.
            return;
        }
        // The chat time is updated only on success, so a rejected message doesn't count as the
        // last one. Server errors end in the same dialog as local ones.
        Operation.Do("OperPlayerChatAddMessage", ReqType.PLAYER_CHAT_ADD_MESSAGE,
            new PlayerChatMessageRequest { Content = content, ChannelID = channel }, callback,
            _ => ChatManager.Instance.UpdateLastChatTime(channel), (_, errCode) => ShowError(channel, errCode),
            nameof(OperPlayerChatSendMessage));
    }

    static void ShowError(uint channel, int errCode)
    {
        // Pass the maximum length of a message, because one of the error messages contains it.
        var maxLength = ChatChannelManager.Instance.GetChannelById(channel)?.MaxChar;
        // For an unknown channel maxLength is null, which is formatted as an empty text.
        MessageDialog.Popup(LanguageManager.Instance.GetErrText(errCode, $"{maxLength}"));
    }
}

/// <summary>Subscribes to a channel. The response contains its latest messages.</summary>
public static class OperPlayerChatSubscribe
{
    public static void DoOperation(uint channelId, Action<ChatSubscribeResponse?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerChatSubscribe), ReqType.PLAYER_CHAT_SUBSCRIBE,
            new PlayerChatSubscribeRequest { ChannelID = channelId }, callback,
            reply =>
            {
                // Clear before adding, or messages still held from an earlier subscription would
                // appear twice.
                ChatManager.Instance.Clear(channelId);
                ChatManager.Instance.AddMessage(channelId, reply!.ChatInfoList);
            }, log: $"{nameof(OperPlayerChatSubscribe)}, channel:{channelId}", quiet: true);
}

public static class OperPlayerChatUnsubscribe
{
    public static void DoOperation(uint channel, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerChatUnsubscribe), ReqType.PLAYER_CHAT_UNSUBSCRIBE, new UIntRequest { Val = channel }, callback,
            _ => ChatManager.Instance.Clear(channel), log: $"{nameof(OperPlayerChatUnsubscribe)}, channel:{channel}", quiet: true);
}

/// <summary>Requests the server's current notices.</summary>
public static class OperPlayerNoticeGet
{
    /// <summary>
    /// The callback is required and also receives failures. The response is null if the data is
    /// missing or of another type, so check the error code first.
    /// </summary>
    public static void DoOperation(Action<NoticeGetResponse?, int> callback) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_NOTIFICATION_GET, new RequestData(),
            (data, errCode) => callback(data as NoticeGetResponse, errCode));
}
