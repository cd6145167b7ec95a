using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Keeps the messages of the chat channels that the player follows.</summary>
public sealed class ChatManager : Component
{
    readonly Dictionary<uint, List<ChatMessageInfo?>> myMessageDict = [];
    readonly Dictionary<uint, long> lastSendTime = [];

    /// <summary>What can stand in a message, and its colours in the same order.</summary>
    public List<ChatOperation> myOperationList = [];
    public List<Colour> myColorList = [];

    public static ChatManager Instance { get; private set; } = null!;

    /// <summary>Messages that have come on a channel.</summary>
    public event Action<uint, List<ChatMessageInfo?>>? OnMessageUpdate;

    protected override void WhenCreated() => Instance = this;

    public void AddMessage(uint channelId, List<ChatMessageInfo?> messageList)
    {
        // After a lost link the server repeats what may not have come.
        var messages = GetMessages(channelId);
        var unknown = messageList.FindAll(line => !messages.Exists(known => IsSame(known, line)));
        if (unknown.Count == 0) return;
        myMessageDict[channelId] = messages;
        messages.AddRange(unknown);
        var tooMany = messages.Count - GetChannel(channelId).LogSize;
        if (tooMany > 0) messages.RemoveRange(0, tooMany);
        OnMessageUpdate?.Invoke(channelId, unknown);
    }

    static bool IsSame(ChatMessageInfo? one, ChatMessageInfo? other) => one?.PlayerId == other?.PlayerId && one?.Time == other?.Time;

    /// <summary>The messages of a channel, the oldest first. The list grows with the channel.</summary>
    public List<ChatMessageInfo?> GetMessages(uint channel) => myMessageDict.GetValueOrDefault(channel) ?? [];

    public void Clear(uint channel) => myMessageDict.Remove(channel);

    // ---- sending

    public void UpdateLastChatTime(uint channelId) => lastSendTime[channelId] = TimeManager.Instance.GetTime();

    /// <summary>In milliseconds of the game clock; 0 for never.</summary>
    public long GetLastSendTime(uint channelId) => lastSendTime.GetValueOrDefault(channelId);

    /// <summary>Whole seconds until the player may say something again.</summary>
    public int CooldownLeftTime(uint channelId)
    {
        var elapsed = (TimeManager.Instance.GetTime() - GetLastSendTime(channelId)) / 1000f;
        // A match may have set the game clock back since then.
        return elapsed < 0 ? 0 : Math.Max(0, (int)(GetChannel(channelId).Cooldown - elapsed));
    }

    public bool CheckChatMessageLength(uint channelId, string text) => text.Length <= GetChannel(channelId).MaxChar;

    /// <summary>Whether a text can be sent: 0, or the code of what is wrong.</summary>
    public int CanSend(uint channel, string content)
    {
        if (CooldownLeftTime(channel) > 0) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (content == "") return ErrCode.PLAYER_MESSAGE_NULL;
        return CheckChatMessageLength(channel, content) ? 0 : ErrCode.PLAYER_MESSAGE_TOO_LONG;
    }

    // ---- what messages can do

    public ChatCommand ParseMessage(string content) => ChatCommand.Parse(content, GetColour);

    Colour GetColour(ChatOperation operation)
    {
        var index = myOperationList.IndexOf(operation);
        return index < 0 ? Colour.White : myColorList[index];
    }

    /// <summary>Does what the message says, when somebody clicks it.</summary>
    public void DoCommand(ChatCommand chatCommand)
    {
        if (chatCommand.myParams is not [var first, ..]) return;
        switch (chatCommand.myOperation)
        {
            case ChatOperation.Hyperlink when chatCommand.Page is { } page:
                ConfirmDialog.Popup(LanguageManager.Instance.FormatText("msg_open_page", page), () => WebPage.Open($"{page}"));
                break;
            case ChatOperation.EnterRoom when TeamManager.CheckCanJoin() && int.TryParse(first, out var teamId):
                TeamManager.Join(teamId);
                break;
        }
    }

    /// <summary>The preference that keeps the time of the newest system message which the player has seen.</summary>
    public static string GetSystemMessageTimeKey() => $"{MeManager.MainPlayer!.Id}SystemMessageTime";

    static ChatChannelInfo GetChannel(uint channelId) =>
        ChatChannelManager.Instance.GetChannelById(channelId) ?? throw new ArgumentException($"There is no chat channel {channelId}.");
}
