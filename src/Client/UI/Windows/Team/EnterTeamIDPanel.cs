using System.Collections;
using System.Globalization;
using Engine;

namespace Client;

/// <summary>Asks for the number of a team's room, which players tell each other, and leads there.</summary>
public sealed class EnterTeamIDPanel : ConfirmPanel
{
    public InputField myInputField;
    public UGUITweenController? myBlinkTween;

    protected override void WhenEnabled()
    {
        myBlinkTween?.EndPlay();
        Run(FocusInput());

        IEnumerator FocusInput()
        {
            yield return null;
            myInputField.TakeFocus();
        }
    }

    protected override void CancelBtnClickHandler() => WindowManager.Instance.Close(Obj);

    protected override void ConfirmBtnClickHandler()
    {
        if (myInputField.Text == "")
        {
            myInputField.Refuse();
            myBlinkTween?.BeginPlay();
        }
        else if (int.TryParse(myInputField.Text, CultureInfo.InvariantCulture, out var teamId)) TeamManager.Join(teamId);
        else MessageDialog.PopupTranslated("team_id_error");
    }
}

/// <summary>Opens that window, by its button or a click on the element itself.</summary>
public sealed class EnterTeamBtn : Component
{
    public Button? myButton;

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(() =>
    {
        if (TeamManager.CheckCanJoin()) WindowManager.Instance.Popup(WindowName.ENTER_TEAM_ID_PANEL);
    });
}
