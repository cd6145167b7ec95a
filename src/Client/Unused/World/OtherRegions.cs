namespace Client;

public sealed class FallRegionObject : RegionObject;
public sealed class GarbageObject : RegionObject;
