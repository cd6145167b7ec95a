using Engine;

namespace Client;

/// <summary>
/// Base class for dialogs that ask a question. Exactly one of the callbacks runs each time the dialog is opened: closing it without a
/// button counts as cancelling.
/// </summary>
public abstract class QuestionDialog : Component
{
    public Text? myContent;
    public Button? myCancelBtn;

    Action? myCancelCallback;
    bool myCallbackExecuted = true;

    protected void Ask(string text, Action? cancelCallback)
    {
        myContent?.Content = text;
        (myCancelCallback, myCallbackExecuted) = (cancelCallback, false);
    }

    protected void Answer(Action? callback)
    {
        myCallbackExecuted = true;
        callback?.Invoke();
        // Keep the window open if the callback has asked another question in it.
        if (myCallbackExecuted) WindowManager.Instance.Close(Obj);
    }

    protected override void WhenCreated()
    {
        myCancelBtn?.Clicked += CancelBtnClickHandler;
    }

    protected virtual void CancelBtnClickHandler() => Answer(myCancelCallback);

    public void OnClose()
    {
        if (myCallbackExecuted) return;
        myCallbackExecuted = true;
        myCancelCallback?.Invoke();
    }
}
