using Engine;

namespace Client;

/// <summary>
/// Line that the player completes by typing. The field can't be clicked, because it is part of the robot's screen; a click on the screen
/// focuses it instead.
/// </summary>
public class RobotInputText : RobotTalkText
{
    public InputField myInputField;

    /// <summary>The original line, with "{0}" for the player's input.</summary>
    string myOriginContent = "";

    /// <summary>The input that is part of the line now.</summary>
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
        // While the robot waits for an answer, everything that is typed belongs to the field.
        if (myInput && Focus.Current == null && !WindowManager.Instance.HasWindowPopup()) myInputField.TakeFocus();
        // The shown text also contains characters that are still being composed by an input method.
        var typed = myInputField.Shown.Content;
        if (myOriginContent != "" && myAnswer != typed) Complete(typed);
        base.Step();
    }

    void Complete(string answer)
    {
        myAnswer = answer;
        myContent = string.Format(myOriginContent, answer);
    }

    /// <summary>Lets the player answer, because the question is complete. The answer ends the line.</summary>
    public override void TalkEnd()
    {
        myInput = true;
        Animator?.Play("input");
        myInputField.TakeFocus();
    }

    public override void FireTalkEnd(bool input)
    {
        myInput = false;
        // Further keys must not be written into the field.
        if (Focus.Current == myInputField.Obj) Focus.Set(null);
        base.FireTalkEnd(input);
    }

    public override void OnBtnScreenClick()
    {
        if (myInput) myInputField.TakeFocus();
    }
}
