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
            // He was away when it ended. waits for GameCompleteManager: it remembers which side has won
            HandleOnGameComplete(winFaction: -1);
            return;
        }
        this.Listen(game, nameof(game.OnGameComplete), HandleOnGameComplete);
        // waits for MeRelivePanel: in modes with ReliveWhileDie it opens when the own character is knocked out
    }

    protected virtual void HandleOnGameComplete(int winFaction)
    {
        // waits for MeRelivePanel: it closes
        if (FollowCameraController.Instance is { } camera) camera.mySetting.dist *= StepBack;
        if (BattleMeMsgPanel.Instance is { } own) own.Obj.Active = false;
        if (SkillPanel.Instance is { } buttons) buttons.Obj.Active = false;
        if (JoyStickMoveMsg.Instance is { } stick) stick.Obj.Active = false;
        PopupGameEndPanel();
        if (MeManager.MainCharacterEntity != null && myCompletePanelDelay > 0) this.After(myCompletePanelDelay, ShowCompletePanel);
    }

    // waits for GameCompleteManager: the banner "GameEndPanel" opens
    protected virtual void PopupGameEndPanel() { }

    /// <summary>Leaves the match for its result.</summary>
    public void ShowCompletePanel()
    {
        MyKeelNetwork.Instance.DoAllBehaviours();
        MeManager.Instance.ResetGame();
        ConnectManager.Instance.UnlinkGame(true);
        // waits for GameCompleteManager: EnterGameCompleteScene
        MySceneManager.Instance.EnterLobbyScene();
    }
}

/// <summary>The interface of modes that need nothing of their own.</summary>
public sealed class GameTeamNormalUI : GameUI;
