using System.Numerics;

namespace Common;

/// <summary>A ball that rolls in a straight line and slows down evenly, or follows its track if it has one. It can't be damaged.</summary>
public class BallEntity : GameEntity
{
    public Vector3 Dir;
    public bool Moving;
    public float Length;
    public long StartTime;
    public Vector3 StartPos;

    public BallInfo BallInfo => (BallInfo)Info;
    public override int Health { get => CharacterEntity.FullHp; set { } }
    public override Dictionary<PropType, int> BattleProps => BallInfo.BattlePropDict;

    /// <summary>Speed lost per second.</summary>
    float Deceleration => BallInfo.Speed * BallInfo.Speed / (2 * BallInfo.Length);

    /// <summary>Returns the speed a number of seconds after the start.</summary>
    public float SpeedAfter(float seconds) => Moving ? MathF.Max(0, MathF.Sqrt(2 * Deceleration * Length) - Deceleration * seconds) : 0;

    /// <summary>Returns the remaining rolling distance, a number of seconds after the start.</summary>
    public float RemainingDistanceAfter(float seconds)
    {
        var speed = SpeedAfter(seconds);
        return speed * speed / (2 * Deceleration);
    }

    public Vector3 PositionAfter(float seconds) => Moving ? StartPos + Dir * (Length - RemainingDistanceAfter(seconds)) : Pos;

    public void Roll(Vector3 dir, Vector3 startPos, long startTime, float length)
    {
        (Dir, Length) = (dir, length);
        (StartPos, StartTime) = (startPos, startTime);
        Moving = true;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Dir);
        w.Bool(ref Moving);
        w.Float(ref Length);
        w.Int64(ref StartTime);
        w.Vec3(ref StartPos);
    }
}
