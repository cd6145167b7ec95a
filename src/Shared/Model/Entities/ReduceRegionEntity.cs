namespace Common;

/// <summary>A zone that shrinks.</summary>
public class ReduceRegionEntity : GameEntity
{
    public float Scale;
    public long StartTime;

    public ReduceRegionInfo ReduceRegionInfo => (ReduceRegionInfo)Info;

    /// <summary>The current size as a fraction of the original one.</summary>
    public float CurrentScale
    {
        get
        {
            var scale = 1 - TimeManager.Instance.CalcTimeElapsed(StartTime) * ReduceRegionInfo.ScaleReduceSpeed;
            return Math.Clamp(scale, MathF.Min(ReduceRegionInfo.MinScale, 1), 1);
        }
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Scale);
        w.Int64(ref StartTime);
    }
}
