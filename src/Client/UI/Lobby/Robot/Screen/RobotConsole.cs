using System.Numerics;
using Engine;

namespace Client;

/// <summary>Page on which the robot writes one line after the other.</summary>
public sealed class RobotConsole : LobbyRobotScreenUI
{
    /// <summary>Templates of the lines, in order.</summary>
    public List<RobotTalkText> myConsoleList;

    public RobotTalkText myConsoleErrorPrefab;
    public ScrollView myScrollView;

    /// <summary>
    /// Receives what the player types from the first <see cref="RobotQuestionText"/> until the prompt is answered. Without it, each prompt
    /// has its own field.
    /// </summary>
    public InputField? myInputField;

    /// <summary>Parent of the lines.</summary>
    public SceneObject mySlot;

    /// <summary>Seconds between two lines.</summary>
    public float myConsoleInterval = 0.5f;

    /// <summary>Whether the page closes after the last line. Otherwise it stays on that line.</summary>
    public bool EndWhileListEnd = true;

    public bool ClearErrorWhileOutput = true;

    public SceneObject?
        myInteractTipSlot, // Parent of the tip.
        myInteractTipEffect; // Effect on the robot's screen while the tip is visible.

    /// <summary>Tip that stays after the last line until any button is pressed. Without it, the page closes automatically.</summary>
    public RobotTalkText? myConsoleSystemPausePrefab;

    /// <summary>Seconds to wait for the tutorial to start, before the game modes are shown.</summary>
    const float TutorialTimeoutSeconds = 2;

    int myConsoleIndex;
    RobotTalkText? myTalk, myConsoleError, myConsoleTip;
    bool myEnd;
    Routine? nextLineRoutine;

    /// <summary>The line that is being written, or null.</summary>
    public RobotTalkText? CurrentLine => myTalk.OrNull();

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myInputField?.Submitted += _ => OnBtnRBClick();
    }

    /// <summary>Starts the current line, or restarts it if the player data arrives again after a reconnect.</summary>
    protected override void HandlePlayerUpdate()
    {
        if (myEnd) return;
        if (nextLineRoutine is { IsRunning: true }) nextLineRoutine.Stop();
        else CurrentLine?.Obj.Destroy();
        StartUp();
    }

    protected override void EachFrame() => myScrollView.Position = Vector2.Zero;

    public void StartUp() => Output();

    /// <summary>Writes the current line.</summary>
    public void Output()
    {
        if (ClearErrorWhileOutput) ClearError();
        myTalk?.OnTalkEnd -= HandleTalkEnd;
        myTalk = Write(myConsoleList[myConsoleIndex], mySlot, HandleTalkEnd);
    }

    /// <summary>Writes a line that isn't in <see cref="myConsoleList"/>.</summary>
    public void OutputResult(RobotTalkText template, Action<bool>? callback) => Write(template, mySlot, callback);

    /// <param name="clear">Whether to remove the previous error.</param>
    public void LogError(string text, Action<bool>? callback, bool clear)
    {
        if (clear) ClearError();
        myConsoleError = Write(myConsoleErrorPrefab, mySlot, callback, text);
    }

    public void OutputTip(RobotTalkText template)
    {
        RemoveTip();
        if (myInteractTipEffect != null) RobotLight.Instance?.AddScreenEffect(Obj, myInteractTipEffect);
        if (myInteractTipSlot != null) myConsoleTip = Write(template, myInteractTipSlot, null);
    }

    public void RemoveTip()
    {
        if (myConsoleTip == null) return;
        RobotLight.Instance?.RemoveScreenEffect(Obj);
        myConsoleTip.Obj.Destroy();
        myConsoleTip = null;
    }

    /// <summary>Shows the tip and waits for any button.</summary>
    public void SystemPause()
    {
        if (ClearErrorWhileOutput) ClearError();
        myTalk?.OnTalkEnd -= HandleTalkEnd;
        OutputTip(myConsoleSystemPausePrefab!);
    }

    public void ExitConsole()
    {
        RemoveTip();
        // Delay the game modes if the tutorial starts, because they would only be visible for a moment. Show them if it fails to start.
        if (RobotController!.ExitConsole()) Root!.After(TutorialTimeoutSeconds, Root!.StartGameSelector);
        else Root!.StartGameSelector();
    }

    public override void OnBtnLTClick() => Press(talk => talk.OnBtnLTClick());
    public override void OnBtnRTClick() => Press(talk => talk.OnBtnRTClick());
    public override void OnBtnLBClick() => Press(talk => talk.OnBtnLBClick());
    public override void OnBtnRBClick() => Press(talk => talk.OnBtnRBClick());
    public override void OnBtnScreenClick() => Press(talk => talk.OnBtnScreenClick());

    /// <summary>Forwards a click to the current line. After the last line, any button closes the page.</summary>
    void Press(Action<RobotTalkText> action)
    {
        if (myEnd) ExitConsole();
        else if (CurrentLine is { } talk) action(talk);
    }

    void HandleTalkEnd(bool input)
    {
        RemoveTip();
        myConsoleIndex++;
        if (myConsoleIndex >= myConsoleList.Count) EndList();
        else if (input || myConsoleInterval <= 0) Output();
        else nextLineRoutine = this.After(myConsoleInterval, Output);
    }

    void EndList()
    {
        if (!EndWhileListEnd) myConsoleIndex = myConsoleList.Count - 1;
        else if (myConsoleSystemPausePrefab == null) ExitConsole();
        else
        {
            SystemPause();
            myEnd = true;
        }
    }

    void ClearError()
    {
        myConsoleError?.Obj.Destroy();
        myConsoleError = null;
    }

    RobotTalkText Write(RobotTalkText template, SceneObject slot, Action<bool>? onTalkEnd, string? content = null)
    {
        var line = UIUtils.Instantiate(template.Obj, slot).Get<RobotTalkText>()!;
        line.Console = this;
        if (content != null) line.myContent = content;
        if (onTalkEnd != null) line.OnTalkEnd += onTalkEnd;
        line.Init();
        line.Talk();
        return line;
    }
}
