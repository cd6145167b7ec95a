/*
 * Keeps the client's copy of the match scores in step with the server: faction scores, knock-outs,
 * stars, ore and monster kills. Most handlers ask the current game for the part that records one
 * kind of score and pass the data on; if the game has no such part, the null-conditional call does
 * nothing. The monster handlers instead test for the mode itself, and raise the event after
 * changing the recorder. The handlers for victory countdowns cast to their mode, so they need that
 * mode to be running.
 */
using Common;

namespace Client;

// The scores of a match. A mode ignores messages about scores that it doesn't keep.

[MessageHandler(MessageSource.Game, MsgType.GAME_FACTION_SCORE_UPDATE)]
public sealed class MsgFactionScoreUpdate : MsgGameBase<FactionScoreUpdateMsg>
{
    /// <summary>
    /// GetPart yields null in a mode without faction scores. The score is passed on as received,
    /// not added up here.
    /// </summary>
    protected override void DoMessage(FactionScoreUpdateMsg msg) =>
        Game.GetPart<FactionScore>()?.UpdateFactionScore(msg.Faction, msg.Score);
}

// Knock-outs

[MessageHandler(MessageSource.Game, MsgType.GAME_DATA_ADD)]
public sealed class MsgGameDataAdd : MsgGameBase<GameDataAddMsg>
{
    /// <summary>
    /// The record itself is required: the null-conditional call covers only a mode without a
    /// recorder, not an empty message.
    /// </summary>
    protected override void DoMessage(GameDataAddMsg msg) => Game.GetPart<PlayerKillRecorder>()?.AddGameData(msg.CharacterGameData!);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_DATA_REMOVE)]
public sealed class MsgGameDataRemove : MsgGameBase<GameDataRemoveMsg>
{
    protected override void DoMessage(GameDataRemoveMsg msg) => Game.GetPart<PlayerKillRecorder>()?.RemoveGameData(msg.CharacterId);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_DATA_UPDATE)]
public sealed class MsgGameDataUpdate : MsgGameBase<GameDataUpdateMsg>
{
    /// <summary>
    /// One message can carry the records of several characters. They are applied in list order, so
    /// for a repeated character the last one is passed on last; an empty list changes nothing.
    /// </summary>
    protected override void DoMessage(GameDataUpdateMsg msg)
    {
        foreach (var data in msg.CharacterGameDataList) Game.GetPart<PlayerKillRecorder>()?.UpdateGameData(data!);
    }
}

/// <summary>Sets the knock-out counts, which may have changed before the player entered or while the connection was lost.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_DATA_COUNTS)]
public sealed class MsgGameDataCounts : MsgGameBase<GameDataCountsMsg>
{
    /// <summary>
    /// Hands over the whole message, since the recorder takes all counts at once instead of one
    /// character's record.
    /// </summary>
    protected override void DoMessage(GameDataCountsMsg msg) => Game.GetPart<PlayerKillRecorder>()?.SetCounts(msg);
}

// Stars

[MessageHandler(MessageSource.Game, MsgType.GAME_STAR_DATA_ADD)]
public sealed class MsgGameStarDataAdd : MsgGameBase<CharacterStarDataAddMsg>
{
    protected override void DoMessage(CharacterStarDataAddMsg msg) => Game.GetPart<PlayerStarRecorder>()?.AddData(msg.CharacterStarData!);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_STAR_DATA_REMOVE)]
public sealed class MsgGameStarDataRemove : MsgGameBase<CharacterStarDataRemoveMsg>
{
    /// <summary>
    /// Needs only the character's id, unlike adding and updating, which carry a full record.
    /// </summary>
    protected override void DoMessage(CharacterStarDataRemoveMsg msg) => Game.GetPart<PlayerStarRecorder>()?.RemoveData(msg.CharacterId);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_STAR_DATA_UPDATE)]
public sealed class MsgGameStarDataUpdate : MsgGameBase<CharacterStarDataUpdateMsg>
{
    /// <summary>
    /// Works like the knock-out update: each record in the list goes to the recorder in turn, and
    /// an empty list has no effect.
    /// </summary>
    protected override void DoMessage(CharacterStarDataUpdateMsg msg)
    {
        foreach (var data in msg.CharacterStarDataList) Game.GetPart<PlayerStarRecorder>()?.UpdateData(data!);
    }
}

/// <summary>
/// Starts the countdown to victory when a side has enough stars, or stops it. The message contains the character on that side with the most
/// stars, or 0 to stop.
/// </summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_STAR_COMPLETE_UPDATE)]
public sealed class MsgGameStarCompleteUpdate : MsgGameBase<CharacterStarCompleteUpdateMsg>
{
    /// <summary>
    /// The cast is deliberate in its strictness compared with the GetPart calls above: this message
    /// is valid only in GameTeamStar. Interpreting 0 as "stop" is left to UpdateStarComplete.
    /// </summary>
    protected override void DoMessage(CharacterStarCompleteUpdateMsg msg) => ((GameTeamStar)Game).UpdateStarComplete(msg.CharacterId);
}

// Ore

[MessageHandler(MessageSource.Game, MsgType.GAME_MINE_DATA_ADD)]
public sealed class MsgGameMineDataAdd : MsgGameBase<CharacterMineDataAddMsg>
{
    protected override void DoMessage(CharacterMineDataAddMsg msg) => Game.GetPart<PlayerMineRecorder>()?.AddData(msg.CharacterMineData!);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_MINE_DATA_REMOVE)]
public sealed class MsgGameMineDataRemove : MsgGameBase<CharacterMineDataRemoveMsg>
{
    protected override void DoMessage(CharacterMineDataRemoveMsg msg) => Game.GetPart<PlayerMineRecorder>()?.RemoveData(msg.CharacterId);
}

[MessageHandler(MessageSource.Game, MsgType.GAME_MINE_DATA_UPDATE)]
public sealed class MsgGameMineDataUpdate : MsgGameBase<CharacterMineDataUpdateMsg>
{
    /// <summary>
    /// The recorder is looked up for each record, so in a mode without one the loop runs through
    /// without effect.
    /// </summary>
    protected override void DoMessage(CharacterMineDataUpdateMsg msg)
    {
        foreach (var data in msg.CharacterMineDataList) Game.GetPart<PlayerMineRecorder>()?.UpdateData(data!);
    }
}

/// <summary>Sets the start time of the current phase, such as the time for shopping or a countdown to victory.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_PHASE_START_TIME)]
public sealed class MsgGamePhaseStartTime : MsgGameBase<GameLongMsg>
{
    /// <summary>
    /// Sets a time on the game that all modes share, so no cast or part is needed. No event is
    /// raised here.
    /// </summary>
    protected override void DoMessage(GameLongMsg msg) => Game.PhaseStartTime = msg.Val;
}

/// <summary>Starts the countdown to victory when a side has enough ore, or stops it if the side is -1.</summary>
[MessageHandler(MessageSource.Game, MsgType.GAME_MINE_COMPLETE_UPDATE)]
public sealed class MsgGameMineCompleteUpdate : MsgGameBase<TeamMineCompleteUpdateMsg>
{
    /// <summary>
    /// Valid only in GameTeamMine. The side is passed on unchanged, so -1 reaches
    /// UpdateMineComplete, which has to handle it.
    /// </summary>
    protected override void DoMessage(TeamMineCompleteUpdateMsg msg) => ((GameTeamMine)Game).UpdateMineComplete(msg.FactionID);
}

// Monsters

[MessageHandler(MessageSource.Game, MsgType.GAME_MONSTER_KILL_DATA_ADD)]
public sealed class MsgMonsterKillDataAdd : MsgGameBase<MonsterKillDataAddMsg>
{
    protected override void DoMessage(MonsterKillDataAddMsg msg)
    {
        // Another mode has no monster recorder, so the message is dropped without a log entry.
        if (Game is not GameMonsterDefence game) return;
        var data = msg.Data!;
        // Adding is idempotent: if character 7 already has a record, a second message for 7
        // neither replaces it nor raises the event. Changes to an existing record come through the
        // update message.
        if (game.MonsterKillRecorder.GetGameData(data.CharacterId) != null) return;
        // The record has to be in the recorder before the event, so that listeners who look it up
        // find it.
        game.MonsterKillRecorder.AddData(data);
        game.FireMonsterKillDataAdd(data);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_MONSTER_KILL_DATA_UPDATE)]
public sealed class MsgMonsterKillDataUpdate : MsgGameBase<MonsterKillDataUpdateMsg>
{
    protected override void DoMessage(MonsterKillDataUpdateMsg msg)
    {
        if (Game is not GameMonsterDefence game) return;
        // Unlike adding, this doesn't check for an existing record first, and the event follows in
        // every case. The event carries the received data, not a record read back from the
        // recorder.
        game.MonsterKillRecorder.UpdateData(msg.Data!);
        game.FireMonsterKillDataUpdate(msg.Data!);
    }
}

[MessageHandler(MessageSource.Game, MsgType.GAME_MONSTER_KILL_DATA_REMOVE)]
public sealed class MsgMonsterKillDataRemove : MsgGameBase<MonsterKillDataRemoveMsg>
{
    protected override void DoMessage(MonsterKillDataRemoveMsg msg)
    {
        if (Game is not GameMonsterDefence game) return;
        // Removed first, so listeners no longer find the record. They get only the id to tell
        // which character it was.
        game.MonsterKillRecorder.RemoveData(msg.Id);
        game.FireMonsterKillDataRemove(msg.Id);
    }
}
