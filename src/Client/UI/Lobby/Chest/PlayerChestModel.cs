using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The chest in the lobby. It shows how many medals it contains, and a touch opens it when it is full. After a match, the new medals fly
/// into it one by one, as soon as no window hides it.
/// </summary>
public sealed class PlayerChestModel : PlayerUIBase
{
    const float ChangeEffectTime = 2;

    /// <summary>
    /// While the server opens the chest, further touches are ignored for this long, because they may be part of a double click.
    /// </summary>
    const float OpenTimeoutSeconds = 3;

    /// <summary>Bubble that explains the chest when it can't be opened.</summary>
    public MemoObj? myMemoObj;

    public Animator myAnimator;
    public string myClickAnim = "click", myIdleAnim = "idle", myIdleFullAnim = "ready", myMedalChangeAnim = "medal", myOpenParam = "ready";

    /// <summary>Only one of these is visible.</summary>
    public SceneObject
        myShowOpen, // Shown for a full chest.
        myShowProgress, // Shown for a chest that isn't full yet.
        myShowDisable; // Shown if the player has no chests.
    public IButton myOpenBtn, myProgressBtn, myDisableBtn;
    public ParticleProgress myProgress;

    /// <summary>Effects for the first, second and following new medals. The last one is repeated if there are more medals.</summary>
    public SceneObject[] myMedalEffectTriggers = [];
    public SceneObject myMedalSource, myMedalTarget;

    public float
        myChestMedalEffectDelay, // Seconds until a medal reaches the chest.
        myMedalInterval; // Seconds between two medals.

    public SceneObject? myMedalChangeEffect;
    public SceneObject myEffectSlot;

    /// <summary>Numbers of medals above which the chest shows another effect.</summary>
    public int[] myMedalProgress = [];

    /// <summary>
    /// Effect for each threshold in <see cref="myMedalProgress"/>. Only the effect for the last exceeded threshold is shown.
    /// </summary>
    public SceneObject[] myMedalProgressEffect = [];

    readonly List<SceneObject> myTriggerList = [];
    int myPreMedalProgress = -1;
    SceneObject? myCurrentMedalProgressEffect;
    Routine? openingTimeout;

    public static PlayerChestModel? Instance { get; private set; }

    /// <summary>Whether a touch opens the chest.</summary>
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
        // Show the chest as it was before the match.
        Refresh(before);
        Run(Replay(before, player.Medal));
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void HandlePlayerUpdate() => Refresh(MeManager.MainPlayer!.Medal);
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnPlayerItemUpdate), HandleOnItemUpdate);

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
        if (openingTimeout is { IsRunning: true }) return;
        openingTimeout = this.After(OpenTimeoutSeconds, static () => { });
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
        if (MeManager.MainPlayer is not { Name: not "" })
        {
            Refresh(after);
            yield break;
        }
        // Animate at most as many medals as a chest needs, because no match gives more.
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
        // The player may be logged out while the medals are flying.
        if (MeManager.MainPlayer is not { Chest: var chests }) return;
        var isFull = chests > 0 && medals >= Const.CHEST_NEED_MEDAL;
        myShowDisable.Active = chests == 0;
        myShowProgress.Active = chests > 0 && !isFull;
        myShowOpen.Active = isFull;
        UpdateGlow(chests == 0 ? 0 : medals);
        // Don't restart an idle animation that is already running.
        var idle = isFull ? myIdleFullAnim : myIdleAnim;
        if (myAnimator.GetCurrentState() is not { Loops: true } current || current.Name != idle) myAnimator.Play(idle);
        myAnimator.SetBool(myOpenParam, isFull);
        myProgress.SetProgress(medals);
    }

    void UpdateGlow(int medals)
    {
        var reached = Array.FindLastIndex(myMedalProgress, threshold => threshold < medals);
        if (reached == myPreMedalProgress) return;
        myCurrentMedalProgressEffect?.Destroy();
        myCurrentMedalProgressEffect = reached < 0 ? null : myMedalProgressEffect[reached].Copy(myEffectSlot);
        myPreMedalProgress = reached;
    }
}

/// <summary>Display that represents a number by showing as many objects.</summary>
public sealed class ParticleProgress : Component
{
    public List<Renderer> myProgress = [];

    public void SetProgress(int n)
    {
        for (var i = 0; i < myProgress.Count; i++) myProgress[i].Enabled = i < n;
    }
}
