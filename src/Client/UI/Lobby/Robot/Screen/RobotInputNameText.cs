using Common;

namespace Client;

/// <summary>
/// Asks for the player's name. The left button thinks one up, the right one takes it, or thinks one up for whoever has typed none.
/// </summary>
public sealed class RobotInputNameText : RobotInputText
{
    public RobotTalkText? myClickTip;

    /// <summary>The name that was thought up last.</summary>
    string? suggestedName;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myInputField.Submitted += _ => OnBtnRBClick();
    }

    public override void Init()
    {
        base.Init();
        if (myClickTip != null) Console?.OutputTip(myClickTip);
    }

    public override void OnBtnLBClick()
    {
        // First the focus, which chooses all letters: the next ones go behind the new name.
        myInputField.TakeFocus();
        var names = NicknameManager.Instance.Names;
        if (names.Count == 0) return;
        suggestedName = RandomUtils.Pick(names);
        myInputField.Text = suggestedName;
    }

    public override void OnBtnRBClick()
    {
        if (myInputField.Text == "")
        {
            OnBtnLBClick();
            return;
        }
        PlayerNaming.Change(MeManager.MainPlayer!, myInputField.Text, () =>
        {
            StopRepeat(true);
            // There is nothing more to think up.
            RobotLight.Instance?.EnableButtonLB(false);
            FireTalkEnd(true);
        }, problem =>
        {
            Console?.LogError(problem, null, true);
            // Who takes what is offered shouldn't have to find another himself.
            if (myInputField.Text == suggestedName) OnBtnLBClick();
        });
    }
}
