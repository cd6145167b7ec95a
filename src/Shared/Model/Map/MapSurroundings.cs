namespace Common;

/// <summary>The scenery around a map, which nobody can reach. By default it is the sea with sandbanks.</summary>
public sealed class MapSurroundings
{
    /// <summary>
    /// Model for the edge of the water in which characters can swim. The model with the suffix "_side" connects one piece to the next.
    /// </summary>
    public string Edge { get; private set; } = "";

    /// <summary>Models for the floor of the room that surrounds the map. They alternate and are enlarged several times.</summary>
    public string[] Room { get; private set; } = [];

    /// <summary>Objects placed along the edge, in turn.</summary>
    public string[] Scenery { get; private set; } = [];

    /// <summary>Small objects scattered over the floor of the room.</summary>
    public string[] StrewnObjects { get; private set; } = [];

    /// <summary>All models that the surroundings need.</summary>
    public IEnumerable<string> Models
    {
        get
        {
            string[] models = [.. Room, .. Scenery, .. StrewnObjects];
            return Edge == "" ? models : [.. models, Edge, Edge + "_side"];
        }
    }

    /// <returns>Whether the setting exists.</returns>
    internal bool Set(string setting, string value)
    {
        switch (setting)
        {
            case "edge": Edge = value; return true;
            case "room": Room = value.Split(','); return true;
            case "scenery": Scenery = value.Split(','); return true;
            case "strewn": StrewnObjects = value.Split(','); return true;
            default: return false;
        }
    }
}
