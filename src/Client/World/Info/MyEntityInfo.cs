using Common;
using Engine;

namespace Client;

/// <summary>
/// Specifies the entity class that a template shows. The properties of the class are defined in the configuration. Everything else here is
/// for authoring tools, and has no effect in a match.
/// </summary>
public abstract class MyEntityInfo : Component
{
    [EntityClass] public int ClassId;

    /// <summary>A note for the authors of templates.</summary>
    public string myEditorMemo = "";

    /// <summary>The main collision shape.</summary>
    public MyPhyInfo? myPhyInfo;

    public EntityInfo? GetInfo() => GameEntityManager.Instance.GetEntityInfo(ClassId);

    /// <summary>Returns the collision shapes that the template sets, by name. Null if the class never has any.</summary>
    public virtual Dictionary<string, MyPhyInfo?>? GetPhyInfoDict() =>
        NamedShapes.Where(named => named.Shape != null).ToDictionary(named => named.Name, named => named.Shape);

    /// <summary>Returns all shapes of a region; null if the class isn't a region.</summary>
    public virtual List<MyPhyInfo>? GetPhyInfoList() => null;

    /// <summary>Returns the behaviour of the characters that the class creates; null if it creates none.</summary>
    public virtual MyAIInfo? GetAiInfo() => null;

    protected virtual IEnumerable<(string Name, MyPhyInfo? Shape)> NamedShapes => [("phy", myPhyInfo)];
}

public abstract class MyEntityInfo<T> : MyEntityInfo where T : EntityInfo
{
    /// <exception cref="InvalidOperationException">The class is unknown or of another type.</exception>
    public T myInfo =>
        GetInfo() as T ?? throw new InvalidOperationException($"{Obj.TemplatePath} shows {ClassId}, which is not a {typeof(T).Name}.");
}

/// <summary>An entity class with a separate shape for attacks that hit it.</summary>
public abstract class MyBodyInfo<T> : MyEntityInfo<T> where T : EntityInfo
{
    public MyPhyInfo? myRtBodyPhyInfo;

    protected override IEnumerable<(string Name, MyPhyInfo? Shape)> NamedShapes => [.. base.NamedShapes, ("rtbody_phy", myRtBodyPhyInfo)];
}

/// <summary>An entity class whose main shape is the one that attacks hit.</summary>
public abstract class MySolidInfo<T> : MyEntityInfo<T> where T : EntityInfo
{
    protected override IEnumerable<(string Name, MyPhyInfo? Shape)> NamedShapes => [("rtbody_phy", myPhyInfo)];
}

/// <summary>An entity class that consists of all shapes on its object.</summary>
public abstract class MyRegionInfo<T> : MyEntityInfo<T> where T : EntityInfo
{
    public override List<MyPhyInfo> GetPhyInfoList() => [.. Obj.GetAll<MyPhyInfo>()];
}
