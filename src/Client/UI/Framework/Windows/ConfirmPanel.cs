using Engine;

namespace Client;

/// <summary>Base class for windows with a button to confirm and one to cancel.</summary>
public abstract class ConfirmPanel : Component
{
    public Text? myContent;
    public Button? myConfirmBtn, myCancelBtn;

    public void Init(string text)
    {
        myContent?.Content = text;
    }

    protected override void WhenCreated()
    {
        myConfirmBtn?.Clicked += ConfirmBtnClickHandler;
        myCancelBtn?.Clicked += CancelBtnClickHandler;
    }

    protected virtual void CancelBtnClickHandler() { }
    protected virtual void ConfirmBtnClickHandler() { }
}
