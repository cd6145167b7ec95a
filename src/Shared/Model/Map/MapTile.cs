using System.Globalization;

namespace Common;

public enum MapShape { None, Box, Circle }

/// <summary>
/// The meaning of a symbol on a map. If an option has several values, the symbol's occurrences use them in reading order.
/// </summary>
public sealed class MapTile
{
    public required char Symbol { get; init; }

    /// <summary>Models for the floor, which alternate; empty for no floor. Null continues the floor of the surrounding cells.</summary>
    public string[]? Ground { get; private set; }
    /// <summary>Models that stand on the tile.</summary>
    public string[] Model { get; private set; } = [];

    public MapShape Shape { get; private set; }
    public float Radius { get; private set; } = 0.3f;
    public float Height { get; private set; }
    /// <summary>Collision group, which defines what the tile stops.</summary>
    public ColliderGroup Layer { get; private set; } = ColliderGroup.HighWall;

    /// <summary>ClassId of the terrain; 0 for none.</summary>
    public int Terrain { get; private set; }
    /// <summary>
    /// Whether the model is tall grass, in which characters hide. The terrain displays it, because it can burn and regrow.
    /// </summary>
    public bool IsTallGrass => Terrain == 5;
    /// <summary>Navigation areas of the cells, if these can be closed.</summary>
    public int[] Area { get; private set; } = [];

    /// <summary>ClassIds of the entities that stand here from the start.</summary>
    public int[] Entity { get; private set; } = [];
    /// <summary>Names that modes use to find the positions.</summary>
    public string[] Tag { get; private set; } = [];
    /// <summary>Whether adjacent symbols form a single object.</summary>
    public bool JoinsNeighbours { get; private set; }

    /// <summary>The faction that starts here, or <see cref="AnyFaction"/>.</summary>
    public int? Start { get; private set; }
    public const int AnyFaction = -1;

    /// <summary>ClassIds of the items that spawn here repeatedly.</summary>
    public int[] Spawn { get; private set; } = [];
    /// <summary>Number of items that spawn at the same time.</summary>
    public int Amount { get; private set; } = 1;
    public float RespawnSeconds { get; private set; } = 30;

    /// <summary>Whether the tile is only floor.</summary>
    public bool IsEmptyFloor => this is
    {
        Ground.Length: > 0, Model: [], Shape: MapShape.None, Terrain: 0, Area: [],
        Entity: [], Tag: [], Start: null, Spawn: [],
    };

    /// <summary>Turns the tile into an invisible wall.</summary>
    internal void MakeWall(ColliderGroup layer, float height) => (Shape, Layer, Height) = (MapShape.Box, layer, height);

    /// <exception cref="FormatException">The option doesn't exist or doesn't accept the value.</exception>
    internal void Set(string option, string value)
    {
        switch (option)
        {
            case "ground": Ground = value == "none" ? [] : value.Split(','); break;
            case "model": Model = value.Split(','); break;
            case "shape": Shape = Enum.Parse<MapShape>(value, ignoreCase: true); break;
            case "radius": Radius = ParseNumber(value); break;
            case "height": Height = ParseNumber(value); break;
            case "layer": Layer = Enum.Parse<ColliderGroup>(value); break;
            case "terrain": Terrain = int.Parse(value); break;
            case "area": Area = ParseIds(value); break;
            case "entity": Entity = ParseIds(value); break;
            case "tag": Tag = value.Split(','); break;
            case "joined": JoinsNeighbours = bool.Parse(value); break;
            case "start": Start = value == "anybody" ? AnyFaction : int.Parse(value); break;
            case "spawn": Spawn = ParseIds(value); break;
            case "amount": Amount = int.Parse(value); break;
            case "every": RespawnSeconds = ParseNumber(value); break;
            default: throw new FormatException($"there is no option \"{option}\"");
        }
    }

    static int[] ParseIds(string value) => [.. value.Split(',').Select(int.Parse)];

    static float ParseNumber(string value) => float.Parse(value, CultureInfo.InvariantCulture);
}
