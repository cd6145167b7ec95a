using Base;
using Common;

namespace Server;

/// <summary>
/// Plays matches between robots as fast as they can be computed, to test and measure game modes. Needs neither a server nor clients.
/// </summary>
sealed class MatchSimulator : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("robots").FullName;
    readonly ManualClock clock = new();
    readonly Outbox outbox = new();
    readonly DataStore store;

    /// <summary>Replaces the host of the calling thread, so don't use that thread for anything else.</summary>
    /// <param name="log">Receives the errors.</param>
    public MatchSimulator(int seed, Log log, int rank = 4)
    {
#pragma warning disable RS0030 // The same seed plays the same matches.
        Host.Current = new Host { Time = clock, Log = log, Random = new Random(seed), Content = Host.Current.Content };
#pragma warning restore RS0030
        PracticeServer.LoadTables();
        store = DataStore.Open(Path.Combine(folder, "server.db"));
        RobotAccounts.CreateMissing(store.Accounts);
        foreach (var account in store.Accounts.All) account.Player.Rank = rank;
    }

    /// <summary>Plays a match until it ends, or for a limited number of seconds.</summary>
    /// <param name="onStep">Called after each step once the match has started.</param>
    public Match Play(int mode, int maxSeconds = 900, Action<Match>? onStep = null)
    {
        var match = new Match(GameManager.Instance.CreateGame(mode)!, store, outbox) { IsUnattended = true };
        for (var step = 1; !match.Game.End && !match.IsClosed && step < maxSeconds * PracticeServer.StepsPerSecond; step++)
        {
            clock.Advance(1.0 / PracticeServer.StepsPerSecond);
            match.Step();
            outbox.Clear();
            if (match.Game.Started) onStep?.Invoke(match);
        }
        return match;
    }

    public void Dispose()
    {
        store.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
