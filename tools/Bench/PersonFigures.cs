using Common;
using Server;

namespace Bench;

/// <summary>How well a good player does in a Toy Brawl among robots.</summary>
sealed class PersonFigures : IFigures
{
    const int ToyBrawl = 10;

    public string Area => "person";

    int Rank { get; set; } = RobotBrain.MaxRank;
    int MatchCount { get; set; } = 48;

    /// <summary>For example, "./bench person 8 100" plays 100 matches among robots of rank 8.</summary>
    public void Configure(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) Rank = numbers[0];
        if (numbers.Count > 1) MatchCount = numbers[1];
    }

    public IEnumerable<Figure> Measure()
    {
        Host.Current = new Host();
        PracticeServer.LoadTables();
        var matches = RobotSeries.Play(MatchCount, Rank, Play);
        var name = $"person.{Rank}";
        yield return new($"{name}.won", 100.0 * matches.Count(match => match.HasWon) / MatchCount, "%");
        yield return new($"{name}.knock_outs", matches.Average(match => match.KnockOuts), "per match");
        yield return new($"{name}.falls", matches.Average(match => match.Falls), "per match");
        foreach (var figure in RobotSeries.Weapons(name, matches.ConvertAll(match => match.Played))) yield return figure;
    }

    static (bool HasWon, int KnockOuts, int Falls, MatchSummary Played) Play(MatchSimulator robots)
    {
        GoodPlayer? person = null;
        MatchPlayer? me = null;
        MatchStatistics? watch = null;
        var match = robots.Play(ToyBrawl, onStep: match =>
        {
            if (person == null)
            {
                me = match.Seats.Players[0];
                me.Brain = null;
                person = new(match, me);
                watch = new(me);
            }
            person.Step();
            watch!.Update(match);
        });
        var data = match.Game.PlayerKillRecorder.GetGameData(me!.Character!)!;
        return (match.Winner == me.Character!.Faction, data.KillCount, data.DieCount, watch!.CreateSummary(match));
    }
}
