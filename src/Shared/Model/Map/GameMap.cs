using System.Numerics;

namespace Common;

/// <summary>A model on the map: a piece of the floor, or an object that stands on it.</summary>
public sealed record MapPiece(string Model, Vector3 Pos, bool IsFloor);

public sealed record MapStart(int Faction, Vector3 Pos, Quaternion Rot);

/// <summary>
/// The layout of a match, built from a drawn map. Server and client both take walls, floor and start positions from here. Cells are one
/// unit wide and have integer coordinates, with (0, 0) in the middle of the map.
/// </summary>
public sealed class GameMap
{
    readonly MapTile[,] tiles, sea;
    readonly int[,] areas;

    internal GameMap(string name, MapTile[,] tiles, int[,] areas, MapTile[,] sea, int size)
    {
        (Name, Size) = (name, size);
        this.tiles = tiles;
        this.areas = areas;
        this.sea = sea;
        (MinX, MinZ) = (-(Width / 2), -(Depth / 2));
    }

    /// <param name="text">The map as text; null to read its file.</param>
    /// <exception cref="ConfigException">The map is missing or contains errors.</exception>
    public static GameMap Load(string name, string? text = null) => new MapBuilder(MapFile.Read(name, text)).Build(name);

    public string Name { get; }

    /// <summary>Edge length, in cells, of the square that each symbol represents.</summary>
    public int Size { get; }
    public int Width => tiles.GetLength(0);
    public int Depth => tiles.GetLength(1);
    /// <summary>Coordinates of the cell in the lower left corner.</summary>
    public int MinX { get; }
    public int MinZ { get; }

    /// <summary>The corners of the ground. An invisible wall surrounds it.</summary>
    public Vector3 Min => new(MinX - 0.5f, 0, MinZ - 0.5f);
    public Vector3 Max => new(MinX + Width - 0.5f, 0, MinZ + Depth - 0.5f);

    /// <summary>Returns the coordinates of all cells.</summary>
    /// <param name="margin">Number of rows around the map to include.</param>
    public IEnumerable<(int X, int Z)> GetCells(int margin = 0)
    {
        for (var x = MinX - margin; x < MinX + Width + margin; x++)
            for (var z = MinZ - margin; z < MinZ + Depth + margin; z++)
                yield return (x, z);
    }

    /// <summary>All solid shapes, including the border.</summary>
    public required IReadOnlyList<ScenePhyInfo> Walls { get; init; }
    public required IReadOnlyList<MapPiece> Pieces { get; init; }
    public required IReadOnlyList<MapStart> Starts { get; init; }
    public required IReadOnlyList<EntityAppearInfo> Entities { get; init; }
    /// <summary>Fixtures that close a navigation area until they are destroyed.</summary>
    public required IReadOnlyList<FixtureBlockSpawnInfo> Blocks { get; init; }
    public required IReadOnlyList<EntitySpawnInfo> Spawns { get; init; }
    /// <summary>The positions of tagged symbols, by tag.</summary>
    public required IReadOnlyDictionary<string, List<Vector3>> TaggedPositions { get; init; }

    /// <summary>The tile at a cell; null outside the map.</summary>
    public MapTile? this[int x, int z] =>
        (uint)(x - MinX) < Width && (uint)(z - MinZ) < Depth ? tiles[x - MinX, z - MinZ] : null;

    /// <summary>Whether a cell is unreachable, because it is outside the map or on the open sea.</summary>
    public bool IsOutside(int x, int z) => this[x, z] == null || sea[x - MinX, z - MinZ].Shape != MapShape.None;

    /// <summary>Name of the model that is used as tall grass on this map. Characters can hide in it.</summary>
    public string TallGrassModel =>
        Legend.FirstOrDefault(tile => tile is { IsTallGrass: true, Model.Length: > 0 })?.Model[0] ?? DefaultTallGrassModel;

    public const string DefaultTallGrassModel = "grass";

    /// <summary>
    /// Suffixes of the tall grass models: normal, burning, burnt, growing back, and pieces that fly up when it is disturbed.
    /// </summary>
    public static readonly string[] TallGrassSuffixes = ["", "_burning", "_ash", "_sprout", "_leaf"];

    public required MapSurroundings Surroundings { get; init; }

    /// <summary>All symbols that can be used on the map.</summary>
    public required IReadOnlyCollection<MapTile> Legend { get; init; }

    /// <summary>Creates the settings that every mode on this map has in common.</summary>
    public GameInfo CreateSettings()
    {
        var mode = new GameInfo();
        MapSettings.Apply(mode, this);
        return mode;
    }

    public IEnumerable<MapTile> Tiles => tiles.Cast<MapTile>().Distinct();

    public MapTile? TileAt(Vector3 position) => this[ToCell(position.X), ToCell(position.Z)];

    /// <summary>Whether a cell has no wall. Destructible objects are entities and don't count as walls.</summary>
    public bool IsOpen(int x, int z) => this[x, z] is { Shape: MapShape.None };

    /// <summary>Returns the navigation area of a cell, or -1 if the cell is never closed.</summary>
    public int GetNavArea(int x, int z) => this[x, z] == null ? -1 : areas[x - MinX, z - MinZ];

    public static int ToCell(float coordinate) => (int)MathF.Round(coordinate, MidpointRounding.AwayFromZero);
}
