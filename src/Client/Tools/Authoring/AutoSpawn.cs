using System.Drawing;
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

    /// <summary>The colliders on the map. Only rectangular ones count as walls.</summary>
    public IReadOnlyList<ScenePhyInfo> myPhyList { get; set; } = [];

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
        var walls = new bool[myWidth, myHeight];
        for (var x = 0; x < myWidth; x++)
            for (var y = 0; y < myHeight; y++) walls[x, y] = IsInWall(GetCellCentre(x, y));
        myPosList = new int[myWidth, myHeight];
        for (var x = 0; x < myWidth; x++)
            for (var y = 0; y < myHeight; y++) myPosList[x, y] = ClassifyCell(walls, x, y);
        EditorDebug.Log("Init Grids Complete");
    }

    bool IsInWall(Vector3 position) =>
        myPhyList.Any(wall => wall.PhyInfo is PhyRectInfo && CollisionMath.Overlaps(wall.PhyInfo, wall.Pos, wall.Rot, 1, position, 0));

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

/// <summary>An area of an <see cref="AutoSpawnGroup"/> in which spawn points are scattered.</summary>
public sealed class AutoSpawnPos : Component
{
    public int myWidth, myHeight;

    /// <summary>The number of cells that stay free around each spawn point.</summary>
    public int myMinSpace = 1;

    /// <summary>Whether spawn points may be right beside a wall.</summary>
    public bool myCloseWall;

    /// <summary>The template of the spawn points.</summary>
    public SceneObject myPosPrefab;

    /// <summary>How many spawn points to create, from 0 for none to 1 for as many as there is room for.</summary>
    public float myDensity = 1;

    public Colour myColor = Colour.White;

    /// <summary>The id under which the group remembers the cells that this area has occupied.</summary>
    public int myIndex;

    AutoSpawnGroup? myCacheGroup;

    AutoSpawnGroup Group => myCacheGroup ??= Obj.FindInParents<AutoSpawnGroup>()
        ?? throw new InvalidOperationException($"{Obj} isn't below an {nameof(AutoSpawnGroup)}.");

    internal static (int X, int Y)[] GetNeighbours(int x, int y) => [(x, y + 1), (x, y - 1), (x - 1, y), (x + 1, y)];

    public void Generate()
    {
        if (myWidth < myMinSpace || myHeight < myMinSpace) return;
        foreach (var oldSpawn in Obj.Children.ToArray()) oldSpawn.DestroyNow();
        var corner = Obj.Position - Group.GetCellCentre(0, 0) - new Vector3(myWidth - 1, 0, myHeight - 1) / 2;
        var cells = new Rectangle((int)MathF.Round(corner.X), (int)MathF.Round(corner.Z), myWidth, myHeight);
        foreach (var (number, position) in Random(cells).Index())
        {
            var spawn = myPosPrefab.Copy(Obj);
            spawn.Name = $"{myPosPrefab.Name}_{number}";
            spawn.Position = position;
            spawn.Active = true;
        }
    }

    /// <summary>Picks random positions within a rectangle of the group's cells.</summary>
    List<Vector3> Random(Rectangle cells)
    {
        var positions = new List<Vector3>();
        if (cells.Left < 0 || cells.Top < 0 || cells.Right >= Group.myWidth || cells.Bottom >= Group.myHeight) return positions;
        if (myDensity == 0) return positions;
        Group.Clear(myIndex);
        var spacing = 2 * myMinSpace + 1;
        var chance = (int)(1 / myDensity);
        for (var attempts = myWidth / spacing * (myHeight / spacing); attempts > 0; attempts--)
        {
            if (chance > 1 && RandomUtils.Range(0, chance) != 0) continue;
            var start = (cells.X + RandomUtils.Range(0, myWidth), cells.Y + RandomUtils.Range(0, myHeight));
            if (FindFreeCell(cells, start) is not var (x, y)) break;
            Group.Occupy(myIndex, x, y, myMinSpace);
            positions.Add(Group.GetCellCentre(x, y));
        }
        return positions;
    }

    /// <summary>Returns the first free cell of a depth-first search that starts at the given cell, or null if there is none.</summary>
    (int X, int Y)? FindFreeCell(Rectangle cells, (int X, int Y) start)
    {
        var visitedCells = new HashSet<(int, int)>();
        var pending = new Stack<(int X, int Y)>([start]);
        while (pending.TryPop(out var cell))
        {
            if (!cells.Contains(cell.X, cell.Y) || !visitedCells.Add(cell)) continue;
            if (Group.IsFree(myIndex, cell.X, cell.Y, myMinSpace, myCloseWall)) return cell;
            foreach (var neighbour in GetNeighbours(cell.X, cell.Y).Reverse()) pending.Push(neighbour);
        }
        return null;
    }

    protected override void WhenStarted()
    {
        if (!EditorDebug.IsOn) return;
        GizmosUtils.Colour = myColor;
        Vector3 Corner(float x, float y) => Obj.ToWorld(new(x * myWidth / 2f, 0, y * myHeight / 2f));
        GizmosUtils.DrawRect(Obj, Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1));
    }
}
