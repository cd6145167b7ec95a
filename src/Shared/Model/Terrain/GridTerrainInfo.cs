using System.Text.Json.Serialization;

namespace Common;

/// <summary>A class of terrain: its effect on the entities that stand on it, and what it turns into.</summary>
public class GridTerrainInfo
{
    public int ClassId;
    public GridTerrainType Type;
    public int ActionId;
    public bool CanApplyCharacter = true, CanApplyWeapon, CanApplyWeaponBreakable, CanApplyAccessory, CanApplyItem;
    /// <summary>Seconds until a cell turns into LifeEndTerrainClassId; 0 if it never does.</summary>
    public float Duration;
    public int LifeEndTerrainClassId;
    /// <summary>Terrain types that change this terrain when they are applied to it.</summary>
    public List<GridTerrainType>? ChangeTypeList;
    /// <summary>ClassId of the resulting terrain for each type in ChangeTypeList.</summary>
    public List<int> ChangeClassIdList = [];
    /// <summary>Whether an object in the scene displays the cell.</summary>
    public bool CreateTerrainObject;
    /// <summary>ClassId of the object that displays the cell; below 1 for the terrain's own ClassId.</summary>
    public int TerrainObjectClassId;
    [JsonIgnore] public Dictionary<GridTerrainType, int> ChangeTypeDict = [];

    public virtual void Init() => ChangeTypeDict = Pairs.ToDictionary(ChangeTypeList, ChangeClassIdList, "ChangeTypeList");

    /// <summary>
    /// Returns the ClassId of the terrain that results from applying a terrain type to this one, or 0 if nothing changes.
    /// </summary>
    public int GetChangedClassId(GridTerrainType type) => ChangeTypeDict.GetValueOrDefault(type);
}

public class GridTerrainOilInfo : GridTerrainInfo
{
    public GridTerrainOilInfo() => Type = GridTerrainType.Oil;
}

public class GridTerrainFireInfo : GridTerrainInfo
{
    public GridTerrainFireInfo() => Type = GridTerrainType.Fire;

    public float Interval;
}

public class GridTerrainWaterInfo : GridTerrainInfo
{
    public GridTerrainWaterInfo() => Type = GridTerrainType.Water;
}

public class GridTerrainIceInfo : GridTerrainInfo
{
    public GridTerrainIceInfo() => Type = GridTerrainType.Ice;
}

public class GridTerrainGrassInfo : GridTerrainInfo
{
    public GridTerrainGrassInfo() => Type = GridTerrainType.Grass;

    /// <summary>How far a hidden character sees through connected grass.</summary>
    public float ViewRadius;
}

public class GridTerrainGrassFireInfo : GridTerrainFireInfo
{
    public GridTerrainGrassFireInfo() => Type = GridTerrainType.GrassFire;
}

public class GridTerrainGrassAshInfo : GridTerrainInfo
{
    public GridTerrainGrassAshInfo() => Type = GridTerrainType.GrassAsh;
}

public class GridTerrainWaterDeepInfo : GridTerrainInfo
{
    public GridTerrainWaterDeepInfo() => Type = GridTerrainType.WaterDeep;
}

public class GridTerrainFallInfo : GridTerrainInfo
{
    public GridTerrainFallInfo() => Type = GridTerrainType.Fall;
}
