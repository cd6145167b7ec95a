using System.Globalization;
using Common;

namespace Server;

/// <summary>
/// Announcements to all players. They are read from a table beside the server's data, which can be edited at any time: new rows
/// are announced immediately, and removed ones are withdrawn. A row with an end time is repeated at its interval until then. All
/// others are shown a given number of times to everybody who connects within a day. Clients remember notices by their id, so a
/// new text needs a new id.
/// </summary>
sealed class NoticeBoard
{
    const int DayMilliseconds = 24 * 60 * 60 * 1000;

    static readonly string[] types = ["int", "string", "string", "int", "int", "string"];
    static readonly string[] columns = ["id", "from", "until", "times", "every", "words"];

    readonly DataStore store;
    readonly Sessions sessions;
    readonly string file;
    DateTime fileTime;

    /// <summary>All notices that started up to this time have been announced.</summary>
    long lastAnnouncedTime;

    public NoticeBoard(RequestTable<Session> requests, DataStore store, Sessions sessions, string file)
    {
        (this.store, this.sessions, this.file) = (store, sessions, file);
        requests.Add(ReqType.PLAYER_NOTIFICATION_GET, _ => new NoticeGetResponse { NoticeList = [.. store.Notices.All] });
        if (File.Exists(file)) return;
        CsvUtils.SaveCSV(types, columns, [], file);
        fileTime = File.GetLastWriteTimeUtc(file);
    }

    /// <summary>
    /// Reads the table again if it has changed, and announces the notices that start now. Clients that connected earlier don't know them
    /// yet, because clients ignore notices that haven't started.
    /// </summary>
    public void Step()
    {
        var modified = File.GetLastWriteTimeUtc(file);
        if (modified != fileTime)
        {
            fileTime = modified;
            Read();
        }
        var now = TimeManager.Instance.GetTime();
        foreach (var notice in store.Notices.All)
        {
            // Skip notices that are already over, because the machine may have been asleep for their whole duration.
            var isStarting = notice.StartTime > lastAnnouncedTime && notice.StartTime <= now && now < notice.EndTime;
            if (isStarting) Broadcast(MsgType.NOTICE_ADD, new NoticeAddMsg { Notice = notice });
        }
        lastAnnouncedTime = now;
    }

    void Read()
    {
        List<Notice> notices = [];
        try
        {
            // Share the file, because a spreadsheet program may still have it open. On Windows, it couldn't be read otherwise.
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            CsvUtils.Read(stream, file, row => notices.Add(ToNotice(row)));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ConfigException)
        {
            // Keep all notices. With an incomplete table, notices that are still valid would be withdrawn.
            Host.Current.Log.Error($"The notices weren't updated. {error.Message}");
            return;
        }
        foreach (var old in store.Notices.All.Where(old => !notices.Exists(notice => notice.Id == old.Id)).ToList())
        {
            store.Notices.Remove(old.Id);
            Broadcast(MsgType.NOTICE_REMOVE, new NoticeRemoveMsg { NoticeID = old.Id });
        }
        foreach (var notice in notices.Where(notice => store.Notices.Find(notice.Id) == null)) store.Notices.Add(notice.Id, notice);
    }

    static Notice ToNotice(CsvRow row)
    {
        row.ThrowOnFormatWarning();
        // Notices that should have started before their row was written start now.
        var start = Math.Max(ReadTime(row, "from"), TimeManager.Instance.GetTime());
        var end = ReadTime(row, "until");
        var hasEnd = end > 0;
        if (!hasEnd) end = start + DayMilliseconds;
        return new()
        {
            Id = row.Get<int>("id"), Content = row.Get<string>("words"), NoticeType = hasEnd ? NoticeType.Delay : NoticeType.Immediately,
            RetryTimes = row.Get("times", 1), Duration = Math.Max(1, row.Get("every", 60)), StartTime = start, EndTime = end,
        };
    }

    /// <summary>
    /// Converts a date such as 2027-01-31 18:00 to server time, or returns 0 if there is none. Server time can differ from the system time
    /// after the system clock has been changed, because it is never set back, nor forward during a match.
    /// </summary>
    static long ReadTime(CsvRow row, string column)
    {
        if (row.Get<string>(column, null) is not { } text) return 0;
        if (DateTimeOffset.TryParse(text, CultureInfo.InvariantCulture, out var time))
            return TimeManager.Instance.GetTime() + (long)(time - Host.Current.Time.GetUtcNow()).TotalMilliseconds;
        throw row.Problem(column, $"\"{text}\" is not a date and time such as 2027-01-31 18:00");
    }

    void Broadcast(int type, MessageData message)
    {
        foreach (var player in sessions.Active) player.Push(type, message);
    }
}
