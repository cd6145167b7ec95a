using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>Notices are shown when and as often as the server requests.</summary>
public class NoticeTests : HostTest
{
    readonly NoticeManager notices;
    readonly List<int> shown = [];
    readonly long start;
    int second;

    public NoticeTests()
    {
        start = TimeManager.Instance.GetTime();
        new SceneObject("me").Add<MeManager>();
        notices = new SceneObject("notices").Add<NoticeManager>();
        notices.OnShowNotice += () => shown.Add(second);
    }

    void RunUntil(int end)
    {
        for (; second < end; second++)
        {
            clock.Advance(1);
            Loop.Step(1.0 / 3);
            Loop.Step(1.0 / 3);
            Loop.Step(1.0 / 3);
        }
    }

    [Fact]
    public void An_immediate_notice_is_shown_as_often_as_specified_and_never_twice_at_once()
    {
        var notice = new Notice { Id = 1, RetryTimes = 3, Duration = 10 };
        notices.AddNotice(notice);
        notices.AddNotice(notice);
        notices.AddNotice(new Notice { Id = 2, RetryTimes = 0, Duration = 10, EndTime = start + 60000 });
        RunUntil(29);
        Assert.Equal([0, 9, 19], shown);
        notices.AddNotice(notice);
        Assert.Equal(3, shown.Count);
        RunUntil(31);
        notices.AddNotice(notice);
        Assert.Equal(4, shown.Count);
        // Nothing has taken the notice from the queue, and it is queued only once.
        Assert.Single(notices.myNoticeQueue);
    }

    [Fact]
    public void A_scheduled_notice_keeps_its_times_and_a_new_list_does_not_duplicate_it()
    {
        notices.AddNotice(new Notice
        {
            Id = 1, NoticeType = NoticeType.Delay, Duration = 4, StartTime = start + 5000, EndTime = start + 12000,
        });
        RunUntil(20);
        Assert.Equal([4, 8], shown);
        shown.Clear();

        var running = new Notice { Id = 2, Duration = 5, StartTime = start, EndTime = start + 60000 };
        notices.Init([running, new Notice { Id = 3, StartTime = start + 50000, EndTime = start + 60000 }]);
        notices.Init([running]);
        RunUntil(29);
        Assert.Equal([20, 25], shown);
        notices.RemoveNotice(2);
        notices.AddNotice(running);
        RunUntil(60);
        Assert.Equal([20, 25], shown);
    }

    [Fact]
    public void A_scheduled_notice_keeps_its_times_after_the_machine_has_slept()
    {
        clock.Set(clock.GetUtcNow().AddHours(8));
        Loop.Step(0);
        var now = start + 8 * 60 * 60 * 1000;
        notices.AddNotice(new Notice
        {
            Id = 1, NoticeType = NoticeType.Delay, Duration = 4, StartTime = now + 5000, EndTime = now + 12000,
        });
        RunUntil(20);
        Assert.Equal([4, 8], shown);
    }

    [Fact]
    public void A_notice_that_started_before_the_login_is_still_shown_as_often_as_specified()
    {
        var notice = new Notice { Id = 1, RetryTimes = 2, Duration = 10, StartTime = start - 5000, EndTime = start + 60000 };
        notices.Init([notice]);
        RunUntil(15);
        notices.Init([notice]);
        RunUntil(40);
        Assert.Equal([0, 9], shown);
    }
}
