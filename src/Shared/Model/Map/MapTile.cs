using System.Globalization;

namespace Common;

public enum MapShape { None, Box, Circle }

/// <summary>What a sign of a map means. Where a list goes with several signs, they take its members in reading order.</summary>
public sealed class MapTile
{
    public required char Sign { get; init; }

    /// <summary>The models that the floor is laid with, in turns; none where the floor of the cells around goes on.</summary>
    public string[]? Ground { get; private set; }
    /// <summary>The model that stands there.</summary>
    public string[] Model { get; private set; } = [];

    /// <summary>What stops whoever comes: up to which height, and which kinds of things.</summary>
    public MapShape Shape { get; private set; }
    public float Radius { get; private set; } = 0.3f;
    public float Height { get; private set; }
    public ColliderGroup Layer { get; private set; } = ColliderGroup.HighWall;

    /// <summary>The terrain class of the cell, or 0.</summary>
    public int Terrain { get; private set; }
    /// <summary>
    /// Whether its model grows there as tall as grass in which one hides: the terrain shows it, since it burns and grows back.
    /// </summary>
    public bool IsTallGrass => Terrain == 5;
    /// <summary>The navigation areas that the cells belong to, if those can be closed.</summary>
    public int[] Area { get; private set; } = [];

    /// <summary>The entities that stand there at the start.</summary>
    public int[] Entity { get; private set; } = [];
    /// <summary>The names by which modes find the places.</summary>
    public string[] Tag { get; private set; } = [];
    /// <summary>Whether signs that touch each other are one thing.</summary>
    public bool JoinsNeighbours { get; private set; }

    /// <summary>The faction that starts there, or <see cref="AnyFaction"/>.</summary>
    public int? Start { get; private set; }
    public const int AnyFaction = -1;

    /// <summary>The items that come again and again: how many at once, and after how many seconds.</summary>
    public int[] Spawn { get; private set; } = [];
    public int Amount { get; private set; } = 1;
    public float RespawnSeconds { get; private set; } = 30;

    /// <summary>Whether it stands for floor with nothing on it.</summary>
    public bool IsEmptyFloor => this is
    {
        Ground.Length: > 0, Model: [], Shape: MapShape.None, Terrain: 0, Area: [],
        Entity: [], Tag: [], Start: null, Spawn: [],
    };

    /// <summary>Puts a wall there that nobody sees.</summary>
    internal void Close(ColliderGroup layer, float height) => (Shape, Layer, Height) = (MapShape.Box, layer, height);

    /// <exception cref="FormatException">There is no such word, or it takes other values.</exception>
    internal void Set(string word, string value)
    {
        switch (word)
        {
            case "ground": Ground = value == "none" ? [] : value.Split(','); break;
            case "model": Model = value.Split(','); break;
            case "shape": Shape = Enum.Parse<MapShape>(value, ignoreCase: true); break;
            case "radius": Radius = Number(value); break;
            case "height": Height = Number(value); break;
            case "layer": Layer = Enum.Parse<ColliderGroup>(value); break;
            case "terrain": Terrain = int.Parse(value); break;
            case "area": Area = Ids(value); break;
            case "entity": Entity = Ids(value); break;
            case "tag": Tag = value.Split(','); break;
            case "joined": JoinsNeighbours = bool.Parse(value); break;
            case "start": Start = value == "anybody" ? AnyFaction : int.Parse(value); break;
            case "spawn": Spawn = Ids(value); break;
            case "amount": Amount = int.Parse(value); break;
            case "every": RespawnSeconds = Number(value); break;
            default: throw new FormatException($"there is no word \"{word}\"");
        }
    }

    static int[] Ids(string value) => [.. value.Split(',').Select(int.Parse)];

    static float Number(string value) => float.Parse(value, CultureInfo.InvariantCulture);
}
