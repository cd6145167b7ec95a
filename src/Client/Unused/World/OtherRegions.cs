/*
 * Gives region objects typed access to their entity, which is null if it has another type.
 */
using Common;

namespace Client;

public sealed class FallRegionObject : RegionObject
{
    /// <summary>The region, despite its name.</summary>
    public FallRegionEntity? myMonsterSpawnEntity => myEntity as FallRegionEntity;
}

public sealed class GarbageObject : RegionObject
{
    public GarbageEntity? myGarbageEntity => myEntity as GarbageEntity;
}
