using Common;
using Engine;

namespace Client;

/// <summary>Specifies the entity class that a template shows. The properties of the class are defined in the configuration.</summary>
public abstract class MyEntityInfo : Component
{
    [EntityClass] public int ClassId;

    /// <summary>A note for the authors of templates.</summary>
    public string myEditorMemo = "";

    public EntityInfo? GetInfo() => GameEntityManager.Instance.GetEntityInfo(ClassId);
}

public abstract class MyEntityInfo<T> : MyEntityInfo where T : EntityInfo
{
    /// <exception cref="InvalidOperationException">The class is unknown or of another type.</exception>
    public T myInfo =>
        GetInfo() as T ?? throw new InvalidOperationException($"{Obj.TemplatePath} shows {ClassId}, which is not a {typeof(T).Name}.");
}
