using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of the practice mode. The exit is always shown, and a dialog points it out again after a while or a few knock-outs.
/// </summary>
public sealed class GameTrainingNoviceUI : GameUI
{
    /// <summary>For tutorials that take place in this mode.</summary>
    public CountdownUI? myDieCountdown;

    /// <summary>A template with a <see cref="GameNoviceMonsterDialog"/>.</summary>
    public SceneObject? myMonsterDialog;

    public GameInfoTrainingNovice? GameInfo => MeManager.MainGame?.Info as GameInfoTrainingNovice;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is GameTrainingNovice game) this.Listen(game, nameof(game.OnShowExitTip), ShowExitTip);
    }

    void ShowExitTip(int killCount) => myMonsterDialog?.Copy<GameNoviceMonsterDialog>(Obj).Init(killCount);
}
