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

    /// <summary>Delay before the first line and after the last one, in seconds.</summary>
    public float myStartDelay = 1, myHideDelay = 1;

    public float
        myNextPrintDelay = 1, // Seconds until a line can be skipped.
        myAutoNextDelay = 3; // Seconds until the next line follows automatically.

    /// <summary><see cref="myUIEffect"/> shows the strip, and hides it when played backwards.</summary>
    public UIEffectList myUIEffect, myShowTextEffect;

    /// <summary>The current line, followed by the remaining ones.</summary>
    readonly Queue<DialogText> myTextList = [];

    Routine? myTalk;
    string myPrePrefab = "";
    SceneObject? myIconObj;
    bool myNext;

    public event Action<BottomDialog>? OnCloseEvent;

    /// <param name="lines">Must not be empty.</param>
    public static BottomDialog Popup(List<DialogText> lines)
    {
        var dialog = WindowManager.Open<BottomDialog>();
        dialog.Init(lines);
        return dialog;
    }

    protected override void WhenCreated() => myNextBtn.Clicked += () => myNext = true;

    // Repeat the current line if a full-screen window has hidden the strip and interrupted the speaker.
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
            // Keep the last line until the strip has closed, so that it is repeated if a window covers the strip before that.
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
