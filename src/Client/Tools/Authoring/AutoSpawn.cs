using System.Drawing;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A field of cells over which the <see cref="AutoSpawnPos"/> below it scatter places, none of them in a wall.</summary>
public sealed class AutoSpawnGroup : Component
{
    const int InWall = 0, BesideWall = 1, Free = 2;

    int[,] myPosList = new int[0, 0];
    readonly Dictionary<int, HashSet<(int X, int Y)>> myUsedArea = [];

    /// <summary>Cells of size 1 along x and z, round the object.</summary>
    public int myWidth, myHeight;

    public Colour myColor = Colour.White;

    /// <summary>What stands about. Of it, boxes are walls.</summary>
    public IReadOnlyList<ScenePhyInfo> myPhyList { get; set; } = [];

    public void Generate()
    {
        Init();
        foreach (var area in Obj.FindAllInChildren<AutoSpawnPos>()) area.Generate();
    }

    /// <summary>The middle of a cell.</summary>
    public Vector3 GetCellCentre(int x, int y) => Obj.ToWorld(new(x - myWidth / 2f + 0.5f, 0, y - myHeight / 2f + 0.5f));

    /// <summary>Forgets what an area has taken.</summary>
    public void Clear(int area) => myUsedArea[area] = [];

    /// <summary>Whether all cells round one are there and free.</summary>
    public bool IsFree(int area, int x, int y, int space, bool closeWall)
    {
        var least = closeWall ? BesideWall : Free;
        for (var i = x - space; i <= x + space; i++)
            for (var j = y - space; j <= y + space; j++)
                if (!IsInside(i, j) || myPosList[i, j] < least || myUsedArea[area].Contains((i, j))) return false;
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

    bool IsInWall(Vector3 place) =>
        myPhyList.Any(wall => wall.PhyInfo is PhyRectInfo && CollisionMath.Overlaps(wall.PhyInfo, wall.Pos, wall.Rot, 1, place, 0));

    int ClassifyCell(bool[,] walls, int x, int y)
    {
        if (walls[x, y]) return InWall;
        var isBeside = AutoSpawnPos.Beside(x, y).Any(cell => IsInside(cell.X, cell.Y) && walls[cell.X, cell.Y]);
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

/// <summary>An area of a <see cref="AutoSpawnGroup"/> in which places are scattered, as many as its density says.</summary>
public sealed class AutoSpawnPos : Component
{
    public int myWidth, myHeight;

    /// <summary>Cells that stay free round each place.</summary>
    public int myMinSpace = 1;

    /// <summary>Whether places may touch walls.</summary>
    public bool myCloseWall;

    /// <summary>Is copied to each place.</summary>
    public SceneObject myPosPrefab;

    /// <summary>1 for as many as there is room for, 0 for none.</summary>
    public float myDensity = 1;

    public Colour myColor = Colour.White;

    /// <summary>The number under which its group keeps what it has taken.</summary>
    public int myIndex;

    AutoSpawnGroup? myCacheGroup;

    AutoSpawnGroup Group => myCacheGroup ??= Obj.FindInParents<AutoSpawnGroup>()
        ?? throw new InvalidOperationException($"{Obj} belongs to no {nameof(AutoSpawnGroup)}.");

    internal static (int X, int Y)[] Beside(int x, int y) => [(x, y + 1), (x, y - 1), (x - 1, y), (x + 1, y)];

    public void Generate()
    {
        if (myWidth < myMinSpace || myHeight < myMinSpace) return;
        foreach (var old in Obj.Children.ToArray()) old.DestroyNow();
        var corner = Obj.Position - Group.GetCellCentre(0, 0) - new Vector3(myWidth - 1, 0, myHeight - 1) / 2;
        var cells = new Rectangle((int)MathF.Round(corner.X), (int)MathF.Round(corner.Z), myWidth, myHeight);
        foreach (var (number, place) in Random(cells).Index())
        {
            var spawn = myPosPrefab.Copy(Obj);
            spawn.Name = $"{myPosPrefab.Name}_{number}";
            spawn.Position = place;
            spawn.Active = true;
        }
    }

    /// <summary>Draws places within some cells of the group.</summary>
    List<Vector3> Random(Rectangle cells)
    {
        var places = new List<Vector3>();
        if (cells.Left < 0 || cells.Top < 0 || cells.Right >= Group.myWidth || cells.Bottom >= Group.myHeight) return places;
        if (myDensity == 0) return places;
        Group.Clear(myIndex);
        var slot = 2 * myMinSpace + 1;
        var chance = (int)(1 / myDensity);
        for (var tries = myWidth / slot * (myHeight / slot); tries > 0; tries--)
        {
            if (chance > 1 && RandomUtils.Range(0, chance) != 0) continue;
            var start = (cells.X + RandomUtils.Range(0, myWidth), cells.Y + RandomUtils.Range(0, myHeight));
            if (FindFreeCell(cells, start) is not var (x, y)) break;
            Group.Occupy(myIndex, x, y, myMinSpace);
            places.Add(Group.GetCellCentre(x, y));
        }
        return places;
    }

    /// <summary>The first free cell on the way from one through its neighbours.</summary>
    (int X, int Y)? FindFreeCell(Rectangle cells, (int X, int Y) start)
    {
        var seen = new HashSet<(int, int)>();
        var next = new Stack<(int X, int Y)>([start]);
        while (next.TryPop(out var cell))
        {
            if (!cells.Contains(cell.X, cell.Y) || !seen.Add(cell)) continue;
            if (Group.IsFree(myIndex, cell.X, cell.Y, myMinSpace, myCloseWall)) return cell;
            foreach (var beside in Beside(cell.X, cell.Y).Reverse()) next.Push(beside);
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
