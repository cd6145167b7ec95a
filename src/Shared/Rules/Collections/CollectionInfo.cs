namespace Common;

/// <summary>The price and drop rate of a collectable item.</summary>
public sealed class CollectionInfo
{
    public int ClassId, Grade, Price, DropRate;

    public CollectionInfo Clone() => (CollectionInfo)MemberwiseClone();
}
