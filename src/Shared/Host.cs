using Base;

namespace Common;

/// <summary>
/// The environment that the shared code runs in: a client or a server. The current host is set for each thread, so that a client and a
/// server can run in one process with separate clocks and worlds.
/// </summary>
public sealed class Host
{
    [ThreadStatic] static Host? current;

    public Host() => Clock = new TimeManager(this);

    /// <summary>The current thread's host. If none has been assigned, a default host is created.</summary>
    public static Host Current { get => current ??= new Host(); set => current = value; }

    public TimeProvider Time { get; init; } = TimeProvider.System;
    public Log Log { get; init; } = Log.Console;
    public ContentFiles Content { get; init; } = ContentFiles.Shipped;

#pragma warning disable RS0030 // All other code gets its random numbers from here.
    /// <summary>
    /// The random number generator. Unless the host uses the system clock, it has a fixed seed, so that runs are reproducible.
    /// </summary>
    public Random Random { get => field ??= Time == TimeProvider.System ? Random.Shared : new Random(1); init; }
#pragma warning restore RS0030

    /// <summary>Secrets that only servers and tools have.</summary>
    public SharedSecrets? Secrets { get; init; }

    /// <summary>The clock of the match.</summary>
    public TimeManager Clock { get; }

    /// <summary>Offset that is added to calendar time, for testing.</summary>
    public TimeShift CalendarShift { get; } = new();

    /// <summary>
    /// Seconds between the last two network updates. After a long frame, received server times are outdated, so the clock ignores them.
    /// </summary>
    public float LastDeltaTime { get; set; }

    /// <summary>Translates a text key into the user's language. Returns the key itself if there is no translation.</summary>
    public Func<string, string> GetText { get; set; } = key => key;

    /// <summary>The world that displays the running match; null on a server.</summary>
    public IWorld? World { get; set; }
}
