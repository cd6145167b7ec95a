using Common;
using Engine;

namespace Client;

/// <summary>A collision shape at the position of its object. Only authoring tools read it.</summary>
public class MyPhyInfo : Component
{
    public virtual PhyInfo? GetInfo() => null;
}

public abstract class MyPhyInfo<T> : MyPhyInfo where T : PhyInfo, new()
{
    public T myInfo = new();

    public override PhyInfo GetInfo() => myInfo;
}

public sealed class MyPhyRectInfo : MyPhyInfo<PhyRectInfo>;
