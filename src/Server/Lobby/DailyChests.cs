using Common;

namespace Server;

/// <summary>
/// The chests that everybody gets at fixed hours. A player's record holds the minute up to which he has got his, so he also gets those
/// of the days when he wasn't here, as many as he can hold.
/// </summary>
sealed class DailyChests
{
    const int MinutesPerDay = 24 * 60;

    static readonly int[] minutes = [.. Const.DAILY_REWARD_SCHEDULE.Select(MinuteOf)];

    readonly Sessions sessions;

    public DailyChests(Sessions sessions)
    {
        this.sessions = sessions;
        sessions.LoggedIn += session => Give(session);
    }

    /// <summary>The minute that a player who gets his chests now has to remember.</summary>
    public static int CurrentMinute => (int)ScheduleManager.Instance.CalcTotalMinutes(Host.Current.Time.GetLocalNow().DateTime);

    public void Step()
    {
        foreach (var session in sessions.Active)
        {
            var chests = Give(session);
            if (chests > 0) session.Push(MsgType.PLAYER_REWARD_CHEST, new PlayerRewardChestMsg { Chest = chests });
        }
    }

    /// <returns>How many he has got.</returns>
    static int Give(Session session)
    {
        var last = session.Player.RewardChestId;
        var now = CurrentMinute;
        // The clock was far ahead for a while, and he would have to wait until it is there again.
        if (last - now > MinutesPerDay)
        {
            session.EditPlayer().RewardChestId = now;
            return 0;
        }
        var chests = Const.DAILY_REWARD_CHEST * minutes.Sum(minute => Days(now - minute) - Days(last - minute));
        if (chests <= 0) return 0;
        var player = session.EditPlayer();
        var before = player.Chest;
        player.RewardChest(now, chests);
        return player.Chest - before;
    }

    static int MinuteOf(string schedule)
    {
        var date = new ScheduleDate(ScheduleRule.InDay, schedule);
        return date.Hour * 60 + date.Minute;
    }

    static int Days(int minutes) => (int)Math.Floor(minutes / (double)MinutesPerDay);
}
