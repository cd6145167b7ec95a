using Common;

namespace Server;

/// <summary>
/// What a client has to hear when it enters a match, in the only order that it understands: the record, its terrain and entities, the
/// players, and last which character is its own.
/// </summary>
static class Entrance
{
    /// <summary>So many entities at most in one message, so that every frame stays well below its greatest length.</summary>
    const int MostEntities = 50;

    public static void Show(Match match, MatchPlayer player)
    {
        var game = match.Game;
        var seen = player.Watched ?? player;
        // A client starts the running moves that it is told of where their records say.
        match.Movement.RefreshRecords();

        match.Tell(player, MsgType.GAME_START, new GameStartMsg
        {
            Handle = match.Handle, TargetGame = game, IsObserve = player.Watched != null, Faction = seen.Seat.Faction,
        });
        foreach (var cells in match.Terrain.Cells.Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
        {
            var floor = new GridTerrainEntityListAppearMsg { EntityList = cells.ToDictionary() };
            match.Tell(player, MsgType.GAME_GRID_TERRAIN_ENTITY_ADD, floor);
        }
        foreach (var entities in game.EntityDict.Values.Chunk(MostEntities))
            match.Tell(player, MsgType.GAME_ENTITY_ADD, new EntityListAppearMsg { EntityList = [.. entities] });
        match.Tell(player, MsgType.GAME_PLAYER_ADD, new PlayerListMsg
        {
            PlayerList = [.. match.Seats.Players.Where(other => other.IsHere || other.Character != null).Select(other => other.Seat)],
        });
        // These aren't in the record.
        if (game.Started) match.Tell(player, MsgType.GAME_DATA_COUNTS, game.PlayerKillRecorder.GetCounts());
        if (seen.Character == null)
            match.Tell(player, MsgType.GAME_CHANGE_CHARACTER_TIME, new GameLongMsg { Val = match.Choice.BegunFor(seen) });
        match.Tell(player, MsgType.GAME_START_COMPLETE, new GameIntMsg { Val = seen.Character?.Id ?? 0 });
        match.Rules.Entered(player);
    }
}
