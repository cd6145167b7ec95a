using System.Numerics;
using Common;

namespace Server;

/// <summary>The last who stand have won a bout. Nobody comes back before the next.</summary>
sealed class ArenaRules(Match match) : RoundRules(match)
{
    /// <summary>As knock-outs pay, winners could buy ever more.</summary>
    protected override int Comfort => 8;

    public override AwardFormulas Formulas => AwardFormulas.Arena;

    public override float? ReturnsAfter(CharacterEntity toy) => null;

    /// <summary>Who fights well can buy something for it.</summary>
    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (killer == null || killer.Faction == victim.Faction) return;
        AddMoney(killer, Formula.KILL_MONEY_ARENA(killer.Level, killer: true, killer.Hp));
    }

    public override void Step()
    {
        if (IsPeace) return;
        var standing = Toys.Where(toy => toy.Health > 0).Select(toy => toy.Faction).Distinct().ToList();
        // Both may fall in one step.
        if (standing.Count < 2) End(standing.Count == 0 ? -1 : standing[0]);
        else if (Match.Scheduler.SecondsSince(Game.PhaseStartTime) >= GameTeamArena.MaxBoutSeconds) End(standing.MaxBy(HealthOf));

        int HealthOf(int side) => ToysOf(side).Sum(toy => toy.Health);
    }

    /// <summary>A store that is near to the start of a side that is behind has better goods.</summary>
    public override string GoodsFor(AutoStoreInTypeEntity store)
    {
        var control = ((GameInfoTeamArena)Game.Info).StoreControllerInfo ?? new();
        var side = Game.Info.StartPosList.Index().MinBy(places => WayFrom(places.Item)).Index;
        var isBehind = ScoreOf(1 - side) - ScoreOf(side) >= control.InferiorScore;
        return isBehind ? control.InferiorWeightPostfix : control.NormalWeightPostfix;

        float WayFrom(ListVector3 places) => places.List.Min(place => Vector3.Distance(place, store.Pos));
    }
}
