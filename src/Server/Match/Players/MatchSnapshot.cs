using Common;

namespace Server;

/// <summary>
/// What a client has to hear when it enters a match, in the only order that it understands: the record, its terrain and entities, the
/// players, and last which character is its own.
/// </summary>
static class MatchSnapshot
{
    /// <summary>So many entities at most in one message, so that every frame stays well below its greatest length.</summary>
    const int MaxEntitiesPerMessage = 50;

    public static void Show(Match match, MatchPlayer player)
    {
        var game = match.Game;
        var seen = player.Spectated ?? player;
        // A client starts the running moves that it is told of where their records say.
        match.Movement.RefreshRecords();

        match.Send(player, MsgType.GAME_START, new GameStartMsg
        {
            Handle = match.Handle, TargetGame = game, IsObserve = player.Spectated != null, Faction = seen.Info.Faction,
        });
        foreach (var cells in match.Terrain.Cells.Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
        {
            var floor = new GridTerrainEntityListAppearMsg { EntityList = cells.ToDictionary() };
            match.Send(player, MsgType.GAME_GRID_TERRAIN_ENTITY_ADD, floor);
        }
        foreach (var entities in game.EntityDict.Values.Chunk(MaxEntitiesPerMessage))
            match.Send(player, MsgType.GAME_ENTITY_ADD, new EntityListAppearMsg { EntityList = [.. entities] });
        match.Send(player, MsgType.GAME_PLAYER_ADD, new PlayerListMsg
        {
            PlayerList = [.. match.Seats.Players.Where(other => other.HasJoined || other.Character != null).Select(other => other.Info)],
        });
        // These aren't in the record.
        if (game.Started) match.Send(player, MsgType.GAME_DATA_COUNTS, game.PlayerKillRecorder.GetCounts());
        if (seen.Character == null)
            match.Send(player, MsgType.GAME_CHANGE_CHARACTER_TIME, new GameLongMsg { Val = match.CharacterSelection.BegunFor(seen) });
        match.Send(player, MsgType.GAME_START_COMPLETE, new GameIntMsg { Val = seen.Character?.Id ?? 0 });
        match.Rules.Entered(player);
    }
}
