/*
 * Simulates matches in which newcomers take the seats of robots, once for each of three amounts of
 * standing still. Measure has RobotSeries repeat Play, which seats the newcomers at the first
 * step, moves them at each step and returns an Outcome. The outcomes of one behaviour are then
 * combined into its figures.
 */
using Common;
using Server;

namespace Bench;

/// <summary>How well a new player does in a Toy Brawl, among the robots that new players meet.</summary>
sealed class NewcomerFigures : IFigures
{
    const int ToyBrawl = 10;

    public string Area => "newcomer";

    int NewcomerCount { get; set; } = 1;
    int MatchCount { get; set; } = 48;
    /// <summary>
    /// Selects the rank adjustments that Seat applies to the remaining robots.
    /// </summary>
    GameStyle Style { get; set; } = GameStyle.First;

    /// <summary>For example, "./bench newcomer 2 100 0" lets two newcomers play 100 matches side by side, in game style 0.</summary>
    public void Configure(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) NewcomerCount = numbers[0];
        if (numbers.Count > 1) MatchCount = numbers[1];
        if (numbers.Count > 2) Style = (GameStyle)numbers[2];
    }

    public IEnumerable<Figure> Measure()
    {
        // The host must exist before matches run, since newcomers draw their random decisions from
        // it.
        Host.Current = new Host();
        PracticeServer.LoadTables();
        foreach (var (behaviour, idle) in new[] { ("walks", 0f), ("stands_half", 0.5f), ("stands", 1f) })
        {
            // The robots start at rank 1, but Seat sets their final ranks at the first step.
            var matches = RobotSeries.Play(MatchCount, 1, robots => Play(robots, idle));
            var name = $"newcomer.{behaviour}";
            var minutes = matches.Sum(match => match.Seconds) / 60;
            var lives = matches.SelectMany(match => match.Lives).Order().ToList();
            yield return new($"{name}.won", 100.0 * matches.Count(match => match.HasWon) / MatchCount, "%");
            yield return new($"{name}.score", matches.Average(match => match.Own), $"to {matches.Average(match => match.Others):0.#}");
            yield return new($"{name}.length", matches.Average(match => match.Seconds), "s");
            // Divided by the number of newcomers as well: 30 falls of two newcomers in 10 minutes
            // give 1.5.
            yield return new($"{name}.falls", matches.Sum(match => match.Falls) / minutes / NewcomerCount, "per minute");
            // A life counts only from a return to the next fall. Without any, there is no median
            // or fraction to report.
            if (lives.Count == 0) continue;
            yield return new($"{name}.stood", lives[lives.Count / 2], "s from a respawn to the next knock-out");
            foreach (var limit in (int[])[4, 8])
            {
                // The fractions are cumulative: a life of 3 s counts towards both limits.
                var fraction = lives.Count(life => life < limit) / (double)lives.Count;
                yield return new($"{name}.stood_{limit}", 100 * fraction, $"% no longer than {limit} s");
            }
        }
    }

    /// <param name="Own">The score of the newcomers' side.</param>
    /// <param name="Lives">How many seconds the newcomers stayed up after each return.</param>
    sealed record Outcome(bool HasWon, int Own, int Others, double Seconds, int Falls, List<double> Lives);

    Outcome Play(MatchSimulator robots, float idle)
    {
        List<Newcomer> people = [];
        var steps = 0;
        var match = robots.Play(ToyBrawl, onStep: match =>
        {
            // The newcomers are seated from within the first step, because the match and its
            // players are only accessible here.
            if (people.Count == 0) people = Seat(match, idle);
            steps++;
            people.ForEach(person => person.Step());
        });
        // Seat picks the newcomers' side in the same way, so both must change together.
        var side = match.Seats.Players[0].Info.Faction;
        var score = match.Game.FactionScoreRecorder;
        var seconds = steps / (double)PracticeServer.StepsPerSecond;
        // The opponents' score is read from 1 - side, which requires the sides to be 0 and 1.
        return new(match.Winner == side, score.GetFactionScore(side), score.GetFactionScore(1 - side), seconds,
            people.Sum(person => person.Falls), [.. people.SelectMany(person => person.Lives)]);
    }

    /// <summary>Replaces the first robots of a side with newcomers. The others get the ranks that newcomers meet.</summary>
    List<Newcomer> Seat(Match match, float idle)
    {
        List<Newcomer> people = [];
        var side = match.Seats.Players[0].Info.Faction;
        // Entry 0 is applied to the newcomers' side and entry 1 to their opponents.
        var adjustments = match.Game.Info.GetStyleInfo(Style)!.RobotInfos[0].FactionInfos;
        foreach (var player in match.Seats.Players)
        {
            var isTeammate = player.Info.Faction == side;
            if (isTeammate && people.Count < NewcomerCount)
            {
                // Without its brain, the robot no longer steers the toy that the newcomer now
                // controls.
                player.Brain = null;
                people.Add(new(match, player, idle));
                continue;
            }
            // Teammates are adjusted once per newcomer: a RankAdd of 2 with two newcomers gives
            // rank 1 + 4 = 5. Opponents are adjusted once, and the clamp keeps negative changes at
            // rank 1.
            var rankChange = isTeammate ? NewcomerCount * adjustments[0].RankAdd : adjustments[1].RankAdd;
            player.Info.Rank = Math.Clamp(1 + rankChange, 1, RobotBrain.MaxRank);
        }
        return people;
    }
}
