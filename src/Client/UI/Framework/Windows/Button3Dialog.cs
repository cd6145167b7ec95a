using Engine;

namespace Client;

/// <summary>Question with the answers yes, no and cancel.</summary>
public class Button3Dialog : QuestionDialog
{
    public Button? myYesBtn, myNoBtn;

    Action? myYesCallback, myNoCallback;

    public static void Popup(string text, Action? yesCallback, Action? noCallback, Action? cancelCallback = null) =>
        WindowManager.Open<Button3Dialog>().Init(text, yesCallback, noCallback, cancelCallback);

    public void Init(string text, Action? yesCallback, Action? noCallback, Action? cancelCallback = null)
    {
        Ask(text, cancelCallback);
        (myYesCallback, myNoCallback) = (yesCallback, noCallback);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myYesBtn?.Clicked += YesBtnClickHandler;
        myNoBtn?.Clicked += NoBtnClickHandler;
    }

    protected virtual void YesBtnClickHandler() => Answer(myYesCallback);
    void NoBtnClickHandler() => Answer(myNoCallback);
}
