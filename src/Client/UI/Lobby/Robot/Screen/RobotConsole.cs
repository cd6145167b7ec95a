using System.Numerics;
using Engine;

namespace Client;

/// <summary>A page on which the robot writes line after line.</summary>
public sealed class RobotConsole : LobbyRobotScreenUI
{
    /// <summary>The lines, in their order.</summary>
    public List<RobotTalkText> myConsoleList;

    public RobotTalkText myConsoleErrorPrefab;
    public ScrollView myScrollView;

    /// <summary>Holds the lines.</summary>
    public SceneObject mySlot;

    /// <summary>Seconds between two lines.</summary>
    public float myConsoleInterval = 0.5f;

    /// <summary>Whether the page ends after the last line, rather than staying at it.</summary>
    public bool EndWhileListEnd = true;

    public bool ClearErrorWhileOutput = true;

    /// <summary>Holds the tip, and what the robot's screen shows with it.</summary>
    public SceneObject? myInteractTipSlot, myInteractTipEffect;

    /// <summary>The tip at the end, after which any button leaves the page. Without it the page leaves by itself.</summary>
    public RobotTalkText? myConsoleSystemPausePrefab;

    /// <summary>Seconds that the first lesson may take to begin.</summary>
    const float LessonTimeoutSeconds = 2;

    int myConsoleIndex;
    RobotTalkText? myTalk, myConsoleError, myConsoleTip;
    bool myEnd;
    Routine? next;

    /// <summary>The line that is being written.</summary>
    public RobotTalkText? CurrentLine => myTalk.OrNull();

    /// <summary>The record comes anew when the link was lost for a while. Then the present line begins again, in its own place.</summary>
    protected override void HandlePlayerUpdate()
    {
        if (myEnd) return;
        if (next is { IsRunning: true }) next.Stop();
        else CurrentLine?.Obj.Destroy();
        StartUp();
    }

    protected override void EachFrame() => myScrollView.Position = Vector2.Zero;

    public void StartUp() => Output();

    /// <summary>Writes the present line.</summary>
    public void Output()
    {
        if (ClearErrorWhileOutput) ClearError();
        myTalk?.OnTalkEnd -= HandleTalkEnd;
        myTalk = Write(myConsoleList[myConsoleIndex], mySlot, HandleTalkEnd);
    }

    /// <summary>Writes a line that doesn't belong to the script.</summary>
    public void OutputResult(RobotTalkText template, Action<bool>? callback) => Write(template, mySlot, callback);

    /// <param name="clear">Whether the error before goes.</param>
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

    /// <summary>Waits for any button.</summary>
    public void SystemPause()
    {
        if (ClearErrorWhileOutput) ClearError();
        myTalk?.OnTalkEnd -= HandleTalkEnd;
        OutputTip(myConsoleSystemPausePrefab!);
    }

    public void ExitConsole()
    {
        RemoveTip();
        // On the way to the lesson the modes would only flash by. They come if it doesn't begin.
        if (RobotController!.ExitConsole()) Root!.After(LessonTimeoutSeconds, Root!.StartGameSelector);
        else Root!.StartGameSelector();
    }

    public override void OnBtnLTClick() => Press(talk => talk.OnBtnLTClick());
    public override void OnBtnRTClick() => Press(talk => talk.OnBtnRTClick());
    public override void OnBtnLBClick() => Press(talk => talk.OnBtnLBClick());
    public override void OnBtnRBClick() => Press(talk => talk.OnBtnRBClick());
    public override void OnBtnScreenClick() => Press(talk => talk.OnBtnScreenClick());

    /// <summary>While the robot talks, any button hurries him.</summary>
    void Press(Action<RobotTalkText> press)
    {
        if (myEnd) ExitConsole();
        else if (next is { IsRunning: true })
        {
            next.Stop();
            Output();
        }
        else if (CurrentLine is { IsTyping: true } talk) talk.SkipTyping();
        else if (myTalk != null) press(myTalk);
    }

    void HandleTalkEnd(bool input)
    {
        RemoveTip();
        myConsoleIndex++;
        if (myConsoleIndex >= myConsoleList.Count) EndList();
        else if (input || myConsoleInterval <= 0) Output();
        else next = this.After(myConsoleInterval, Output);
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

    RobotTalkText Write(RobotTalkText template, SceneObject slot, Action<bool>? ended, string? content = null)
    {
        var line = UIUtils.Instantiate(template.Obj, slot).Get<RobotTalkText>()!;
        line.Console = this;
        if (content != null) line.myContent = content;
        if (ended != null) line.OnTalkEnd += ended;
        line.Init();
        line.Talk();
        return line;
    }
}
