using Base;
using Client;
using Engine;
using KeelNetExt;
using Server;

namespace Bench;

/// <summary>
/// The whole game with its server in one process and on a manual clock, for real fights of four against four with weapons and tricks.
/// Robots control all toys, including the player's, and do the same in every run.
/// </summary>
sealed class RealFight : IDisposable
{
    const int Mode = 10, Port = 1;

    /// <summary>The size of the IP and UDP headers in bytes.</summary>
    const int HeaderBytes = 28;

    readonly ManualClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("tumblix-bench").FullName;
    readonly PracticeServer server;
    readonly SoundDevice sound;

    public RealFight()
    {
        var network = new MemoryNetwork(clock);
        network.DatagramSent += (from, _, length) =>
        {
            ref var traffic = ref from.Port == Port ? ref Download : ref Upload;
            traffic = (traffic.Packets + 1, traffic.Bytes + length + HeaderBytes);
        };
        server = new PracticeServer(new ServerOptions
        {
            DataFolder = Path.Combine(folder, "server"), Port = Port, Time = clock, Network = network, Random = new Random(1),
        });
        GameApp.Start(new GameOptions
        {
            DataFolder = folder, UserName = "bench", PracticePort = () => Port, Time = clock, Network = network,
        });
        Window = new GameWindow("bench", hidden: true);
        sound = new SoundDevice();
    }

    /// <summary>The client's network traffic.</summary>
    public (int Packets, int Bytes) Download, Upload;

    public GameWindow Window { get; }

    /// <summary>Logs a new player in and waits for the lobby.</summary>
    /// <param name="step">Plays one frame, here and in the methods below.</param>
    public void LogIn(Action step)
    {
        RunUntil(() => Scenes.Find<LoginPanel>() != null, step);
        var me = SampleState.Load("player");
        me.ImageURLDict.Clear();
        server.Add(me);
        SampleState.Connect(server.LoginWithoutPassword(me.Id));
        RunUntil(() => LobbyUIRoot.Instance is { RootUIReady: true }, step);
    }

    /// <summary>Takes the player from the lobby into a match, up to the frame in which it begins.</summary>
    public void Begin(Action step)
    {
        server.Start(MeManager.Instance.PlayerId, Mode);
        RunUntil(() => MeManager.MainCharacter != null, step);
        server.HandOverToRobot(MeManager.Instance.PlayerId);
        RunUntil(() => MeManager.MainGame!.Started, step);
    }

    /// <summary>Ends the match and returns to the lobby after its result was shown.</summary>
    public void ReturnToLobby(Action step)
    {
        server.Win(MeManager.Instance.PlayerId);
        RunUntil(() => Scenes.Find<AwardPanel>()?.myCloseBtn is { Obj.ActiveInTree: true }, step);
        Scenes.Find<AwardPanel>()!.myCloseBtn!.Click();
        RunUntil(() => LobbyUIRoot.Instance is { RootUIReady: true }, step);
    }

    /// <summary>
    /// Advances the clock and the server. Don't count this as part of a frame, because in the game the server has its own thread.
    /// </summary>
    public void Advance(double seconds)
    {
        clock.Advance(seconds);
        server.Step();
    }

    static void RunUntil(Func<bool> condition, Action step)
    {
        const int maxFrames = 60 * PracticeServer.StepsPerSecond;
        for (var frame = 0; !condition(); frame++)
        {
            if (frame > maxFrames) throw new InvalidOperationException("The player couldn't enter or leave the match in time.");
            step();
        }
    }

    public void Dispose()
    {
        Loop.Reset();
        sound.Dispose();
        Window.Dispose();
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
