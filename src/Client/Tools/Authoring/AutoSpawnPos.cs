using System.Drawing;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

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

    /// <summary>
    /// How many spawn points to create, from 0 for none to 1 for as many as there is room for. Other values are
    /// rounded up to 1/2, 1/3 and so on.
    /// </summary>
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
