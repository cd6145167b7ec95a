namespace Common;

/// <summary>The cells of the terrain when the match begins, by class.</summary>
public class GridTerrainEntityListAppearMsg : GameMessageData
{
    public Dictionary<int, int> EntityList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref EntityList, Codecs.Int32, Codecs.Int32);
    }
}

/// <summary>Cells of the terrain change to other classes.</summary>
public class GameGridTerrainUpdatedMsg : GameMessageData
{
    public Dictionary<int, int> UpdatedDict = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref UpdatedDict, Codecs.Int32, Codecs.Int32);
    }
}

/// <summary>A cell of the terrain changes to another class.</summary>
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

/// <summary>Cells of the terrain become empty.</summary>
public class GameGridTerrainClearListMsg : GameMessageData
{
    public List<int> ClearList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ClearList, Codecs.Int32);
    }
}

/// <summary>A cell of the terrain becomes empty.</summary>
public class GameGridTerrainClearGridMsg : GameMessageData
{
    public int Grid;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Grid);
    }
}
