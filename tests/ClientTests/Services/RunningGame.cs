using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using KeelNetExt;
using NetTests;
using Server;
using WireTests;

namespace ClientTests.Services;

/// <summary>The whole game without a window, with its own server, on a clock that the test turns.</summary>
public sealed class RunningGame : IDisposable
{
    const int Port = 1;

    /// <summary>The keys that steer, and where each leads.</summary>
    public static readonly (Key Key, Vector3 Dir)[] Arrows =
        [(Key.W, Space.Forward), (Key.D, Space.Right), (Key.S, -Space.Forward), (Key.A, -Space.Right)];

    readonly ManualClock clock = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly ServerOptions options;
    PracticeServer? server;
    double blocked;

    /// <param name="expected">The version of the game that the server wants; "" for any.</param>
    /// <param name="robots">Most tests want peace.</param>
    /// <param name="data">A folder with what players have. It stays as it is.</param>
    /// <param name="isPractice">The server comes with a window on this machine. When it is gone, the player's own begins.</param>
    /// <param name="isFriends">The player was told its address.</param>
    public RunningGame(
        string user = "anna", string expected = "", RobotBehaviour robots = RobotBehaviour.Stroll, string? data = null, bool isPractice = false,
        bool isFriends = false)
    {
        if (data != null) Copy(new(data), folder);
        Network = new MemoryNetwork(clock);
        var log = new Log(null);
        log.MessageLogged += (level, message) => { if (level == LogLevel.Error) Errors.Add(message); };
        Loop.Log = log;
        options = new ServerOptions
        {
            DataFolder = Path.Combine(folder.FullName, "server"), Port = Port, Time = clock, Network = Network, Log = log,
            Random = new Random(1), GameMasters = [user, "ben", "carl"], RobotBehaviour = robots,
        };
        StartServer();
        GameApp.Start(new GameOptions
        {
            DataFolder = folder.FullName, UserName = user, Time = clock, Network = Network,
            Server = new("Shelf", "127.0.0.1", isPractice ? 0 : Port, version: expected) { IsFriendServer = isFriends }, PracticePort = FindServer,
        });
        Udp = new Firewall(Network);
        Runner.KcpInstance = new Runner(new KcpTransport(clock, Udp));
    }

    public MemoryNetwork Network { get; }

    /// <summary>The player's way by UDP alone.</summary>
    internal Firewall Udp { get; }

    public PracticeServer Server => server!;

    /// <summary>The newest match, as the server has it.</summary>
    internal Server.Match Match => Server.Matches.Running[^1];

    /// <summary>Raised after each frame.</summary>
    public event Action? Stepped;

    public List<string> Errors { get; } = [];

    /// <summary>Seconds for which the player could press nothing, at the worst.</summary>
    public double LongestBlock { get; private set; }

    /// <summary>What a dialog tells the player; none when there is no dialog.</summary>
    public static string? Message => Scenes.Find<MessageDialog>()?.myText.Content;

    /// <summary>A player without a world, on the same server and in the same time.</summary>
    internal LinkPlayer NewPlayer(string userName, string password = "secret")
    {
        var runner = new Runner(new KcpTransport(clock, Network));
        var player = new LinkPlayer(userName, Port, runner, () => Run(1.0 / PracticeServer.StepsPerSecond)) { Password = password };
        Stepped += player.Update;
        return player;
    }

    public void StartServer() => server = new PracticeServer(options);

    int FindServer()
    {
        if (server == null) StartServer();
        return Port;
    }

    /// <param name="silently">Nobody hears that it has gone, as if its machine had lost its power.</param>
    public void StopServer(bool silently = false)
    {
        Network.IsDown = silently;
        server?.Dispose();
        server = null;
        Network.IsDown = false;
    }

    /// <param name="stepsAFrame">Steps of the server for each frame of the game: more for a machine that is slow, or sleeps.</param>
    public void Run(double seconds, int stepsAFrame = 1)
    {
        const double step = 1.0 / PracticeServer.StepsPerSecond;
        var steps = 0;
        for (var left = seconds; left > step / 2; left -= step)
        {
            clock.Turn(step);
            server?.Step();
            steps++;
            if (steps % stepsAFrame != 0) continue;
            Loop.Step(step * stepsAFrame);
            Stepped?.Invoke();
            blocked = UserOperateBlockManager.Instance is { Block: true } ? blocked + step : 0;
            LongestBlock = Math.Max(LongestBlock, blocked);
        }
    }

    /// <summary>For so long nothing gets through the network.</summary>
    public void Cut(double seconds)
    {
        Network.IsDown = true;
        Run(seconds);
        Network.IsDown = false;
    }

    public void Until(Func<bool> done, string what, double lookEvery = 1)
    {
        for (var second = 0.0; !done(); second += lookEvery)
        {
            Assert.True(second < 60, $"{what} doesn't come. {string.Join('\n', Errors)}");
            Run(lookEvery);
        }
    }

    /// <summary>Presses the button of the login window and waits until the lobby is free.</summary>
    public void LogIn()
    {
        PressPlay();
        Until(() => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<LoginPanel>() == null, "The player");
    }

    public void PressPlay()
    {
        Until(() => Scenes.Find<LoginPanel>() is { myLoginBtn.Obj.ActiveInTree: true }, "The login window");
        Scenes.Find<LoginPanel>()!.myLoginBtn.Click();
    }

    /// <summary>Sees the result of a match to its end, and goes back to the lobby.</summary>
    public void SeeResult()
    {
        Until(() => Scenes.Find<AwardPanel>()?.myCloseBtn is { Obj.ActiveInTree: true }, "The way out of the result");
        Scenes.Find<AwardPanel>()!.myCloseBtn!.Click();
        Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
    }

    /// <summary>Starts a match and waits until it is played.</summary>
    /// <param name="toy">The class of the own one; 0 for that of the lobby.</param>
    public void Play(int mode, int toy = 0)
    {
        OperStartGame.DoOperation(mode, toy, 0);
        AwaitMatch();
    }

    /// <summary>Waits until the match is played that has been asked for.</summary>
    public void AwaitMatch() => Until(() => MeManager.MainGame is { Started: true } && Scenes.Find<GameUI>() != null, "The match");

    /// <summary>To be asked after any scene: whoever was there knows the same of himself and his team as one who enters now.</summary>
    public void KnowsWhatNewcomersKnow()
    {
        var known = Known();
        DeviceManager.Instance.Logout();
        Run(1);
        LogIn();
        Run(1);
        Assert.Equal(Known(), known);

        static List<string> Known()
        {
            var records = new MySerializable?[] { MeManager.MainPlayer, MeManager.MainTeam }.OfType<MySerializable>();
            return [.. records.SelectMany(Lister.List).Select(value => $"{value}").Order()];
        }
    }

    /// <summary>Presses a key and lets it go.</summary>
    public void Tap(Key key, double seconds = 0.1)
    {
        Press(key, true);
        Run(seconds);
        Press(key, false);
        Run(seconds);
    }

    /// <summary>Presses or releases a key; the next frame notices.</summary>
    public static void Press(Key key, bool down) => Input.Push(new(down ? InputKind.KeyDown : InputKind.KeyUp, Key: key));

    public void Dispose()
    {
        ConnectManager.Instance.Leave(null);
        Loop.Reset();
        Loop.Log = Log.Console;
        Preferences.Current = new Preferences();
        PasswordStore.Folder = null;
        server?.Dispose();
        folder.Delete(recursive: true);
    }

    static void Copy(DirectoryInfo from, DirectoryInfo to)
    {
        foreach (var file in from.EnumerateFiles()) file.CopyTo(Path.Combine(to.FullName, file.Name));
        foreach (var part in from.EnumerateDirectories()) Copy(part, to.CreateSubdirectory(part.Name));
    }
}
