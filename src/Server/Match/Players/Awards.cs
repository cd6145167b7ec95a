using Common;

namespace Server;

/// <summary>What a finished match brings its players.</summary>
static class Awards
{
    /// <summary>Gives a player his share and writes it into his record.</summary>
    /// <returns>What his client is told, which adds it to its own copy of the record.</returns>
    public static GameCompleteMsg Give(Game game, MatchPlayer player, Session session, MatchResult result)
    {
        var me = session.EditPlayer();
        var isBest = player.Character is { } toy && result.Best.Contains(toy.Id);
        // Where only one of many wins, the better half climbs, or all would sink.
        var sides = game.Info.FactionPlayerCount.Count;
        var climbs = sides > 2 ? result.Place < sides / 2 : result.IsWon;
        var (awards, reasons) = Reckon(me, player.Match, result.IsWon, isBest, climbs);

        me.Award(awards);
        Record(me, game.Info.ClassId, result, isBest);
        MatchDifficulty.RecordResult(me, game.Info, player.Info.Style, climbs, isBest);
        // Lessons lend everybody the same one.
        if (game.Info.NormalGame) me.SelectCharacter(player.Info.CharacterClassId);
        if (player.WeaponExp.Count > 0)
        {
            me.IncreaseWeaponExp(player.WeaponExp);
            session.Push(MsgType.PLAYER_WEAPON_EXP_UPDATE, new IntDictMsg { Dict = player.WeaponExp });
        }
        // What brings nothing any more doesn't count either.
        if (awards.Count > 0) session.Push(MsgType.PLAYER_GAME_DATA_UPDATE, new IntMsg { Val = ++me.DataEndCount });
        return new GameCompleteMsg
        {
            WinFaction = result.WinSide, Win = result.IsWon, Mvp = result.Best, Rank = result.Place,
            AwardDict = awards, MoneyReason = reasons,
            KillCount = player.Character is { } mine ? game.PlayerKillRecorder.GetGameData(mine)?.KillCount ?? 0 : 0,
        };
    }

    /// <summary>What a match is worth to somebody who has stayed to its end, and what each part of the money is for.</summary>
    static (Dictionary<PlayerItemType, int> Awards, Dictionary<MoneyReason, int> Reasons) Reckon(
        Player me, Match match, bool isWon, bool isBest, bool climbs)
    {
        if (match.Rules.Prizes(me) is { } prizes)
            return (prizes, new() { [MoneyReason.Win] = prizes.GetValueOrDefault(PlayerItemType.Money) });

        var formulas = match.Rules.Formulas;
        var medals = me.Medal + formulas.Medal(me.Rank, end: true, isWon, isBest);
        var awards = new Dictionary<PlayerItemType, int>
        {
            [PlayerItemType.Exp] = formulas.Exp(me.Rank, end: true, isWon),
            [PlayerItemType.Money] = formulas.Money(me.Rank, end: true, isWon, isBest, out var reasons),
            // Full chests take no more.
            [PlayerItemType.Medal] = me.ClampPlayerItem(medals, PlayerItemType.Medal) - me.Medal,
        };
        if (!match.Game.Info.HasRank) return (awards, reasons);
        // Whoever has just begun loses nothing.
        if (climbs || me.Score > Const.PROTECT_RANK_STAR) awards[PlayerItemType.Score] = formulas.Score(me.Rank, end: true, climbs);
        return (awards, reasons);
    }

    static void Record(Player player, int mode, MatchResult result, bool isBest)
    {
        if (!player.DataGameRecord.TryGetValue(mode, out var record))
            player.DataGameRecord[mode] = record = new PlayerGameData { GameClassId = mode };
        record.PlayCount++;
        if (result.IsWon) record.WinCount++;
        if (isBest) record.MVPCount++;
        if (result.Place < record.RankCount.Length) record.RankCount[result.Place]++;
    }
}
