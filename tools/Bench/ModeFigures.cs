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

    /// <summary>./bench modes 12 400 plays 400 matches of mode 12.</summary>
    public void Choose(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) Only = numbers[0];
        if (numbers.Count > 1) Count = numbers[1];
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
        var matches = Play(mode);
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
        var weapons = matches.SelectMany(match => match.Weapons).ToList();
        foreach (var weapon in weapons.GroupBy(weapon => weapon).OrderByDescending(group => group.Count()))
            yield return new($"{name}.knock_outs.{(weapon.Key == 0 ? "bare" : weapon.Key)}", 100.0 * weapon.Count() / weapons.Count, "%");

        double Share(Func<Played, bool> isSo) => 100.0 * matches.Count(isSo) / Count;
    }

    List<Played> Play(int mode)
    {
        var (played, last, threads) = (new Played[Count], 0, new List<Thread>());
        for (var i = 0; i < Math.Max(1, Environment.ProcessorCount / 2); i++)
            threads.Add(new Thread(() =>
            {
                // A seed for each match: it goes the same way whichever thread plays it.
                while (Interlocked.Increment(ref last) is var seed && seed <= Count)
                {
                    using var robots = new RobotMatches(seed, Log.Console);
                    played[seed - 1] = Play(robots, mode);
                }
            }));
        threads.ForEach(thread => thread.Start());
        threads.ForEach(thread => thread.Join());
        return [.. played];
    }

    static Played Play(RobotMatches robots, int mode)
    {
        var leads = new List<int>();
        var weapons = new List<int>();
        var falls = new Dictionary<int, int>();
        var crowd = new List<int>();
        var match = robots.Play(mode, eachSecond: match =>
        {
            leads.Add(Leader(match.Game));
            var toys = match.Seats.Players.Select(player => player.Character).OfType<CharacterEntity>().Where(toy => toy.Health > 0).ToList();
            crowd.AddRange(toys.Select(toy => toys.Count(other => other != toy && Vector3.Distance(other.Pos, toy.Pos) < 1.5f)));
            foreach (var data in match.Game.PlayerKillRecorder.CharacterGameDataDict.Values)
            {
                if (data!.DieCount <= falls.GetValueOrDefault(data.CharacterId)) continue;
                falls[data.CharacterId] = data.DieCount;
                if (match.Seats.Of(match.Game.GetEntity(data.LastKillerId)) is { } killer) weapons.Add(killer.HitsWith ?? 0);
            }
        });
        return new(leads.Count, match.Game.End, match.Winner, leads.Count == 0 ? -1 : leads[leads.Count / 2],
            falls.Values.Sum() / (double)Math.Max(1, match.Seats.Players.Count), crowd.DefaultIfEmpty().Average(), weapons);
    }

    /// <summary>The side that is ahead; below 0 for none.</summary>
    static int Leader(Game game)
    {
        var scores = game.FactionScoreRecorder.FactionScoreDict.OrderByDescending(score => score.Value).ToList();
        return scores.Count == 0 || scores.Count > 1 && scores[0].Value == scores[1].Value ? -1 : scores[0].Key;
    }

    /// <param name="Ahead">The side that was ahead at half-time.</param>
    /// <param name="KnockOuts">For each toy.</param>
    /// <param name="Crowd">How many stand about a toy: in a heap nobody can tell who hits whom.</param>
    /// <param name="Weapons">With what.</param>
    sealed record Played(int Length, bool IsOver, int Winner, int Ahead, double KnockOuts, double Crowd, List<int> Weapons);
}
