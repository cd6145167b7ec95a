using Engine;

namespace Client;

/// <summary>
/// A line on the robot's screen that types itself. Its last letters can be typed again and again: a cursor, or dots that wait. Where it has
/// an animator, clips do the typing.
/// </summary>
public class RobotTalkText : LobbyRobotScreenUI
{
    public string myContent = "";

    /// <summary>The key of the text that is shown in place of the content.</summary>
    [TextKey] public string myMultiLanguageKey = "";

    /// <summary>How many letters are shown, and how many of the tail are still hidden. Clips may move them.</summary>
    public float myTalkIndex, myTalkLastIndex;

    /// <summary>Letters a second; 0 shows the line at once.</summary>
    public float myTalkSpeed = 20;

    /// <summary>How many letters are typed before the tail; 0 for all.</summary>
    public int myTalkLength;

    /// <summary>The length of the tail, its letters a second, and how often it is typed: 0 for as long as the line is there.</summary>
    public int myRepeatLastIndex;
    public float myRepeatSpeed = 3;
    public int myRepeatCount;

    Text myText = null!;
    Animator? myAnimator;
    float myTime, myRepeat;
    bool myTalkStart, myTalkEnd;

    /// <summary>Raised when the line is over: with true when the player ended it.</summary>
    public event Action<bool>? OnTalkEnd;

    /// <summary>The console that shows the line.</summary>
    public RobotConsole? Console { get; set; }

    /// <summary>Whether letters of its body are being typed now.</summary>
    public bool IsTyping => myTalkStart && myTalkIndex < myTalkLength;

    protected Animator? Motions => myAnimator;

    protected override void WhenCreated() => (myText, myAnimator) = (Obj.Get<Text>()!, Obj.Get<Animator>());

    /// <summary>Makes the line ready to be typed.</summary>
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

    /// <summary>Types the body, and then its tail.</summary>
    /// <returns>Whether the line goes on.</returns>
    bool TypeNext()
    {
        if (myTalkIndex < myTalkLength)
        {
            myTime += Time.Delta;
            myTalkIndex = myTalkSpeed * myTime;
            return true;
        }
        if (myRepeatCount <= 0 && !myTalkEnd) End();
        // Whoever hears of the end may make the line stand still.
        var hasTail = myTalkStart && myRepeatLastIndex > 0;
        return !hasTail || RepeatTail();
    }

    /// <returns>Whether the line goes on.</returns>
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

    /// <summary>Shows at once what is still to be typed of its body.</summary>
    public void SkipTyping() => myTalkIndex = myTalkLength;

    public virtual void TalkEnd() => FireTalkEnd(false);

    public virtual void FireTalkEnd(bool input) => OnTalkEnd?.Invoke(input);

    /// <summary>Stands still from now on.</summary>
    /// <param name="truncate">Whether the cursor goes.</param>
    public void StopRepeat(bool truncate)
    {
        myTalkStart = false;
        var length = myContent.Length + (truncate && myRepeatLastIndex > 0 ? 1 - myRepeatLastIndex : 0);
        myTalkIndex = length;
        myTalkLastIndex = 0;
        (myRepeatLastIndex, myRepeatSpeed) = (0, 0);
        Show(length);
    }

    void Show(int letters)
    {
        var shown = myContent.AsSpan(0, Math.Clamp(letters, 0, myContent.Length));
        // Most frames bring no new letter.
        if (!shown.SequenceEqual(myText.Content)) myText.Content = shown.ToString();
    }
}
