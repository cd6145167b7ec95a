using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Marks the tab of a kind of chat channel.</summary>
public sealed class ChatChannelToken : Component
{
    public ChatChannelType myType;
}

/// <summary>The window in which players talk, with a tab for each channel.</summary>
public sealed class ChatRoomPanel : Component
{
    public FreeSizeScrollRect myScrollRect;
    public InputField myInputField;
    public Button mySendBtn;

    /// <summary>Tells when the player may speak again, and what is shown as long as he can't.</summary>
    public CountdownUI mySendCountdownUI;
    public List<SceneObject> myCountdownUIArray;

    /// <summary>The tabs, each with its <see cref="ChatChannelToken"/>.</summary>
    public ToggleGroupDispatcher myToggleGroup;
    public List<SceneObject> myToggleObjets;

    /// <summary>Hidden where players can only read.</summary>
    public SceneObject mySendArea;

    /// <summary>Tells what will stand here as long as there is nothing.</summary>
    public MultiLanguageText myQuiet;

    uint[] myChannel = [];
    uint myCurrentChannel;
    Routine? cooling;

    static ChatManager Chat => ChatManager.Instance;
    List<ChatMessageInfo?> Messages => Chat.GetMessages(myCurrentChannel);

    /// <param name="channels">Those that can be read. The first one is shown.</param>
    /// <param name="defaultText">What the player could say.</param>
    public static void Popup(uint[] channels, string defaultText = "") => WindowManager.Open<ChatRoomPanel>().Init(channels, defaultText);

    public void Init(uint[] channelID, string defaultText)
    {
        myChannel = channelID;
        foreach (var tab in myToggleObjets) tab.Active = ChannelOf(tab) != null;
        Run(Begin());

        IEnumerator Begin()
        {
            yield return null;
            myToggleGroup.CurrentSelect = myToggleObjets.Find(tab => ChannelOf(tab) == myChannel[0]);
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

    uint? ChannelOf(SceneObject tab)
    {
        var type = tab.Get<ChatChannelToken>()!.myType;
        foreach (var channel in myChannel)
            if (ChatChannelManager.GetChannelTypeByChannelId(channel) == type) return channel;
        return null;
    }

    void ChangeTab(SceneObject? tab)
    {
        if (tab == null || ChannelOf(tab) is not { } channel) return;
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

    /// <summary>Whoever reads the newest message follows the talk; for all others the list stays where it is.</summary>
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

    void Send() => ChatSenderUI.SendMessage(myCurrentChannel, myInputField, Linked(myInputField.Text), RefreshCooldown);

    /// <summary>Words that name the player's room lead there by a click.</summary>
    string Linked(string words)
    {
        if (MeManager.MainTeam is not { } team || !words.Contains($"{team.Id}")) return words;
        var link = $"[{(int)ChatOperation.EnterRoom}:{team.Id}]{words}";
        return Chat.CheckChatMessageLength(myCurrentChannel, link) ? link : words;
    }

    void RefreshCooldown()
    {
        cooling?.Stop();
        mySendArea.Active = ChatChannelManager.Instance.CanSend(myCurrentChannel) || MeManager.MainPlayer is { IsGM: true };
        var left = Chat.CooldownLeftTime(myCurrentChannel);
        ShowCountdown(left > 0);
        if (left <= 0) return;
        mySendCountdownUI.StartCountdown(left);
        cooling = this.After(left, () => ShowCountdown(false));
    }

    void ShowCountdown(bool shown)
    {
        foreach (var obj in myCountdownUIArray) obj.Active = shown;
    }
}
