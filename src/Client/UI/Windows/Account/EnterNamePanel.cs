using Common;
using Engine;

namespace Client;

/// <summary>A dialog for the player's name and gender.</summary>
public sealed class EnterNamePanel : ConfirmPanel
{
    public InputField myInputField;
    public UGUITweenController? myBlinkTween;
    public SelectGender myGenderSelector;

    /// <summary>Called by the window manager when the window opens.</summary>
    public void OnOpen()
    {
        if (MeManager.MainPlayer is not { } player) return;
        myInputField.SetQuietly(player.Name);
        myGenderSelector.Choose(player.Gender);
        myInputField.TakeFocus();
    }

    protected override void CancelBtnClickHandler() => WindowManager.Instance.Close(Obj);

    protected override void ConfirmBtnClickHandler()
    {
        var name = myInputField.Text;
        if (name == "")
        {
            Blink();
            return;
        }
        if (MeManager.MainPlayer is not { } player) return;
        var isRequested = PlayerNaming.Change(player, name, () => WindowManager.Instance.Close(Obj), ShowError);
        if (isRequested) player.ChangeGender((GenderType)myGenderSelector.myGender);
    }

    void ShowError(string reason)
    {
        // The window may have been destroyed before the answer arrived.
        if (!this.IsAlive()) return;
        MessageDialog.Popup(reason);
        Blink();
    }

    public void Blink()
    {
        myInputField.Reject();
        myBlinkTween?.BeginPlay();
    }
}
