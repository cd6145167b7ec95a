using System.Collections;
using Engine;

namespace Client;

/// <summary>A strip at the foot of the screen in which somebody talks, line by line, while the game goes on. It closes after the last.</summary>
public sealed class BottomDialog : Component
{
    /// <summary>Where the speakers are.</summary>
    public const string PREFAB_PATH = "BottomDialog/";

    const float MoveFade = 0.15f;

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

    Routine? myTalk;
    string myPrePrefab = "";
    SceneObject? myIconObj;
    bool myNext;

    public event Action<BottomDialog>? OnCloseEvent;

    /// <param name="lines">At least one.</param>
    public static BottomDialog Popup(List<DialogText> lines)
    {
        var dialog = WindowManager.Open<BottomDialog>(WindowName.BOTTOM_DIALOG);
        dialog.Init(lines);
        return dialog;
    }

    protected override void WhenCreated() => myNextBtn.Clicked += () => myNext = true;

    /// <summary>Says these lines, whatever was being said.</summary>
    public void Init(List<DialogText> lines)
    {
        myTalk?.Stop();
        myTalk = Run(Talk(lines));
    }

    public void OnClose() => OnCloseEvent?.Invoke(this);

    IEnumerator Talk(List<DialogText> lines)
    {
        myText.Content = "";
        myNextBtn.Obj.Active = false;
        ShowSpeaker(lines[0]);
        myUIEffect.PlayForward();
        yield return Wait.Seconds(myStartDelay);
        foreach (var line in lines)
        {
            Say(line);
            var end = Time.Seconds + myAutoNextDelay;
            yield return Wait.Seconds(myNextPrintDelay);
            (myNext, myNextBtn.Obj.Active) = (false, true);
            yield return Wait.Until(() => myNext || Time.Seconds >= end);
            myNextBtn.Obj.Active = false;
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
        if (line.myAnim != "") myIconObj?.GetBelow<Animator>()?.CrossFade(line.myAnim, MoveFade);
        myText.Content = LanguageManager.Instance.GetText(line.myText);
    }

    void ShowSpeaker(DialogText line)
    {
        if (line.myPrefab == myPrePrefab) return;
        myPrePrefab = line.myPrefab;
        myIconObj?.Destroy();
        myIconObj = ResourceManager.LoadPrefab(PREFAB_PATH + line.myPrefab) is { } speaker ? UIUtils.Instantiate(speaker, myIconSlot) : null;
    }
}
