using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Strip at the bottom of the screen in which a character talks, line by line, while the game continues. It closes after the last line.
/// </summary>
public sealed class BottomDialog : Component
{
    /// <summary>Folder of the speakers' templates.</summary>
    public const string PREFAB_PATH = "BottomDialog/";

    const float CrossFadeSeconds = 0.15f;

    public Button myNextBtn;
    public Text myText;

    /// <summary>Parent of the speaker.</summary>
    public SceneObject myIconSlot;

    /// <summary>Seconds before the first line, and between the last line and the closing of the window.</summary>
    public float myStartDelay = 1, myHideDelay = 1;

    /// <summary>Seconds after which a line can be skipped, and after which the next line follows automatically.</summary>
    public float myNextPrintDelay = 1, myAutoNextDelay = 3;

    /// <summary>Effect that shows the strip and is reversed to hide it, and effect that shows each line.</summary>
    public UIEffectList myUIEffect, myShowTextEffect;

    /// <summary>The remaining lines, starting with the one that is shown.</summary>
    readonly Queue<DialogText> myTextList = [];

    Routine? myTalk;
    string myPrePrefab = "";
    SceneObject? myIconObj;
    bool myNext;

    public event Action<BottomDialog>? OnCloseEvent;

    /// <param name="lines">At least one line.</param>
    public static BottomDialog Popup(List<DialogText> lines)
    {
        var dialog = WindowManager.Open<BottomDialog>();
        dialog.Init(lines);
        return dialog;
    }

    protected override void WhenCreated() => myNextBtn.Clicked += () => myNext = true;

    // A full-screen window hides the strip and interrupts the speaker, who then repeats the current line.
    protected override void WhenEnabled()
    {
        if (myTextList.Count > 0) Talk();
    }

    /// <summary>Replaces all remaining lines and starts talking.</summary>
    public void Init(List<DialogText> lines)
    {
        myTextList.Clear();
        foreach (var line in lines) myTextList.Enqueue(line);
        Talk();
    }

    public void OnClose()
    {
        myTextList.Clear();
        OnCloseEvent?.Invoke(this);
    }

    void Talk()
    {
        myTalk?.Stop();
        myTalk = Run(SayLines());
    }

    IEnumerator SayLines()
    {
        RichTextGenerator.Show(myText, "");
        myNextBtn.Obj.Active = false;
        ShowSpeaker(myTextList.Peek());
        myUIEffect.PlayForward();
        yield return Wait.Seconds(myStartDelay);
        for (; ; myTextList.Dequeue())
        {
            Say(myTextList.Peek());
            var end = Time.Seconds + myAutoNextDelay;
            yield return Wait.Seconds(myNextPrintDelay);
            (myNext, myNextBtn.Obj.Active) = (false, true);
            yield return Wait.Until(() => myNext || Time.Seconds >= end);
            myNextBtn.Obj.Active = false;
            // Keep the last line until the strip has closed: if a window covers the strip before that, the line is repeated.
            if (myTextList.Count == 1) break;
        }
        myUIEffect.PlayReverse();
        yield return Wait.Seconds(myHideDelay);
        WindowManager.Instance.Close(Obj);
    }

    void Say(DialogText line)
    {
        myShowTextEffect.ResetToStart();
        myShowTextEffect.PlayForward();
        ShowSpeaker(line);
        if (line.myAnim != "") myIconObj?.FindInChildren<Animator>()?.CrossFade(line.myAnim, CrossFadeSeconds);
        RichTextGenerator.Show(myText, LanguageManager.Instance.GetText(line.myText));
    }

    void ShowSpeaker(DialogText line)
    {
        if (line.myPrefab == myPrePrefab) return;
        myPrePrefab = line.myPrefab;
        myIconObj?.Destroy();
        var speaker = ResourceManager.LoadPrefab(PREFAB_PATH + line.myPrefab);
        myIconObj = speaker == null ? null : UIUtils.Instantiate(speaker, myIconSlot);
    }
}
