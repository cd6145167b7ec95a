using Base;
using Client;
using Common;
using Engine;
using KeelNetExt;
using Server;

namespace ClientTests.Services;

/// <summary>The whole game without a window, with its own server, on a clock that the test turns.</summary>
public sealed class RunningGame : IDisposable
{
    const int Port = 1;

    readonly HandClock clock = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly PracticeServer server;

    public RunningGame(string user = "anna")
    {
        Network = new MemoryNetwork(clock);
        var log = new Log(null);
        log.Written += (level, message) => { if (level == LogLevel.Error) Errors.Add(message); };
        Loop.Log = log;
        server = new PracticeServer(new ServerOptions
        {
            DataFolder = Path.Combine(folder.FullName, "server"), Port = Port, Time = clock, Network = Network, Log = log, Random = new Random(1), GameMasters = [user],
        });
        GameApp.Start(new GameOptions { DataFolder = folder.FullName, UserName = user, PracticePort = () => Port, Time = clock, Network = Network });
    }

    public MemoryNetwork Network { get; }
    public PracticeServer Server => server;
    public List<string> Errors { get; } = [];

    public void Run(double seconds)
    {
        const double step = 1.0 / PracticeServer.StepsASecond;
        for (var left = seconds; left > step / 2; left -= step)
        {
            clock.Turn(step);
            server.Step();
            Loop.Step(step);
        }
    }

    public void Until(Func<bool> done, string what)
    {
        for (var second = 0; !done(); second++)
        {
            Assert.True(second < 60, $"{what} doesn't come. {string.Join('\n', Errors)}");
            Run(1);
        }
    }

    /// <summary>Presses the button of the login window and waits until the lobby is free.</summary>
    public void LogIn()
    {
        Until(() => Scenes.Find<LoginPanel>() is { myLoginBtn.Obj.ActiveInTree: true }, "The login window");
        Scenes.Find<LoginPanel>()!.myLoginBtn.Click();
        Until(() => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<LoginPanel>() == null, "The player");
    }

    public void Dispose()
    {
        ConnectManager.Instance.UnlinkPlayer(true);
        Loop.Reset();
        Loop.Log = Log.Console;
        Preferences.Current = new Preferences();
        server.Dispose();
        folder.Delete(recursive: true);
    }
}
