using System.Collections;
using Engine;

namespace Client;

/// <summary>Command prompt on the robot's screen. Certain words make the robot answer and move.</summary>
public sealed class RobotCommandInputText : RobotInputText
{
    public const string ExitCommand = "exit", ExitCommand_zh_CN = "退出";

    public List<RobotCommand> myCommandList = [];

    /// <summary>Seconds between the robot's reaction and the next prompt.</summary>
    public float NextCommandDelay = 1;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myInputField.Submitted += _ => OnBtnRBClick();
    }

    /// <summary>
    /// Lets Escape close the prompt as well, because the player may have opened it accidentally by holding the robot's head.
    /// </summary>
    protected override void Step()
    {
        base.Step();
        if (Input.WasPressed(Key.Escape) && !WindowManager.Instance.HasWindowPopup()) Console!.ExitConsole();
    }

    public override void OnBtnLBClick()
    {
        if (myInput && myInputField.Text.Length > 0) myInputField.Text = myInputField.Text[..^1];
    }

    public override void OnBtnRBClick()
    {
        if (!myInput) return;
        StopRepeat(true);
        DoCommand(myInputField.Text);
        FireTalkEnd(true);
    }

    void DoCommand(string input)
    {
        var word = input.ToLowerInvariant();
        if (word is ExitCommand or ExitCommand_zh_CN)
        {
            Console!.ExitConsole();
            return;
        }
        var found = myCommandList.Find(command => command.Command == word);
        if (found == null)
        {
            var message = LanguageManager.Instance.FormatText("console_command_error", input);
            Console!.LogError(message, _ => Console.Output(), false);
        }
        else if (found.Output != null) Console!.OutputResult(found.Output, _ => Run(Perform(found)));
    }

    IEnumerator Perform(RobotCommand command)
    {
        yield return Wait.Seconds(command.AnimationDelay);
        if (command.Animation != "") RobotAnimator.Instance?.PlayAnimation(command.Animation, command.AnimLayer);
        yield return Wait.Seconds(NextCommandDelay);
        Console!.Output();
    }
}
