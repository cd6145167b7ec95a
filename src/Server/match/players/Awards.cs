using Common;

namespace Server;

/// <summary>What a finished match brings its players.</summary>
static class Awards
{
    /// <summary>Gives a player his share and writes it into his record.</summary>
    /// <returns>What his client is told, which adds it to its own copy of the record.</returns>
    public static GameCompleteMsg Give(Game game, GamePlayerInfo seat, Session session, int winner)
    {
        var (win, me) = (seat.Faction == winner, session.Change());
        var money = Formula.AWARD_MONEY_TEAM(me.Rank, end: true, win, mvp: false, out var reasons);
        var awards = new Dictionary<PlayerItemType, int>
        {
            [PlayerItemType.Exp] = Formula.AWARD_EXP_TEAM(me.Rank, end: true, win),
            [PlayerItemType.Money] = money,
            [PlayerItemType.Medal] = Formula.AWARD_MEDAL_TEAM(me.Rank, end: true, win, mvp: false),
        };
        if (game.Info.HasRank) awards[PlayerItemType.Score] = Formula.AWARD_SCORE_TEAM(me.Rank, end: true, win);
        me.Award(awards);
        Record(me, game.Info.ClassId, win);
        session.Push(MsgType.PLAYER_GAME_DATA_UPDATE, new IntMsg { Val = ++me.DataEndCount });
        return new GameCompleteMsg { WinFaction = winner, Win = win, AwardDict = awards, MoneyReason = reasons };
    }

    static void Record(Player player, int mode, bool win)
    {
        if (!player.DataGameRecord.TryGetValue(mode, out var record)) player.DataGameRecord.Add(mode, record = new PlayerGameData { GameClassId = mode });
        record.PlayCount++;
        if (win) record.WinCount++;
    }
}
