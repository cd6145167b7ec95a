using Base;
using Engine;

namespace Client;

/// <summary>Tells what is to be done now, and how much of the lesson is done. Who can't do it may go on without.</summary>
public sealed class LessonPanel : Component
{
    readonly List<Image> dots = [];
    LessonStepBehaviour? step;
    Routine? waiting;
    int count;

    public Text myWords, myCountWords;
    public Animator? mySpeaker;

    /// <summary>Holds a dot for each step, and a star for each time that the same has to be done.</summary>
    public SceneObject myDots, myStars;
    public Colour myDone, myNow, myLater;

    /// <summary>What is said. It lies where whoever is knocked out reads when he comes back, and waits meanwhile.</summary>
    public SceneObject myStrip;

    /// <summary>Shown when a step takes long.</summary>
    public Button myNextBtn;

    /// <summary>When a step is done.</summary>
    public UISound? myDoneSound;

    /// <summary>Seconds.</summary>
    public float myNextDelay = 20;

    public static LessonPanel? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        dots.AddRange(myDots.FindAllInChildren<Image>(inactiveToo: true));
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

    public void Show(LessonStepBehaviour now)
    {
        if (now.myStep > step?.myStep) myDoneSound?.Play();
        step = now;
        count = 0;
        for (var i = 0; i < dots.Count; i++) dots[i].Colour = ColourOf(i + 1, now.myStep);
        ShowCount();
        ShowLine();
        myNextBtn.Obj.Active = false;
        waiting?.Stop();
        waiting = now.myEnd == null ? null : this.After(myNextDelay, () => myNextBtn.Obj.Active = true);
    }

    Colour ColourOf(int step, int now)
    {
        if (step == now) return myNow;
        return step < now ? myDone : myLater;
    }

    void ShowLine()
    {
        if (step == null) return;
        if (BottomDialogManager.Instance.GetTexts(step.myStep).ElementAtOrDefault(step.myLine) is not { } line) return;
        RichTextGenerator.Show(myWords, LanguageManager.Instance.GetText(line.myText));
        if (mySpeaker.IsAlive()) mySpeaker.CrossFade(line.myAnim, 0.15f);
    }

    /// <summary>Once more of what has to be done several times.</summary>
    public void Count()
    {
        count++;
        ShowCount();
    }

    void ShowCount()
    {
        var all = step?.myTimes ?? 0;
        myStars.Active = myCountWords.Obj.Active = all > 0;
        myWords.Place = all > 0 ? TextVerticalAlign.Top : TextVerticalAlign.Middle;
        myCountWords.Content = LanguageManager.Instance.FormatText("guide_count", Math.Min(count, all), all);
        for (var i = 0; i < myStars.Children.Count; i++)
        {
            myStars.Children[i].Active = i < all;
            myStars.Children[i].Get<Image>()!.Colour = i < count ? new Colour(1, 1, 1) : myLater;
        }
    }
}

/// <summary>A step of the lesson begins: the player is told what to do.</summary>
public sealed class LessonStepBehaviour : GuideBehaviourBase
{
    /// <summary>The number of the step, which is that of its words, too; and which of its lines is said.</summary>
    public int myStep, myLine;

    /// <summary>What ends it. The player may let it happen when he can't get on.</summary>
    public GuideEventBase? myEnd;

    /// <summary>How often the same has to be done; 0 for what is done once.</summary>
    public int myTimes;

    protected override void DoBehaviourImpl() => LessonPanel.Instance?.Show(this);
}

/// <summary>A part of the step is done.</summary>
public sealed class LessonCountBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => LessonPanel.Instance?.Count();
}
