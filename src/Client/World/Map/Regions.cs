using Common;

namespace Client;

/// <summary>A region of the map. The client only shows where it is, and the server controls its effects.</summary>
public abstract class RegionObject : MyGameObject
{
    public MyEntityInfo myRegionInfo;

    public override int myClassId => myRegionInfo.ClassId;
}

public sealed class C4RegionObject : RegionObject
{
    public C4RegionEntity? myC4RegionEntity => myEntity as C4RegionEntity;
}

public sealed class DriftingRegionObject : RegionObject
{
    public DriftingRegionEntity? myDriftingEntity => myEntity as DriftingRegionEntity;
}

/// <summary>All classes share one template, so the class id comes from the entity.</summary>
public sealed class MonsterSpawnObject : RegionObject
{
    public override int myClassId => myEntity?.Info.ClassId ?? base.myClassId;
    public MonsterSpawnEntity? myMonsterSpawnEntity => myEntity as MonsterSpawnEntity;
}

public sealed class Portal : RegionObject;

/// <summary>The exit of the practice room.</summary>
public sealed class Exit : RegionObject;
