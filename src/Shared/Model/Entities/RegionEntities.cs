namespace Common;

/// <summary>A region that affects the entities in it.</summary>
public class MatterRegionEntity : ActingEntity
{
    public float Scale = 1;

    public MatterRegionInfo MatterRegionInfo => (MatterRegionInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ActionHandler);
        w.Float(ref Scale);
    }
}

/// <summary>An area in which the bomb can be placed.</summary>
public class C4RegionEntity : GameEntity
{
    public C4RegionInfo C4RegionInfo => (C4RegionInfo)Info;
}

public class DriftingRegionEntity : GameEntity
{
    public DriftingRegionInfo DriftingRegionInfo => (DriftingRegionInfo)Info;
}

public class FallRegionEntity : GameEntity
{
    public FallRegionInfo FallRegionInfo => (FallRegionInfo)Info;
}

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
