using System.Numerics;

namespace Common;

/// <summary>The action of a character that is pulled along by the hook of its own weapon.</summary>
public class OwnerMoveByWeaponPartActionEntity() : CharacterActionEntity(MyActionType.OwnerMoveByWeaponPart)
{
    public string TrackName = "";
    public Vector3 StartPos;
    public float MaxLength;
    public Vector3 Dir;
    public float MoveSpeed;
    public Quaternion Rot;
    public float StartDelay;
    public int TriggerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.Vec3(ref StartPos);
        w.Float(ref MaxLength);
        w.Vec3(ref Dir);
        w.Float(ref MoveSpeed);
        w.Quat(ref Rot);
        w.Float(ref StartDelay);
        w.Int32(ref TriggerId);
    }
}
