using Common;
using Engine;

namespace Client;

/// <summary>A button that opens and closes the chat. It plays an animation when a message arrives.</summary>
public abstract class ChatButton : Component
{
    public Button myButton;

    /// <summary>An animator with the states "talk" and "click".</summary>
    public Animator? myAnimator;

    /// <summary>The channels shown when the chat opens.</summary>
    protected abstract uint[] Channels { get; }

    /// <summary>Whether messages on a channel animate the button.</summary>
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
