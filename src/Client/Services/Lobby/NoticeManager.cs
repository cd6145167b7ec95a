using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Hands the server's notices to the notice bar, as often and as long as each of them asks.</summary>
public sealed class NoticeManager : Component
{
    /// <summary>The notices that have their times. One that was taken back stays here, so that it doesn't come again.</summary>
    readonly Dictionary<int, Routine> myDelayCorotine = [];

    /// <summary>Those that are shown only some times, and have begun: a lost link doesn't begin them anew.</summary>
    readonly HashSet<int> startedNotices = [];

    public static NoticeManager Instance { get; private set; } = null!;

    /// <summary>What the notice bar is to show next.</summary>
    public Queue<Notice> myNoticeQueue { get; } = [];

    public event Action? OnShowNotice;

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPlayerConnect), GetRemoteList);
        if (ConnectManager.Instance.Status == ConnectStatus.Success) GetRemoteList();
    }

    /// <summary>The own clock stands still while the machine sleeps; that by which the server keeps its notices has gone on.</summary>
    protected override void EachFrame()
    {
        if (MeManager.MainGame == null) TimeManager.Instance.SyncWithSystemClock();
    }

    public void GetRemoteList() => OperPlayerNoticeGet.DoOperation((reply, errCode) =>
    {
        if (errCode == 0 && this.IsAlive()) Init(reply!.NoticeList);
    });

    /// <summary>Begins with the notices that run at the moment.</summary>
    public void Init(List<Notice?> delayList)
    {
        foreach (var notice in delayList)
            if (notice != null && IsDelayNoticeAvailable(notice) && !startedNotices.Contains(notice.Id)) Schedule(notice);
    }

    public bool IsDelayNoticeAvailable(Notice notice)
    {
        var now = TimeManager.Instance.GetTime();
        return now >= notice.StartTime && now < notice.EndTime;
    }

    public void AddNotice(Notice notice)
    {
        if (!myDelayCorotine.ContainsKey(notice.Id)) Schedule(notice);
    }

    public void RemoveNotice(int id)
    {
        if (myDelayCorotine.TryGetValue(id, out var routine)) routine.Stop();
    }

    public void FireShowNotice(Notice notice)
    {
        // During a match nobody takes them, and each shall be seen once after it.
        if (!myNoticeQueue.Any(waiting => waiting.Id == notice.Id)) myNoticeQueue.Enqueue(notice);
        OnShowNotice?.Invoke();
    }

    void Schedule(Notice notice)
    {
        // It may have come with an earlier list.
        RemoveNotice(notice.Id);
        var isCounted = notice is { NoticeType: NoticeType.Immediately, RetryTimes: > 0 };
        var routine = Run(isCounted ? ShowSomeTimes(notice) : ShowUntilEnd(notice));
        if (routine.IsRunning) myDelayCorotine[notice.Id] = routine;
    }

    IEnumerator ShowUntilEnd(Notice notice)
    {
        yield return Wait.Seconds(Math.Max(0, (notice.StartTime - TimeManager.Instance.GetTime()) / 1000f));
        while (TimeManager.Instance.GetTime() < notice.EndTime)
        {
            FireShowNotice(notice);
            yield return Wait.Seconds(notice.Duration);
        }
        myDelayCorotine.Remove(notice.Id);
    }

    IEnumerator ShowSomeTimes(Notice notice)
    {
        startedNotices.Add(notice.Id);
        for (var shown = 0; shown < notice.RetryTimes; shown++)
        {
            FireShowNotice(notice);
            yield return Wait.Seconds(notice.Duration);
        }
        myDelayCorotine.Remove(notice.Id);
    }
}
