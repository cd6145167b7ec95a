using Common;

namespace Server;

/// <summary>
/// Adapts the skill of robots to the human players. The first matches in a mode are easier, and so are those after several defeats. The
/// settings of the mode say by how many ranks.
/// </summary>
static class MatchDifficulty
{
    /// <summary>Returns the difficulty of a player's next match.</summary>
    public static GameStyle GetNextStyle(Player player, GameInfo mode) =>
        mode.HasStyle ? player.GetGameStyleInfo(mode.ClassId).GetNextStyle(mode.HasGuideStyle) : GameStyle.Normal;

    /// <summary>Records a match that was played to its end.</summary>
    /// <param name="isWon">With more than two sides, whether the player was in the better half.</param>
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
    /// Returns the rank that determines how well a robot plays; its own rank if there are no human players. For robots with human
    /// teammates, the adjustments for those players are added up, because fewer robots have to make up for more humans. All other robots
    /// use the lowest adjustment, so they go easy on everybody as soon as one player needs it.
    /// </summary>
    public static int GetRobotRank(MatchPlayer robot)
    {
        var (seats, mode) = (robot.Match.Seats, robot.Match.Game.Info);
        var teammates = seats.People.Where(person => person.Info.Faction == robot.Info.Faction).ToList();
        var hasTeammates = teammates.Count > 0;
        var people = hasTeammates ? teammates : seats.People;
        var robotInfos = people.Select(person => mode.GetStyleInfo(person.Info.Style)?.RobotInfos.FirstOrDefault());
        var rankInfos = robotInfos.Select(info => info?.FactionInfos.ElementAtOrDefault(hasTeammates ? 0 : 1))
            .OfType<GameStyleFactionRobotInfo>().ToList();
        if (rankInfos.Count == 0) return robot.Info.Rank;
        var baseRank = rankInfos.Find(info => info.UseRank)?.Rank ?? Math.Min(seats.MedianRank, RobotBrain.MaxRank);
        var bonus = hasTeammates ? rankInfos.Sum(info => info.RankAdd) : rankInfos.Min(info => info.RankAdd);
        return Math.Clamp(baseRank + bonus, 1, RobotBrain.MaxRank);
    }
}
