/*
 * Applies the server's changes to the grid terrain of the current match. The first cells come
 * through a static handler that runs at once, while later changes derive from MsgGameBase and wait
 * until the scene shows the match, so they build on cells that are already there. All of them pass
 * their change as a callback to TerrainChange.Apply, which runs it only if there is a terrain.
 */
using Common;
using KeelNetClient;

namespace Client;

/// <summary>Adds the terrain cells with which the match begins. The scene shows them later.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_GRID_TERRAIN_ENTITY_ADD)]
public static class MsgGameGridTerrainEntityAdd
{
    public static void OnMessage(NetMessage message)
    {
        var cells = (GridTerrainEntityListAppearMsg)message.data!;
        // This handler bypasses MsgGameBase, which otherwise passes on the server's time, so it
        // has to do so itself. It also resets the clock, whereas later messages don't.
        if (cells.NowTime != 0) TimeManager.Instance.HandleServerTime(cells.NowTime, reset: true);
        else LogUtils.Error("MsgGameGridTerrainEntityAdd now time == 0");
        // Leaves out the log text, so only a missing terrain is logged.
        TerrainChange.Apply(terrain => terrain.AddGrid(cells.EntityList));
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_GRID_TERRAIN_CLEAR_GRID)]
public sealed class MsgGameGridTerrainClearGrid : MsgGameBase<GameGridTerrainClearGridMsg>
{
    protected override void DoMessage(GameGridTerrainClearGridMsg msg) =>
        TerrainChange.Apply(terrain => terrain.ClearGrid(msg.Grid), nameof(MsgGameGridTerrainClearGrid));
}

[MessageHandler(MessageSource.Game, MsgType.GAME_GRID_TERRAIN_CLEAR_LIST)]
public sealed class MsgGameGridTerrainClearList : MsgGameBase<GameGridTerrainClearListMsg>
{
    /// <summary>
    /// Clears several cells with one message, using the overload of ClearGrid that takes the list.
    /// </summary>
    protected override void DoMessage(GameGridTerrainClearListMsg msg) =>
        TerrainChange.Apply(terrain => terrain.ClearGrid(msg.ClearList), "MsgGameGridTerrainClear");
}

[MessageHandler(MessageSource.Game, MsgType.GAME_GRID_TERRAIN_GRID_UPDATED)]
public sealed class MsgGameGridTerrainGridUpdated : MsgGameBase<GameGridTerrainGridUpdatedMsg>
{
    protected override void DoMessage(GameGridTerrainGridUpdatedMsg msg) =>
        TerrainChange.Apply(terrain => terrain.UpdateGrid(msg.Grid, msg.ClassId), nameof(MsgGameGridTerrainGridUpdated));
}

[MessageHandler(MessageSource.Game, MsgType.GAME_GRID_TERRAIN_UPDATED)]
public sealed class MsgGameGridTerrainUpdated : MsgGameBase<GameGridTerrainUpdatedMsg>
{
    /// <summary>
    /// Takes a whole dictionary of updates, where the handler above changes a single cell to one
    /// class.
    /// </summary>
    protected override void DoMessage(GameGridTerrainUpdatedMsg msg) =>
        TerrainChange.Apply(terrain => terrain.UpdateGrid(msg.UpdatedDict), nameof(MsgGameGridTerrainUpdated));
}

static class TerrainChange
{
    public static void Apply(Action<GameGridTerrain> change, string? log = null)
    {
        if (log != null) LogUtils.Info(log);
        // A missing match and a match without a grid terrain end in the same error, and the change
        // is dropped, not kept for later.
        if (MeManager.MainGame?.GridTerrain is { } terrain) change(terrain);
        else LogUtils.Error("GridTerrain NOT Exists");
    }
}
