/*
 * Numbers the tiles of a map's legend from 1 and derives a colour and a label for each, so that
 * markers and the list of symbols agree. The constructor fills both lists in the order of the
 * legend, with bare floor in front, and a number is an index into either. Terrain decides the look
 * first; other tiles are judged by their remaining properties.
 */
using Base;
using Common;

namespace Client;

/// <summary>The symbols that a map can contain, each with a number, a colour and a label. Number 0 is bare floor.</summary>
sealed class MapPalette
{
    static readonly Colour
        wallColour = Colour.Parse("#8C7BFF"),
        objectColour = Colour.Parse("#FF5FA2"),
        floorColour = Colour.Parse("#FFE3A8"),
        seaColour = Colour.Parse("#1763B0");

    /// <summary>
    /// Must stay below seaColour, because static fields are initialised in the order of the text.
    /// </summary>
    static readonly Dictionary<GridTerrainType, (Colour Colour, string Word)> terrains = new()
    {
        [GridTerrainType.Grass] = (Colour.Parse("#3DDC5A"), "Grass"),
        [GridTerrainType.Water] = (Colour.Parse("#38A9FF"), "Water"),
        [GridTerrainType.WaterDeep] = (seaColour, "Deep water"),
        [GridTerrainType.Ice] = (Colour.Parse("#C9F6FF"), "Ice"),
        [GridTerrainType.Oil] = (Colour.Parse("#6A3FB5"), "Oil"),
        [GridTerrainType.Fall] = (Colour.Parse("#14102B"), "Hole"),
    };

    readonly List<MapTile> tiles;

    public MapPalette(GameMap map)
    {
        tiles = [.. map.Legend];
        Colours = [floorColour, .. tiles.Select(GetColour)];
        Labels = ["bare floor", .. tiles.Select(GetLabel)];
    }

    public List<Colour> Colours { get; }
    public List<string> Labels { get; }

    /// <summary>
    /// A tile that isn't in the legend gives -1 + 1 = 0, and so counts as bare floor.
    /// </summary>
    public int GetNumber(MapTile tile) => tiles.IndexOf(tile) + 1;
    /// <summary>
    /// Number 0 has no symbol and throws, so callers must handle bare floor themselves.
    /// </summary>
    public char GetSymbol(int number) => tiles[number - 1].Symbol;

    /// <summary>Gives a marker the colour and the label of a symbol.</summary>
    public void ApplyTo(EditorGridTerrain mark, int number)
    {
        (mark.myColors, mark.myNames) = (Colours, Labels);
        mark.myIndex = number;
    }

    /// <summary>
    /// The first match wins: a tile with a shape is a wall even if it has neither ground nor model.
    /// </summary>
    static Colour GetColour(MapTile tile) => FindTerrain(tile)?.Colour ?? tile switch
    {
        { Shape: not MapShape.None } => wallColour,
        { IsEmptyFloor: true } => floorColour,
        { Ground: [], Model: [] } => seaColour,
        _ => objectColour,
    };

    /// <summary>
    /// AnyFaction must come before the general case, which would match it too. Factions count from
    /// 0, so faction 0 becomes "Start, side 1".
    /// </summary>
    static string GetLabel(MapTile tile) => FindTerrain(tile)?.Word ?? tile switch
    {
        { Start: MapTile.AnyFaction } => "Start",
        { Start: { } faction } => $"Start, side {faction + 1}",
        { Tag: [var tag, ..] } => tag,
        { Entity: [var entity, ..] } => GetEntityName(entity),
        { Spawn: [var item, ..] } => GetEntityName(item),
        { Model: [var model, ..] } => model,
        { Ground: [var ground, ..] } => ground,
        _ => "nothing",
    };

    static string GetEntityName(int classId) => GameEntityManager.Instance.GetEntityInfo(classId) switch
    {
        null => $"{classId}",
        var info => LanguageManager.Instance.GetTextOrNull(info.Name) ?? $"{info.EntityType} {classId}",
    };

    /// <summary>
    /// Returns null only for a tile without terrain, which lets the callers go on to their other
    /// cases. An unknown terrain 7 still gets the colour of objects and the label "Terrain 7".
    /// </summary>
    static (Colour Colour, string Word)? FindTerrain(MapTile tile)
    {
        if (tile.Terrain == 0) return null;
        var type = GridTerrainManager.Instance.GetGridTerrainInfo(tile.Terrain)?.Type;
        return type != null && terrains.TryGetValue(type.Value, out var style) ? style : (objectColour, $"Terrain {tile.Terrain}");
    }
}
