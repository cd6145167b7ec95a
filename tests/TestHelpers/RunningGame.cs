using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using KeelNetExt;
using Server;

namespace TestHelpers;

/// <summary>The whole game without a window, with a server of its own and a manual clock.</summary>
public sealed class RunningGame : IDisposable
{
    const int Port = 1;

    /// <summary>The keys that move the player's toy, and the direction of each.</summary>
    public static readonly (Key Key, Vector3 Dir)[] MoveKeys =
        [(Key.W, Space.Forward), (Key.D, Space.Right), (Key.S, -Space.Forward), (Key.A, -Space.Right)];

    readonly ManualClock clock = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly ServerOptions options;
    readonly List<TestPlayer> otherPlayers = [];
    PracticeServer? server;
    double blockedSeconds;

    /// <param name="expectedVersion">The version of the game that the server expects; "" for any.</param>
    /// <param name="robots">By default robots don't fight, so that they don't disturb the test.</param>
    /// <param name="data">A folder with the data of players. It is copied and never changed.</param>
    /// <param name="isPractice">Whether the server belongs to a window on this machine. If it ends, the player's window starts one.</param>
    /// <param name="isFriendServer">Whether the server is that of a friend, whose address the player has entered.</param>
    /// <param name="seed">The seed of the server's random numbers, which decide what robots do.</param>
    public RunningGame(
        string user = "anna", string expectedVersion = "", RobotBehaviour robots = RobotBehaviour.Stroll, string? data = null,
        bool isPractice = false, bool isFriendServer = false, int seed = 1)
    {
        if (data != null) Copy(new(data), folder);
        Network = new MemoryNetwork(clock);
        var log = new Log(null);
        log.MessageLogged += (level, message) => { if (level == LogLevel.Error) Errors.Add(message); };
        Loop.Log = log;
        options = new ServerOptions
        {
            DataFolder = Path.Combine(folder.FullName, "server"), Port = Port, Time = clock, Network = Network, Log = log,
            Random = new Random(seed), GameMasters = [user, "ben", "carl"], RobotBehaviour = robots,
        };
        StartServer();
        GameApp.Start(new GameOptions
        {
            DataFolder = folder.FullName, UserName = user, Time = clock, Network = Network,
            Server = new("Shelf", "127.0.0.1", isPractice ? 0 : Port, version: expectedVersion) { IsFriendServer = isFriendServer },
            PracticePort = FindServer,
        });
        Udp = new Firewall(Network);
        Runner.KcpInstance = new Runner(new KcpTransport(clock, Udp));
    }

    public MemoryNetwork Network { get; }

    /// <summary>The player's connections over UDP, which can be blocked separately.</summary>
    internal Firewall Udp { get; }

    public PracticeServer Server => server!;

    /// <summary>The newest match on the server.</summary>
    internal Server.Match Match => Server.Matches.Running[^1];

    /// <summary>Raised after each frame.</summary>
    public event Action? Stepped;

    public List<string> Errors { get; } = [];

    /// <summary>The longest time for which the player's input was blocked.</summary>
    public double LongestBlockSeconds { get; private set; }

    /// <summary>The text of the open message dialog, or null if there is none.</summary>
    public static string? Message => Scenes.Find<MessageDialog>()?.myText.Content;

    /// <summary>Creates another player on the same server and clock, who has a connection but no game world.</summary>
    internal TestPlayer NewPlayer(string userName, string password = "secret")
    {
        var runner = new Runner(new KcpTransport(clock, Network));
        var player = new TestPlayer(userName, Port, runner, () => Run(1.0 / PracticeServer.StepsPerSecond)) { Password = password };
        otherPlayers.Add(player);
        return player;
    }

    public void StartServer() => server = new PracticeServer(options);

    int FindServer()
    {
        if (server == null) StartServer();
        return Port;
    }

    /// <param name="silently">Whether the connections aren't closed, as if the server's machine had lost its power.</param>
    public void StopServer(bool silently = false)
    {
        Network.IsDown = silently;
        server?.Dispose();
        server = null;
        Network.IsDown = false;
    }

    /// <param name="stepsPerFrame">
    /// Server steps per frame of the game. More than one simulates a machine that is slow or asleep. The other players have their own.
    /// </param>
    public void Run(double seconds, int stepsPerFrame = 1)
    {
        const double step = 1.0 / PracticeServer.StepsPerSecond;
        var steps = 0;
        for (var left = seconds; left > step / 2; left -= step)
        {
            clock.Advance(step);
            server?.Step();
            steps++;
            if (steps % stepsPerFrame == 0)
            {
                Loop.Step(step * stepsPerFrame);
                Stepped?.Invoke();
                blockedSeconds = UserOperateBlockManager.Instance is { Block: true } ? blockedSeconds + step : 0;
                LongestBlockSeconds = Math.Max(LongestBlockSeconds, blockedSeconds);
            }
            foreach (var player in otherPlayers) player.Update();
        }
    }

    /// <summary>Interrupts the network for the given time.</summary>
    public void InterruptNetwork(double seconds)
    {
        Network.IsDown = true;
        Run(seconds);
        Network.IsDown = false;
    }

    public void Until(Func<bool> done, string what, double checkInterval = 1)
    {
        for (var second = 0.0; !done(); second += checkInterval)
        {
            Assert.True(second < 60, $"Timed out after 60 s. Expected: {what}. {string.Join('\n', Errors)}");
            Run(checkInterval);
        }
    }

    /// <summary>Presses the button of the login window, and waits until the player is logged in and the window is closed.</summary>
    public void LogIn()
    {
        PressPlay();
        Until(() => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<LoginPanel>() == null, "The login");
    }

    public void PressPlay()
    {
        Until(() => Scenes.Find<LoginPanel>() is { myLoginBtn.Obj.ActiveInTree: true }, "The login window");
        Scenes.Find<LoginPanel>()!.myLoginBtn.Click();
    }

    /// <summary>Waits until the result of a match can be closed, and returns to the lobby.</summary>
    public void CloseResult()
    {
        Until(ShowPrizes, "The close button of the result");
        Scenes.Find<AwardPanel>()!.myCloseBtn!.Click();
        Until(() => Scenes.Find<LobbyUIRoot>() != null, "The lobby");
    }

    /// <summary>Presses the buttons of the result that lead to the prizes, and returns whether these are visible.</summary>
    public static bool ShowPrizes()
    {
        if (Scenes.Find<GameTeamCompletePanel>() is { } result)
            foreach (var button in new[] { result.myCloseBtn, result.myCloseMvpBtn })
                if (button is { Interactable: true, Obj.ActiveInTree: true }) button.Click();
        return Scenes.Find<AwardPanel>()?.myCloseBtn is { Obj.ActiveInTree: true };
    }

    /// <summary>Starts a match and waits until it has begun.</summary>
    /// <param name="toy">The class of the player's toy; 0 for the one selected in the lobby.</param>
    public void Play(int mode, int toy = 0)
    {
        OperStartGame.DoOperation(mode, toy, 0);
        WaitForMatch();
    }

    /// <summary>Waits until the requested match has begun.</summary>
    public void WaitForMatch() => Until(() => MeManager.MainGame is { Started: true } && Scenes.Find<GameUI>() != null, "The match");

    /// <summary>Logs in again and checks that player and team are the same as before. Otherwise the client has missed a change.</summary>
    public void AssertMatchesFreshLogin()
    {
        var before = GetRecords();
        DeviceManager.Instance.Logout();
        Run(1);
        LogIn();
        Run(1);
        Assert.Equal(GetRecords(), before);

        static List<string> GetRecords()
        {
            var records = new MySerializable?[] { MeManager.MainPlayer, MeManager.MainTeam }.OfType<MySerializable>();
            return [.. records.SelectMany(Lister.List).Select(value => $"{value}").Order()];
        }
    }

    /// <summary>Presses and releases a key.</summary>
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
        // A game that has never run a frame has no connections yet.
        if (MyKeelNetwork.Instance != null) ConnectManager.Instance.Leave(null);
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
        foreach (var subfolder in from.EnumerateDirectories()) Copy(subfolder, to.CreateSubdirectory(subfolder.Name));
    }
}
