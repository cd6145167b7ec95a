using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// A strip at the foot of the screen in which somebody talks, line by line, while the game goes on. It closes after the last.
/// </summary>
public sealed class BottomDialog : Component
{
    /// <summary>Where the speakers are.</summary>
    public const string PREFAB_PATH = "BottomDialog/";

    const float CrossFadeSeconds = 0.15f;

    public Button myNextBtn;
    public Text myText;

    /// <summary>Holds the speaker.</summary>
    public SceneObject myIconSlot;

    /// <summary>Seconds before the first line, and between the last and the end.</summary>
    public float myStartDelay = 1, myHideDelay = 1;

    /// <summary>Seconds after which a line can be clicked away, and after which the next one comes by itself.</summary>
    public float myNextPrintDelay = 1, myAutoNextDelay = 3;

    /// <summary>How the strip comes, and backwards how it goes; and how each line comes.</summary>
    public UIEffectList myUIEffect, myShowTextEffect;

    /// <summary>What is still to be said; the first line is the one that shows.</summary>
    readonly Queue<DialogText> myTextList = [];

    Routine? myTalk;
    string myPrePrefab = "";
    SceneObject? myIconObj;
    bool myNext;

    public event Action<BottomDialog>? OnCloseEvent;

    /// <param name="lines">At least one.</param>
    public static BottomDialog Popup(List<DialogText> lines)
    {
        var dialog = WindowManager.Open<BottomDialog>();
        dialog.Init(lines);
        return dialog;
    }

    protected override void WhenCreated() => myNextBtn.Clicked += () => myNext = true;

    // A window over the whole screen cuts the speaker short. Seen again, he begins his line anew.
    protected override void WhenEnabled()
    {
        if (myTextList.Count > 0) Talk();
    }

    /// <summary>Says these lines, whatever was being said.</summary>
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
            // The last line stays in the list until the strip is gone, which may be covered meanwhile.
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
