/*
 * Plays a series of robot matches for each mode and condenses their summaries into medians,
 * averages and percentages. RobotSeries runs the matches, MatchStatistics observes each one step
 * by step, and Measure turns the resulting list into figures. Results are produced lazily, so a
 * mode is played only when its figures are requested.
 */
using Common;
using Server;

namespace Bench;

/// <summary>How matches between robots go in each mode: how long they take, who wins, and with which weapons.</summary>
sealed class ModeFigures : IFigures
{
    public string Area => "modes";

    int MatchCount { get; set; } = 40;

    /// <summary>
    /// Null unless Configure receives a first number; RobotSeries.Modes turns it into the modes to
    /// play.
    /// </summary>
    int? OnlyMode { get; set; }

    /// <summary>The rank of the robots. All weapons are unlocked at the default rank.</summary>
    int Rank { get; set; } = 5;

    /// <summary>For example, "./bench modes 12 400 8" plays 400 matches of mode 12 between robots of rank 8.</summary>
    public void Configure(IReadOnlyList<int> numbers)
    {
        // The numbers are positional, and those left out keep their defaults.
        if (numbers.Count > 0) OnlyMode = numbers[0];
        if (numbers.Count > 1) MatchCount = numbers[1];
        if (numbers.Count > 2) Rank = numbers[2];
    }

    public IEnumerable<Figure> Measure() =>
        RobotSeries.Modes(OnlyMode).SelectMany(mode => Measure($"modes.{mode}", mode, MatchCount, Rank));

    public static IEnumerable<Figure> Measure(string name, int mode, int count, int rank)
    {
        var matches = RobotSeries.Play(count, rank, robots => Play(robots, mode));
        // Sorted, so that an index is a percentile: with 40 matches, the figures below take the
        // entries 4, 20 and 36. The count must be at least 1.
        var lengths = matches.ConvertAll(match => match.Length).Order().ToList();
        yield return new($"{name}.length_10", lengths[count / 10], "s");
        yield return new($"{name}.length", lengths[count / 2], "s");
        yield return new($"{name}.length_90", lengths[count * 9 / 10], "s");
        yield return Percentage("unfinished", matches, match => !match.HasEnded);
        yield return Percentage("first_side", matches, match => match.Winner == 0);
        // Draws at half-time and matches without a winner say nothing about comebacks, so they are
        // left out.
        var led = matches.FindAll(match => match.HalfTimeLeader >= 0 && match.Winner >= 0);
        if (led.Count > 0) yield return Percentage("behind_won", led, match => match.HalfTimeLeader != match.Winner);
        var rounds = matches.SelectMany(match => match.Rounds).ToList();
        // Rounds are recorded only in a GameTeamC4 match, so other modes skip this figure.
        if (rounds.Count > 0) yield return Percentage("bandits_won", rounds, winner => winner == RoleType.T);
        // Three knock-outs per toy in 180 s give 1 per minute.
        yield return new($"{name}.knock_outs", matches.Average(match => match.KnockOuts / match.Length * 60), "per toy and minute");
        yield return new($"{name}.crowd", matches.Average(match => match.Crowd), "others within 1.5 cells of a toy");
        yield return new($"{name}.overlap", 100 * matches.Average(match => match.Overlap),
            "% of the time in which a toy overlaps another one by more than half its width");
        var locks = matches.SelectMany(match => match.Locks).ToList();
        yield return new($"{name}.locked", locks.Count / (double)count, "times per match that a toy can't act for more than 3 s");
        yield return new($"{name}.locked_longest", locks.DefaultIfEmpty().Max(), "s");
        foreach (var figure in RobotSeries.Weapons(name, matches)) yield return figure;

        Figure Percentage<T>(string suffix, List<T> items, Func<T, bool> predicate) =>
            RobotSeries.Percentage($"{name}.{suffix}", items, predicate);
    }

    static MatchSummary Play(MatchSimulator robots, int mode)
    {
        // Each match needs its own statistics, because they accumulate over the steps. The summary
        // is created only after Play has returned the finished match.
        var watch = new MatchStatistics();
        return watch.CreateSummary(robots.Play(mode, onStep: watch.Update));
    }
}
