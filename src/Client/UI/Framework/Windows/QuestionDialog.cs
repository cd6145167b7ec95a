using Engine;

namespace Client;

/// <summary>
/// Base of dialogs that ask a question. Exactly one of the callbacks runs each time the dialog is opened: closing it without a button
/// counts as cancelling.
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
        // The callback may have asked the next question in the same window, which must then stay open.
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
