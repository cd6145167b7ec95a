using Engine;

namespace Client;

/// <summary>Opens the feedback form when its button or, if it has none, the object itself is clicked.</summary>
public sealed class FeedbackBtn : Component
{
    public Button? myButton;

    protected override void WhenCreated() =>
        (myButton?.Obj ?? Obj).WhenClicked(static () => WindowManager.Instance.Popup(WindowName.FEEDBACK_PANEL));
}

/// <summary>Shows players where they can talk to the developers.</summary>
public sealed class FeedBackMsg : Component
{
    public void OnFeedBack() => MailPanel.ShowGroupNumber();
}
