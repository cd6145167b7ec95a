using Common;

namespace NetTests;

/// <summary>What the makers of the game tell all players.</summary>
public class NoticeTests
{
    const string Soup = "1,,,3,10,\"Soup is ready, come!\"", Medals = "2,2020-01-01 12:00,2999-12-31 18:00,,60,Double medals!";

    [Fact]
    public void A_table_beside_the_data_tells_everybody_at_once()
    {
        using var world = new TestWorld("anna") { Expected = "The notices stay as they are" };
        var anna = world.NewPlayer("anna").LogIn();
        var file = Path.Combine(world.DataFolder, "notices.csv");
        var head = File.ReadAllText(file);

        Write($"{Soup}\n{Medals}");
        Assert.Equal([(NoticeType.Immediately, 3, 10, "Soup is ready, come!"), (NoticeType.Delay, 1, 60, "Double medals!")],
            Added().Select(notice => (notice.NoticeType, notice.RetryTimes, notice.Duration, notice.Content)));

        // What begins later is told then, to those who are here by then.
        var soon = world.Clock.GetUtcNow().AddMinutes(2);
        Write($"{Soup}\n{Medals}\n3,{soon:yyyy-MM-dd HH:mm:ss}Z,,,,Cake!");
        Assert.Equal(2, Added().Count());
        world.Run(120);
        Assert.Equal("Cake!", Added().Last().Content);

        // The machine sleeps for a night: nothing comes later for it.
        soon = world.Clock.GetUtcNow().AddHours(9);
        Write($"{Soup}\n{Medals}\n3,,,,,Cake!\n4,{soon:yyyy-MM-dd HH:mm:ss}Z,,,,Breakfast!" +
            $"\n6,{soon.AddHours(-3):yyyy-MM-dd HH:mm:ss}Z,{soon.AddHours(-2):yyyy-MM-dd HH:mm:ss}Z,,,A star falls!");
        world.Clock.Set(soon.AddSeconds(-10));
        world.Run(5);
        Assert.Equal("Cake!", Added().Last().Content);
        world.Run(10);
        Assert.Equal("Breakfast!", Added().Last().Content);

        // The first one is told to all who come within a day.
        var later = world.NewPlayer("ben").LogIn().Get<NoticeGetResponse>(ReqType.PLAYER_NOTIFICATION_GET).NoticeList[0]!;
        Assert.Equal(24 * 60 * 60 * 1000, later.EndTime - later.StartTime);

        // A mistake takes nothing back, nor is half a sentence told.
        Write("2,yesterday,,,,Double medals!");
        Write($"{Medals}\n5,,,,,Dinner, everybody!");
        Assert.Equal("Breakfast!", Added().Last().Content);
        Assert.Empty(anna.Told<NoticeRemoveMsg>());
        Write(Medals);
        Assert.Equal([1, 3, 4, 6], anna.Told<NoticeRemoveMsg>().Select(remove => remove.NoticeID));
        Assert.Equal([2], anna.Get<NoticeGetResponse>(ReqType.PLAYER_NOTIFICATION_GET).NoticeList.Select(notice => notice!.Id));

        IEnumerable<Notice> Added() => anna.Told<NoticeAddMsg>().Select(add => add.Notice!);

        void Write(string rows)
        {
            var before = File.GetLastWriteTimeUtc(file);
            File.WriteAllText(file, head + rows);
            File.SetLastWriteTimeUtc(file, before.AddSeconds(1));
            world.Run(2);
        }
    }
}
