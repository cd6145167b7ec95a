using Common;
using Engine;

namespace Client;

/// <summary>The interface of a mode: what all modes have in common when the match ends or the own character is knocked out.</summary>
[StartOrder(HudOrder.Mode)]
public abstract class GameUI : GameUIBase
{
    /// <summary>How much farther away the camera goes when the match is over.</summary>
    const float StepBack = 1.5f;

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
    }

    /// <summary>For how many seconds a panel says that the own character is out, if he is knocked out now; 0 for none.</summary>
    protected virtual float ReliveTime => MeManager.MainGame!.Info is { ReliveWhileDie: true } info ? info.ReliveDelay : 0;

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        this.StopListening(previous);
        if (now == null) return;
        this.Listen(now, nameof(now.OnDie), CharacterDieHandler);
        this.Listen(now, nameof(now.OnRelive), CharacterReliveHandler);
        // He may have been away when it happened.
        if (now.Fall is { } fall && MeManager.MainGame is { End: false }) CharacterDieHandler(now, GameObjectManager.Instance?.GetObject(fall.SourceInfo?.Id ?? 0));
    }

    protected virtual void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        if (ReliveTime > 0) MeRelivePanel.Popup(killer, me.ReliveLeft(ReliveTime));
    }

    protected virtual void CharacterReliveHandler(MyCharacter me) { }

    protected virtual void HandleOnGameComplete(int winFaction)
    {
        // Nobody needs to come back any more, nor to leave.
        WindowManager.Instance.CloseAll();
        if (FollowCameraController.Instance is { } camera) camera.mySetting.dist *= StepBack;
        MyControlManager.Instance?.TakeBack();
        if (BattleMeMsgPanel.Instance is { } own) own.Obj.Active = false;
        if (SkillPanel.Instance is { } buttons) buttons.Obj.Active = false;
        if (JoyStickMoveMsg.Instance is { } stick) stick.Obj.Active = false;
        PopupGameEndPanel();
        if (MeManager.MainCharacterEntity == null || myCompletePanelDelay <= 0) return;
        var waiting = this.After(myCompletePanelDelay, ShowCompletePanel);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnExitAfterGameEnd), () =>
        {
            if (!waiting.IsRunning) return;
            waiting.Stop();
            ShowCompletePanel();
        });
    }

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
