using Base;
using Common;

namespace Client;

/// <summary>The signs that can stand in a map, each with a number from 1 on, a colour and a word. 0 is bare floor.</summary>
sealed class MapPalette
{
    static readonly Colour stone = Colour.Parse("#8C7BFF"), thing = Colour.Parse("#FF5FA2"), floor = Colour.Parse("#FFE3A8"), sea = Colour.Parse("#1763B0");

    static readonly Dictionary<GridTerrainType, (Colour Colour, string Word)> terrains = new()
    {
        [GridTerrainType.Grass] = (Colour.Parse("#3DDC5A"), "Grass"), [GridTerrainType.Water] = (Colour.Parse("#38A9FF"), "Water"), [GridTerrainType.WaterDeep] = (sea, "Deep water"),
        [GridTerrainType.Ice] = (Colour.Parse("#C9F6FF"), "Ice"), [GridTerrainType.Oil] = (Colour.Parse("#6A3FB5"), "Oil"), [GridTerrainType.Fall] = (Colour.Parse("#14102B"), "Hole"),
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
    public void Dip(EditorGridTerrain mark, int number) => (mark.myColors, mark.myNames, mark.myIndex) = (Colours, Words, number);

    static Colour ColourOf(MapSign sign) => TerrainOf(sign) is { } terrain ? terrain.Colour
        : sign.Shape != MapShape.None ? stone : sign.IsBare ? floor : sign is { Ground: [], Model: [] } ? sea : thing;

    static string WordOf(MapSign sign) => TerrainOf(sign) is { } terrain ? terrain.Word
        : sign.Start is { } side ? side == MapSign.Anybody ? "Start" : $"Start, side {side + 1}"
        : sign.Tag is [var tag, ..] ? tag
        : sign.Entity is [var entity, ..] ? Named(entity)
        : sign.Spawn is [var item, ..] ? Named(item)
        : sign.Model is [var model, ..] ? model
        : sign.Ground is [var ground, ..] ? ground : "nothing";

    static string Named(int classId) => GameEntityManager.Instance.GetEntityInfo(classId) switch
    {
        null => $"{classId}",
        var info => LanguageManager.Instance.GetTextOrNull(info.Name) ?? $"{info.EntityType} {classId}",
    };

    static (Colour Colour, string Word)? TerrainOf(MapSign sign) => sign.Terrain == 0 ? null
        : GridTerrainManager.Instance.GetGridTerrainInfo(sign.Terrain)?.Type is { } type && terrains.TryGetValue(type, out var known) ? known : (thing, $"Terrain {sign.Terrain}");
}
