namespace Common;

/// <summary>What a thing to collect costs, and how often it comes.</summary>
public sealed class CollectionInfo
{
    public int ClassId, Grade, Price, DropRate;
}
