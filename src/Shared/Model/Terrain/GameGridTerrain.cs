using System.Numerics;

namespace Common;

/// <summary>
/// The terrain of a match, divided into square cells. The key of a cell contains both coordinates: x in the upper and z in the lower 16
/// bits, with a negative coordinate c stored as 0x4000 - c. Cells are sent in separate messages. If they arrive before <see cref="Apply"/>,
/// they are created then.
/// </summary>
public class GameGridTerrain : MySerializable
{
    const int Negative = 0x4000;

    /// <summary>Offsets to the four cells that share a side with a cell.</summary>
    public static readonly IReadOnlyList<Vector3> Beside = [new(-1, 0, 0), new(1, 0, 0), new(0, 0, -1), new(0, 0, 1)];

    /// <summary>Terrain classes of the cells that <see cref="Apply"/> will create, by cell key.</summary>
    readonly Dictionary<int, int> pendingCells = [];
    bool isApplied;

    /// <summary>Raised when the terrain of a cell has changed. Passes the cell's key.</summary>
    public event Action<int>? OnGridTerrainUpdated;

    public GameGridTerrainInfo Info;
    /// <summary>Height at which the objects of the cells are placed.</summary>
    public float GroundHeight;
    public Dictionary<int, GridTerrainEntity> GridTerrainDict = [];

    /// <summary>Returns the coordinates of the cell at a position, as integers in x and z.</summary>
    public Vector3 Vector2Coordinate(Vector3 position) =>
        new(GetCoordinate(position.X + Info.GridPositionOffset.X), 0, GetCoordinate(position.Z + Info.GridPositionOffset.Y));

    /// <summary>Returns the key of the cell at a position.</summary>
    public int Vector2Grid(Vector3 position) => Coordinate2Grid(Vector2Coordinate(position));

    /// <summary>Returns the key of the cell with these coordinates.</summary>
    public static int Coordinate2Grid(Vector3 cell) => Encode((int)cell.X) << 16 | Encode((int)cell.Z) & 0xFFFF;

    /// <summary>Returns the coordinates that a key contains.</summary>
    public static Vector3 Grid2Coordinate(int grid) => new(Decode(grid >> 16), 0, Decode(grid & 0xFFFF));

    /// <summary>Returns the centre of the cell at a position.</summary>
    public Vector3 Vector2GridPos(Vector3 position) => GetCentre(Vector2Coordinate(position));

    /// <summary>Returns the centre of a cell.</summary>
    public Vector3 Grid2Vector(int grid) => GetCentre(Grid2Coordinate(grid));

    public bool CanChangeTerrain(Vector3 position) => true;

    /// <summary>Stores new cells until <see cref="Apply"/> creates them. Throws an exception if a cell is already stored.</summary>
    public void AddGrid(Dictionary<int, int> cells)
    {
        foreach (var (grid, classId) in cells) pendingCells.Add(grid, classId);
    }

    /// <summary>Creates the stored cells.</summary>
    public void Apply()
    {
        foreach (var (grid, classId) in pendingCells) CreateGridTerrainEntity(grid, classId);
        isApplied = true;
    }

    public void UpdateGrid(Dictionary<int, int> cells)
    {
        foreach (var (grid, classId) in cells) UpdateGrid(grid, classId);
    }

    /// <summary>Changes the terrain of a cell.</summary>
    public void UpdateGrid(int grid, int classId)
    {
        if (!isApplied)
        {
            pendingCells[grid] = classId;
            return;
        }
        ClearGrid(grid);
        if (CreateGridTerrainEntity(grid, classId) != null) FireGridTerrainUpdated(grid);
    }

    public void ClearGrid(List<int> grids)
    {
        foreach (var grid in grids) ClearGrid(grid);
    }

    /// <summary>Removes the terrain of a cell. Doesn't affect cells that haven't been created yet.</summary>
    public void ClearGrid(int grid)
    {
        GetTerrain(grid)?.OnDestroy();
        GridTerrainDict.Remove(grid);
        Host.Current.World?.DestroyGridTerrainObject(grid);
    }

    /// <summary>Creates the terrain of a cell. Returns null if the class is unknown.</summary>
    public GridTerrainEntity? CreateGridTerrainEntity(int grid, int classId)
    {
        if (GridTerrainManager.Instance.CreateGridTerrainEntity(classId) is not { } cell) return null;
        (cell.GameGridTerrain, cell.Grid) = (this, grid);
        GridTerrainDict[grid] = cell;
        if (cell.Info.CreateTerrainObject)
        {
            var objectId = cell.Info.TerrainObjectClassId > 0 ? cell.Info.TerrainObjectClassId : classId;
            cell.GridTerrain = Host.Current.World?.InstantiateGridTerrainObject(grid, objectId);
            cell.GridTerrain?.SetPosition(Grid2Vector(grid) with { Y = GroundHeight });
        }
        cell.Start();
        return cell;
    }

    public GridTerrainEntity? GetTerrain(int grid) => GridTerrainDict.GetValueOrDefault(grid);

    public GridTerrainType GetTerrainType(int grid) => GetTerrain(grid)?.Info.Type ?? GridTerrainType.None;

    public GridTerrainType GetTerrainType(Vector3 position) => GetTerrainType(Vector2Grid(position));

    public void FireGridTerrainUpdated(int grid) => OnGridTerrainUpdated?.Invoke(grid);

    /// <summary>Returns the nearest cell coordinate. Positions halfway between two cells are rounded away from zero.</summary>
    float GetCoordinate(float position) => MathF.Truncate((position + MathF.Sign(position) * Info.GridSize * 0.5f) / Info.GridSize);

    Vector3 GetCentre(Vector3 cell) =>
        new(cell.X * Info.GridSize - Info.GridPositionOffset.X, 0, cell.Z * Info.GridSize - Info.GridPositionOffset.Y);

    static int Encode(int coordinate) => coordinate >= 0 ? coordinate : Negative - coordinate;

    static int Decode(int half) => half <= Negative ? half : Negative - half;
}
