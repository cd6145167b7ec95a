using Common;

namespace Client;

/// <summary>Asks for the player's name. The left button thinks one up, the right one takes it.</summary>
public sealed class RobotInputNameText : RobotInputText
{
    public RobotTalkText? myClickTip;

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
        if (NicknameManager.Instance.Names is { Count: > 0 } names) myInputField.Text = names[RandomUtils.Range(0, names.Count)];
    }

    public override void OnBtnRBClick()
    {
        if (myInputField.Text == "") return;
        PlayerNaming.Change(MeManager.MainPlayer!, myInputField.Text, () =>
        {
            StopRepeat(true);
            // There is nothing more to think up.
            RobotLight.Instance?.EnableButtonLB(false);
            FireTalkEnd(true);
        }, problem => Console?.LogError(problem, null, true));
    }
}
