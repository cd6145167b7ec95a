namespace Common;

/// <summary>Sent when an entity moves from one terrain cell to another.</summary>
public class GameGridTerrainUpdateEntityGridMsg : GameMessageData
{
    public int EntityId, FromGrid, ToGrid;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Int32(ref FromGrid);
        w.Int32(ref ToGrid);
    }
}
