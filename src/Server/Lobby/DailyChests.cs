using Common;

namespace Server;

/// <summary>
/// The chests that every player gets at fixed hours. The player's record holds the minute up to which they have received their chests, so
/// after an absence they get the missed ones too, as many as they can hold.
/// </summary>
sealed class DailyChests
{
    const int MinutesPerDay = 24 * 60;

    static readonly int[] minutes = [.. Const.DAILY_REWARD_SCHEDULE.Select(GetMinute)];

    readonly Sessions sessions;

    public DailyChests(Sessions sessions)
    {
        this.sessions = sessions;
        sessions.LoggedIn += session => Give(session);
    }

    /// <summary>The minute to store for a player who gets chests now.</summary>
    public static int CurrentMinute => (int)ScheduleManager.Instance.CalcTotalMinutes(Host.Current.Time.GetLocalNow().DateTime);

    public void Step()
    {
        foreach (var session in sessions.Active)
        {
            var chests = Give(session);
            if (chests > 0) session.Push(MsgType.PLAYER_REWARD_CHEST, new PlayerRewardChestMsg { Chest = chests });
        }
    }

    /// <returns>How many chests the player got.</returns>
    static int Give(Session session)
    {
        var last = session.Player.RewardChestId;
        var now = CurrentMinute;
        // The clock was far ahead for a while. Without a correction, the player would get no chests until it is there again.
        if (last - now > MinutesPerDay)
        {
            session.EditPlayer().RewardChestId = now;
            return 0;
        }
        var chests = Const.DAILY_REWARD_CHEST * minutes.Sum(minute => ToDays(now - minute) - ToDays(last - minute));
        if (chests <= 0) return 0;
        var player = session.EditPlayer();
        var chestsBefore = player.Chest;
        player.RewardChest(now, chests);
        return player.Chest - chestsBefore;
    }

    static int GetMinute(string schedule)
    {
        var date = new ScheduleDate(ScheduleRule.InDay, schedule);
        return date.Hour * 60 + date.Minute;
    }

    static int ToDays(int minutes) => (int)Math.Floor(minutes / (double)MinutesPerDay);
}
