/*
 * Serves subscribing to, leaving and writing in chat channels, through handlers that the
 * constructor registers in the request table. Subscribing records the channel in the session and
 * returns the stored messages. Writing checks the message, appends it to the channel's log in the
 * store and pushes it to subscribed sessions. The right to read is checked on subscribing, on
 * writing and again for each recipient, so a subscription alone delivers nothing once a player has
 * left the team.
 */
using Common;

namespace Server;

/// <summary>Chat requests. There is one channel for everybody, one for each team, and one in which only game masters write.</summary>
sealed class ChatRequests
{
    readonly DataStore store;
    readonly Sessions sessions;
    readonly Teams teams;
    readonly WordFilter wordFilter;

    public ChatRequests(RequestTable<Session> requests, DataStore store, Sessions sessions, Teams teams, WordFilter wordFilter)
    {
        (this.store, this.sessions, this.teams, this.wordFilter) = (store, sessions, teams, wordFilter);
        requests.Add<PlayerChatSubscribeRequest>(ReqType.PLAYER_CHAT_SUBSCRIBE, Subscribe);
        requests.Add<UIntRequest>(ReqType.PLAYER_CHAT_UNSUBSCRIBE, Unsubscribe);
        requests.Add<PlayerChatMessageRequest>(ReqType.PLAYER_CHAT_ADD_MESSAGE, Write);
    }

    Reply Subscribe(Session me, PlayerChatSubscribeRequest request)
    {
        if (!MayRead(me, request.ChannelID)) return ErrCode.PLAYER_CHANNEL_NOT_FOUND;
        me.Channels.Add(request.ChannelID);
        // Clients subscribe as soon as they show the lobby, also after the result of a match.
        teams.EnterLobby(me);
        return new ChatSubscribeResponse { ChatInfoList = [.. store.Channels.Find((int)request.ChannelID)?.Messages ?? []] };
    }

    /// <summary>
    /// Needs no right to read, so players can still drop the channel of a team that they have left.
    /// </summary>
    static Reply Unsubscribe(Session me, UIntRequest request) =>
        me.Channels.Remove(request.Val) ? Reply.Done : ErrCode.PLAYER_NOT_IN_CHANNEL;

    Reply Write(Session me, PlayerChatMessageRequest request)
    {
        var player = me.Player;
        var id = request.ChannelID;
        var content = request.Content.Trim();
        if (!MayRead(me, id) || ChatChannelManager.Instance.GetChannelById(id) is not { } channel) return ErrCode.PLAYER_CHANNEL_NOT_FOUND;
        var now = TimeManager.Instance.GetTime();
        // Game masters may write in closed channels, but the personal block below applies to them
        // too.
        if (!channel.CanSend && !player.IsGM) return ErrCode.PLAYER_BLOCK_CHAT;
        if (player.BlockChatTime > now) return ErrCode.PLAYER_BLOCK_CHAT;
        // With a cooldown of 5, a message 4000 ms after the last one is refused, and one after
        // 4001 ms passes.
        if (now - me.LastWritten.GetValueOrDefault(id) <= (channel.Cooldown - 1) * 1000L) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (content.Length > channel.MaxChar) return ErrCode.PLAYER_MESSAGE_TOO_LONG;
        content = TextSanitizer.Sanitize(content);
        // Checked after sanitizing, which may leave nothing of a text that wasn't empty before.
        if (content == "") return ErrCode.PLAYER_MESSAGE_NULL;

        // Set only once all checks have passed, so refused attempts don't prolong the cooldown.
        me.LastWritten[id] = now;
        content = wordFilter.Mask(content);
        var message = new ChatMessageInfo
        {
            PlayerId = me.Id, ChannelId = id, Name = player.Name, Icon = player.Icon, Content = content, Time = now, Rank = player.Rank,
        };
        StoreMessage((int)id, message, channel.LogSize);
        var notification = new ChatAddMessageMsg { ChannelID = id, MessageList = [message] };
        // Writers get their own message back this way too, but only if they have subscribed.
        foreach (var reader in sessions.Active)
            if (reader.Channels.Contains(id) && MayRead(reader, id))
                reader.Push(MsgType.CHAT_MESSAGE_ADD, notification);
        return Reply.Done;
    }

    void StoreMessage(int channel, ChatMessageInfo message, int maxMessages)
    {
        if (store.Channels.Find(channel) == null) store.Channels.Add(channel, new ChatLog());
        var messages = store.Channels.Edit(channel).Messages;
        messages.Add(message);
        // Drops the oldest messages from the front: with a limit of 50, the 51st message removes
        // the first.
        if (messages.Count > maxMessages) messages.RemoveRange(0, messages.Count - maxMessages);
    }

    /// <summary>Whether a player may read a channel. Only members may read the channel of a team.</summary>
    bool MayRead(Session me, uint channel) => ChatChannelManager.GetChannelTypeByChannelId(channel) switch
    {
        ChatChannelType.World => channel == ChatChannelManager.WorldChannel,
        ChatChannelType.GM => channel == ChatChannelManager.GMChannel,
        ChatChannelType.Team => teams.FindCurrentTeam(me.Id) is { } team && channel == ChatChannelManager.GetTeamChannel(team.Id),
        _ => false,
    };
}
