using System.Numerics;

namespace Common;

/// <summary>The action of a bubble that grows in front of the character that blows it.</summary>
public class BubbleScaleActionEntity() : ActionEntity(MyActionType.BubbleScale)
{
    public int SourceId;
    public Vector3 Offset;
    public float StartScale, FromScale, ToScale, Time;

    /// <summary>Returns 0 if the character has left the match, because the bubble doesn't grow without it.</summary>
    public override float GetDuration(ActingEntity entity) => entity.Game?.HasEntity(SourceId) == true ? MathF.Max(0, Time) : 0;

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
