using System.Numerics;

namespace Common;

/// <summary>The return flight of a weapon part.</summary>
public class WeaponPartBackActionEntity() : WeaponActionEntity(MyActionType.WeaponPartBack)
{
    public string TrackName = "";
    public Vector3 StartPos, TargetPos;
    public float Speed;
    public int EffectId, SourceTriggerId;
    public float StartDelay;

    public override MyActionType? RequiredType => MyActionType.WeaponArmed;
    public override float GetDuration(ActingEntity entity) => Speed <= 0 ? 0 : StartDelay + Vector3.Distance(StartPos, TargetPos) / Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.Vec3(ref StartPos);
        w.Vec3(ref TargetPos);
        w.Float(ref Speed);
        w.Int32(ref EffectId);
        w.Int32(ref SourceTriggerId);
        w.Float(ref StartDelay);
    }
}
