using Base;
using KeelNetExt;
using Server;

namespace App;

/// <summary>
/// A practice server on the game's own thread. Both use the same manual clock and an in-memory network, so time passes as fast as it can be
/// computed, and every run is the same.
/// </summary>
sealed class InProcessServer : IDisposable
{
    public const int Port = 1;
    const double StepSeconds = 1.0 / PracticeServer.StepsPerSecond;

    readonly bool isTemporary, marks;
    readonly string[] gameMasters;
    double accumulatedSeconds;

    /// <param name="folder">
    /// The data folder of the server and the game, or null for a temporary one that is deleted with the server.
    /// </param>
    /// <param name="marks">Whether game masters see what each toy is doing.</param>
    /// <param name="gameMasters">User names of the game masters.</param>
    public InProcessServer(string? folder = null, bool marks = false, params string[] gameMasters)
    {
        (this.marks, this.gameMasters) = (marks, gameMasters);
        isTemporary = folder == null;
        Folder = folder ?? Directory.CreateTempSubdirectory("tumblix").FullName;
        Network = new MemoryNetwork(Clock);
        Server = Start();
    }

    public string Folder { get; }
    public ManualClock Clock { get; } = new();
    public MemoryNetwork Network { get; }
    public PracticeServer Server { get; private set; }

    /// <summary>Advances the clock and the server. To be called before each frame of the game.</summary>
    public void Advance(double seconds)
    {
        Clock.Advance(seconds);
        for (accumulatedSeconds += seconds; accumulatedSeconds >= StepSeconds - 0.0001; accumulatedSeconds -= StepSeconds) Server.Step();
    }

    /// <summary>Restarts the server, which then doesn't know who was connected.</summary>
    public void Restart()
    {
        Server.Dispose();
        Server = Start();
    }

    public void Dispose()
    {
        Server.Dispose();
        if (isTemporary) Directory.Delete(Folder, recursive: true);
    }

    PracticeServer Start() => new(new ServerOptions
    {
        DataFolder = Path.Combine(Folder, "server"), Port = Port, Time = Clock, Network = Network, Random = new Random(1),
        GameMasters = gameMasters, ShowsDebugTags = marks,
    });
}
