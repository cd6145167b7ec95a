using KeelNetExt;

namespace Client;

/// <summary>Startup options of the game.</summary>
public sealed record GameOptions
{
    /// <summary>The folder for the player's settings and passwords. If null, both are lost when the program ends.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Returns the port of the practice server. Called for every connection, because the port can change.</summary>
    public Func<int> PracticePort { get; init; } = () => 0;

    /// <summary>The only available server, or null to use the server list.</summary>
    public ServerConfig? Server { get; init; }

    /// <summary>The name of the player's account, or null to use this machine's account.</summary>
    public string? UserName { get; init; }

    /// <summary>Whether to show the map editor's markers.</summary>
    public bool ShowMapMarks { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>An in-memory network, or null to use real sockets.</summary>
    public IDatagramNetwork? Network { get; init; }
}
