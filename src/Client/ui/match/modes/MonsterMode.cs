using Common;
using Engine;

namespace Client;

/// <summary>Waves of monsters against the players' box. The feed tells which one comes.</summary>
public sealed class GameMonsterDefenceUI : GameUI
{
    public UISound? myWaveSound;

    static GameMonsterDefence Game => (GameMonsterDefence)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.OnBatchStart), BatchStarted);
        this.Listen(Game, nameof(Game.OnBatchEnd), BatchEnded);
    }

    /// <summary>Waves of a kind of their own have their own words.</summary>
    void BatchStarted(int batch)
    {
        myWaveSound?.Play();
        var texts = LanguageManager.Instance;
        Tell(string.Format(texts.GetTextOrNull($"msg_wave_{batch + 1}") ?? texts.GetText("msg_wave"), batch + 1));
    }

    static void BatchEnded(int batch) => Tell(string.Format(LanguageManager.Instance.GetText("msg_wave_end"), batch + 1));

    static void Tell(string words) => BattleMsgManager.Instance?.ShowMsg(words);
}
