using System.Globalization;
using Common;

namespace Server;

/// <summary>
/// Announcements to all players. They stand in a table beside the data, which can be changed at any time: new rows are told at once, and
/// those that are taken out are shown no more. A row with times is shown every so many seconds between them, any other as often as it says
/// to everybody who is here within a day. Players remember a notice by its id, so other words need another one.
/// </summary>
sealed class NoticeBoard
{
    const int Day = 24 * 60 * 60 * 1000;

    static readonly string[] types = ["int", "string", "string", "int", "int", "string"];
    static readonly string[] columns = ["id", "from", "until", "times", "every", "words"];

    readonly DataStore store;
    readonly Sessions sessions;
    readonly string file;
    DateTime fileTime;

    /// <summary>Until when all that has begun was told.</summary>
    long lastAnnounced;

    public NoticeBoard(RequestTable<Session> requests, DataStore store, Sessions sessions, string file)
    {
        (this.store, this.sessions, this.file) = (store, sessions, file);
        requests.Add(ReqType.PLAYER_NOTIFICATION_GET, _ => new NoticeGetResponse { NoticeList = [.. store.Notices.All] });
        if (File.Exists(file)) return;
        CsvUtils.SaveCSV(types, columns, [], file);
        fileTime = File.GetLastWriteTimeUtc(file);
    }

    /// <summary>
    /// Looks whether the table has changed, and tells what begins. Nobody who comes before a notice's time keeps it until then.
    /// </summary>
    public void Step()
    {
        var written = File.GetLastWriteTimeUtc(file);
        if (written != fileTime)
        {
            fileTime = written;
            Read();
        }
        var now = TimeManager.Instance.GetTime();
        foreach (var notice in store.Notices.All)
        {
            // The machine may have slept through all of it.
            var begins = notice.StartTime > lastAnnounced && notice.StartTime <= now && now < notice.EndTime;
            if (begins) Broadcast(MsgType.NOTICE_ADD, new NoticeAddMsg { Notice = notice });
        }
        lastAnnounced = now;
    }

    void Read()
    {
        List<Notice> notices = [];
        try
        {
            using var stream = File.OpenRead(file);
            CsvUtils.Read(stream, file, row => notices.Add(ToNotice(row)));
        }
        catch (Exception mistake) when (mistake is IOException or UnauthorizedAccessException or ConfigException)
        {
            // Half a table would take back what is still meant.
            Host.Current.Log.Error($"The notices stay as they are. {mistake.Message}");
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
        // What should have begun before it was written begins now.
        var start = Math.Max(TimeOf(row, "from"), TimeManager.Instance.GetTime());
        var end = TimeOf(row, "until");
        var hasEnd = end > 0;
        if (!hasEnd) end = start + Day;
        return new()
        {
            Id = row.Get<int>("id"), Content = row.Get<string>("words"), NoticeType = hasEnd ? NoticeType.Delay : NoticeType.Immediately,
            RetryTimes = row.Get("times", 1), Duration = Math.Max(1, row.Get("every", 60)), StartTime = start, EndTime = end,
        };
    }

    /// <summary>When the server will count a time of day, as 2027-01-31 18:00, which may have been set since it began; 0 for none.</summary>
    static long TimeOf(CsvRow row, string column)
    {
        if (row.Get<string>(column, null) is not { } text) return 0;
        if (DateTimeOffset.TryParse(text, CultureInfo.InvariantCulture, out var time))
            return TimeManager.Instance.GetTime() + (long)(time - Host.Current.Time.GetUtcNow()).TotalMilliseconds;
        throw row.Problem(column, $"\"{text}\" is no time like 2027-01-31 18:00");
    }

    void Broadcast(int type, MessageData message)
    {
        foreach (var player in sessions.Active) player.Push(type, message);
    }
}
