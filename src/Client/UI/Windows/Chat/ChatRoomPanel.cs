using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>The channel type of a chat tab.</summary>
public sealed class ChatChannelToken : Component
{
    public ChatChannelType myType;
}

/// <summary>The chat window, with a tab for each channel.</summary>
public sealed class ChatRoomPanel : Component
{
    public FreeSizeScrollRect myScrollRect;
    public InputField myInputField;
    public Button mySendBtn;

    /// <summary>The countdown until the player can send again.</summary>
    public CountdownUI mySendCountdownUI;

    /// <summary>Shown only during the countdown.</summary>
    public List<SceneObject> myCountdownUIArray;

    public ToggleGroupDispatcher myToggleGroup;

    /// <summary>The tabs, each with a <see cref="ChatChannelToken"/>.</summary>
    public List<SceneObject> myToggleObjets;

    /// <summary>Hidden in channels that players can only read.</summary>
    public SceneObject mySendArea;

    /// <summary>Shown while the channel has no messages.</summary>
    public MultiLanguageText myQuiet;

    uint[] myChannel = [];
    uint myCurrentChannel;
    Routine? cooldown;

    static ChatManager Chat => ChatManager.Instance;
    List<ChatMessageInfo?> Messages => Chat.GetMessages(myCurrentChannel);

    /// <param name="channels">The channels to show as tabs. The first one is selected.</param>
    /// <param name="defaultText">A suggested message, which the player can send or change.</param>
    public static void Popup(uint[] channels, string defaultText = "") => WindowManager.Open<ChatRoomPanel>().Init(channels, defaultText);

    public void Init(uint[] channelID, string defaultText)
    {
        myChannel = channelID;
        foreach (var tab in myToggleObjets) tab.Active = GetChannel(tab) != null;
        Run(SelectFirstTab());

        IEnumerator SelectFirstTab()
        {
            yield return null;
            myToggleGroup.CurrentSelect = myToggleObjets.Find(tab => GetChannel(tab) == myChannel[0]);
            Show(myChannel[0]);
            if (defaultText != "") myInputField.Text = defaultText;
        }
    }

    protected override void WhenCreated()
    {
        myScrollRect.OnFillData += FillRow;
        myToggleGroup.myToggleChangedEvent += ChangeTab;
        mySendBtn.Clicked += Send;
        myInputField.Submitted += _ => Send();
        this.Listen(Chat, nameof(Chat.OnMessageUpdate), AddRows);
    }

    uint? GetChannel(SceneObject tab)
    {
        var type = tab.Get<ChatChannelToken>()!.myType;
        foreach (var channel in myChannel)
            if (ChatChannelManager.GetChannelTypeByChannelId(channel) == type) return channel;
        return null;
    }

    void ChangeTab(SceneObject? tab)
    {
        if (tab == null || GetChannel(tab) is not { } channel) return;
        Show(channel);
        myInputField.Text = "";
    }

    void Show(uint channel)
    {
        myCurrentChannel = channel;
        ChatSenderUI.ApplyLengthLimit(myInputField, channel);
        myScrollRect.Init(Messages.Count);
        ShowEmptyHint();
        RefreshCooldown();
        if (mySendArea.Active) myInputField.TakeFocus();
    }

    void ShowEmptyHint()
    {
        myQuiet.Obj.Active = Messages.Count == 0;
        myQuiet.Show(myCurrentChannel == ChatChannelManager.GMChannel ? "chat_no_news" : "chat_nobody");
    }

    void FillRow(SceneObject row, int index)
    {
        if (index < Messages.Count && Messages[index] is { } message) row.Get<ChatMessageUnitWrap>()!.Fill(message);
    }

    /// <summary>Adds rows for new messages, and scrolls to them if the last row was visible.</summary>
    void AddRows(uint channel, List<ChatMessageInfo?> added)
    {
        if (channel != myCurrentChannel || myChannel.Length == 0) return;
        ShowEmptyHint();
        var isAtEnd = !myScrollRect.Dragging && myScrollRect.IsLastVisible;
        if (isAtEnd && Obj.ActiveInTree)
        {
            myScrollRect.Init(Messages.Count);
            return;
        }
        myScrollRect.AddContentEnd(added.Count);
        if (myScrollRect.Count > Messages.Count) myScrollRect.RemoveContentBegin(myScrollRect.Count - Messages.Count);
    }

    void Send() => ChatSenderUI.SendMessage(myCurrentChannel, myInputField, AddRoomLink(myInputField.Text), RefreshCooldown);

    /// <summary>Adds a link to the player's room if the message contains the room number and the result isn't too long.</summary>
    string AddRoomLink(string message)
    {
        if (MeManager.MainTeam is not { } team || !message.Contains($"{team.Id}")) return message;
        var linked = $"[{(int)ChatOperation.EnterRoom}:{team.Id}]{message}";
        return Chat.CheckChatMessageLength(myCurrentChannel, linked) ? linked : message;
    }

    void RefreshCooldown()
    {
        cooldown?.Stop();
        mySendArea.Active = ChatChannelManager.Instance.CanSend(myCurrentChannel) || MeManager.MainPlayer is { IsGM: true };
        var secondsLeft = Chat.CooldownLeftTime(myCurrentChannel);
        ShowCountdown(secondsLeft > 0);
        if (secondsLeft <= 0) return;
        mySendCountdownUI.StartCountdown(secondsLeft);
        cooldown = this.After(secondsLeft, () => ShowCountdown(false));
    }

    void ShowCountdown(bool shown)
    {
        foreach (var obj in myCountdownUIArray) obj.Active = shown;
    }
}
