using Common;
using Engine;

namespace Client;

/// <summary>Names the class of entities that a template shows. What the class is like stands in the configuration alone.</summary>
public abstract class MyEntityInfo : Component
{
    [EntityClass] public int ClassId;

    /// <summary>A note for those who make templates.</summary>
    public string myEditorMemo = "";

    public EntityInfo? GetInfo() => GameEntityManager.Instance.GetEntityInfo(ClassId);
}

public abstract class MyEntityInfo<T> : MyEntityInfo where T : EntityInfo
{
    /// <exception cref="InvalidOperationException">The class is unknown or of another kind.</exception>
    public T myInfo =>
        GetInfo() as T ?? throw new InvalidOperationException($"{Obj.TemplatePath} shows {ClassId}, which is no {typeof(T).Name}.");
}
