using System.Numerics;
using Base;

namespace Common;

public class BubbleFlyActionEntity() : ActionEntity(MyActionType.BubbleFly)
{
    public Vector3 StartPos;
    public Quaternion Rot;
    public float Speed, Acceleration, AccelerateTime, Dist, Duration;

    public override float GetDuration(ActingEntity entity) => Duration;

    /// <summary>Returns the position after a number of seconds. The bubble accelerates at first.</summary>
    public Vector3 PositionAt(float seconds)
    {
        var accelTime = MathF.Min(seconds, AccelerateTime);
        var distance = Speed * accelTime + Acceleration * accelTime * accelTime / 2
            + (seconds - accelTime) * (Speed + Acceleration * accelTime);
        return StartPos + Space.Rotate(Rot, Space.Forward) * MathF.Min(distance, Dist);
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
