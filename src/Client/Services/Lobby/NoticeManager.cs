using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Passes the server's notices to the notice bar, as often and for as long as each notice specifies.</summary>
public sealed class NoticeManager : Component
{
    /// <summary>The routines that show the notices. A withdrawn notice stays in here, so that it isn't added again.</summary>
    readonly Dictionary<int, Routine> myDelayCorotine = [];

    /// <summary>Notices with limited repetitions that have already started, so that a reconnect doesn't restart them.</summary>
    readonly HashSet<int> startedNotices = [];

    public static NoticeManager Instance { get; private set; } = null!;

    /// <summary>Notices that wait for the notice bar.</summary>
    public Queue<Notice> myNoticeQueue { get; } = [];

    public event Action? OnShowNotice;

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPlayerConnect), GetRemoteList);
        if (ConnectManager.Instance.Status == ConnectStatus.Success) GetRemoteList();
    }

    /// <summary>The game clock stops while the machine sleeps, so it has to catch up with the server's clock, which notices use.</summary>
    protected override void EachFrame()
    {
        if (MeManager.MainGame == null) TimeManager.Instance.SyncWithSystemClock();
    }

    public void GetRemoteList() => OperPlayerNoticeGet.DoOperation((reply, errCode) =>
    {
        if (errCode == 0 && this.IsAlive()) Init(reply!.NoticeList);
    });

    /// <summary>Schedules the notices that are active now.</summary>
    public void Init(List<Notice?> delayList)
    {
        foreach (var notice in delayList)
            if (notice != null && IsDelayNoticeAvailable(notice) && !startedNotices.Contains(notice.Id))
                Schedule(notice, hasRepeatLimit: notice is { NoticeType: NoticeType.Immediately, RetryTimes: > 0 });
    }

    public bool IsDelayNoticeAvailable(Notice notice)
    {
        var now = TimeManager.Instance.GetTime();
        return now >= notice.StartTime && now < notice.EndTime;
    }

    public void AddNotice(Notice notice)
    {
        if (!myDelayCorotine.ContainsKey(notice.Id)) Schedule(notice, hasRepeatLimit: notice.NoticeType == NoticeType.Immediately);
    }

    public void RemoveNotice(int id)
    {
        if (myDelayCorotine.TryGetValue(id, out var routine)) routine.Stop();
    }

    public void FireShowNotice(Notice notice)
    {
        // Nothing reads the queue during a match. Add each notice only once, so that it isn't repeated afterwards.
        if (!myNoticeQueue.Any(queued => queued.Id == notice.Id)) myNoticeQueue.Enqueue(notice);
        OnShowNotice?.Invoke();
    }

    void Schedule(Notice notice, bool hasRepeatLimit)
    {
        // If an earlier list contained the notice, stop its routine first.
        RemoveNotice(notice.Id);
        var routine = Run(hasRepeatLimit ? ShowRepeatedly(notice) : ShowUntilEnd(notice));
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

    IEnumerator ShowRepeatedly(Notice notice)
    {
        startedNotices.Add(notice.Id);
        for (var count = 0; count < notice.RetryTimes; count++)
        {
            FireShowNotice(notice);
            yield return Wait.Seconds(notice.Duration);
        }
        myDelayCorotine.Remove(notice.Id);
    }
}
