using Base;
using Engine;

namespace Client;

/// <summary>Shows the instruction for the current step of the tutorial, and the progress. Players who are stuck can skip a step.</summary>
public sealed class LessonPanel : Component
{
    readonly List<Image> dots = [];
    LessonStepBehaviour? step;
    Routine? waiting;
    int count;

    public Text myWords, myCountWords;
    public Animator? mySpeaker;

    /// <summary>Parents of the dots, one for each step, and of the stars, one for each repetition that a step requires.</summary>
    public SceneObject myDots, myStars;
    public Colour myDone, myNow, myLater;

    /// <summary>
    /// The instruction. Hidden while the player is knocked out, because <see cref="MeRelivePanel"/> appears in the same place.
    /// </summary>
    public SceneObject myStrip;

    /// <summary>The button to skip the step, shown when the step takes long.</summary>
    public Button myNextBtn;

    /// <summary>Played when a step is completed.</summary>
    public UISound? myDoneSound;

    /// <summary>Seconds until <see cref="myNextBtn"/> appears.</summary>
    public float myNextDelay = 20;

    public static LessonPanel? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        dots.AddRange(myDots.FindAllInChildren<Image>(includeInactive: true));
        myNextBtn.Clicked += () =>
        {
            myNextBtn.Obj.Active = false;
            step?.myEnd?.Fire();
        };
        ShowCount();
        this.WhenLanguageChanges(() =>
        {
            ShowCount();
            ShowLine();
        });
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void Show(LessonStepBehaviour newStep)
    {
        if (newStep.myStep > step?.myStep) myDoneSound?.Play();
        step = newStep;
        count = 0;
        for (var i = 0; i < dots.Count; i++) dots[i].Colour = ColourOf(i + 1, newStep.myStep);
        ShowCount();
        ShowLine();
        myNextBtn.Obj.Active = false;
        waiting?.Stop();
        waiting = newStep.myEnd == null ? null : this.After(myNextDelay, () => myNextBtn.Obj.Active = true);
    }

    Colour ColourOf(int step, int current)
    {
        if (step == current) return myNow;
        return step < current ? myDone : myLater;
    }

    void ShowLine()
    {
        if (step == null) return;
        if (BottomDialogManager.Instance.GetTexts(step.myStep).ElementAtOrDefault(step.myLine) is not { } line) return;
        RichTextGenerator.Show(myWords, LanguageManager.Instance.GetText(line.myText));
        if (mySpeaker.IsAlive()) mySpeaker.CrossFade(line.myAnim, 0.15f);
    }

    /// <summary>Counts one repetition of the current step.</summary>
    public void CountRepetition()
    {
        count++;
        ShowCount();
    }

    void ShowCount()
    {
        var total = step?.myTimes ?? 0;
        myStars.Active = myCountWords.Obj.Active = total > 0;
        myWords.Place = total > 0 ? TextVerticalAlign.Top : TextVerticalAlign.Middle;
        myCountWords.Content = LanguageManager.Instance.FormatText("guide_count", Math.Min(count, total), total);
        for (var i = 0; i < myStars.Children.Count; i++)
        {
            myStars.Children[i].Active = i < total;
            myStars.Children[i].Get<Image>()!.Colour = i < count ? new Colour(1, 1, 1) : myLater;
        }
    }
}

/// <summary>Starts a step of the tutorial and shows its instruction.</summary>
public sealed class LessonStepBehaviour : GuideBehaviourBase
{
    /// <summary>Number of the step, which also selects its texts; and index of the text to show.</summary>
    public int myStep, myLine;

    /// <summary>
    /// The event that ends the step. Players who are stuck can raise it with a button; without an event, the step can't be skipped.
    /// </summary>
    public GuideEventBase? myEnd;

    /// <summary>How often the player has to repeat the action; 0 if once is enough.</summary>
    public int myTimes;

    protected override void DoBehaviourImpl() => LessonPanel.Instance?.Show(this);
}

/// <summary>Counts one repetition of the current step.</summary>
public sealed class LessonCountBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => LessonPanel.Instance?.CountRepetition();
}
