using System.Numerics;
using Base;

namespace Common;

/// <summary>The flight of a bubble. It ends when the bubble has covered its distance.</summary>
public class BubbleFlyActionEntity() : ActionEntity(MyActionType.BubbleFly)
{
    public Vector3 StartPos;
    public Quaternion Rot;
    public float Speed, Acceleration, AccelerateTime, Dist, Duration;

    public Vector3 PositionAt(float seconds) => StartPos + Space.Rotate(Rot, Space.Forward) * DistanceAt(seconds);

    /// <summary>Returns the distance covered after a number of seconds. The bubble accelerates at first.</summary>
    public float DistanceAt(float seconds)
    {
        var accelTime = MathF.Min(seconds, AccelerateTime);
        var distance = Speed * accelTime + Acceleration * accelTime * accelTime / 2
            + (seconds - accelTime) * (Speed + Acceleration * accelTime);
        return MathF.Min(distance, Dist);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref Rot);
        w.Float(ref Speed);
        w.Float(ref Acceleration);
        w.Float(ref AccelerateTime);
        w.Float(ref Dist);
        w.Float(ref Duration);
    }
}
