using Engine;

namespace Client;

/// <summary>
/// Line on the robot's screen that is written character by character. Its last characters, such as a cursor or an ellipsis, can be written
/// repeatedly. If the object has an animator, animation clips control the writing.
/// </summary>
public class RobotTalkText : LobbyRobotScreenUI
{
    public string myContent = "";

    /// <summary>Key of the text that replaces <see cref="myContent"/>.</summary>
    [TextKey] public string myMultiLanguageKey = "";

    /// <summary>Animation clips can change both.</summary>
    public float
        myTalkIndex, // Number of visible characters.
        myTalkLastIndex; // Number of repeated characters that are still hidden.

    /// <summary>Characters per second; 0 shows the line immediately.</summary>
    public float myTalkSpeed = 20;

    /// <summary>Number of characters before the repeated ones; 0 for all of them.</summary>
    public int myTalkLength;

    /// <summary>Number of characters at the end that are written repeatedly.</summary>
    public int myRepeatLastIndex;

    /// <summary>Repeated characters per second.</summary>
    public float myRepeatSpeed = 3;

    /// <summary>Number of repetitions; 0 for no limit.</summary>
    public int myRepeatCount;

    Text myText = null!;
    Animator? myAnimator;
    float myTime, myRepeat;
    bool myTalkStart, myTalkEnd;

    /// <summary>Raised when the line ends, with true if it ended because of the player's input.</summary>
    public event Action<bool>? OnTalkEnd;

    public RobotConsole? Console { get; set; }

    /// <summary>Whether the characters before the repeated ones are being written.</summary>
    public bool IsTyping => myTalkStart && myTalkIndex < myTalkLength;

    protected Animator? Animator => myAnimator;

    protected override void WhenCreated() => (myText, myAnimator) = (Obj.Get<Text>()!, Obj.Get<Animator>());

    /// <summary>Prepares the line before it is written.</summary>
    public new virtual void Init()
    {
        if (myMultiLanguageKey != "") myContent = LanguageManager.Instance.GetText(myMultiLanguageKey);
        if (myTalkLength == 0) myTalkLength = myContent.Length - myRepeatLastIndex;
        if (myTalkSpeed == 0) myTalkIndex = myTalkLength;
        myText.Content = "";
    }

    public virtual void Talk()
    {
        if (myAnimator != null) myAnimator.Play("talk");
        else myTalkStart = true;
    }

    protected override void EachFrame() => Step();

    protected virtual void Step()
    {
        if (myTalkStart && !TypeNext()) return;
        if (myTalkLastIndex > 0) myTalkIndex = myContent.Length - (int)myTalkLastIndex;
        Show((int)myTalkIndex);
    }

    /// <summary>Writes the line, and then the repeated characters at its end.</summary>
    /// <returns>Whether the line continues.</returns>
    bool TypeNext()
    {
        if (myTalkIndex < myTalkLength)
        {
            myTime += Time.Delta;
            myTalkIndex = myTalkSpeed * myTime;
            return true;
        }
        if (myRepeatCount <= 0 && !myTalkEnd) End();
        // Check whether the line is still running, because a handler of OnTalkEnd may have stopped it.
        var hasTail = myTalkStart && myRepeatLastIndex > 0;
        return !hasTail || RepeatTail();
    }

    /// <returns>Whether the line continues.</returns>
    bool RepeatTail()
    {
        if (myTalkLastIndex == 0)
        {
            myTime = 0;
            myRepeat++;
            if (myRepeatCount >= 1 && myRepeat > myRepeatCount && !myTalkEnd)
            {
                myTalkStart = false;
                End();
                return false;
            }
            myTalkIndex = myTalkLength;
        }
        myTime += Time.Delta;
        myTalkLastIndex = MathF.Max(0, myRepeatLastIndex - myTime * myRepeatSpeed);
        return true;
    }

    void End()
    {
        myTalkEnd = true;
        TalkEnd();
    }

    public virtual void TalkEnd() => FireTalkEnd(false);

    public virtual void FireTalkEnd(bool input) => OnTalkEnd?.Invoke(input);

    /// <summary>Stops writing.</summary>
    /// <param name="truncate">Whether to remove the cursor.</param>
    public void StopRepeat(bool truncate)
    {
        myTalkStart = false;
        var length = myContent.Length + (truncate && myRepeatLastIndex > 0 ? 1 - myRepeatLastIndex : 0);
        myTalkIndex = length;
        myTalkLastIndex = 0;
        (myRepeatLastIndex, myRepeatSpeed) = (0, 0);
        Show(length);
    }

    void Show(int length)
    {
        var visibleText = myContent.AsSpan(0, Math.Clamp(length, 0, myContent.Length));
        // Avoid creating a string in each frame, because the text rarely changes.
        if (!visibleText.SequenceEqual(myText.Content)) myText.Content = visibleText.ToString();
    }
}
