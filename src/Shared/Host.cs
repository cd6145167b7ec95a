using Base;

namespace Common;

/// <summary>
/// The program that the shared code runs in: a client or a server. Each thread carries its own, so that both
/// can live in one process with clocks and worlds of their own.
/// </summary>
public sealed class Host
{
    [ThreadStatic] static Host? current;

    public Host() => Clock = new TimeManager(this);

    /// <summary>The host of this thread; a plain one until another is set.</summary>
    public static Host Current { get => current ??= new Host(); set => current = value; }

    public TimeProvider Time { get; init; } = TimeProvider.System;
    public Log Log { get; init; } = Log.Console;
    public ContentFiles Content { get; init; } = ContentFiles.Shipped;

#pragma warning disable RS0030 // Where all others get theirs.
    /// <summary>A clock that is turned by hand goes the same way each time, and so does chance.</summary>
    public Random Random { get => field ??= Time == TimeProvider.System ? Random.Shared : new Random(1); init; }
#pragma warning restore RS0030

    /// <summary>Settings that only servers and tools have.</summary>
    public SharedSecrets? Secrets { get; init; }

    /// <summary>The clock of the match.</summary>
    public TimeManager Clock { get; }

    /// <summary>By how much calendar time runs ahead, for trying things out.</summary>
    public TimeShift CalendarShift { get; } = new();

    /// <summary>
    /// Seconds between the last two rounds in which messages were handled. After a long gap their server times are
    /// stale, and the clock ignores them.
    /// </summary>
    public float LastDeltaTime { get; set; }

    /// <summary>The text of a key in the user's language; the key itself where there is none.</summary>
    public Func<string, string> GetText { get; set; } = key => key;

    /// <summary>The world that shows the running match; none on a server.</summary>
    public IWorld? World { get; set; }
}
