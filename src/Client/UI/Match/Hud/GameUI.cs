using Common;
using Engine;

namespace Client;

/// <summary>
/// Base class for the interface of a mode. It handles what all modes have in common: the end of the match and knock-outs of the player's
/// character.
/// </summary>
[StartOrder(HudOrder.Mode)]
public abstract class GameUI : GameUIBase
{
    /// <summary>Factor for the camera distance at the end of the match.</summary>
    const float ZoomOutFactor = 1.5f;

    /// <summary>Seconds until the winners cheer. The banner drops at the same time, so this must match its template.</summary>
    const float BannerDelay = 0.65f;

    /// <summary>Seconds that the winners take to turn to the camera.</summary>
    const float TurnSeconds = 0.2f;

    /// <summary>Seconds between the end of the match and its result; 0 if the mode decides itself when to show the result.</summary>
    public float myCompletePanelDelay = 3;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        if (game.End)
        {
            // The match ended while the player was disconnected.
            HandleOnGameComplete(GameCompleteManager.Instance.WinFaction);
            return;
        }
        this.Listen(game, nameof(game.OnGameComplete), HandleOnGameComplete);
    }

    /// <summary>
    /// Seconds from a knock-out of the player's character to its respawn, which a panel counts down; 0 for no panel. Read at each
    /// knock-out.
    /// </summary>
    protected virtual float ReliveTime => MeManager.MainGame!.Info is { ReliveWhileDie: true } info ? info.ReliveDelay : 0;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous);
        if (current == null) return;
        this.Listen(current, nameof(current.OnDie), CharacterDieHandler);
        this.Listen(current, nameof(current.OnRelive), CharacterReliveHandler);
        // Also handle a knock-out that happened while the player was disconnected.
        if (current.Fall is not { } fall || MeManager.MainGame is not { End: false }) return;
        CharacterDieHandler(current, GameObjectManager.Instance?.GetObject(fall.SourceInfo?.Id ?? 0));
    }

    protected virtual void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        if (ReliveTime > 0) MeRelivePanel.Popup(killer, me.GetRespawnSeconds(ReliveTime));
    }

    protected virtual void CharacterReliveHandler(MyCharacter me) { }

    protected virtual void HandleOnGameComplete(int winFaction)
    {
        // Do this first, because an error below must not keep the player in the match. Observers have no result: they can leave, or wait
        // until the server closes the match.
        if (!MeManager.Instance.IsObserve && myCompletePanelDelay > 0) ContinueAfterDelay();
        WindowManager.Instance.Close(WindowName.ME_RELIVE_PANEL);
        // Close the score table or another small panel before the banner drops.
        Popover.Open?.Close();
        if (FollowCameraController.Instance is { } camera) camera.mySetting.dist *= ZoomOutFactor;
        this.After(BannerDelay, () => Cheer(winFaction));
        MyControlManager.Instance?.CancelHeldInput();
        if (BattleMeMsgPanel.Instance is { } messages) messages.Obj.Active = false;
        if (SkillPanel.Instance is { } buttons) buttons.Obj.Active = false;
        if (JoyStickMoveMsg.Instance is { } stick) stick.Obj.Active = false;
        // Make room for the exit button, which appears here in modes that players can leave separately.
        if (BagPanel.Instance is { } bag) bag.Obj.Active = false;
        PopupGameEndPanel();
    }

    /// <summary>Shows the result after a delay, or earlier if the player doesn't want to wait.</summary>
    void ContinueAfterDelay()
    {
        var waiting = this.After(myCompletePanelDelay, ShowCompletePanel);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnExitAfterGameEnd), () =>
        {
            if (!waiting.IsRunning) return;
            waiting.Stop();
            ShowCompletePanel();
        });
    }

    /// <summary>
    /// Turns the winners to the camera and plays their victory poses. A toy that hides under a box stays there, because its head would poke
    /// out of the closed box.
    /// </summary>
    static void Cheer(int winFaction)
    {
        var yaw = FollowCameraController.Instance?.mySetting.yaw ?? 0;
        foreach (var toy in MyGame.Instance?.myCharacters ?? [])
        {
            if (toy.Faction != winFaction || toy.MyCharacter is not { myActionAgent.IsCurrentDie: false } winner) continue;
            if (winner.myActionAgent.IsCurrentActionType(MyActionType.Covered)) continue;
            winner.myMoveAgent.Turn(Base.Space.ToDirection(Base.Space.Rotation(0, yaw + 180, 0)), TurnSeconds);
            CompleteActionManager.Instance.PlayCompleteAction(winner.Obj, toy.WinActionId);
        }
    }

    /// <summary>Shows a translated message in the shared message line.</summary>
    protected static void ShowMessage([TextKey] string key) => BattleMsgManager.Instance?.ShowMsg(LanguageManager.Instance.GetText(key));

    protected virtual void PopupGameEndPanel() => WindowManager.Instance.Popup(WindowName.GAME_END_PANEL);

    /// <summary>Leaves the match and opens the scene with its result.</summary>
    public static void ShowCompletePanel()
    {
        MyKeelNetwork.Instance.DoAllBehaviours();
        MeManager.Instance.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
        MySceneManager.Instance.EnterGameCompleteScene();
    }
}

/// <summary>The interface of modes that need nothing special.</summary>
public sealed class GameTeamNormalUI : GameUI;
