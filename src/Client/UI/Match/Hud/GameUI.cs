using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The interface of a mode: what all modes have in common when the match ends or the own character is knocked out.</summary>
[StartOrder(HudOrder.Mode)]
public abstract class GameUI : GameUIBase
{
    /// <summary>How near the camera comes to what has decided the match, and how much farther away it goes then.</summary>
    const float CloseUpFactor = 0.65f, ZoomOutFactor = 1.5f;

    /// <summary>Where it looks then, so that the banner covers nobody.</summary>
    static readonly Vector3 BannerOffset = new(0, 0.8f, 0);

    /// <summary>Seconds until the banner drops, as its template says, and the winners cheer; and until the camera leaves them.</summary>
    const float BannerDelay = 0.65f, CloseUpSeconds = 2;

    /// <summary>Seconds in which winners turn.</summary>
    const float TurnSeconds = 0.2f;

    MyGameObject? lastFallen;
    double lastFallTime;

    /// <summary>Seconds between the end and the result; 0 for a mode that decides itself.</summary>
    public float myCompletePanelDelay = 3;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        if (game.End)
        {
            // He was away when it ended.
            HandleOnGameComplete(GameCompleteManager.Instance.WinFaction);
            return;
        }
        this.Listen(game, nameof(game.OnGameComplete), HandleOnGameComplete);
        this.Listen(game, nameof(game.OnCharacterDie), (IWorldObject toy, IWorldObject? _) =>
        {
            lastFallen = toy as MyGameObject;
            lastFallTime = Time.Seconds;
        });
    }

    /// <summary>What has decided the match: whoever fell in its last moment. None for the own character.</summary>
    protected virtual MyGameObject? DecidingObject => Time.Seconds - lastFallTime < BannerDelay ? lastFallen : null;

    /// <summary>For how many seconds a panel says that the own character is out, if he is knocked out now; 0 for none.</summary>
    protected virtual float ReliveTime => MeManager.MainGame!.Info is { ReliveWhileDie: true } info ? info.ReliveDelay : 0;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        this.StopListening(previous);
        if (now == null) return;
        this.Listen(now, nameof(now.OnDie), CharacterDieHandler);
        this.Listen(now, nameof(now.OnRelive), CharacterReliveHandler);
        // He may have been away when it happened.
        if (now.Fall is not { } fall || MeManager.MainGame is not { End: false }) return;
        CharacterDieHandler(now, GameObjectManager.Instance?.GetObject(fall.SourceInfo?.Id ?? 0));
    }

    protected virtual void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        if (ReliveTime > 0) MeRelivePanel.Popup(killer, me.GetReliveSeconds(ReliveTime));
    }

    protected virtual void CharacterReliveHandler(MyCharacter me) { }

    protected virtual void HandleOnGameComplete(int winFaction)
    {
        if (myCompletePanelDelay > 0) ContinueAfterDelay();
        // Nobody needs to come back any more, nor to leave.
        WindowManager.Instance.CloseAll();
        if (FollowCameraController.Instance is { } camera) ShowCloseUp(camera);
        this.After(BannerDelay, () => Cheer(winFaction));
        MyControlManager.Instance?.CancelHeldInput();
        if (BattleMeMsgPanel.Instance is { } own) own.Obj.Active = false;
        if (SkillPanel.Instance is { } buttons) buttons.Obj.Active = false;
        if (JoyStickMoveMsg.Instance is { } stick) stick.Obj.Active = false;
        // Where each leaves when he likes, the button for it takes its place.
        if (BagPanel.Instance is { } bag) bag.Obj.Active = false;
        PopupGameEndPanel();
    }

    void ShowCloseUp(FollowCameraController camera)
    {
        if (DecidingObject is { } decider)
        {
            camera.Observe(decider.Obj, null);
            // Whoever has won out of the grass is seen now.
            decider.SetGrassState(GrassState.Show);
        }
        camera.myTempSetting = camera.mySetting.Clone();
        camera.myTempSetting.dist *= CloseUpFactor;
        camera.myTempSetting.offset += BannerOffset;
        camera.mySetting.dist *= ZoomOutFactor;
        if (myCompletePanelDelay > 0) this.After(CloseUpSeconds, () => camera.myTempSetting = null);
    }

    /// <summary>Whoever doesn't want to look any longer need not wait.</summary>
    void ContinueAfterDelay()
    {
        var waiting = this.After(myCompletePanelDelay, ContinueToResult);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnExitAfterGameEnd), () =>
        {
            if (!waiting.IsRunning) return;
            waiting.Stop();
            ContinueToResult();
        });
    }

    /// <summary>Whoever only watches has no result.</summary>
    static void ContinueToResult()
    {
        if (MeManager.Instance.IsObserve) LobbyManager.Instance.ExitObserveGame();
        else ShowCompletePanel();
    }

    /// <summary>The winners turn round to whoever looks on.</summary>
    static void Cheer(int winFaction)
    {
        var yaw = FollowCameraController.Instance?.mySetting.yaw ?? 0;
        foreach (var toy in MyGame.Instance?.myCharacters ?? [])
        {
            if (toy.Faction != winFaction || toy.MyCharacter is not { myActionAgent.IsCurrentDie: false } winner) continue;
            winner.myMoveAgent.Turn(Base.Space.ToDirection(Base.Space.Rotation(0, yaw + 180, 0)), TurnSeconds);
            CompleteActionManager.Instance.PlayCompleteAction(winner.Obj, toy.WinActionId);
        }
    }

    /// <summary>Says something in the line for all.</summary>
    protected static void ShowMessage([TextKey] string key) => BattleMsgManager.Instance?.ShowMsg(LanguageManager.Instance.GetText(key));

    protected virtual void PopupGameEndPanel() => WindowManager.Instance.Popup(WindowName.GAME_END_PANEL);

    /// <summary>Leaves the match for its result.</summary>
    public static void ShowCompletePanel()
    {
        MyKeelNetwork.Instance.DoAllBehaviours();
        MeManager.Instance.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
        MySceneManager.Instance.EnterGameCompleteScene();
    }
}

/// <summary>The interface of modes that need nothing of their own.</summary>
public sealed class GameTeamNormalUI : GameUI;
