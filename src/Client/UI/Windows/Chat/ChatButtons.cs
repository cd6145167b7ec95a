using Common;
using Engine;

namespace Client;

/// <summary>Opens the chat and closes it again. It moves when somebody speaks.</summary>
public abstract class ChatButton : Component
{
    public Button myButton;

    /// <summary>With the states "talk" and "click".</summary>
    public Animator? myAnimator;

    /// <summary>The channels that the chat opens with.</summary>
    protected abstract uint[] Channels { get; }

    /// <summary>Whether talk on a channel moves the button.</summary>
    protected virtual bool ReactsTo(uint channel) => Channels.Contains(channel);

    protected override void WhenCreated()
    {
        myButton.Clicked += Click;
        this.Listen(ChatManager.Instance, nameof(ChatManager.OnMessageUpdate), HandleOnMessageUpdate);
    }

    void HandleOnMessageUpdate(uint channel, List<ChatMessageInfo?> messages)
    {
        if (messages.Count > 0 && ReactsTo(channel)) myAnimator?.Play("talk");
    }

    void Click()
    {
        if (WindowManager.Instance.IsWindowPopup(WindowName.CHAT_ROOM_PANEL)) WindowManager.Instance.Close(WindowName.CHAT_ROOM_PANEL);
        else ChatRoomPanel.Popup(Channels);
        myAnimator?.Play("click");
    }
}

/// <summary>The one in the lobby: everybody, and news.</summary>
public sealed class DefaultChatBtn : ChatButton
{
    protected override uint[] Channels { get; } = [ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel];
}

/// <summary>The one of a team.</summary>
public sealed class ChatBtn : ChatButton
{
    public uint myChannel { get; set; }

    protected override uint[] Channels => [myChannel, ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel];
    protected override bool ReactsTo(uint channel) => channel == myChannel;
}
