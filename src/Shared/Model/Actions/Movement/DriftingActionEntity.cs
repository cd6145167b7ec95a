/*
 * Holds the starting pose, direction, speed and delay of a drift as data, with no behaviour of its
 * own on begin or end.
 */
using System.Numerics;

namespace Common;

/// <summary>Drifting on water.</summary>
public class DriftingActionEntity() : ActionEntity(MyActionType.Drifting)
{
    public Vector3 StartPos;
    public Quaternion StartRot;
    public float Speed;
    public Vector3 Dir;
    public int EffectID;
    public Vector3 PosOffset;
    public float DieDelay;

    /// <summary>
    /// UseRot-like local settings don't exist here: each field declared above is serialised, in
    /// declaration order.
    /// </summary>
    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Float(ref Speed);
        w.Vec3(ref Dir);
        w.Int32(ref EffectID);
        w.Vec3(ref PosOffset);
        w.Float(ref DieDelay);
    }
}
