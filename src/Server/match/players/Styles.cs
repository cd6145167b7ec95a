using Common;

namespace Server;

/// <summary>
/// How hard a match is for its people. Robots play about as well as they do. The first matches in a mode are made easier, and lost ones are
/// made up for: the settings of the mode say by how many ranks.
/// </summary>
static class Styles
{
    /// <summary>The style of a player's next match.</summary>
    public static GameStyle Next(Player player, GameInfo mode) =>
        mode.HasStyle ? player.GetGameStyleInfo(mode.ClassId).GetNextStyle(mode.HasGuideStyle) : GameStyle.Normal;

    /// <summary>Takes note of a match that was played to its end.</summary>
    /// <param name="isWon">Where only one of many wins, the better half has won.</param>
    public static void Note(Player player, GameInfo mode, GameStyle style, bool isWon, bool isBest)
    {
        if (!mode.HasStyle) return;
        var rate = isWon && isBest ? GameStyleRate.Excellent : isWon || isBest ? GameStyleRate.Good : GameStyleRate.Bad;
        player.GetGameStyleInfo(mode.ClassId).Record(style, rate, isWon);
    }

    /// <summary>The rank by which a robot plays: its own when there are no people.</summary>
    public static int RankOf(MatchPlayer robot)
    {
        var (seats, mode) = (robot.Match.Seats, robot.Match.Game.Info);
        var mate = seats.People.FirstOrDefault(person => person.Seat.Faction == robot.Seat.Faction);
        if ((mate ?? seats.People.FirstOrDefault()) is not { } person || mode.GetStyleInfo(person.Seat.Style) is not { RobotInfos: [{ FactionInfos: [var mates, var foes] }, ..] })
            return robot.Seat.Rank;
        var help = mate != null ? mates : foes;
        return Math.Max(1, help.UseRank ? help.Rank : Math.Min(seats.MiddleRank, RobotMind.BestRank) + help.RankAdd);
    }
}
