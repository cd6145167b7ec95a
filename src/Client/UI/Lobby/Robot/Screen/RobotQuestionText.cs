using Engine;

namespace Client;

/// <summary>Line before a prompt. The player can already type the answer while the robot is writing it.</summary>
public sealed class RobotQuestionText : RobotTalkText
{
    protected override void Step()
    {
        if (Console?.CurrentLine == this && Console.myInputField is { } field)
        {
            // A click or the Enter key may have removed the focus.
            if (Focus.Current == null && !WindowManager.Instance.HasWindowPopup()) field.ContinueEditing();
            // Some players press the space bar to make the robot hurry. The spaces would leave no room for a name.
            field.Text = field.Text.TrimStart();
        }
        base.Step();
    }
}
