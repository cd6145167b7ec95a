using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Waves of monsters against the players' box. Each is called out as it comes, and counted under the clock.</summary>
public sealed class GameMonsterDefenceUI : GameUI
{
    public UISound? myWaveSound;
    public Shout myShout;
    public MultiLanguageText myWave;

    /// <summary>Where the box stands.</summary>
    Vector3 boxPosition;

    static GameMonsterDefence Game => (GameMonsterDefence)MeManager.MainGame!;
    static int WaveCount => ((GameInfoMonsterDefence)Game.Info).BatchInfos.Count;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.OnBatchStart), BatchStarted);
        this.Listen(Game, nameof(Game.OnBatchEnd), BatchEnded);
        Count();
        boxPosition = Game.EntityDict.Values.FirstOrDefault(static thing => thing.Info.ClassId == ClassIds.ToyBox)?.Pos ?? boxPosition;
    }

    /// <summary>When the box is lost, whoever has tidied it away.</summary>
    protected override MyGameObject? DecidingObject
    {
        get
        {
            if (GameCompleteManager.Instance.Win) return base.DecidingObject;
            var monsters = Game.GetEntities<CharacterEntity>().Where(static toy => toy.Faction == Const.MonsterFaction);
            return monsters.MinBy(monster => Vector3.Distance(monster.Pos, boxPosition))?.MyCharacter ?? base.DecidingObject;
        }
    }

    void Count() => myWave.Show("wave_of", Game.BatchIndex + 1, WaveCount);

    /// <summary>Waves of a kind of their own have their own words.</summary>
    void BatchStarted(int batch)
    {
        myWaveSound?.Play();
        var texts = LanguageManager.Instance;
        var words = texts.GetTextOrNull($"msg_wave_{batch + 1}") ?? texts.GetText("msg_wave");
        myShout.Show(string.Format(words, batch + 1));
        Count();
    }

    /// <summary>After the last wave the match is over.</summary>
    static void BatchEnded(int batch)
    {
        if (batch + 1 >= WaveCount) return;
        var words = LanguageManager.Instance.FormatText("msg_wave_end", batch + 1);
        BattleMsgManager.Instance?.ShowMsg(words);
    }
}
