using System.Net;
using Base;
using KeelNetExt;

namespace Server;

/// <summary>What robots do in matches: fight, only run about, or stand still.</summary>
public enum RobotBehaviour { Fight, Stroll, Rest }

/// <summary>The settings of the practice server, such as its address and data folder.</summary>
public sealed record ServerOptions
{
    public const int DefaultPort = 9222;

    /// <summary>The folder in which the game keeps the data of this machine's user.</summary>
    public static string UserDataFolder { get; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tumblix");

    /// <summary>The folder for accounts, teams, chat and images.</summary>
    public string DataFolder { get; init; } = Path.Combine(UserDataFolder, "server");

    /// <summary>The address to listen on. By default only this machine can connect, because passwords aren't encrypted.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>
    /// The port for TCP and UDP, or 0 for any free one. If it is taken, another free port is used, unless the server is a dedicated one.
    /// </summary>
    public int Port { get; init; } = DefaultPort;

    /// <summary>
    /// Whether the server runs without the game. If such a server stops, the game waits a moment before it takes over the data, because
    /// somebody may be restarting the server.
    /// </summary>
    public bool IsDedicated { get; init; }

    /// <summary>User names of the game masters.</summary>
    public IReadOnlyCollection<string> GameMasters { get; init; } = [];

    /// <summary>Whether game masters see above each toy what it is doing, and which goal a robot has.</summary>
    public bool ShowsDebugTags { get; init; }

    /// <summary>What robots do in matches. If they don't fight, things can be tried out undisturbed.</summary>
    public RobotBehaviour RobotBehaviour { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;
    public Log Log { get; init; } = Log.Console;
#pragma warning disable RS0030 // All other code gets its random numbers from here.
    public Random Random { get; init; } = Random.Shared;
#pragma warning restore RS0030

    /// <summary>An in-memory network to use instead of the machine's. All connections to the server go through it.</summary>
    public IDatagramNetwork? Network { get; init; }
}
