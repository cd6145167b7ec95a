using System.Collections;
using System.Globalization;
using Engine;

namespace Client;

/// <summary>A dialog for joining a team by its room number, which players can share with each other.</summary>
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
            myInputField.Reject();
            myBlinkTween?.BeginPlay();
        }
        else if (int.TryParse(myInputField.Text, CultureInfo.InvariantCulture, out var teamId)) TeamManager.Join(teamId);
        else MessageDialog.PopupTranslated("team_id_error");
    }
}

/// <summary>Opens the <see cref="EnterTeamIDPanel"/> when its button or, if it has none, the object itself is clicked.</summary>
public sealed class EnterTeamBtn : Component
{
    public Button? myButton;

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(() =>
    {
        if (TeamManager.CheckCanJoin()) WindowManager.Instance.Popup(WindowName.ENTER_TEAM_ID_PANEL);
    });
}
