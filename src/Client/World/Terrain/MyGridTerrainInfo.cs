using Common;
using Engine;

namespace Client;

/// <summary>Specifies the terrain class that a template shows. The properties of the class are defined in the configuration.</summary>
public abstract class MyGridTerrainInfo : Component
{
    public int ClassId;

    /// <summary>A note for the authors of templates.</summary>
    public string myEditorMemo = "";

    public virtual GridTerrainInfo? GetInfo() => GridTerrainManager.Instance.GetGridTerrainInfo(ClassId);
}

public abstract class MyGridTerrainInfo<T> : MyGridTerrainInfo where T : GridTerrainInfo
{
    /// <exception cref="InvalidOperationException">The class is unknown or of another type.</exception>
    public T myInfo =>
        GetInfo() as T ?? throw new InvalidOperationException($"{Obj.TemplatePath} shows {ClassId}, which is not a {typeof(T).Name}.");
}

public sealed class MyGridTerrainOilInfo : MyGridTerrainInfo<GridTerrainOilInfo>;
public sealed class MyGridTerrainFireInfo : MyGridTerrainInfo<GridTerrainFireInfo>;
public sealed class MyGridTerrainWaterInfo : MyGridTerrainInfo<GridTerrainWaterInfo>;
public sealed class MyGridTerrainIceInfo : MyGridTerrainInfo<GridTerrainIceInfo>;
public sealed class MyGridTerrainGrassInfo : MyGridTerrainInfo<GridTerrainGrassInfo>;
public sealed class MyGridTerrainGrassFireInfo : MyGridTerrainInfo<GridTerrainGrassFireInfo>;
public sealed class MyGridTerrainGrassAshInfo : MyGridTerrainInfo<GridTerrainGrassAshInfo>;
public sealed class MyGridTerrainFallInfo : MyGridTerrainInfo<GridTerrainFallInfo>;
