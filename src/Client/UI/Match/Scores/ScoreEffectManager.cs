using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>When the player knocks out an enemy, a star for each point flies from there to the score of the player's team.</summary>
public sealed class ScoreEffectManager : GameUIBase
{
    /// <summary>How long the starting point remains after all stars have started, in seconds.</summary>
    const float AnchorTime = 2;

    public SceneObject myKillScoreTrigger, myKillEffectTarget;

    /// <summary>The effect that is shown where a star lands, and its parent.</summary>
    public SceneObject? myShakeEffect, myShakeParent;

    /// <summary>Range of the random curvature of the flight path. The sign determines the side.</summary>
    public float myScaleMin = -1, myScaleMax = 1;

    /// <summary>In seconds. All stars of a knock-out start within <see cref="myTimeMax"/>.</summary>
    public float myTimeMax = 1, myFlyTime = 1;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        this.Listen(game, nameof(game.OnCharacterDie), MeManager_MainGame_OnCharacterDie);
    }

    void MeManager_MainGame_OnCharacterDie(IWorldObject character, IWorldObject? killer)
    {
        if (killer is not MyCharacter me || me != MeManager.MainCharacter) return;
        if (character is not MyCharacter victim || victim.IsFriendOf(me)) return;
        var score = (MeManager.MainGame!.Info as GameInfoTeamNormal)?.GetScore(victim.myCharacterEntity!.Level) ?? 0;
        if (score <= 0) return;
        var anchor = new SceneObject("Points", Obj) { Position = UIUtils.WorldToUIPos(victim.Obj.Position) };
        anchor.Destroy(AnchorTime + myTimeMax);
        ShowEffect(anchor, score);
    }

    void ShowEffect(SceneObject anchor, int count)
    {
        for (var i = 0; i < count; i++) Run(ShowEffectOnce(anchor, i == 0 ? 0 : RandomFraction() * myTimeMax));
    }

    IEnumerator ShowEffectOnce(SceneObject anchor, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        var bend = myScaleMin + RandomFraction() * (myScaleMax - myScaleMin);
        var parameters = new Dictionary<string, object> { [EffectParams.ScaleOffset] = new Vector3(bend, 1, 1) };
        var star = TriggerManager.ExecuteTrigger(myKillScoreTrigger, anchor, myKillEffectTarget, param: parameters);
        star?.SetParent(Obj, keepWorld: false);
        yield return Wait.Seconds(myFlyTime);
        if (myShakeEffect != null && myShakeParent != null) UIUtils.Instantiate(myShakeEffect, myShakeParent);
    }

    static float RandomFraction() => Host.Current.Random.NextSingle();
}
