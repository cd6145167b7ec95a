namespace Common;

/// <summary>The class of each terrain cell when the player joins the match.</summary>
public class GridTerrainEntityListAppearMsg : GameMessageData
{
    public Dictionary<int, int> EntityList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref EntityList, Codecs.Int32, Codecs.Int32, CollectionOptions.NegativeAsEmpty);
    }
}

/// <summary>Sent when terrain cells change, with the new class of each cell.</summary>
public class GameGridTerrainUpdatedMsg : GameMessageData
{
    public Dictionary<int, int> UpdatedDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref UpdatedDict, Codecs.Int32, Codecs.Int32, CollectionOptions.NegativeAsEmpty);
    }
}

/// <summary>Sent when a single terrain cell changes to another class.</summary>
public class GameGridTerrainGridUpdatedMsg : GameMessageData
{
    public int Grid, ClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Grid);
        w.Int32(ref ClassId);
    }
}

/// <summary>Sent when terrain cells are cleared.</summary>
public class GameGridTerrainClearListMsg : GameMessageData
{
    public List<int> ClearList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ClearList, Codecs.Int32);
    }
}

/// <summary>Sent when a single terrain cell is cleared.</summary>
public class GameGridTerrainClearGridMsg : GameMessageData
{
    public int Grid;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Grid);
    }
}
