using Common;

namespace Client;

/// <summary>Prompt for the player's name. The left button suggests a name, and the right one confirms it.</summary>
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
        // Set the focus first, because it selects the whole text. Otherwise the next key would replace the suggested name.
        myInputField.TakeFocus();
        var names = NicknameManager.Instance.Names;
        if (names.Count == 0) return;
        myInputField.Text = RandomUtils.Pick(names);
    }

    public override void OnBtnRBClick()
    {
        if (myInputField.Text == "") return;
        PlayerNaming.Change(MeManager.MainPlayer!, myInputField.Text, () =>
        {
            StopRepeat(true);
            // The name has been accepted, so no more suggestions are needed.
            RobotLight.Instance?.EnableButtonLB(false);
            FireTalkEnd(true);
        }, message => Console?.LogError(message, null, true));
    }
}
