using Common;
using Engine;

namespace Client;

/// <summary>One line for all in the match.</summary>
public sealed class GameMsgPanel : ToastMessage
{
    protected override void WhenEnabled() => this.Listen(BroadcastManager.Instance, nameof(BroadcastManager.OnGameMsg), Show);
}

/// <summary>Tells at the start of a match what it is about.</summary>
public sealed class GameTargetPanel : GameUIBase
{
    public SceneObject myContent;
    public Text myTitle, myText;

    /// <summary>An effect on the own toy, by which the player finds it.</summary>
    public SceneObject? myView;

    /// <summary>Seconds until the card goes.</summary>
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
        // Whoever comes back into a running match knows it.
        if (!MyGame.Instance!.ShowTargetPanel || TimeManager.Instance.CalcTimeElapsed(game.StartTime) > myDestroyDelay) return;
        Obj.Destroy(myDestroyDelay);
        TriggerManager.Play(myView, MeManager.MainCharacter?.Obj);
        myContent.Active = true;
        myTitle.Content = LanguageManager.Instance.GetText(game.Info.Name);
        myText.Content = LanguageManager.Instance.GetText(game.Info.GetGoal(MeManager.Faction));
    }
}
