using Common;
using Server;

namespace Bench;

/// <summary>How somebody fares in a Toy Brawl who has never played, among the robots that such a one meets.</summary>
sealed class NewcomerFigures : IFigures
{
    const int ToyBrawl = 10;

    public string Area => "newcomer";

    int People { get; set; } = 1;
    int Count { get; set; } = 48;
    GameStyle Style { get; set; } = GameStyle.First;

    /// <summary>./bench newcomer 2 100 0 lets two of them play 100 matches side by side, in the style of that number.</summary>
    public void Choose(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) People = numbers[0];
        if (numbers.Count > 1) Count = numbers[1];
        if (numbers.Count > 2) Style = (GameStyle)numbers[2];
    }

    public IEnumerable<Figure> Measure()
    {
        Host.Current = new Host();
        PracticeServer.LoadTables();
        foreach (var (way, idle) in new[] { ("walks", 0f), ("stands_half", 0.5f), ("stands", 1f) })
        {
            var matches = RobotSeries.Play(Count, 1, robots => Play(robots, idle));
            var name = $"newcomer.{way}";
            var minutes = matches.Sum(match => match.Seconds) / 60;
            var lives = matches.SelectMany(match => match.Lives).Order().ToList();
            yield return new($"{name}.won", 100.0 * matches.Count(match => match.HasWon) / Count, "%");
            yield return new($"{name}.score", matches.Average(match => match.Own), $"to {matches.Average(match => match.Others):0.#}");
            yield return new($"{name}.length", matches.Average(match => match.Seconds), "s");
            yield return new($"{name}.falls", matches.Sum(match => match.Falls) / minutes / People, "a minute");
            if (lives.Count == 0) continue;
            yield return new($"{name}.stood", lives[lives.Count / 2], "s after he had come back");
            foreach (var soon in (int[])[4, 8])
            {
                var share = lives.Count(life => life < soon) / (double)lives.Count;
                yield return new($"{name}.stood_{soon}", 100 * share, $"% no longer than {soon} s");
            }
        }
    }

    /// <param name="Own">The score of his side.</param>
    /// <param name="Lives">For how many seconds he stood each time that he had come back.</param>
    sealed record Fared(bool HasWon, int Own, int Others, double Seconds, int Falls, List<double> Lives);

    Fared Play(MatchSimulator robots, float idle)
    {
        List<Newcomer> people = [];
        var steps = 0;
        var match = robots.Play(ToyBrawl, eachStep: match =>
        {
            if (people.Count == 0) people = Seat(match, idle);
            steps++;
            people.ForEach(person => person.Step());
        });
        var side = match.Seats.Players[0].Info.Faction;
        var score = match.Game.FactionScoreRecorder;
        var seconds = steps / (double)PracticeServer.StepsPerSecond;
        return new(match.Winner == side, score.GetFactionScore(side), score.GetFactionScore(1 - side), seconds,
            people.Sum(person => person.Falls), [.. people.SelectMany(person => person.Lives)]);
    }

    /// <summary>Puts newcomers in the place of the first robots of a side; the others are as good as newcomers meet them.</summary>
    List<Newcomer> Seat(Match match, float idle)
    {
        List<Newcomer> people = [];
        var side = match.Seats.Players[0].Info.Faction;
        var help = match.Game.Info.GetStyleInfo(Style)!.RobotInfos[0].FactionInfos;
        foreach (var player in match.Seats.Players)
        {
            var isFriend = player.Info.Faction == side;
            if (isFriend && people.Count < People)
            {
                player.Brain = null;
                people.Add(new(match, player, idle));
                continue;
            }
            var added = isFriend ? People * help[0].RankAdd : help[1].RankAdd;
            player.Info.Rank = Math.Clamp(1 + added, 1, RobotBrain.MaxRank);
        }
        return people;
    }
}
