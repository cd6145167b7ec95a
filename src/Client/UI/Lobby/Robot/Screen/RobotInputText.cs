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

    /// <summary>The input that the line currently contains.</summary>
    string myAnswer = "";

    /// <summary>Whether the player may type.</summary>
    protected bool myInput { get; private set; }

    public override void Init()
    {
        base.Init();
        if (Console?.myInputField is { } field) myInputField = field;
        myOriginContent = myContent;
        Complete("");
        myTalkLength = Math.Min(myTalkLength, myContent.Length - myRepeatLastIndex);
    }

    protected override void Step()
    {
        // Keep the focus in the field, so that it receives everything that is typed while the robot waits for an answer.
        if (myInput && Focus.Current == null && !WindowManager.Instance.HasWindowPopup()) myInputField.TakeFocus();
        // Use the displayed text, because it also contains characters that an input method is still composing.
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
        myInputField.ContinueEditing();
    }

    public override void FireTalkEnd(bool input)
    {
        myInput = false;
        // Remove the focus, so that further keys aren't written into the field.
        if (Focus.Current == myInputField.Obj) Focus.Set(null);
        base.FireTalkEnd(input);
    }

    public override void OnBtnScreenClick()
    {
        if (myInput) myInputField.TakeFocus();
    }
}
