using System.Numerics;

namespace Common;

/// <summary>The action of a bubble that grows.</summary>
public class BubbleScaleActionEntity() : ActionEntity(MyActionType.BubbleScale)
{
    public int SourceId;
    public Vector3 Offset;
    public float StartScale, FromScale, ToScale, Time;

    public override float GetDuration(ActingEntity entity) => MathF.Max(0, Time);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceId);
        w.Vec3(ref Offset);
        w.Float(ref StartScale);
        w.Float(ref FromScale);
        w.Float(ref ToScale);
        w.Float(ref Time);
    }
}
