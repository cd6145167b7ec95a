using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of the defence mode, in which waves of monsters attack the players' toy box. Each wave is announced when it starts, and
/// its number is shown below the clock.
/// </summary>
public sealed class GameMonsterDefenceUI : GameUI
{
    public UISound? myWaveSound;
    public Shout myShout;
    public MultiLanguageText myWave;

    static GameMonsterDefence Game => (GameMonsterDefence)MeManager.MainGame!;
    static int WaveCount => ((GameInfoMonsterDefence)Game.Info).BatchInfos.Count;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.OnBatchStart), BatchStarted);
        this.Listen(Game, nameof(Game.OnBatchEnd), BatchEnded);
        ShowWaveNumber();
    }

    void ShowWaveNumber() => myWave.Show("wave_of", Game.BatchIndex + 1, WaveCount);

    /// <summary>Announces a wave. Special waves have their own text.</summary>
    void BatchStarted(int batch)
    {
        myWaveSound?.Play();
        var texts = LanguageManager.Instance;
        var format = texts.GetTextOrNull($"msg_wave_{batch + 1}") ?? texts.GetText("msg_wave");
        myShout.Show(string.Format(format, batch + 1));
        ShowWaveNumber();
    }

    /// <summary>Announces the end of a wave, except for the last one, because the match is over then.</summary>
    static void BatchEnded(int batch)
    {
        if (batch + 1 >= WaveCount) return;
        var text = LanguageManager.Instance.FormatText("msg_wave_end", batch + 1);
        BattleMsgManager.Instance?.ShowMsg(text);
    }
}
