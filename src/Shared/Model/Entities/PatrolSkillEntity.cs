using System.Numerics;

namespace Common;

/// <summary>A skill that runs along a track: the Toy Train.</summary>
public class PatrolSkillEntity : GameEntity
{
    public bool Paused;
    /// <summary>When the run began, in which direction, and where on the track, in its seconds.</summary>
    public long StartTime;
    public bool StartForward;
    public float StartTrackTime;
    public bool Rush;
    public int Hp;
    public bool Die;
    /// <summary>Travels only when it died.</summary>
    public long DieTime;

    public PatrolSkillInfo PatrolSkillInfo => (PatrolSkillInfo)Info;
    public override int Health { get => Die ? 0 : Hp; set => Hp = value; }
    public override Dictionary<PropType, int> BattleProps => PatrolSkillInfo.PropDict;

    IAnimation? Track => AnimationManager.Instance.GetAnimationData(PatrolSkillInfo.AnimationTrackName);

    /// <summary>How far it has come so many seconds after its start, in the track's seconds.</summary>
    public float TrackTimeAfter(float seconds)
    {
        if (Paused) return StartTrackTime;
        return StartTrackTime + seconds * (Rush ? PatrolSkillInfo.RushSpeed : PatrolSkillInfo.Speed);
    }

    /// <summary>Where it is when it has come so far. On a way to and fro, every second run goes the other way.</summary>
    public (Vector3 Pos, Quaternion Rot) SampleTrack(float way)
    {
        if (Track is not { } track) return (Pos, Rot);
        var total = track.GetTotalTime();
        if (total <= 0) return (Pos, Rot);
        var runs = MathF.Floor(way / total);
        var time = way - runs * total;
        var isTurned = PatrolSkillInfo.LoopType == PatrolSkillInfo.PartolType.Pingpong && (int)runs % 2 != 0;
        var isForward = StartForward != isTurned;
        track.Sample(isForward ? time : total - time, out var pos, out var rot, out _);
        return (pos, rot);
    }

    /// <summary>It drives on from a place, perhaps at another speed. One that had broken down is whole again.</summary>
    public void Resume(long startTime, float startTrackTime, bool isForward, bool isHurried)
    {
        if (Die) Hp = CharacterEntity.FullHp;
        (StartTime, StartTrackTime) = (startTime, startTrackTime);
        (StartForward, Rush) = (isForward, isHurried);
        Paused = Die = false;
    }

    /// <summary>It stops where it has come to.</summary>
    public void Pause(float way) => (StartTrackTime, Paused) = (way, true);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Paused);
        w.Int64(ref StartTime);
        w.Bool(ref StartForward);
        w.Float(ref StartTrackTime);
        w.Bool(ref Rush);
        w.Int32(ref Hp);
        w.Bool(ref Die);
        if (Die) w.Int64(ref DieTime);
    }
}
