using Common;
using Engine;

namespace Client;

/// <summary>Says something on one channel.</summary>
public sealed class ChatSenderUI : Component
{
    public InputField myInputField;
    public Button mySendBtn;

    public uint myChannel
    {
        get;
        set => ApplyLengthLimit(myInputField, field = value);
    }

    /// <summary>Lets as many letters into a field as a channel takes.</summary>
    public static void ApplyLengthLimit(InputField field, uint channel) => field.Limit = ChatChannelManager.Instance.GetChannelById(channel)!.MaxChar;

    protected override void WhenStarted()
    {
        mySendBtn.Clicked += Send;
        myInputField.Submitted += _ => Send();
    }

    void Send() => SendMessage(myChannel, myInputField, myInputField.Text);

    /// <summary>Says what stands in a field. What is typed until the server has taken it stays for the next line.</summary>
    /// <param name="words">The same, perhaps with more that a click on it does.</param>
    public static void SendMessage(uint channel, InputField field, string words, Action? said = null)
    {
        if (Focus.IsBusy()) return;
        var written = field.Text;
        OperPlayerChatSendMessage.DoOperation(channel, words, (_, _) =>
        {
            if (!field.IsAlive()) return;
            if (field.Text.StartsWith(written, StringComparison.Ordinal)) field.Text = field.Text[written.Length..];
            field.TakeFocus();
            said?.Invoke();
        });
    }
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
