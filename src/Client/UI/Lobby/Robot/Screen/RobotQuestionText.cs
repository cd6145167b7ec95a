using Engine;

namespace Client;

/// <summary>
/// Question that the player can already answer while the robot is writing it. The next prompt continues with the same input field.
/// </summary>
public sealed class RobotQuestionText : RobotTalkText
{
    public InputField myInputField;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myInputField.Submitted += _ => Console!.OnBtnRBClick();
    }

    public override void Talk()
    {
        base.Talk();
        myInputField.TakeFocus();
    }
}
