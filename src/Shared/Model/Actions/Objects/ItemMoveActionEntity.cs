/*
 * Carries the start, the target and the look of an item's move, and serialises them in a fixed
 * order.
 */
using System.Numerics;

namespace Common;

/// <summary>The action of an item that moves to a position or to another entity.</summary>
public class ItemMoveActionEntity() : ActionEntity(MyActionType.ItemMove)
{
    public Vector3 StartPos;
    public Quaternion StartRot;
    public Vector3 TargetPos;
    public int TargetObj;
    public float Speed;
    public int EffectID;
    public float StartScale;
    public string TrackName;
    /// <summary>
    /// The default holds only until a creator or the serializer overwrites it, as it is among the
    /// serialised fields.
    /// </summary>
    public float MaxMoveTime = 10;
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Vec3(ref TargetPos);
        w.Int32(ref TargetObj);
        w.Float(ref Speed);
        w.Int32(ref EffectID);
        w.Float(ref StartScale);
        w.String(ref TrackName);
        w.Float(ref MaxMoveTime);
        w.Int32(ref SkillId);
    }
}
