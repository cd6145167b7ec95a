using System.Numerics;

namespace Common;

/// <summary>An object that carries a skill along a track, such as the Toy Train.</summary>
public class PatrolSkillEntity : GameEntity
{
    public bool Paused;
    /// <summary>Time at which the object started to move.</summary>
    public long StartTime;
    public bool StartForward;
    /// <summary>Position on the track at StartTime, in seconds of track time.</summary>
    public float StartTrackTime;
    public bool Rush;
    public int Hp;
    public bool Die;
    /// <summary>Only serialised if the object is destroyed.</summary>
    public long DieTime;

    public PatrolSkillInfo PatrolSkillInfo => (PatrolSkillInfo)Info;
    public override int Health { get => Die ? 0 : Hp; set => Hp = value; }
    public override Dictionary<PropType, int> BattleProps => PatrolSkillInfo.PropDict;

    IAnimation? Track => AnimationManager.Instance.GetAnimationData(PatrolSkillInfo.AnimationTrackName);

    /// <summary>Returns the track time reached a number of seconds after the start. It continues beyond the end of the track.</summary>
    public float TrackTimeAfter(float seconds)
    {
        if (Paused) return StartTrackTime;
        return StartTrackTime + seconds * (Rush ? PatrolSkillInfo.RushSpeed : PatrolSkillInfo.Speed);
    }

    /// <summary>
    /// Returns the pose at a track time. At the end of the track, a new run begins. With Pingpong, every second run goes in the opposite
    /// direction.
    /// </summary>
    public (Vector3 Pos, Quaternion Rot) SampleTrack(float trackTime)
    {
        if (Track is not { } track) return (Pos, Rot);
        var total = track.GetTotalTime();
        if (total <= 0) return (Pos, Rot);
        var runs = MathF.Floor(trackTime / total);
        var time = trackTime - runs * total;
        var isReversed = PatrolSkillInfo.LoopType == PatrolSkillInfo.PartolType.Pingpong && (int)runs % 2 != 0;
        var isForward = StartForward != isReversed;
        track.Sample(isForward ? time : total - time, out var pos, out var rot, out _);
        return (pos, rot);
    }

    /// <summary>Continues from a position on the track, possibly at another speed. A destroyed object is repaired.</summary>
    public void Resume(long startTime, float startTrackTime, bool isForward, bool isRushing)
    {
        if (Die) Hp = CharacterEntity.FullHp;
        (StartTime, StartTrackTime) = (startTime, startTrackTime);
        (StartForward, Rush) = (isForward, isRushing);
        Paused = Die = false;
    }

    public void Pause(float trackTime) => (StartTrackTime, Paused) = (trackTime, true);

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
