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
