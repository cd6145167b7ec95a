using Engine;

namespace Client;

/// <summary>
/// The base of dialogs that ask a question. Exactly one of their callbacks runs for each opening: closing in any other way than by a
/// button cancels.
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
        // The callback may have asked the next question in the same window.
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
