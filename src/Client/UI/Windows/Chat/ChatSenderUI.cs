using Common;
using Engine;

namespace Client;

/// <summary>A text field for sending messages to one channel.</summary>
public sealed class ChatSenderUI : Component
{
    public InputField myInputField;
    public Button mySendBtn;

    public uint myChannel
    {
        get;
        set => ApplyLengthLimit(myInputField, field = value);
    }

    /// <summary>Limits the text of a field to the maximum message length of a channel.</summary>
    public static void ApplyLengthLimit(InputField field, uint channel) =>
        field.Limit = ChatChannelManager.Instance.GetChannelById(channel)!.MaxChar;

    protected override void WhenStarted()
    {
        mySendBtn.Clicked += Send;
        myInputField.Submitted += _ => Send();
    }

    void Send() => SendMessage(myChannel, myInputField, myInputField.Text);

    /// <summary>Sends the text of a field and removes it once the server has answered. Text typed in the meantime is kept.</summary>
    /// <param name="message">The text of the field, possibly with a link added to it.</param>
    public static void SendMessage(uint channel, InputField field, string message, Action? sent = null)
    {
        if (Focus.IsBusy()) return;
        var sentText = field.Text;
        OperPlayerChatSendMessage.DoOperation(channel, message, (_, _) =>
        {
            if (!field.IsAlive()) return;
            if (field.Text.StartsWith(sentText, StringComparison.Ordinal)) field.Text = field.Text[sentText.Length..];
            field.TakeFocus();
            sent?.Invoke();
        });
    }
}
