using Engine;

namespace Client;

/// <summary>A line that the player completes. The robot's screen can't be clicked through, so a press on it opens the field.</summary>
public class RobotInputText : RobotTalkText
{
    public InputField myInputField;

    /// <summary>The line as written, where "{0}" stands for what the player has typed.</summary>
    string myOriginContent = "";

    /// <summary>What stands in the line now.</summary>
    string myAnswer = "";

    /// <summary>Whether the player may type.</summary>
    protected bool myInput { get; private set; }

    public override void Init()
    {
        base.Init();
        myOriginContent = myContent;
        Complete("");
        myTalkLength = Math.Min(myTalkLength, myContent.Length - myRepeatLastIndex);
    }

    protected override void Step()
    {
        // As long as the robot waits, whatever is typed is for him.
        if (myInput && Focus.Current == null && !WindowManager.Instance.HasWindowPopup()) myInputField.TakeFocus();
        // What the field shows holds letters that are still being composed.
        var typed = myInputField.Shown.Content;
        if (myOriginContent != "" && myAnswer != typed) Complete(typed);
        base.Step();
    }

    void Complete(string answer)
    {
        myAnswer = answer;
        myContent = string.Format(myOriginContent, answer);
    }

    /// <summary>The question is typed: now the player may answer. The line ends with his answer.</summary>
    public override void TalkEnd()
    {
        myInput = true;
        Motions?.Play("input");
        myInputField.TakeFocus();
    }

    public override void FireTalkEnd(bool input)
    {
        myInput = false;
        // What is pressed from now on isn't written.
        if (Focus.Current == myInputField.Obj) Focus.Set(null);
        base.FireTalkEnd(input);
    }

    public override void OnBtnScreenClick()
    {
        if (myInput) myInputField.TakeFocus();
    }
}
