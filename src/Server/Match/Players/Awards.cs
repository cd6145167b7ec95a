using Common;

namespace Server;

/// <summary>What a finished match brings its players.</summary>
static class Awards
{
    /// <summary>Gives a player his share and writes it into his record.</summary>
    /// <returns>What his client is told, which adds it to its own copy of the record.</returns>
    public static GameCompleteMsg Give(Game game, MatchPlayer player, Session session, Result result)
    {
        var (win, me, formulas) = (result.IsWon, session.Change(), player.Match.Rules.Formulas);
        var mvp = player.Character is { } toy && result.Best.Contains(toy.Id);
        var money = formulas.Money(me.Rank, end: true, win, mvp, out var reasons);
        var prizes = player.Match.Rules.Prizes(me);
        var awards = prizes ?? new()
        {
            [PlayerItemType.Exp] = formulas.Exp(me.Rank, end: true, win),
            [PlayerItemType.Money] = money,
            // Full chests take no more.
            [PlayerItemType.Medal] = me.ClampPlayerItem(me.Medal + formulas.Medal(me.Rank, end: true, win, mvp), PlayerItemType.Medal) - me.Medal,
        };
        // Where only one of many wins, the better half climbs, or all would sink. Whoever has just begun loses nothing.
        var sides = game.Info.FactionPlayerCount.Count;
        var climbs = sides > 2 ? result.Place < sides / 2 : win;
        if (prizes == null && game.Info.HasRank && (climbs || me.Score > Const.PROTECT_RANK_STAR)) awards[PlayerItemType.Score] = formulas.Score(me.Rank, end: true, climbs);
        // The rank that only game masters see spares nobody.
        if (prizes == null && game.Info.HasRank) awards[PlayerItemType.HideScore] = formulas.Score(me.HideRank, end: true, climbs);
        if (prizes != null) reasons = new() { [MoneyReason.Win] = prizes.GetValueOrDefault(PlayerItemType.Money) };
        me.Award(awards);
        Record(me, game.Info.ClassId, result, mvp);
        Styles.Note(me, game.Info, player.Seat.Style, climbs, mvp);
        // Lessons lend everybody the same one.
        if (game.Info.NormalGame) me.KeepToy(player.Seat.CharacterClassId);
        if (player.WeaponExp.Count > 0)
        {
            me.IncreaseWeaponExp(player.WeaponExp);
            session.Push(MsgType.PLAYER_WEAPON_EXP_UPDATE, new IntDictMsg { Dict = player.WeaponExp });
        }
        // What brings nothing any more doesn't count either.
        if (awards.Count > 0) session.Push(MsgType.PLAYER_GAME_DATA_UPDATE, new IntMsg { Val = ++me.DataEndCount });
        return new GameCompleteMsg
        {
            WinFaction = result.WinSide, Win = win, AwardDict = awards, MoneyReason = reasons, Mvp = result.Best, Rank = result.Place,
            KillCount = player.Character is { } mine ? game.PlayerKillRecorder.GetGameData(mine)?.KillCount ?? 0 : 0,
        };
    }

    static void Record(Player player, int mode, Result result, bool mvp)
    {
        if (!player.DataGameRecord.TryGetValue(mode, out var record)) player.DataGameRecord.Add(mode, record = new PlayerGameData { GameClassId = mode });
        record.PlayCount++;
        if (result.IsWon) record.WinCount++;
        if (mvp) record.MVPCount++;
        if (result.Place < record.RankCount.Length) record.RankCount[result.Place]++;
    }
}
