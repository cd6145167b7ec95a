using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The chest that stands in the lobby: it shows how many medals it has, and is opened by a touch when it is full. After a match the new
/// medals fly into it one by one, as soon as no window hides it.
/// </summary>
public sealed class PlayerChestModel : PlayerUIBase
{
    const float ChangeEffectTime = 2;

    /// <summary>How long a touch waits for what is in the chest. Until then another one is a part of the same double click.</summary>
    const float OpenTimeoutSeconds = 3;

    /// <summary>Tells what the chest is for when it can't be opened.</summary>
    public MemoObj? myMemoObj;

    public Animator myAnimator;
    public string myClickAnim = "click", myIdleAnim = "idle", myIdleFullAnim = "ready", myMedalChangeAnim = "medal", myOpenParam = "ready";

    /// <summary>One of them is shown: for a full chest, one that fills, and when there is none left.</summary>
    public SceneObject myShowOpen, myShowProgress, myShowDisable;
    public IButton myOpenBtn, myProgressBtn, myDisableBtn;
    public ParticleProgress myProgress;

    /// <summary>The effects that bring the first, second ... medal; the last one brings all others too.</summary>
    public SceneObject[] myMedalEffectTriggers = [];
    public SceneObject myMedalSource, myMedalTarget;

    /// <summary>Seconds until a medal is in the chest, and between two medals.</summary>
    public float myChestMedalEffectDelay, myMedalInterval;

    public SceneObject? myMedalChangeEffect;
    public SceneObject myEffectSlot;

    /// <summary>From above so many medals on, the effect of the same place in the other list shines.</summary>
    public int[] myMedalProgress = [];
    public SceneObject[] myMedalProgressEffect = [];

    readonly List<SceneObject> myTriggerList = [];
    int myPreMedalProgress = -1;
    SceneObject? myCurrentMedalProgressEffect;
    Routine? opening;

    public static PlayerChestModel? Instance { get; private set; }

    /// <summary>Whether a touch opens it.</summary>
    public bool IsFull => myShowOpen.Active;

    protected override void WhenCreated()
    {
        Instance = this;
        myOpenBtn.OnClick += Open;
        myProgressBtn.OnClick += Explain;
        myDisableBtn.OnClick += Explain;
    }

    protected override void WhenStarted()
    {
        base.WhenStarted();
        if (AwardManager.Instance.AwardDictOnGameComplete == null || MeManager.MainPlayer is not { } player) return;
        var before = AwardManager.Instance.GetPreValue(PlayerItemType.Medal);
        if (before >= player.Medal) return;
        // The chest as it was before the match.
        Refresh(before);
        Run(Replay(before, player.Medal));
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void HandlePlayerUpdate() => Refresh(MeManager.MainPlayer!.Medal);
    protected override void Follow(Player player) => this.Listen(player, nameof(player.OnPlayerItemUpdate), HandleOnItemUpdate);

    void HandleOnItemUpdate(Player player, PlayerItemType type)
    {
        if (type is not (PlayerItemType.Medal or PlayerItemType.Chest)) return;
        this.StopRoutines();
        foreach (var medal in myTriggerList) TriggerManager.EndTrigger(medal);
        myTriggerList.Clear();
        Refresh(player.Medal);
    }

    // ---- touches

    void Open()
    {
        if (opening is { IsRunning: true }) return;
        opening = this.After(OpenTimeoutSeconds, static () => { });
        myAnimator.Play(myClickAnim);
        OperPlayerOpenChest.DoOperation((reply, _) => ChestRewardPanel.Popup(reply!.RewardList.OfType<ChestRewardData>()));
    }

    void Explain()
    {
        myAnimator.Play(myClickAnim);
        myMemoObj?.Show();
    }

    // ---- medals

    IEnumerator Replay(int before, int after)
    {
        yield return Wait.Until(static () => LobbyUIRoot.Instance is { Started: true } && !WindowManager.Instance.HasWindowPopup());
        if (MeManager.MainPlayer!.Name == "")
        {
            Refresh(after);
            yield break;
        }
        // No match brings more than a few.
        var first = Math.Max(before, after - Const.CHEST_NEED_MEDAL);
        for (var medal = first; medal < after; medal++)
        {
            Run(AddMedal(medal + 1, Math.Min(medal - first, myMedalEffectTriggers.Length - 1)));
            yield return Wait.Seconds(myMedalInterval);
        }
    }

    IEnumerator AddMedal(int medals, int effect)
    {
        var flying = TriggerManager.ExecuteTrigger(myMedalEffectTriggers[effect], myMedalSource, myMedalTarget);
        if (flying != null) myTriggerList.Add(flying);
        yield return Wait.Seconds(myChestMedalEffectDelay);
        Refresh(medals);
        myMedalChangeEffect?.Copy(myEffectSlot).Destroy(ChangeEffectTime);
        myAnimator.Play(myMedalChangeAnim);
    }

    void Refresh(int medals)
    {
        var chests = MeManager.MainPlayer!.Chest;
        var isFull = chests > 0 && medals >= Const.CHEST_NEED_MEDAL;
        myShowDisable.Active = chests == 0;
        myShowProgress.Active = chests > 0 && !isFull;
        myShowOpen.Active = isFull;
        UpdateGlow(chests == 0 ? 0 : medals);
        // What it does already goes on.
        var idle = isFull ? myIdleFullAnim : myIdleAnim;
        if (myAnimator.Current() is not { Loops: true } now || now.Name != idle) myAnimator.Play(idle);
        myAnimator.SetBool(myOpenParam, isFull);
        myProgress.SetProgress(medals);
    }

    void UpdateGlow(int medals)
    {
        var reached = Array.FindLastIndex(myMedalProgress, least => least < medals);
        if (reached == myPreMedalProgress) return;
        myCurrentMedalProgressEffect?.Destroy();
        myCurrentMedalProgressEffect = reached < 0 ? null : myMedalProgressEffect[reached].Copy(myEffectSlot);
        myPreMedalProgress = reached;
    }
}

/// <summary>Shows a number by as many things.</summary>
public sealed class ParticleProgress : Component
{
    public List<Renderer> myProgress = [];

    public void SetProgress(int n)
    {
        for (var i = 0; i < myProgress.Count; i++) myProgress[i].Enabled = i < n;
    }
}
