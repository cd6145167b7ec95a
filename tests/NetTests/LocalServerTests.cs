using App;
using Base;
using Server;

namespace NetTests;

/// <summary>Which server a window of the game plays on, when others are there or have been.</summary>
public class LocalServerTests
{
    [Fact]
    public void A_server_that_stood_alone_can_be_started_anew_before_the_window_takes_its_data()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix");
        var clock = new ManualClock();
        var options = new ServerOptions { DataFolder = folder.FullName, Port = 0, Time = clock, Log = new Log(null) };
        var alone = PracticeServer.Start(options with { IsDedicated = true });
        using (var window = new LocalServer(options))
        {
            for (var start = 0; start < 2; start++)
            {
                Assert.Equal(alone.Address.Port, window.FindPort());
                clock.Turn(100);
                alone.Dispose();
                Look(window, times: 5, pause: 1);
                alone = PracticeServer.Start(options with { IsDedicated = true });
            }
            alone.Dispose();
            // On Windows a link to nobody takes two seconds to fail.
            Look(window, times: 5, pause: 2.4);
            Assert.Throws<DataInUseException>(() => PracticeServer.Start(options));
        }
        folder.Delete(recursive: true);

        void Look(LocalServer window, int times, double pause)
        {
            for (var look = 0; look < times; look++)
            {
                window.FindPort();
                clock.Turn(pause);
            }
        }
    }

    [Fact]
    public void A_server_that_stands_alone_moves_to_no_port_that_friends_do_not_know()
    {
        var folders = Enumerable.Range(0, 2).Select(_ => Directory.CreateTempSubdirectory("tumblix").FullName).ToArray();
        using (var first = PracticeServer.Start(new ServerOptions { DataFolder = folders[0], Port = 0, Log = new Log(null) }))
        {
            var next = new ServerOptions { DataFolder = folders[1], Port = first.Address.Port, Log = new Log(null) };
            Assert.Throws<IOException>(() => PracticeServer.Start(next with { IsDedicated = true }));
            using var window = PracticeServer.Start(next);
            Assert.NotEqual(first.Address.Port, window.Address.Port);
        }
        foreach (var folder in folders) Directory.Delete(folder, recursive: true);
    }
}
