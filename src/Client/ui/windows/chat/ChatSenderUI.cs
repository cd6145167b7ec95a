using Common;
using Engine;

namespace Client;

/// <summary>Says something on one channel.</summary>
public sealed class ChatSenderUI : Component
{
    public InputField myInputField;
    public Button mySendBtn;

    public uint myChannel { get; set; }

    protected override void WhenStarted()
    {
        mySendBtn.Clicked += Send;
        myInputField.Submitted += _ => Send();
    }

    void Send() => OperPlayerChatSendMessage.DoOperation(myChannel, myInputField.Text, (_, _) =>
    {
        if (!this.IsAlive()) return;
        myInputField.Text = "";
        myInputField.TakeFocus();
    });
}

/// <summary>The talk on one channel, always in view.</summary>
public sealed class ChatMonitorPanel : Component
{
    public FreeSizeScrollRect myScrollRect;

    public uint myChannel { get; set; }

    protected override void WhenCreated()
    {
        myScrollRect.OnFillData += (row, index) =>
        {
            var messages = ChatManager.Instance.GetMessages(myChannel);
            if (index < messages.Count && messages[index] is { } message) row.Get<ChatMessageUnit>()!.Fill(message);
        };
        this.Listen(ChatManager.Instance, nameof(ChatManager.OnMessageUpdate), HandleOnMessageUpdate);
    }

    protected override void WhenStarted() => Refresh();

    public void Refresh() => myScrollRect.Init(ChatManager.Instance.GetMessages(myChannel).Count);

    void HandleOnMessageUpdate(uint channel, List<ChatMessageInfo?> messages)
    {
        if (channel == myChannel) Refresh();
    }
}
