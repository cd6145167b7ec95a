using Common;

namespace Server;

/// <summary>
/// How hard a match is for its people. Robots play about as well as they do. The first matches in a mode are made easier, and lost ones are
/// made up for: the settings of the mode say by how many ranks.
/// </summary>
static class MatchDifficulty
{
    /// <summary>The style of a player's next match.</summary>
    public static GameStyle Next(Player player, GameInfo mode) =>
        mode.HasStyle ? player.GetGameStyleInfo(mode.ClassId).GetNextStyle(mode.HasGuideStyle) : GameStyle.Normal;

    /// <summary>Takes note of a match that was played to its end.</summary>
    /// <param name="isWon">Where only one of many wins, the better half has won.</param>
    public static void RecordResult(Player player, GameInfo mode, GameStyle style, bool isWon, bool isBest)
    {
        if (!mode.HasStyle) return;
        var rate = (isWon, isBest) switch
        {
            (true, true) => GameStyleRate.Excellent,
            (false, false) => GameStyleRate.Bad,
            _ => GameStyleRate.Good,
        };
        player.GetGameStyleInfo(mode.ClassId).Record(style, rate, isWon);
    }

    /// <summary>
    /// The rank by which a robot plays: its own when there are no people. Each person on its side brings the help of his own style, for the
    /// more of them there are, the fewer robots have to make up for them. The others go easy on all as soon as one of them needs it.
    /// </summary>
    public static int RobotRankFor(MatchPlayer robot)
    {
        var (seats, mode) = (robot.Match.Seats, robot.Match.Game.Info);
        var mates = seats.People.Where(person => person.Info.Faction == robot.Info.Faction).ToList();
        var isMate = mates.Count > 0;
        var people = isMate ? mates : seats.People;
        var settings = people.Select(person => mode.GetStyleInfo(person.Info.Style)?.RobotInfos.FirstOrDefault());
        var help = settings.Select(robots => robots?.FactionInfos.ElementAtOrDefault(isMate ? 0 : 1))
            .OfType<GameStyleFactionRobotInfo>().ToList();
        if (help.Count == 0) return robot.Info.Rank;
        var own = help.Find(each => each.UseRank)?.Rank ?? Math.Min(seats.MedianRank, RobotBrain.MaxRank);
        var more = isMate ? help.Sum(each => each.RankAdd) : help.Min(each => each.RankAdd);
        return Math.Clamp(own + more, 1, RobotBrain.MaxRank);
    }
}
