using System.Numerics;
using Engine;

namespace Client;

/// <summary>The settings for painting on a map.</summary>
public sealed class GridTerrainConfig : Component
{
    /// <summary>The parent and the template of the markers on painted cells.</summary>
    public SceneObject mySlot, myGridPrefab;

    /// <summary>The height of the markers.</summary>
    public float gridHeight;

    /// <summary>The kind of cell to paint; 0 to erase.</summary>
    public int gridType;

    /// <summary>In cells per second.</summary>
    public float myCameraMoveSpeed = 5;
}

/// <summary>The cell under the pointer.</summary>
public sealed class GridTerrainCompute : Component
{
    public Vector3 Coordinate;
    public int Grid;
}

/// <summary>
/// Puts a marker on each cell of a map over which the pointer is dragged. The right button removes markers, and W, A, S and D move the
/// camera. The map needs a collider on the layer "GridTerrain".
/// </summary>
public sealed class GridTerrainTouchPlane : Component, IPointerDown, IDrag, IPointerUp
{
    const int LeftButton = 0, RightButton = 1;
    const float MaxRayDistance = 1000;

    static readonly LayerMask ground = new(Layers.Mask("GridTerrain"));

    readonly Dictionary<int, EditorGridTerrain> myDict = [];
    Vector3 prePos;

    public Camera myCamera;
    public GridTerrainConfig myConfig;
    public MyGameGridTerrainInfo myInfo;
    public GridTerrainCompute myCell;

    /// <summary>Raised when a cell is painted or erased, with its centre and its new kind, which is 0 for an erased cell.</summary>
    public event Action<Vector3, int>? OnPainted;

    /// <summary>Raised when the pointer is released.</summary>
    public event Action? OnStrokeEnded;

    Vector3 MarkOffset => new(myInfo.Info.GridPositionOffset, myConfig.gridHeight);

    protected override void WhenStarted() => Refresh();

    /// <summary>Finds the existing markers. If a cell has several, only the first keeps its kind.</summary>
    public void Refresh()
    {
        myDict.Clear();
        var marks = Scenes.All().Select(obj => obj.Get<EditorGridTerrain>()).OfType<EditorGridTerrain>().ToList();
        var duplicates = 0;
        foreach (var mark in marks)
        {
            var grid = myInfo.Vector2Grid(mark.Obj.Position);
            if (myDict.TryAdd(grid, mark)) continue;
            duplicates++;
            mark.myIndex = 0;
            mark.Obj.Position = mark.Obj.Position with { Y = myConfig.gridHeight };
            EditorDebug.LogWarning($"grid duplicate {grid}, {myInfo.Grid2Vector(grid)}");
        }
        EditorDebug.Log($"grid duplicate {duplicates} in total {marks.Count}");
    }

    public void PointerPressed(PointerEvent pointer)
    {
        if (pointer.Button == LeftButton) Paint(pointer.Position, myConfig.gridType);
    }

    public void Dragged(PointerEvent pointer)
    {
        if (pointer.Button == LeftButton) Paint(pointer.Position, myConfig.gridType);
    }

    public void PointerReleased(PointerEvent pointer) => OnStrokeEnded?.Invoke();

    protected override void EachFrame()
    {
        if (FindGroundPoint(Input.PointerPosition) is { } point)
        {
            myCell.Coordinate = myInfo.Vector2Coordinate(point);
            myCell.Grid = myInfo.Vector2Grid(point);
        }
        if (Input.IsButtonHeld(RightButton) && Pointers.HoveredElement() == Obj) Paint(Input.PointerPosition, 0);
        var direction = new Vector3(Held(Key.D) - Held(Key.A), 0, Held(Key.W) - Held(Key.S));
        myCamera.Obj.Position += direction * (myConfig.myCameraMoveSpeed * Time.Delta);
        if (MarkOffset == prePos) return;
        prePos = MarkOffset;
        foreach (var (grid, mark) in myDict) mark.Obj.Position = myInfo.Grid2Vector(grid) with { Y = myConfig.gridHeight };
    }

    static int Held(Key key) => Input.IsHeld(key) ? 1 : 0;

    Vector3? FindGroundPoint(Vector2 pointer) => Rays.Cast(myCamera.RayThrough(pointer), MaxRayDistance, ground)?.Point;

    void Paint(Vector2 pointer, int type)
    {
        if (FindGroundPoint(pointer) is not { } hit) return;
        var grid = myInfo.Vector2Grid(hit);
        var cellCentre = myInfo.Vector2GridPos(hit);
        if (myDict.Remove(grid, out var oldMark)) oldMark.Obj.DestroyNow();
        if (type != 0)
        {
            var mark = myConfig.myGridPrefab.Copy<EditorGridTerrain>(myConfig.mySlot);
            myDict[grid] = mark;
            mark.myIndex = type;
            mark.Obj.Active = true;
            mark.Obj.Position = cellCentre with { Y = myConfig.gridHeight };
        }
        OnPainted?.Invoke(cellCentre, type);
    }
}
