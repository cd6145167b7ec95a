using Common;
using Engine;

namespace Client;

/// <summary>Manages the objects that show the cells of the terrain.</summary>
public sealed class GameGridTerrainObjectManager : Component
{
    public const string GRID_TERRAIN_PATH = "Bundles/Prefabs/GridTerrain/{0}";

    /// <summary>The templates by class; null for a class whose template can't be loaded.</summary>
    readonly Dictionary<int, SceneObject?> myObjectPrefabMap = [];
    readonly Dictionary<int, MyGridTerrain> myGridTerrainDict = [];

    /// <summary>The cells whose objects are part of the scene.</summary>
    public List<int> GridList = [];

    /// <summary>The objects of these cells, in the same order.</summary>
    public List<MyGridTerrain> GridTerrainObjectList = [];

    public static GameGridTerrainObjectManager? Instance { get; private set; }

    /// <summary>Whether the templates for the match have been loaded.</summary>
    public bool myPreloadEnd { get; set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public MyGridTerrain? GetGridTerrain(int grid)
    {
        var i = GridList.IndexOf(grid);
        var obj = i >= 0 ? GridTerrainObjectList[i] : myGridTerrainDict.GetValueOrDefault(grid);
        return obj.OrNull();
    }

    /// <summary>
    /// Returns the object for new terrain on a cell: the existing one if it can be reused, otherwise a new one, or null if the class has no
    /// template.
    /// </summary>
    public MyGridTerrain? InstantiateGridTerrainObject(int grid, int classId)
    {
        var existing = GetGridTerrain(grid);
        if (GridList.Contains(grid) || existing is { CanDestroy: false }) return existing;
        // The position is set during creation, because effects and sounds start immediately.
        var position = MeManager.MainGame?.GridTerrain?.Grid2Vector(grid) ?? default;
        if (GetRawObject(classId)?.Copy(prepare: copy => copy.Position = position) is not { } copy) return null;
        if (copy.Get<MyGridTerrain>() is { } created) return myGridTerrainDict[grid] = created;
        copy.Destroy();
        throw new InvalidOperationException($"{copy.TemplatePath} can't show terrain: its root has no {nameof(MyGridTerrain)}.");
    }

    public void DestroyGridTerrainObject(int grid)
    {
        if (GetGridTerrain(grid) is not { CanDestroy: true } cell) return;
        myGridTerrainDict.Remove(grid);
        cell.Obj.Destroy();
    }

    public SceneObject? GetRawObject(int classID)
    {
        if (myObjectPrefabMap.TryGetValue(classID, out var cached)) return cached;
        var template = Templates.Find(string.Format(GRID_TERRAIN_PATH, classID));
        if (template == null) LogUtils.Error($"load object failed!!!{classID}");
        return myObjectPrefabMap[classID] = template;
    }
}
