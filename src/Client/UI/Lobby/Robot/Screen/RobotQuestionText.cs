using Engine;

namespace Client;

/// <summary>Line before a prompt. The player can already type the answer while the robot is writing it.</summary>
public sealed class RobotQuestionText : RobotTalkText
{
    protected override void Step()
    {
        // A click or the Enter key may have removed the focus.
        if (Console?.CurrentLine == this && Focus.Current == null && !WindowManager.Instance.HasWindowPopup())
            Console.myInputField?.ContinueEditing();
        base.Step();
    }
}
