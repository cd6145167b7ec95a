using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the instruction for the current step of the tutorial, and the progress. Players who are stuck can skip a step.</summary>
public sealed class TutorialPanel : Component
{
    /// <summary>Seconds to wait after a throw, because the message that a hit has completed the step may arrive slightly later.</summary>
    const double ThrowResultSeconds = 0.25;

    readonly List<Image> dots = [];
    TutorialStepBehaviour? currentStep;
    Routine? skipRoutine;
    int repetitions;

    /// <summary>When the player last held the required weapon or a thrown weapon was still flying.</summary>
    double lastArmedTime;

    public Text myWords, myCountWords;
    public Animator? mySpeaker;

    /// <summary>
    /// <see cref="myDots"/> contains a dot for each step, <see cref="myStars"/> a star for each repetition that the current step requires.
    /// </summary>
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

    public static TutorialPanel? Instance { get; private set; }

    /// <summary>Whether the player has to fetch a weapon before they can do what the current step requires.</summary>
    public bool NeedsWeapon { get; private set; }

    /// <summary>Whether the player has been without the required weapon during the current step, usually because they have thrown it.</summary>
    public bool WasUnarmed { get; private set; }

    /// <summary>Whether the current step can be completed with a weapon.</summary>
    public bool Requires(Weapon weapon) => currentStep?.myWeapon?.Accepts(weapon) == true;

    protected override void WhenCreated()
    {
        Instance = this;
        dots.AddRange(myDots.FindAllInChildren<Image>(includeInactive: true));
        myNextBtn.Clicked += () =>
        {
            myNextBtn.Obj.Active = false;
            currentStep?.myEnd?.Fire();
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

    protected override void EachFrame()
    {
        if (currentStep == null) return;
        var isUnarmed = currentStep.NeedsWeapon;
        WasUnarmed |= isUnarmed;
        // A thrown weapon may complete the step, so don't ask for another one before it has missed.
        if (!isUnarmed || IsWeaponFlying()) lastArmedTime = Time.Seconds;
        var needsWeapon = isUnarmed && (NeedsWeapon || Time.Seconds - lastArmedTime > ThrowResultSeconds);
        if (needsWeapon == NeedsWeapon) return;
        NeedsWeapon = needsWeapon;
        ShowLine();
    }

    static bool IsWeaponFlying() => GameObjectManager.Instance?.myObjectList
        .Any(static thing => thing is Weapon weapon && weapon.myActionAgent.IsCurrentActionType(MyActionType.WeaponFly)) == true;

    public void Show(TutorialStepBehaviour newStep)
    {
        if (newStep.myStep > currentStep?.myStep) myDoneSound?.Play();
        currentStep = newStep;
        NeedsWeapon = WasUnarmed = newStep.NeedsWeapon;
        repetitions = 0;
        for (var i = 0; i < dots.Count; i++) dots[i].Colour = GetDotColour(i + 1, newStep.myStep);
        ShowCount();
        ShowLine();
        myNextBtn.Obj.Active = false;
        skipRoutine?.Stop();
        skipRoutine = newStep.myEnd == null ? null : this.After(myNextDelay, () => myNextBtn.Obj.Active = true);
    }

    Colour GetDotColour(int step, int current)
    {
        if (step == current) return myNow;
        return step < current ? myDone : myLater;
    }

    void ShowLine()
    {
        if (currentStep == null) return;
        var index = NeedsWeapon ? currentStep.myUnarmedLine : currentStep.myLine;
        if (BottomDialogManager.Instance.GetTexts(currentStep.myStep).ElementAtOrDefault(index) is not { } line) return;
        RichTextGenerator.Show(myWords, LanguageManager.Instance.GetText(line.myText));
        if (mySpeaker.IsAlive()) mySpeaker.CrossFade(line.myAnim, 0.15f);
    }

    public void CountRepetition()
    {
        repetitions++;
        ShowCount();
    }

    void ShowCount()
    {
        var total = currentStep?.myTimes ?? 0;
        myStars.Active = myCountWords.Obj.Active = total > 0;
        myWords.Place = total > 0 ? TextVerticalAlign.Top : TextVerticalAlign.Middle;
        myCountWords.Content = LanguageManager.Instance.FormatText("guide_count", Math.Min(repetitions, total), total);
        for (var i = 0; i < myStars.Children.Count; i++)
        {
            myStars.Children[i].Active = i < total;
            myStars.Children[i].Get<Image>()!.Colour = i < repetitions ? new Colour(1, 1, 1) : myLater;
        }
    }
}

/// <summary>Counts one repetition of the current step.</summary>
public sealed class TutorialCountBehaviour : GuideBehaviourBase
{
    protected override void DoBehaviourImpl() => TutorialPanel.Instance?.CountRepetition();
}
