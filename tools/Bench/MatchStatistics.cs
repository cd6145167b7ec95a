using System.Numerics;
using Common;
using Server;

namespace Bench;

/// <summary>Collects statistics about a match of robots while it runs.</summary>
/// <param name="countedPlayer">The only player whose weapons are counted, or null for all players.</param>
sealed class MatchStatistics(MatchPlayer? countedPlayer = null)
{
    /// <summary>
    /// A toy counts as locked if it can't act for longer than <see cref="LockedSeconds"/>. Interruptions of up to
    /// <see cref="MaxGapSeconds"/> are ignored, because nobody can escape in that time.
    /// </summary>
    const float LockedSeconds = 3, MaxGapSeconds = 0.15f;

    /// <summary>
    /// Two toys overlap by more than half their width on the screen if they are closer than this to the right and to the front. Toys are a
    /// cell wide, and the camera looks down on them, so one that stands behind another is hidden even at a greater distance.
    /// </summary>
    const float HalfWidth = 0.5f, HalfDepth = 0.9f;

    readonly List<int> leads = [], crowdSizes = [], overlapCounts = [];
    readonly Dictionary<int, int> fallCounts = [];
    readonly Dictionary<int, WeaponUsage> weapons = [];
    readonly Dictionary<CharacterEntity, (int Since, int Last)> helplessPeriods = [];
    readonly Dictionary<CharacterEntity, int> heldWeapons = [];
    readonly List<float> locks = [];
    readonly List<RoleType> rounds = [];
    int steps;

    public void Update(Match match)
    {
        if (steps == 0 && match.Game is GameTeamC4 bomb) bomb.MatchEndEvent += side => rounds.Add(bomb.GetRoleType(side));
        steps++;
        var toys = match.Seats.Players.Select(player => player.Character).OfType<CharacterEntity>().Where(toy => toy.Health > 0).ToList();
        foreach (var toy in toys)
        {
            TrackHold(toy);
            if (toy.Weapon > 0 && toy.Weapon != heldWeapons.GetValueOrDefault(toy) && IsCounted(toy))
                GetUsage(GetWeaponClass(match, toy)).PickUps++;
            heldWeapons[toy] = toy.Weapon;
        }
        if (steps % PracticeServer.StepsPerSecond != 0) return;
        leads.Add(GetLeader(match.Game));
        crowdSizes.AddRange(toys.Select(toy => toys.Count(other => other != toy && other.DistanceTo(toy) < 1.5f)));
        overlapCounts.AddRange(toys.Select(toy => toys.Count(other => other != toy && Overlap(toy.Pos, other.Pos))));
        foreach (var toy in toys.Where(IsCounted)) GetUsage(GetWeaponClass(match, toy)).Seconds++;
        foreach (var data in match.Game.PlayerKillRecorder.CharacterGameDataDict.Values)
        {
            if (data!.DieCount <= fallCounts.GetValueOrDefault(data.CharacterId)) continue;
            fallCounts[data.CharacterId] = data.DieCount;
            var killer = match.Seats.FindPlayer(match.Game.GetEntity(data.LastKillerId));
            if (killer != null && (countedPlayer ?? killer) == killer) GetUsage(killer.LastHitWeaponClassId ?? 0).KnockOuts++;
        }
    }

    public MatchSummary CreateSummary(Match match)
    {
        foreach (var toy in helplessPeriods.Keys.ToList()) End(toy);
        return new(leads.Count, match.Game.End, match.Winner, weapons, locks, rounds)
        {
            HalfTimeLeader = leads.Count == 0 ? -1 : leads[leads.Count / 2],
            KnockOuts = fallCounts.Values.Sum() / (double)Math.Max(1, match.Seats.Players.Count),
            Crowd = crowdSizes.DefaultIfEmpty().Average(),
            Overlap = overlapCounts.Count(count => count > 0) / (double)Math.Max(1, overlapCounts.Count),
        };
    }

    static bool Overlap(Vector3 pos, Vector3 other) => MathF.Abs(pos.X - other.X) < HalfWidth && MathF.Abs(pos.Z - other.Z) < HalfDepth;

    void TrackHold(CharacterEntity toy)
    {
        var isKnown = helplessPeriods.TryGetValue(toy, out var known);
        if (toy.ActionHandler!.Actions.Exists(IsHold)) helplessPeriods[toy] = (isKnown ? known.Since : steps, steps);
        else if (isKnown && steps - known.Last > MaxGapSeconds * PracticeServer.StepsPerSecond) End(toy);
    }

    /// <summary>Whether an action prevents a toy from doing anything.</summary>
    static bool IsHold(ActionEntity? action) => action!.ActionType
        is MyActionType.Stun or MyActionType.Freeze or MyActionType.CoveredByBubble or MyActionType.Catched
        or MyActionType.Knockback or MyActionType.KnockFly;

    void End(CharacterEntity toy)
    {
        if (!helplessPeriods.Remove(toy, out var period)) return;
        var seconds = (period.Last - period.Since) / (float)PracticeServer.StepsPerSecond;
        if (seconds > LockedSeconds) locks.Add(seconds);
    }

    bool IsCounted(CharacterEntity toy) => countedPlayer == null || toy == countedPlayer.Character;

    static int GetWeaponClass(Match match, CharacterEntity toy) => match.Game.GetEntity(toy.Weapon)?.Info.ClassId ?? 0;

    WeaponUsage GetUsage(int weapon)
    {
        weapons.TryAdd(weapon, new());
        return weapons[weapon];
    }

    /// <summary>Returns the side that is ahead, or -1 if none is.</summary>
    static int GetLeader(Game game)
    {
        var scores = game.FactionScoreRecorder.FactionScoreDict.OrderByDescending(score => score.Value).ToList();
        if (scores.Count == 0) return -1;
        var isDrawn = scores.Count > 1 && scores[0].Value == scores[1].Value;
        return isDrawn ? -1 : scores[0].Key;
    }
}

/// <summary>
/// How long the toys of a match held a weapon in total, how often they picked it up, and how many others they knocked out with it.
/// </summary>
sealed class WeaponUsage
{
    public int Seconds, KnockOuts, PickUps;
}

/// <summary>The statistics of a match.</summary>
/// <param name="Length">In seconds.</param>
/// <param name="Weapons">By weapon class; 0 for bare hands and tricks.</param>
/// <param name="Locks">The duration of each time that a toy was locked, in seconds.</param>
/// <param name="Rounds">
/// The role that won each round for the bubble bomb. The sides take turns in carrying it, so the winner of the match doesn't
/// show which role is stronger.
/// </param>
sealed record MatchSummary(
    int Length, bool HasEnded, int Winner, Dictionary<int, WeaponUsage> Weapons, List<float> Locks, List<RoleType> Rounds)
{
    /// <summary>The side that was ahead at half-time, or -1 if none was.</summary>
    public int HalfTimeLeader { get; init; }

    /// <summary>How often each toy was knocked out on average.</summary>
    public double KnockOuts { get; init; }

    /// <summary>How many others are near a toy on average. In a crowd, nobody can tell who hits whom.</summary>
    public double Crowd { get; init; }

    /// <summary>The fraction of time in which a toy overlaps another one by more than half its width on the screen.</summary>
    public double Overlap { get; init; }
}
