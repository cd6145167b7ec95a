namespace Common;

/// <summary>What one sees round a map, where nobody comes. Without anything of its own that is the sea with its sandbanks.</summary>
public sealed class MapSurroundings
{
    /// <summary>
    /// The model that stands wherever the water ends in which one can swim; the way from it to the next one has "_side" behind its name.
    /// </summary>
    public string Edge { get; private set; } = "";

    /// <summary>The floor of the room in which all that stands: models laid in turns, many times as large as they are.</summary>
    public string[] Room { get; private set; } = [];

    /// <summary>The things that lie along the edge, in turns.</summary>
    public string[] Scenery { get; private set; } = [];

    /// <summary>The small things that lie between on the floor of the room, in no order.</summary>
    public string[] Strewn { get; private set; } = [];

    /// <summary>All models that it needs.</summary>
    public IEnumerable<string> Models
    {
        get
        {
            string[] things = [.. Room, .. Scenery, .. Strewn];
            return Edge == "" ? things : [.. things, Edge, Edge + "_side"];
        }
    }

    /// <returns>Whether there is such a setting.</returns>
    internal bool Set(string setting, string value)
    {
        switch (setting)
        {
            case "edge": Edge = value; return true;
            case "room": Room = value.Split(','); return true;
            case "scenery": Scenery = value.Split(','); return true;
            case "strewn": Strewn = value.Split(','); return true;
            default: return false;
        }
    }
}
