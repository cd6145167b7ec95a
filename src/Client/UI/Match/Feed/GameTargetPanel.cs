using Common;
using Engine;

namespace Client;

/// <summary>Shows the goal of the match when it starts.</summary>
public sealed class GameTargetPanel : GameUIBase
{
    public SceneObject myContent;
    public Text myTitle, myText;

    /// <summary>An effect on the player's toy that helps the player find it.</summary>
    public SceneObject? myView;

    /// <summary>Display time of the goal, in seconds.</summary>
    public float myDestroyDelay = 5;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        if (game.Started) MainGame_OnGameStart();
        else this.Listen(game, nameof(game.OnGameStart), MainGame_OnGameStart);
    }

    void MainGame_OnGameStart()
    {
        var game = MeManager.MainGame!;
        // A player who reconnects to a running match already knows the goal.
        if (!MyGame.Instance!.ShowTargetPanel || TimeManager.Instance.CalcTimeElapsed(game.StartTime) > myDestroyDelay) return;
        Obj.Destroy(myDestroyDelay);
        TriggerManager.Play(myView, MeManager.MainCharacter?.Obj);
        myContent.Active = true;
        myTitle.Content = LanguageManager.Instance.GetText(game.Info.Name);
        myText.Content = LanguageManager.Instance.GetText(game.Info.GetGoal(MeManager.Faction));
    }
}
