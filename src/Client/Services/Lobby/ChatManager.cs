using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Stores the messages of the player's chat channels.</summary>
public sealed class ChatManager : Component
{
    readonly Dictionary<uint, List<ChatMessageInfo?>> myMessageDict = [];
    readonly Dictionary<uint, long> lastSendTime = [];

    /// <summary>The operations that a message can contain.</summary>
    public List<ChatOperation> myOperationList = [];

    /// <summary>The colours of these operations, in the same order.</summary>
    public List<Colour> myColorList = [];

    public static ChatManager Instance { get; private set; } = null!;

    /// <summary>Raised with the channel and its new messages.</summary>
    public event Action<uint, List<ChatMessageInfo?>>? OnMessageUpdate;

    protected override void WhenCreated() => Instance = this;

    public void AddMessage(uint channelId, List<ChatMessageInfo?> messageList)
    {
        // After a reconnect, the server sends recent messages again. Skip the ones that have already arrived.
        var messages = GetMessages(channelId);
        var newMessages = messageList.FindAll(message => !messages.Exists(known => IsSame(known, message)));
        if (newMessages.Count == 0) return;
        myMessageDict[channelId] = messages;
        messages.AddRange(newMessages);
        var excess = messages.Count - GetChannel(channelId).LogSize;
        if (excess > 0) messages.RemoveRange(0, excess);
        OnMessageUpdate?.Invoke(channelId, newMessages);
    }

    static bool IsSame(ChatMessageInfo? one, ChatMessageInfo? other) =>
        (one?.PlayerId, one?.Time, one?.Content) == (other?.PlayerId, other?.Time, other?.Content);

    /// <summary>Returns the messages of a channel, oldest first. Unless it is empty, later messages are added to the same list.</summary>
    public List<ChatMessageInfo?> GetMessages(uint channel) => myMessageDict.GetValueOrDefault(channel) ?? [];

    public void Clear(uint channel) => myMessageDict.Remove(channel);

    // ---- sending

    public void UpdateLastChatTime(uint channelId) => lastSendTime[channelId] = TimeManager.Instance.GetTime();

    /// <summary>In milliseconds of the game clock; 0 if the player has sent nothing.</summary>
    public long GetLastSendTime(uint channelId) => lastSendTime.GetValueOrDefault(channelId);

    /// <summary>Returns how many whole seconds the player has to wait before sending another message.</summary>
    public int CooldownLeftTime(uint channelId)
    {
        var elapsed = (TimeManager.Instance.GetTime() - GetLastSendTime(channelId)) / 1000f;
        // If a match has set the game clock back since then, the player doesn't have to wait.
        return elapsed < 0 ? 0 : Math.Max(0, (int)(GetChannel(channelId).Cooldown - elapsed));
    }

    public bool CheckChatMessageLength(uint channelId, string text) => text.Length <= GetChannel(channelId).MaxChar;

    /// <summary>Returns 0 if a message can be sent, otherwise an error code.</summary>
    public int CanSend(uint channel, string content)
    {
        if (CooldownLeftTime(channel) > 0) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (content == "") return ErrCode.PLAYER_MESSAGE_NULL;
        return CheckChatMessageLength(channel, content) ? 0 : ErrCode.PLAYER_MESSAGE_TOO_LONG;
    }

    // ---- commands in messages

    public ChatCommand ParseMessage(string content) => ChatCommand.Parse(content, GetColour);

    Colour GetColour(ChatOperation operation)
    {
        var index = myOperationList.IndexOf(operation);
        return index < 0 ? Colour.White : myColorList[index];
    }

    /// <summary>Runs the command of a message that the player has clicked.</summary>
    public void DoCommand(ChatCommand chatCommand)
    {
        if (chatCommand.myParams is not [var firstParameter, ..]) return;
        switch (chatCommand.myOperation)
        {
            case ChatOperation.Hyperlink when chatCommand.Page is { } page:
                ConfirmDialog.Popup(LanguageManager.Instance.FormatText("msg_open_page", page), () => WebPage.Open($"{page}"));
                break;
            case ChatOperation.EnterRoom when TeamManager.CheckCanJoin() && int.TryParse(firstParameter, out var teamId):
                TeamManager.Join(teamId);
                break;
        }
    }

    /// <summary>Returns the preference key for the time of the newest system message that the player has seen.</summary>
    public static string GetSystemMessageTimeKey() => $"{MeManager.MainPlayer!.Id}SystemMessageTime";

    static ChatChannelInfo GetChannel(uint channelId) =>
        ChatChannelManager.Instance.GetChannelById(channelId) ?? throw new ArgumentException($"There is no chat channel {channelId}.");
}
