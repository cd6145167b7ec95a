using Common;

namespace ServerTests;

/// <summary>Announcements to all players.</summary>
public class NoticeTableTests
{
    const string Soup = "1,,,3,10,\"Soup is ready, come!\"", Medals = "2,2020-01-01 12:00,2999-12-31 18:00,,60,Double medals!";

    [Fact]
    public void Changes_to_the_notice_table_reach_all_players_immediately()
    {
        using var world = new TestWorld("anna") { ExpectedError = "The notices weren't updated" };
        var anna = world.NewPlayer("anna").LogIn();
        var file = Path.Combine(world.DataFolder, "notices.csv");
        var header = File.ReadAllText(file);

        Write($"{Soup}\n{Medals}");
        Assert.Equal([(NoticeType.Immediately, 3, 10, "Soup is ready, come!"), (NoticeType.Delay, 1, 60, "Double medals!")],
            AddedNotices().Select(notice => (notice.NoticeType, notice.RetryTimes, notice.Duration, notice.Content)));

        // A notice that starts later is sent at that time, to everybody who is online by then.
        var start = world.Clock.GetUtcNow().AddMinutes(2);
        Write($"{Soup}\n{Medals}\n3,{start:yyyy-MM-dd HH:mm:ss}Z,,,,Cake!");
        Assert.Equal(2, AddedNotices().Count());
        world.Run(120);
        Assert.Equal("Cake!", AddedNotices().Last().Content);

        // The machine sleeps overnight: notices still come on time, and those that have expired meanwhile are skipped.
        start = world.Clock.GetUtcNow().AddHours(9);
        Write($"{Soup}\n{Medals}\n3,,,,,Cake!\n4,{start:yyyy-MM-dd HH:mm:ss}Z,,,,Breakfast!" +
            $"\n6,{start.AddHours(-3):yyyy-MM-dd HH:mm:ss}Z,{start.AddHours(-2):yyyy-MM-dd HH:mm:ss}Z,,,A star falls!");
        world.Clock.Set(start.AddSeconds(-10));
        world.Run(5);
        Assert.Equal("Cake!", AddedNotices().Last().Content);
        world.Run(10);
        Assert.Equal("Breakfast!", AddedNotices().Last().Content);

        // Players who log in within a day still get the first notice.
        var shown = world.NewPlayer("ben").LogIn().Get<NoticeGetResponse>(ReqType.PLAYER_NOTIFICATION_GET).NoticeList[0]!;
        Assert.Equal(24 * 60 * 60 * 1000, shown.EndTime - shown.StartTime);

        // A table with an error changes nothing: no notice is removed, and no text is cut off at a comma.
        Write("2,yesterday,,,,Double medals!");
        Write($"{Medals}\n5,,,,,Dinner, everybody!");
        Assert.Equal("Breakfast!", AddedNotices().Last().Content);
        Assert.Empty(anna.Received<NoticeRemoveMsg>());
        Write(Medals);
        Assert.Equal([1, 3, 4, 6], anna.Received<NoticeRemoveMsg>().Select(remove => remove.NoticeID));
        Assert.Equal([2], anna.Get<NoticeGetResponse>(ReqType.PLAYER_NOTIFICATION_GET).NoticeList.Select(notice => notice!.Id));

        IEnumerable<Notice> AddedNotices() => anna.Received<NoticeAddMsg>().Select(add => add.Notice!);

        void Write(string rows)
        {
            var lastWrite = File.GetLastWriteTimeUtc(file);
            File.WriteAllText(file, header + rows);
            File.SetLastWriteTimeUtc(file, lastWrite.AddSeconds(1));
            world.Run(2);
        }
    }
}
