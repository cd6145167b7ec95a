using Common;
using Engine;

namespace Client;

/// <summary>The objects of the terrain's cells by the cells' keys.</summary>
public sealed class GameGridTerrainObjectManager : Component
{
    public const string GRID_TERRAIN_PATH = "Bundles/Prefabs/GridTerrain/{0}";

    /// <summary>The templates by class; a class whose template can't be loaded stays without one.</summary>
    readonly Dictionary<int, SceneObject?> myObjectPrefabMap = [];
    readonly Dictionary<int, MyGridTerrain> myGridTerrainDict = [];

    /// <summary>Cells whose objects stand in the scene already, and in the same order those objects.</summary>
    public List<int> GridList = [];
    public List<MyGridTerrain> GridTerrainObjectList = [];

    public static GameGridTerrainObjectManager? Instance { get; private set; }

    /// <summary>Whether the templates that the match needs are loaded.</summary>
    public bool myPreloadEnd { get; set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public MyGridTerrain? GetGridTerrain(int grid)
    {
        var i = GridList.IndexOf(grid);
        var known = i >= 0 ? GridTerrainObjectList[i] : myGridTerrainDict.GetValueOrDefault(grid);
        return known.OrNull();
    }

    /// <summary>The object for what has come to lie on a cell: the one that is there, or a new one; none without a template.</summary>
    public MyGridTerrain? InstantiateGridTerrainObject(int grid, int classId)
    {
        var known = GetGridTerrain(grid);
        if (GridList.Contains(grid) || known is { CanDestroy: false }) return known;
        // It splashes or burns from its first moment on, and is heard from there.
        var place = MeManager.MainGame?.GridTerrain?.Grid2Vector(grid) ?? default;
        if (GetRawObject(classId)?.Copy(place: copy => copy.Position = place) is not { } copy) return null;
        if (copy.Get<MyGridTerrain>() is { } made) return myGridTerrainDict[grid] = made;
        copy.Destroy();
        throw new InvalidOperationException($"The template {copy.TemplatePath} shows no terrain: its root has no {nameof(MyGridTerrain)}.");
    }

    public void DestroyGridTerrainObject(int grid)
    {
        if (GetGridTerrain(grid) is not { CanDestroy: true } cell) return;
        myGridTerrainDict.Remove(grid);
        cell.Obj.Destroy();
    }

    public SceneObject? GetRawObject(int classID)
    {
        if (myObjectPrefabMap.TryGetValue(classID, out var known)) return known;
        var template = Templates.Find(string.Format(GRID_TERRAIN_PATH, classID));
        if (template == null) LogUtils.Error($"load object failed!!!{classID}");
        return myObjectPrefabMap[classID] = template;
    }
}
