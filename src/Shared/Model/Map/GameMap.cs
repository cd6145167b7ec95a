using System.Numerics;

namespace Common;

/// <summary>A model of a map: a piece of the floor, or something that stands on it.</summary>
public sealed record MapPiece(string Model, Vector3 Pos, bool IsFloor);

public sealed record MapStart(int Faction, Vector3 Pos, Quaternion Rot);

/// <summary>
/// The ground of a match, as its map is drawn: server and client take walls, floor and start places from here.
/// Cells are one unit wide and have whole coordinates, with (0, 0) in the middle of the map.
/// </summary>
public sealed class GameMap
{
    readonly MapTile[,] tiles, sea;
    readonly int[,] areas;

    internal GameMap(string name, MapTile[,] signs, int[,] areas, MapTile[,] sea, int size)
    {
        (Name, Size) = (name, size);
        this.tiles = signs;
        this.areas = areas;
        this.sea = sea;
        (MinX, MinZ) = (-(Width / 2), -(Depth / 2));
    }

    /// <param name="text">What its file would say; none for what it says.</param>
    /// <exception cref="ConfigException">The map is missing or has mistakes.</exception>
    public static GameMap Load(string name, string? text = null) => new MapBuilder(MapFile.Read(name, text)).Build(name);

    public string Name { get; }

    /// <summary>The edge length of the square of cells that each sign stands for.</summary>
    public int Size { get; }
    public int Width => tiles.GetLength(0);
    public int Depth => tiles.GetLength(1);
    /// <summary>The coordinates of the cell at the lower left.</summary>
    public int MinX { get; }
    public int MinZ { get; }

    /// <summary>The corners of the ground. An invisible wall stands round it.</summary>
    public Vector3 Min => new(MinX - 0.5f, 0, MinZ - 0.5f);
    public Vector3 Max => new(MinX + Width - 0.5f, 0, MinZ + Depth - 0.5f);

    /// <summary>All cells, and those round them.</summary>
    /// <param name="beyond">How many rows round the map belong to them.</param>
    public IEnumerable<(int X, int Z)> Cells(int beyond = 0)
    {
        for (var x = MinX - beyond; x < MinX + Width + beyond; x++)
            for (var z = MinZ - beyond; z < MinZ + Depth + beyond; z++)
                yield return (x, z);
    }

    /// <summary>All that is solid, with the border.</summary>
    public required IReadOnlyList<ScenePhyInfo> Walls { get; init; }
    public required IReadOnlyList<MapPiece> Pieces { get; init; }
    public required IReadOnlyList<MapStart> Starts { get; init; }
    public required IReadOnlyList<EntityAppearInfo> Entities { get; init; }
    /// <summary>Blocks that close a navigation area while they stand.</summary>
    public required IReadOnlyList<FixtureBlockSpawnInfo> Blocks { get; init; }
    public required IReadOnlyList<EntitySpawnInfo> Spawns { get; init; }
    /// <summary>The places of the signs that have a tag.</summary>
    public required IReadOnlyDictionary<string, List<Vector3>> TaggedPositions { get; init; }

    /// <summary>What is drawn on a cell; none outside.</summary>
    public MapTile? this[int x, int z] =>
        (uint)(x - MinX) < Width && (uint)(z - MinZ) < Depth ? tiles[x - MinX, z - MinZ] : null;

    /// <summary>Whether a cell lies where nobody comes: outside, or out at sea.</summary>
    public bool IsOutside(int x, int z) => this[x, z] == null || sea[x - MinX, z - MinZ].Shape != MapShape.None;

    /// <summary>The model in which one hides on this map, as elsewhere in tall grass.</summary>
    public string TallGrassModel => Legend.FirstOrDefault(sign => sign is { IsTallGrass: true, Model.Length: > 0 })?.Model[0] ?? DefaultTallGrassModel;

    public const string DefaultTallGrassModel = "grass";

    /// <summary>
    /// What the names of its models end with: itself, burning, burnt, growing back, and what flies up when something stirs.
    /// </summary>
    public static readonly string[] TallGrassSuffixes = ["", "_burning", "_ash", "_sprout", "_leaf"];

    public required MapSurroundings Surroundings { get; init; }

    /// <summary>All signs that could stand in it.</summary>
    public required IReadOnlyCollection<MapTile> Legend { get; init; }

    /// <summary>What any mode on this map begins with.</summary>
    public GameInfo CreateSettings()
    {
        var mode = new GameInfo();
        MapSettings.Apply(mode, this);
        return mode;
    }

    public IEnumerable<MapTile> Tiles => tiles.Cast<MapTile>().Distinct();

    public MapTile? TileAt(Vector3 place) => this[ToCell(place.X), ToCell(place.Z)];

    /// <summary>Whether nothing solid stands on a cell. Things that can be broken are entities, not walls.</summary>
    public bool IsOpen(int x, int z) => this[x, z] is { Shape: MapShape.None };

    /// <summary>The navigation area that a cell belongs to; -1 for one that is never closed.</summary>
    public int GetNavArea(int x, int z) => this[x, z] == null ? -1 : areas[x - MinX, z - MinZ];

    public static int ToCell(float place) => (int)MathF.Round(place, MidpointRounding.AwayFromZero);
}
