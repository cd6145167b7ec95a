using System.Numerics;

namespace Common;

/// <summary>A robot vacuum that drives along a track.</summary>
public class SweepRobotEntity : ActionBattleEntity
{
    /// <summary>Time at which the robot started to move.</summary>
    public long StartTime;
    /// <summary>Position on the track at StartTime, in seconds of track time.</summary>
    public float StartAnimTime;
    public float Speed;

    public SweepRobotInfo SweepRobotInfo => (SweepRobotInfo)Info;

    IAnimation? Track => AnimationManager.Instance.GetAnimationData(SweepRobotInfo.AnimationTrackName);

    /// <summary>Current position on the track, in seconds of track time.</summary>
    public float TrackTime
    {
        get
        {
            var total = Track?.GetTotalTime() ?? 0;
            if (total <= 0) return 0;
            return (StartAnimTime + TimeManager.Instance.CalcTimeElapsed(StartTime) * Speed) % total;
        }
    }

    /// <summary>Returns the pose on the track now or a number of seconds ago.</summary>
    public (Vector3 Pos, Quaternion Rot) SampleTrack(float secondsAgo = 0)
    {
        if (Track is not { } track) return (Pos, Rot);
        var total = track.GetTotalTime();
        track.Sample((TrackTime - secondsAgo * Speed + total) % total, out var pos, out var rot, out _);
        return (pos, rot);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref StartTime);
        w.Float(ref StartAnimTime);
        w.Float(ref Speed);
    }
}
