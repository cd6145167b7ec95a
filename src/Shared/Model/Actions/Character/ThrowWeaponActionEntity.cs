/*
 * Carries the position, rotation, length and speed of a throw as data on top of a timed action.
 */
using System.Numerics;

namespace Common;

public class ThrowWeaponActionEntity() : TimedActionEntity(MyActionType.Throw)
{
    public Vector3 Pos;
    public Quaternion Rot;
    public float Length, Speed = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Float(ref Length);
        w.Float(ref Speed);
    }
}
