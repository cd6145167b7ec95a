using Engine;

namespace Client;

/// <summary>Asks a new player for his name and gender.</summary>
public sealed class EnterNamePanel : ConfirmPanel
{
    public InputField myInputField;
    public UGUITweenController? myBlinkTween;
    public SelectGender myGenderSelector;

    protected override void ConfirmBtnClickHandler()
    {
        var name = myInputField.Text;
        if (name == "")
        {
            Blink();
            return;
        }
        if (MeManager.MainPlayer is not { } player) return;
        PlayerNaming.Change(player, name, () => WindowManager.Instance.Close(Obj), Refuse);
        OperPlayerChangeGender.DoOperation((Common.GenderType)myGenderSelector.myGender, null, null);
    }

    void Refuse(string reason)
    {
        // The answer may come when the window has gone.
        if (!this.IsAlive()) return;
        myInputField.Refuse();
        MessageDialog.Popup(reason);
        Blink();
    }

    public void Blink() => myBlinkTween?.BeginPlay();
}
