using System.Numerics;

namespace Common;

/// <summary>The outward flight of a weapon part, which returns afterwards.</summary>
public class WeaponPartFlyActionEntity() : WeaponActionEntity(MyActionType.WeaponPartFly)
{
    public override MyActionType? RequiredType => MyActionType.WeaponArmed;

    public string TrackName = "", BackTrackName = "";
    public int FlyEffectId, BackEffectId, BackSourceTriggerId;
    public Vector3 StartPos;
    public float Speed, MaxLength;
    public Quaternion Rot;
    public float BackSpeed;
    public bool PullOwner;
    public int TargetId, StayEffectId;
    /// <summary>Not serialised.</summary>
    public string PullTrackName = "";
    /// <summary>Not serialised.</summary>
    public float PullSpeed, BackDelay;
    /// <summary>Not serialised.</summary>
    public int LinkedActionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.String(ref BackTrackName);
        w.Int32(ref FlyEffectId);
        w.Int32(ref BackEffectId);
        w.Int32(ref BackSourceTriggerId);
        w.Vec3(ref StartPos);
        w.Float(ref Speed);
        w.Float(ref MaxLength);
        w.Quat(ref Rot);
        w.Float(ref BackSpeed);
        w.Bool(ref PullOwner);
        w.Int32(ref TargetId);
        w.Int32(ref StayEffectId);
    }
}
