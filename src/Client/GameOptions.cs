using KeelNetExt;

namespace Client;

/// <summary>How a run of the game begins.</summary>
public sealed record GameOptions
{
    /// <summary>Keeps the player's settings and passwords; without one they go with the program.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Finds the practice server's port, each time that the player connects to it.</summary>
    public Func<int> PracticePort { get; init; } = () => 0;

    /// <summary>The only server to choose from, in place of the list.</summary>
    public ServerConfig? Server { get; init; }

    /// <summary>Who plays, if not the user of this machine.</summary>
    public string? UserName { get; init; }

    /// <summary>Shows on maps what players don't see.</summary>
    public bool ShowMapMarks { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>A network in memory in place of the machine's.</summary>
    public IDatagramNetwork? Network { get; init; }
}
