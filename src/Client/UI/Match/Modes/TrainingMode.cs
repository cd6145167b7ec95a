using Common;
using Engine;

namespace Client;

/// <summary>Practice: the way out is always shown, and told again after a while.</summary>
public sealed class GameTrainingNoviceUI : GameUI
{
    /// <summary>For lessons that take place here.</summary>
    public CountdownUI? myDieCountdown;

    /// <summary>Carries a <see cref="GameNoviceMonsterDialog"/>.</summary>
    public SceneObject? myMonsterDialog;

    public GameInfoTrainingNovice? GameInfo => MeManager.MainGame?.Info as GameInfoTrainingNovice;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is GameTrainingNovice game) this.Listen(game, nameof(game.OnShowExitTip), ShowExitTip);
    }

    /// <summary>Nobody has won or lost: behind the gate is the lobby.</summary>
    protected override void HandleOnGameComplete(int winFaction) => LobbyManager.Instance.ReturnToLobby();

    void ShowExitTip(int killCount) => myMonsterDialog?.Copy<GameNoviceMonsterDialog>(Obj).Init(killCount);
}

/// <summary>Leads the pointer at the edge of the screen to the way out.</summary>
public sealed class GameTrainingExitUI : GameUIBase
{
    public ScreenSideUI myPointer;

    public override void Init() => myPointer.myFollow = GameObjectManager.Instance!.myObjectList.OfType<Exit>().FirstOrDefault()?.Obj;
}
