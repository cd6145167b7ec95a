using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>How matches of robots go in each mode: how long, who wins, and with what.</summary>
sealed class ModeFigures : IFigures
{
    public string Area => "modes";

    /// <summary>Matches of each mode.</summary>
    int Count { get; set; } = 40;

    int? Only { get; set; }

    /// <summary>At this one every weapon is open.</summary>
    int Rank { get; set; } = 5;

    /// <summary>./bench modes 12 400 8 plays 400 matches of mode 12 between robots of rank 8.</summary>
    public void Choose(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) Only = numbers[0];
        if (numbers.Count > 1) Count = numbers[1];
        if (numbers.Count > 2) Rank = numbers[2];
    }

    public IEnumerable<Figure> Measure()
    {
        Host.Current = new Host();
        PracticeServer.LoadTables();
        return GameManager.Instance.GameInfoDict.Values.Where(mode => mode.NormalGame && ModeRules.Exist(mode.GameType) && mode.ClassId == (Only ?? mode.ClassId))
            .Select(mode => mode.ClassId).Order().ToList().SelectMany(Measure);
    }

    IEnumerable<Figure> Measure(int mode)
    {
        var matches = RobotSeries.Play(Count, Rank, robots => Play(robots, mode));
        var (name, lengths) = ($"modes.{mode}", matches.ConvertAll(match => match.Length).Order().ToList());
        yield return new($"{name}.length_10", lengths[Count / 10], "s");
        yield return new($"{name}.length", lengths[Count / 2], "s");
        yield return new($"{name}.length_90", lengths[Count * 9 / 10], "s");
        yield return new($"{name}.unfinished", Share(match => !match.IsOver), "%");
        yield return new($"{name}.first_side", Share(match => match.Winner == 0), "%");
        var led = matches.Where(match => match.Ahead >= 0 && match.Winner >= 0).ToList();
        if (led.Count > 0) yield return new($"{name}.behind_won", 100.0 * led.Count(match => match.Ahead != match.Winner) / led.Count, "%");
        yield return new($"{name}.knock_outs", matches.Average(match => match.KnockOuts / match.Length * 60), "a toy and minute");
        yield return new($"{name}.crowd", matches.Average(match => match.Crowd), "others within 1.5 cells of a toy");
        yield return new($"{name}.locked", matches.Average(match => match.Locks.Count), "times a match that a toy can't act for more than 3 s");
        yield return new($"{name}.locked_longest", matches.SelectMany(match => match.Locks).DefaultIfEmpty().Max(), "s");
        foreach (var figure in RobotSeries.Weapons(name, matches)) yield return figure;

        double Share(Func<Played, bool> isSo) => 100.0 * matches.Count(isSo) / Count;
    }

    static Played Play(RobotMatches robots, int mode)
    {
        var watch = new MatchWatch();
        return watch.Result(robots.Play(mode, eachStep: watch.Look));
    }
}
