using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A grid of cells in which the <see cref="AutoSpawnPos"/> areas below it scatter spawn points outside walls.</summary>
public sealed class AutoSpawnGroup : Component
{
    const int InWall = 0, BesideWall = 1, Free = 2;

    int[,] myPosList = new int[0, 0];
    readonly Dictionary<int, HashSet<(int X, int Y)>> myUsedArea = [];

    /// <summary>The number of cells along x and z. Cells are 1 unit wide, and the object is at the centre of the grid.</summary>
    public int myWidth, myHeight;

    public Colour myColor = Colour.White;

    /// <summary>The collision shapes of the scene. Only rectangular ones count as walls.</summary>
    MyPhyInfo[] myPhyList = [];

    public void Generate()
    {
        Init();
        foreach (var area in Obj.FindAllInChildren<AutoSpawnPos>()) area.Generate();
    }

    /// <summary>Returns the centre of a cell in world space.</summary>
    public Vector3 GetCellCentre(int x, int y) => Obj.ToWorld(new(x - myWidth / 2f + 0.5f, 0, y - myHeight / 2f + 0.5f));

    /// <summary>Frees the cells that an area has occupied.</summary>
    public void Clear(int area) => myUsedArea[area] = [];

    /// <summary>Returns whether a cell and all cells within the given distance are on the grid and free.</summary>
    public bool IsFree(int area, int x, int y, int space, bool closeWall)
    {
        var requiredKind = closeWall ? BesideWall : Free;
        for (var i = x - space; i <= x + space; i++)
            for (var j = y - space; j <= y + space; j++)
                if (!IsInside(i, j) || myPosList[i, j] < requiredKind || myUsedArea[area].Contains((i, j))) return false;
        return true;
    }

    public void Occupy(int area, int x, int y, int space)
    {
        for (var i = x - space; i <= x + space; i++)
            for (var j = y - space; j <= y + space; j++) myUsedArea[area].Add((i, j));
    }

    void Init()
    {
        EditorDebug.Log("Init Grids");
        myPhyList = [.. Scenes.All<MyPhyInfo>()];
        var walls = new bool[myWidth, myHeight];
        for (var x = 0; x < myWidth; x++)
            for (var y = 0; y < myHeight; y++) walls[x, y] = IsInWall(GetCellCentre(x, y));
        myPosList = new int[myWidth, myHeight];
        for (var x = 0; x < myWidth; x++)
            for (var y = 0; y < myHeight; y++) myPosList[x, y] = ClassifyCell(walls, x, y);
        EditorDebug.Log("Init Grids Complete");
    }

    bool IsInWall(Vector3 position) => myPhyList.Any(shape =>
        shape.GetInfo() is PhyRectInfo wall && CollisionMath.Overlaps(wall, shape.Obj.Position, shape.Obj.Rotation, 1, position, 0));

    int ClassifyCell(bool[,] walls, int x, int y)
    {
        if (walls[x, y]) return InWall;
        var isBeside = AutoSpawnPos.GetNeighbours(x, y).Any(cell => IsInside(cell.X, cell.Y) && walls[cell.X, cell.Y]);
        return isBeside ? BesideWall : Free;
    }

    bool IsInside(int x, int y) => (uint)x < myWidth && (uint)y < myHeight;

    protected override void WhenStarted()
    {
        if (!EditorDebug.IsOn) return;
        GizmosUtils.Colour = myColor;
        Vector3 Corner(float x, float y) => Obj.ToWorld(new(x - myWidth / 2f, 0, y - myHeight / 2f));
        for (var x = 0; x <= myWidth; x++) GizmosUtils.DrawLine(Obj, [Corner(x, 0), Corner(x, myHeight)]);
        for (var y = 0; y <= myHeight; y++) GizmosUtils.DrawLine(Obj, [Corner(0, y), Corner(myWidth, y)]);
    }
}
