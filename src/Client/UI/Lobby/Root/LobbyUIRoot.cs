using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Root of the lobby's interface. It decides what the player sees first: the login, the return to a running match, the team, or the rewards
/// of the last match.
/// </summary>
public sealed class LobbyUIRoot : PlayerUIBase
{
    /// <summary>
    /// Seconds from the arrival of player data to the display of missed unlocks. By then it is known whether a match result comes first.
    /// </summary>
    const float UnlockDelaySeconds = 0.2f;

    /// <summary>Shown only to game masters.</summary>
    public SceneObject? myGM;

    public Animator myAnimator;

    /// <summary>Animator states that show the panel.</summary>
    public string myInitAnim = "init", myInitAfterLoginAnim = "init_after_login";

    public static LobbyUIRoot? Instance { get; private set; }

    /// <summary>Raised when the lobby has opened everything that was waiting for the player.</summary>
    public event Action? OnStarted;

    /// <summary>Raised when the panel can be used. This can happen more than once.</summary>
    public event Action? OnRootUIReady;

    public bool Started { get; set; }
    public bool RootUIReady { get; set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        WindowManager.Instance.Preload(WindowName.CHEST_REWARD_PANEL);
        if (StartedBeforeLogin) LoginPanel.Popup();
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        AwardManager.Instance.ClearAll();
    }

    /// <summary>Shows the panel and reports that it can be used.</summary>
    public void ShowRootPanel()
    {
        FireRootUIReady();
        myAnimator.Play(myInitAnim);
    }

    public void FireRootUIReady()
    {
        RootUIReady = true;
        OnRootUIReady?.Invoke();
    }

    protected override void Init()
    {
        var player = MeManager.MainPlayer!;
        HandleInterruptedMatch();
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnReEnterGame), ReEnterGamePanel.Popup);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnEnterGameFailed), ShowGameNotExist);
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnAnyConnectGameFailed), HandleInterruptedMatch);
        ShowRewards();

        // For a player without a name, the robot does this after the introduction.
        if (player.Name != "") ShowAtStart();

        var openingRoom = Run(OpenRoom());
        this.Listen(TeamManager.Instance, nameof(TeamManager.OnTeamCreate), () =>
        {
            openingRoom.Stop();
            openingRoom = Run(OpenRoom());
        });
        Run(ContinueDrawing());
        Started = true;
        OnStarted?.Invoke();
        MyEventManager.FireLobbyUIInited();
    }

    protected override void HandlePlayerUpdate()
    {
        // The server may have been restarted with this player as a game master.
        myGM?.Active = MeManager.MainPlayer!.IsGM;
        this.After(UnlockDelaySeconds, ShowMissedUnlocks);
    }

    void ShowAtStart()
    {
        if (!StartedBeforeLogin)
        {
            ShowRootPanel();
            return;
        }
        myAnimator.Play(myInitAfterLoginAnim);
        MatchLauncher.OfferTutorial();
    }

    /// <summary>Shows the rewards, penalties and unlocks that the player hasn't seen yet, and subscribes to new ones.</summary>
    void ShowRewards()
    {
        if (ConsoleInfoRecorder.Instance.myPlayerLevelUpdated) HandleOnPlayerLevelUpdate();
        this.Listen(ConsoleInfoRecorder.Instance, nameof(ConsoleInfoRecorder.OnPlayerLevelUpdate), HandleOnPlayerLevelUpdate);
        var award = AwardManager.Instance;
        if (award.PunishDict != null) PlayerPunishHandler();
        this.Listen(award, nameof(award.OnPlayerPunish), PlayerPunishHandler);
        if (award.AwardDict != null || award.AwardDictOnGameComplete != null) PlayerScoreChangeHandler();
        this.Listen(award, nameof(award.OnPlayerAward), PlayerScoreChangeHandler);
        this.Listen(award, nameof(award.OnPlayerAwardOnGameComplete), PlayerScoreChangeHandler);
        var functions = FunctionOpenManager.Instance;
        // Copy the list, because showing a function removes it from there.
        foreach (var function in functions.NewLobbyFunctionList.ToArray()) Instance_OnFunctionOpen(function);
        this.Listen(functions, nameof(functions.OnLobbyFunctionOpen), Instance_OnFunctionOpen);
        var unlocks = EntityUnlockManager.Instance;
        if (unlocks.NewUnlockList != null) Instance_OnEntityUnlock();
        this.Listen(unlocks, nameof(unlocks.OnEntityUnlock), Instance_OnEntityUnlock);
    }

    /// <summary>
    /// Opens the room of the player's team: immediately if the player has just created it, otherwise when all other windows are closed.
    /// </summary>
    IEnumerator OpenRoom()
    {
        if (MeManager.MainTeam is not { Id: var teamId }) yield break;
        var team = TeamManager.Instance;
        if (!team.HasJustCreatedTeam)
            yield return Wait.Until(() => !WindowManager.Instance.HasWindowPopup() || MeManager.MainTeam?.Id != teamId);
        team.HasJustCreatedTeam = false;
        if (MeManager.MainTeam?.Id == teamId) team.PopupTeamPanel();
    }

    /// <summary>Opens an interrupted drawing again when all other windows are closed.</summary>
    static IEnumerator ContinueDrawing()
    {
        yield return Wait.Until(() => !WindowManager.Instance.HasWindowPopup());
        DrawPanel.PopupInterrupted();
    }

    /// <summary>Offers a return to a match that is still running, or shows why the player is no longer in it.</summary>
    static void HandleInterruptedMatch()
    {
        if (MeManager.Instance.ReEnterGameClassId is > 0 and var mode) ReEnterGamePanel.PopupUnconfirmed(mode);
        else if (ConnectManager.Instance.GameExitReason is { } reason) MessageDialog.Popup(reason, MatchLauncher.OfferTutorial);
        ConnectManager.Instance.GameExitReason = null;
    }

    static void ShowGameNotExist() => MessageDialog.PopupTranslated("msg_game_not_exist");

    static bool HasRankChanged(out int preScore)
    {
        preScore = AwardManager.Instance.GetPreValue(PlayerItemType.Score);
        return (preScore, AwardManager.Instance.PreRank) != (MeManager.MainPlayer!.Score, MeManager.MainPlayer.Rank);
    }

    static void PlayerPunishHandler()
    {
        if (HasRankChanged(out _)) PunishPanel.Popup();
    }

    static void PlayerScoreChangeHandler()
    {
        var (award, player) = (AwardManager.Instance, MeManager.MainPlayer!);
        var changes = award.PunishDict ?? award.AwardDictOnGameComplete ?? award.AwardDict;
        var gained = changes?.GetValueOrDefault(PlayerItemType.Score) ?? 0;
        if (gained != 0 && HasRankChanged(out var preScore))
            RankChangePanel.Popup(award.PreRank, player.Rank, preScore, player.Score);
    }

    /// <summary>Shows the unlocks of a match whose result the player missed, because they closed the game or were disconnected.</summary>
    static void ShowMissedUnlocks()
    {
        if (MeManager.MainPlayer is not { } player || MeManager.MainGame != null || UserOperateBlockManager.IsEnteringMatch) return;
        var announced = MeManager.Instance.AnnouncedLevel;
        if (announced >= player.Level) return;
        HandleOnPlayerLevelUpdate();
        for (var level = announced + 1; level <= player.Level; level++)
            FunctionOpenManager.Instance.DoFunctionOpen(LimitCondition.Level, level);
    }

    static void HandleOnPlayerLevelUpdate()
    {
        ConsoleInfoRecorder.Instance.myPlayerLevelUpdated = false;
        var me = MeManager.Instance;
        // Never lower the stored level, because another server may have a player with the same id at a lower level.
        me.AnnouncedLevel = Math.Max(me.AnnouncedLevel, me.Player!.Level);
        LevelUpPanel.Popup();
    }

    static void Instance_OnFunctionOpen(LimitFunction function)
    {
        var window = function.FunctionType switch
        {
            FunctionType.UniqueSkill => WindowName.OPEN_UNIQUE_SKILL_PANEL, FunctionType.Switch => WindowName.OPEN_SWITCH_PANEL,
            FunctionType.Roll => WindowName.OPEN_ROLL_PANEL, _ => null,
        };
        if (window == null) return;
        WindowManager.Instance.PopupQueue(window, OrderedPopupPriority.Low);
        FunctionOpenManager.Instance.NotifyLobbyFunctionOpenEnd(function);
    }

    static void Instance_OnEntityUnlock()
    {
        EntityUnlockPanel.Popup(EntityUnlockManager.Instance.NewUnlockList!);
        EntityUnlockManager.Instance.NotifyNewUnlockEnd();
    }
}
