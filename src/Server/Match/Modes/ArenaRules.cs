using System.Numerics;
using Common;

namespace Server;

/// <summary>The last side standing wins the round. Toys don't respawn before the next round.</summary>
sealed class ArenaRules(Match match) : RoundRules(match)
{
    /// <summary>After this many draws in a row, the next round has a winner, or idle players would keep a match running forever.</summary>
    const int MaxDrawsInARow = 2;

    int drawsInARow;

    /// <summary>Knock-outs earn money, so without this bonus the winners could buy more and more.</summary>
    protected override int LoserBonus => 8;

    public override AwardFormulas Formulas => AwardFormulas.Arena;

    public override float? GetRespawnSeconds(CharacterEntity toy) => null;

    /// <summary>Rewards knock-outs with money for the stores.</summary>
    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (killer == null || killer.Faction == victim.Faction) return;
        AddMoney(killer, Formula.KILL_MONEY_ARENA(killer.Level, killer: true, killer.Hp));
    }

    public override void Step()
    {
        if (IsPeace) return;
        var standing = Toys.Where(toy => toy.Health > 0).Select(toy => toy.Faction).Distinct().ToList();
        // If both sides are knocked out in the same step, or are equally healthy when the time is up, neither wins.
        if (standing.Count < 2) EndRound(standing.Count == 0 ? -1 : standing[0]);
        else if (Match.Scheduler.SecondsSince(Game.PhaseStartTime) >= GameTeamArena.MaxRoundSeconds)
        {
            var lead = HealthOf(standing[0]) - HealthOf(standing[1]);
            EndRound(lead == 0 ? -1 : standing[lead > 0 ? 0 : 1]);
        }

        int HealthOf(int side) => GetToys(side).Sum(toy => toy.Health);
    }

    protected override void EndRound(int winner)
    {
        drawsInARow = winner < 0 ? drawsInARow + 1 : 0;
        base.EndRound(drawsInARow > MaxDrawsInARow ? FindSideWithMostPeople() : winner);
    }

    /// <summary>Stores near the start of a side that is behind offer better goods.</summary>
    public override string GetGoodsWeightSuffix(AutoStoreInTypeEntity store)
    {
        var settings = ((GameInfoTeamArena)Game.Info).StoreControllerInfo ?? new();
        var side = Game.Info.StartPosList.Index().MinBy(start => DistanceFrom(start.Item)).Index;
        var isBehind = GetScore(1 - side) - GetScore(side) >= settings.InferiorScore;
        return isBehind ? settings.InferiorWeightPostfix : settings.NormalWeightPostfix;

        float DistanceFrom(ListVector3 positions) => positions.List.Min(pos => Vector3.Distance(pos, store.Pos));
    }
}
