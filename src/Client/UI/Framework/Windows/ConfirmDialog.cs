using Engine;

namespace Client;

/// <summary>Question that the player can confirm or cancel.</summary>
public class ConfirmDialog : QuestionDialog
{
    public Button? myConfirmBtn;

    Action? myCallback;

    public static void Popup(string text, Action? callback, Action? cancelCallback = null) =>
        WindowManager.Open<ConfirmDialog>().Init(text, callback, cancelCallback);

    public void Init(string text, Action? callback, Action? cancelCallback = null)
    {
        Ask(text, cancelCallback);
        myCallback = callback;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myConfirmBtn?.Clicked += ConfirmBtnClickHandler;
    }

    protected virtual void ConfirmBtnClickHandler() => Answer(myCallback);
}
