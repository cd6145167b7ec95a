using Common;

namespace Server;

/// <summary>
/// Sends the state of a match to a client that enters it. Clients only understand this order: the match itself, its terrain and entities,
/// the players, and finally which character is their own.
/// </summary>
static class MatchSnapshot
{
    /// <summary>Limits the size of a message, so that each frame stays well below the maximum length.</summary>
    const int MaxEntitiesPerMessage = 50;

    public static void Send(Match match, MatchPlayer player)
    {
        var game = match.Game;
        var viewed = player.SpectatedPlayer ?? player;
        // Clients start running moves at the positions stored in them, so these must be current.
        match.Movement.RefreshRecords();

        match.Send(player, MsgType.GAME_START, new GameStartMsg
        {
            Handle = match.Handle, TargetGame = game, IsObserve = player.SpectatedPlayer != null, Faction = viewed.Info.Faction,
        });
        foreach (var cells in match.Terrain.Cells.Chunk(Const.GRID_TERRAIN_ADD_MSG_MAX_LENGTH))
        {
            var message = new GridTerrainEntityListAppearMsg { EntityList = cells.ToDictionary() };
            match.Send(player, MsgType.GAME_GRID_TERRAIN_ENTITY_ADD, message);
        }
        foreach (var entities in game.EntityDict.Values.Chunk(MaxEntitiesPerMessage))
            match.Send(player, MsgType.GAME_ENTITY_ADD, new EntityListAppearMsg { EntityList = [.. entities] });
        match.Send(player, MsgType.GAME_PLAYER_ADD, new PlayerListMsg
        {
            PlayerList = [.. match.Seats.Players.Where(other => other.IsAnnounced).Select(other => other.Info)],
        });
        // These counts aren't part of the match state, so send them separately.
        if (game.Started) match.Send(player, MsgType.GAME_DATA_COUNTS, game.PlayerKillRecorder.GetCounts());
        if (viewed.Character == null)
            match.Send(player, MsgType.GAME_CHANGE_CHARACTER_TIME, new GameLongMsg { Val = match.CharacterSelection.GetStartTime(viewed) });
        match.Send(player, MsgType.GAME_START_COMPLETE, new GameIntMsg { Val = viewed.Character?.Id ?? 0 });
        match.Rules.OnPlayerEntered(player);
    }
}
