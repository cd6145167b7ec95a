using System.Numerics;

namespace Common;

/// <summary>The action of a weapon whose part is stuck somewhere and returns later.</summary>
public class WeaponPartFixedActionEntity() : WeaponActionEntity(MyActionType.WeaponPartFixed)
{
    public string TrackName = "";
    public float BackSpeed;
    public Vector3 FixedPos;
    public Quaternion FixedRot;
    public int BackEffectId;
    /// <summary>Not serialised.</summary>
    public int BackSourceTriggerId;
    /// <summary>Not serialised.</summary>
    public float BackDelay;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.Float(ref BackSpeed);
        w.Vec3(ref FixedPos);
        w.Quat(ref FixedRot);
        w.Int32(ref BackEffectId);
    }
}
