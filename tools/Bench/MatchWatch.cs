using Common;
using Server;

namespace Bench;

/// <summary>Looks at a match of robots while it runs.</summary>
/// <param name="only">Whose weapons are counted; none for those of all.</param>
sealed class MatchWatch(MatchPlayer? only = null)
{
    /// <summary>
    /// Whoever can't act for so many seconds in a row is locked up. A gap shorter than this is none: nobody gets away in it.
    /// </summary>
    const float TooLong = 3, Gap = 0.15f;

    readonly List<int> leads = [], crowd = [];
    readonly Dictionary<int, int> falls = [];
    readonly Dictionary<int, Use> weapons = [];
    readonly Dictionary<CharacterEntity, (int Since, int Last)> helpless = [];
    readonly Dictionary<CharacterEntity, int> hands = [];
    readonly List<float> locks = [];
    readonly List<RoleType> bouts = [];
    int steps;

    public void Look(Match match)
    {
        if (steps == 0 && match.Game is GameTeamC4 bomb) bomb.MatchEndEvent += side => bouts.Add(bomb.GetRoleType(side));
        steps++;
        var toys = match.Seats.Players.Select(player => player.Character).OfType<CharacterEntity>().Where(toy => toy.Health > 0).ToList();
        foreach (var toy in toys)
        {
            Note(toy);
            if (toy.Weapon > 0 && toy.Weapon != hands.GetValueOrDefault(toy) && IsCounted(toy)) UseOf(WeaponOf(match, toy)).Taken++;
            hands[toy] = toy.Weapon;
        }
        if (steps % PracticeServer.StepsPerSecond != 0) return;
        leads.Add(Leader(match.Game));
        crowd.AddRange(toys.Select(toy => toys.Count(other => other != toy && other.DistanceTo(toy) < 1.5f)));
        foreach (var toy in toys.Where(IsCounted)) UseOf(WeaponOf(match, toy)).Seconds++;
        foreach (var data in match.Game.PlayerKillRecorder.CharacterGameDataDict.Values)
        {
            if (data!.DieCount <= falls.GetValueOrDefault(data.CharacterId)) continue;
            falls[data.CharacterId] = data.DieCount;
            var killer = match.Seats.FindPlayer(match.Game.GetEntity(data.LastKillerId));
            if (killer != null && (only ?? killer) == killer) UseOf(killer.LastHitWeaponClassId ?? 0).KnockOuts++;
        }
    }

    public Played Result(Match match)
    {
        foreach (var toy in helpless.Keys.ToList()) End(toy);
        return new(leads.Count, match.Game.End, match.Winner, weapons, locks, bouts)
        {
            Ahead = leads.Count == 0 ? -1 : leads[leads.Count / 2],
            KnockOuts = falls.Values.Sum() / (double)Math.Max(1, match.Seats.Players.Count),
            Crowd = crowd.DefaultIfEmpty().Average(),
        };
    }

    void Note(CharacterEntity toy)
    {
        var isKnown = helpless.TryGetValue(toy, out var known);
        if (toy.ActionHandler!.Actions.Exists(IsHold)) helpless[toy] = (isKnown ? known.Since : steps, steps);
        else if (isKnown && steps - known.Last > Gap * PracticeServer.StepsPerSecond) End(toy);
    }

    /// <summary>Whether somebody can do nothing as long as it lasts.</summary>
    static bool IsHold(ActionEntity? action) => action!.ActionType
        is MyActionType.Stun or MyActionType.Freeze or MyActionType.CoveredByBubble or MyActionType.Catched
        or MyActionType.Knockback or MyActionType.KnockFly;

    void End(CharacterEntity toy)
    {
        if (!helpless.Remove(toy, out var was)) return;
        var seconds = (was.Last - was.Since) / (float)PracticeServer.StepsPerSecond;
        if (seconds > TooLong) locks.Add(seconds);
    }

    bool IsCounted(CharacterEntity toy) => only == null || toy == only.Character;

    static int WeaponOf(Match match, CharacterEntity toy) => match.Game.GetEntity(toy.Weapon)?.Info.ClassId ?? 0;

    Use UseOf(int weapon)
    {
        weapons.TryAdd(weapon, new());
        return weapons[weapon];
    }

    /// <summary>The side that is ahead; below 0 for none.</summary>
    static int Leader(Game game)
    {
        var scores = game.FactionScoreRecorder.FactionScoreDict.OrderByDescending(score => score.Value).ToList();
        if (scores.Count == 0) return -1;
        var isDrawn = scores.Count > 1 && scores[0].Value == scores[1].Value;
        return isDrawn ? -1 : scores[0].Key;
    }
}

/// <summary>
/// For how long all toys of a match had a weapon in their hands, how often it came there, and how many they knocked out with it.
/// </summary>
sealed class Use
{
    public int Seconds, KnockOuts, Taken;
}

/// <summary>What a match was like.</summary>
/// <param name="Length">In seconds.</param>
/// <param name="Weapons">By their classes; 0 for bare hands and tricks.</param>
/// <param name="Locks">The seconds of each time that somebody couldn't act for too long.</param>
/// <param name="Bouts">
/// Who won each bout for the bubble bomb. Both sides carry it in turns, so the winner of the match doesn't tell.
/// </param>
sealed record Played(int Length, bool IsOver, int Winner, Dictionary<int, Use> Weapons, List<float> Locks, List<RoleType> Bouts)
{
    /// <summary>The side that was ahead at half-time; below 0 for none.</summary>
    public int Ahead { get; init; }

    /// <summary>For each toy.</summary>
    public double KnockOuts { get; init; }

    /// <summary>How many stand about a toy: in a heap nobody can tell who hits whom.</summary>
    public double Crowd { get; init; }
}
