using Common;
using Server;

namespace Bench;

/// <summary>
/// How much a player's own play decides a match: how often the side of a player wins who does nothing, plays like a beginner, or plays
/// well.
/// </summary>
sealed class PersonFigures : IFigures
{
    static readonly (string Name, Func<Match, MatchPlayer, ISimulatedPlayer?> Create)[] players =
    [
        ("idle", (_, _) => null),
        ("beginner", (match, me) => new Beginner(match, me)),
        ("good", (match, me) => new GoodPlayer(match, me)),
    ];

    public string Area => "person";

    int? OnlyMode { get; set; }
    int MatchCount { get; set; } = 48;
    int Rank { get; set; } = 3;
    GameStyle Style { get; set; } = GameStyle.Normal;

    /// <summary>For example, "./bench person 10 100 8 1" plays 100 matches of mode 10 for a player of rank 8, in game style 1.</summary>
    public void Configure(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0 && numbers[0] > 0) OnlyMode = numbers[0];
        if (numbers.Count > 1) MatchCount = numbers[1];
        if (numbers.Count > 2) Rank = numbers[2];
        if (numbers.Count > 3) Style = (GameStyle)numbers[3];
    }

    public IEnumerable<Figure> Measure() =>
        from mode in RobotSeries.Modes(OnlyMode)
        from player in players
        let matches = RobotSeries.Play(MatchCount, Rank, robots => Play(robots, mode, player.Create))
        from figure in Evaluate($"person.{mode}.{player.Name}", matches)
        select figure;

    static IEnumerable<Figure> Evaluate(string name, List<Outcome> matches) =>
    [
        RobotSeries.Percentage($"{name}.won", matches, match => match.HasWon),
        new($"{name}.knock_outs", matches.Average(match => match.KnockOuts), "per match"),
        new($"{name}.falls", matches.Average(match => match.Falls), "per match"),
    ];

    readonly record struct Outcome(bool HasWon, int KnockOuts, int Falls);

    Outcome Play(MatchSimulator robots, int mode, Func<Match, MatchPlayer, ISimulatedPlayer?> create)
    {
        MatchPlayer? me = null;
        ISimulatedPlayer? person = null;
        var match = robots.Play(mode, onStep: match =>
        {
            if (me == null)
            {
                me = match.Seats.Players[0];
                (me.Brain, me.Character!.IsAI) = (null, false);
                AdjustRanks(match, me.Info.Faction);
                person = create(match, me);
            }
            person?.Step();
        });
        var data = match.Game.PlayerKillRecorder.GetGameData(me!.Character!)!;
        return new(match.Winner == me.Info.Faction, data.KillCount, data.DieCount);
    }

    /// <summary>Gives the robots the ranks that a person would meet.</summary>
    void AdjustRanks(Match match, int side)
    {
        var adjustments = match.Game.Info.GetStyleInfo(Style)!.RobotInfos[0].FactionInfos;
        foreach (var robot in match.Seats.Players.Where(player => player.IsRobot))
            robot.Info.Rank = Math.Clamp(Rank + adjustments[robot.Info.Faction == side ? 0 : 1].RankAdd, 1, RobotBrain.MaxRank);
    }
}
