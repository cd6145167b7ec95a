using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A window that shows gained or lost stars, or a new rank. If there are more stars than slots, a big star with a number replaces them. The
/// steps of the animation run in parallel. All delays are in seconds.
/// </summary>
public sealed class RankChangePanel : Component
{
    public float RankEffectDelay = 0.5f, RankImgChangeDelay = 0.2f, RankDownImgChangeDelay = 0.5f;

    /// <summary>Long enough for the stars of a new rank to arrive.</summary>
    public float myShowCloseBtnDelay = 3;

    public float myUpSoundDelay, myDownSoundDelay, myScoreUpSoundDelay, myScoreDownSoundDelay;
    public float myStarAppearEffectDelay, myStarAppearDelay, myStarDisappearEffectDelay, myStarDisappearDelay;
    public float myRankUpStarDisappearEffectDelay, myRankUpStarDisappearDelay, myRankDownStarAppearEffectDelay, myRankDownStarAppearDelay;

    public Image GradeImage, RankImage;

    /// <summary>Animates the badge. Needs the states "sheng" for a higher rank and "jiang" for a lower one.</summary>
    public Animator Anim;

    /// <summary>The badges of the old and the new rank, which don't change during the animation.</summary>
    public RankSetter? myOldBadge, myNewBadge;

    /// <summary>The background of the badge, in the colour of the grade.</summary>
    public Image? myGround;

    /// <summary>Effects that celebrate a new rank, one for each grade.</summary>
    public SceneObject[] RankUp = [];

    /// <summary>One colour for each grade.</summary>
    public Colour[] RankNameColor = [], RankNameOutline = [], myGroundColors = [];

    public Text Title, RankName;
    public UISound myUpSound, myDownSound;
    public UISound? myScoreUpSound, myScoreDownSound;

    public SceneObject myStarsRoot;

    /// <summary>Empty slots and the stars that fill them, in the same order.</summary>
    public SceneObject[] myStarBgs = [], myStars = [];
    public SceneObject myBigStar;
    public Text myBigStarCount;

    public SceneObject? myStarAppearEffectPrefab, myStarDisappearEffectPrefab;
    public SceneObject? myRankUpStarDisappearEffectPrefab, myRankDownStarAppearEffectPrefab;

    public Button myCloseBtn;
    public SceneObject myCloseText;

    /// <summary>Seconds after which a star's effect is removed.</summary>
    const float EffectTime = 2;

    bool myInited;

    public int PreRank { get; private set; }
    public int CurRank { get; private set; }
    public int PreScore { get; private set; }
    public int CurScore { get; private set; }

    /// <summary>The number of stars within the new rank.</summary>
    int StarCount => PlayerRankManager.Instance.CalcRemainScore(CurRank, CurScore);

    /// <summary>Queues the window behind all windows that are open or have a higher priority.</summary>
    public static void Popup(int preRank, int curRank, int preScore, int curScore) =>
        WindowManager.Open<RankChangePanel>(queue: OrderedPopupPriority.Low).Init(preRank, curRank, preScore, curScore);

    public void Init(int preRank, int curRank, int preScore, int curScore)
    {
        (PreRank, CurRank) = (preRank, curRank);
        (PreScore, CurScore) = (preScore, curScore);
        myInited = true;
        // The window is reused, so stop an animation that may still be playing.
        this.StopRoutines();
        Title.Content = GetTitle();
        ShowBadge(preRank);
        myOldBadge?.SetRank(preRank);
        myNewBadge?.SetRank(curRank);
        RankName.Obj.Active = false;
        if (curRank == preRank) ShowName(curRank);
        ShowStarSlots(preRank);

        var (before, after) = (PlayerRankManager.Instance.CalcRemainScore(preRank, preScore), StarCount);
        var usesBigStar = Math.Max(before, after) > myStars.Length;
        (myStarsRoot.Active, myBigStar.Parent!.Active) = (!usesBigStar, usesBigStar);
        // If the new stars don't fit into the slots, the big star appears later, together with its effect.
        myBigStar.Active = after <= myStars.Length;
        myBigStarCount.Content = $"x{before}";
        for (var i = 0; i < myStars.Length; i++) myStars[i].Active = i < before;
        if (this.IsEnabledInTree()) Play();
    }

    string GetTitle()
    {
        var texts = LanguageManager.Instance;
        if (PreRank != CurRank) return texts.GetText(CurRank > PreRank ? "rank_up" : "rank_down");
        return texts.GetText(CurScore < PreScore ? "score_down" : "score_up");
    }

    public void PlayRankName(int curRank) => this.After(RankEffectDelay, () => ShowName(curRank));

    protected override void WhenCreated() => myCloseBtn.Clicked += Close;

    protected override void WhenEnabled()
    {
        if (myInited) Play();
    }

    void Play()
    {
        if (CurRank > PreRank) GainRank();
        else if (CurRank < PreRank) LoseRank();
        else if (CurScore < PreScore) LoseStars();
        else GainStars();
        this.After(myShowCloseBtnDelay, () => myCloseBtn.Enabled = myCloseText.Active = true);
    }

    // ---- changes within a rank

    void GainStars()
    {
        this.After(myStarAppearEffectDelay, () =>
        {
            var usesBigStar = StarCount > myStars.Length;
            // A match may bring several stars at once.
            var gainedStars = usesBigStar ? [myBigStar] : myStars[..StarCount].Where(star => !star.Active).ToArray();
            foreach (var star in gainedStars) PlayEffect(myStarAppearEffectPrefab, star);
            this.After(myStarAppearDelay, () =>
            {
                foreach (var star in gainedStars) star.Active = true;
                if (usesBigStar) myBigStarCount.Content = $"x{StarCount}";
            });
        });
        PlaySound(myScoreUpSound, myScoreUpSoundDelay);
    }

    void LoseStars()
    {
        this.After(myStarDisappearEffectDelay, () =>
        {
            var usesBigStar = !myStarsRoot.Active;
            var lostStars = usesBigStar ? [] : myStars[Math.Max(StarCount, 0)..].Where(star => star.Active).ToArray();
            foreach (var star in usesBigStar ? [myBigStar] : lostStars) PlayEffect(myStarDisappearEffectPrefab, star);
            this.After(myStarDisappearDelay, () =>
            {
                foreach (var star in lostStars) star.Active = false;
                if (!usesBigStar) return;
                // The big star is lost as well, so only the number remains.
                myBigStar.Active = false;
                myBigStarCount.Content = $"x{StarCount}";
            });
        });
        PlaySound(myScoreDownSound, myScoreDownSoundDelay);
    }

    // ---- changes of the rank

    void GainRank()
    {
        this.After(RankEffectDelay, () =>
        {
            GetForGrade(RankUp).Active = true;
            ChangeBadge("sheng", RankImgChangeDelay);
        });
        PopStars();
        PlaySound(myUpSound, myUpSoundDelay);
    }

    void LoseRank()
    {
        this.After(RankEffectDelay, () => ChangeBadge("jiang", RankDownImgChangeDelay));
        FillStars();
        PlaySound(myDownSound, myDownSoundDelay);
    }

    void ChangeBadge(string motion, float delay)
    {
        Anim.Play(motion);
        this.After(delay, () => ShowBadge(CurRank));
        PlayRankName(CurRank);
    }

    void PopStars() => this.After(myRankUpStarDisappearEffectDelay, () =>
    {
        var oldStars = myStars[Math.Min(StarCount, myStars.Length)..].Where(star => star.Active).ToArray();
        foreach (var star in oldStars) PlayEffect(myRankUpStarDisappearEffectPrefab, star);
        this.After(myRankUpStarDisappearDelay, () =>
        {
            foreach (var star in oldStars) star.Active = false;
            ShowStarSlots(CurRank);
        });
    });

    void FillStars() => this.After(myRankDownStarAppearEffectDelay, () =>
    {
        ShowStarSlots(CurRank);
        var gainedStars = myStars[..Math.Min(StarCount, myStars.Length)].Where(star => !star.Active).ToArray();
        foreach (var star in gainedStars) PlayEffect(myRankDownStarAppearEffectPrefab, star);
        this.After(myRankDownStarAppearDelay, () =>
        {
            foreach (var star in gainedStars) star.Active = true;
        });
    });

    // ---- display

    /// <summary>Returns the entry of an array for the grade of the new rank.</summary>
    T GetForGrade<T>(T[] grades) => grades[PlayerRankManager.Instance.CalcGradeByRank(CurRank) - 1];

    void ShowBadge(int rank)
    {
        RankSetter.Show(rank, GradeImage, RankImage, null);
        myGround?.Colour = myGroundColors[PlayerRankManager.Instance.CalcGradeByRank(rank) - 1];
    }

    void ShowName(int rank)
    {
        (RankName.Colour, RankName.OutlineColour) = (GetForGrade(RankNameColor), GetForGrade(RankNameOutline));
        RankName.Content = LanguageManager.Instance.GetText($"rank_{rank}");
        RankName.Obj.Active = true;
    }

    void ShowStarSlots(int rank)
    {
        for (var i = 0; i < myStarBgs.Length; i++) myStarBgs[i].Active = i < PlayerRankManager.Instance.GetRankScore(rank);
    }

    static void PlayEffect(SceneObject? effect, SceneObject star) => effect?.Copy(star.Parent).Destroy(EffectTime);

    void PlaySound(UISound? sound, float delay)
    {
        if (sound != null) this.After(MathF.Max(0.01f, delay), sound.Play);
    }

    void Close()
    {
        foreach (var display in RankUp) display.Active = false;
        RankName.Obj.Active = myCloseBtn.Enabled = myCloseText.Active = myInited = false;
        WindowManager.Instance.Close(Obj);
    }
}
