using Base;
using Common;

namespace Client;

/// <summary>The signs that can stand in a map, each with a number from 1 on, a colour and a word. 0 is bare floor.</summary>
sealed class MapPalette
{
    static readonly Colour
        stone = Colour.Parse("#8C7BFF"),
        thing = Colour.Parse("#FF5FA2"),
        floor = Colour.Parse("#FFE3A8"),
        sea = Colour.Parse("#1763B0");

    static readonly Dictionary<GridTerrainType, (Colour Colour, string Word)> terrains = new()
    {
        [GridTerrainType.Grass] = (Colour.Parse("#3DDC5A"), "Grass"),
        [GridTerrainType.Water] = (Colour.Parse("#38A9FF"), "Water"),
        [GridTerrainType.WaterDeep] = (sea, "Deep water"),
        [GridTerrainType.Ice] = (Colour.Parse("#C9F6FF"), "Ice"),
        [GridTerrainType.Oil] = (Colour.Parse("#6A3FB5"), "Oil"),
        [GridTerrainType.Fall] = (Colour.Parse("#14102B"), "Hole"),
    };

    readonly List<MapSign> signs;

    public MapPalette(GameMap map)
    {
        signs = [.. map.Legend];
        Colours = [floor, .. signs.Select(ColourOf)];
        Words = ["bare floor", .. signs.Select(WordOf)];
    }

    public List<Colour> Colours { get; }
    public List<string> Words { get; }

    public int NumberOf(MapSign sign) => signs.IndexOf(sign) + 1;
    public char SignOf(int number) => signs[number - 1].Sign;

    /// <summary>Makes a mark one for cells with a sign.</summary>
    public void Dip(EditorGridTerrain mark, int number)
    {
        (mark.myColors, mark.myNames) = (Colours, Words);
        mark.myIndex = number;
    }

    static Colour ColourOf(MapSign sign) => TerrainOf(sign)?.Colour ?? sign switch
    {
        { Shape: not MapShape.None } => stone,
        { IsBare: true } => floor,
        { Ground: [], Model: [] } => sea,
        _ => thing,
    };

    static string WordOf(MapSign sign) => TerrainOf(sign)?.Word ?? sign switch
    {
        { Start: MapSign.Anybody } => "Start",
        { Start: { } side } => $"Start, side {side + 1}",
        { Tag: [var tag, ..] } => tag,
        { Entity: [var entity, ..] } => Named(entity),
        { Spawn: [var item, ..] } => Named(item),
        { Model: [var model, ..] } => model,
        { Ground: [var ground, ..] } => ground,
        _ => "nothing",
    };

    static string Named(int classId) => GameEntityManager.Instance.GetEntityInfo(classId) switch
    {
        null => $"{classId}",
        var info => LanguageManager.Instance.GetTextOrNull(info.Name) ?? $"{info.EntityType} {classId}",
    };

    static (Colour Colour, string Word)? TerrainOf(MapSign sign)
    {
        if (sign.Terrain == 0) return null;
        var type = GridTerrainManager.Instance.GetGridTerrainInfo(sign.Terrain)?.Type;
        return type != null && terrains.TryGetValue(type.Value, out var known) ? known : (thing, $"Terrain {sign.Terrain}");
    }
}
