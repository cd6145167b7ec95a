using Common;

namespace Server;

/// <summary>Rewards for finishing a match.</summary>
static class Awards
{
    /// <summary>Gives a player their rewards and saves them in the player's record.</summary>
    /// <returns>The message with the result. The client adds the rewards to its own copy of the record.</returns>
    public static GameCompleteMsg Give(Game game, MatchPlayer player, Session session, MatchResult result)
    {
        var profile = session.EditPlayer();
        var isBest = player.Character is { } toy && result.BestToyIds.Contains(toy.Id);
        // With more than two sides, the better half gains rank, including the middle place of an odd number. If only the winner did, nearly
        // everybody would lose rank.
        var sides = player.Match.Rules.PresentSideCount;
        var gainsRank = sides > 2 ? result.Place * 2 < sides : result.IsWon;
        var (awards, reasons) = Calculate(profile, player.Match, result, isBest, gainsRank);

        profile.Award(awards);
        RecordResult(profile, game.Info.ClassId, result, isBest);
        MatchDifficulty.RecordResult(profile, game.Info, player.Info.Style, gainsRank, isBest);
        // Remember which toy was played. Other modes, such as the tutorial, lend everybody the same toy.
        if (game.Info.NormalGame) profile.SelectCharacter(player.Info.CharacterClassId);
        if (player.WeaponExp.Count > 0)
        {
            profile.IncreaseWeaponExp(player.WeaponExp);
            session.Push(MsgType.PLAYER_WEAPON_EXP_UPDATE, new IntDictMsg { Dict = player.WeaponExp });
        }
        // Matches without any rewards, such as a repeated tutorial, don't count.
        if (awards.Count > 0) session.Push(MsgType.PLAYER_GAME_DATA_UPDATE, new IntMsg { Val = ++profile.DataEndCount });
        return new GameCompleteMsg
        {
            WinFaction = result.WinSide, Win = result.IsWon, Mvp = result.BestToyIds, Rank = result.Place,
            AwardDict = awards, MoneyReason = reasons,
            KillCount = player.Character is { } character ? game.PlayerKillRecorder.GetGameData(character)?.KillCount ?? 0 : 0,
        };
    }

    /// <summary>Calculates the rewards of a player who stayed until the end, and what each part of the money is for.</summary>
    static (Dictionary<PlayerItemType, int> Awards, Dictionary<MoneyReason, int> Reasons) Calculate(
        Player profile, Match match, MatchResult result, bool isBest, bool gainsRank)
    {
        if (match.Rules.GetFixedRewards(profile) is { } prizes)
            return (prizes, new() { [MoneyReason.Win] = prizes.GetValueOrDefault(PlayerItemType.Money) });

        var formulas = match.Rules.Formulas;
        var success = result.IsWon ? 1 : match.Rules.GetPartialSuccess(result);
        var money = Scale(isWon => formulas.Money(profile.Rank, end: true, isWon, isBest, out _));
        // The formula knows only the reasons of winners and losers, so add the difference to the one that applies.
        var difference = money - formulas.Money(profile.Rank, end: true, result.IsWon, isBest, out var reasons);
        if (difference != 0) reasons[MoneyReason.Lose] += difference;
        var medals = profile.Medal + Scale(isWon => formulas.Medal(profile.Rank, end: true, isWon, isBest));
        var awards = new Dictionary<PlayerItemType, int>
        {
            [PlayerItemType.Exp] = formulas.Exp(profile.Rank, end: true, result.IsWon),
            [PlayerItemType.Money] = money,
            // Medals go into chests. Full chests take no more.
            [PlayerItemType.Medal] = profile.ClampPlayerItem(medals, PlayerItemType.Medal) - profile.Medal,
        };
        if (!match.Game.Info.HasRank) return (awards, reasons);
        // Beginners don't lose rank.
        if (gainsRank || profile.Score > Const.PROTECT_RANK_STAR)
            awards[PlayerItemType.Score] = formulas.Score(profile.Rank, end: true, gainsRank);
        return (awards, reasons);

        // Rounds down, so that only winners get the full amount.
        int Scale(Func<bool, int> getAmount) => getAmount(false) + (int)((getAmount(true) - getAmount(false)) * success);
    }

    static void RecordResult(Player player, int mode, MatchResult result, bool isBest)
    {
        if (!player.DataGameRecord.TryGetValue(mode, out var record))
            player.DataGameRecord[mode] = record = new PlayerGameData { GameClassId = mode };
        record.PlayCount++;
        if (result.IsWon) record.WinCount++;
        if (isBest) record.MVPCount++;
        if (result.Place < record.RankCount.Length) record.RankCount[result.Place]++;
    }
}
