using System.Net;
using Base;
using KeelNetExt;

namespace Server;

/// <summary>Robots fight, or only run about, or stand still.</summary>
public enum RobotBehaviour { Fight, Stroll, Rest }

/// <summary>Where the practice server listens and where it keeps its data.</summary>
public sealed record ServerOptions
{
    public const int DefaultPort = 9222;

    /// <summary>Where the game keeps what belongs to this machine's user.</summary>
    public static string UserDataFolder { get; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tumblix");

    /// <summary>Accounts, teams, chat and pictures lie here.</summary>
    public string DataFolder { get; init; } = Path.Combine(UserDataFolder, "server");

    /// <summary>Only this machine, unless told otherwise: passwords travel in the clear.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>
    /// The port for TCP and UDP. For 0 a free one is chosen, and also when it is taken, unless the server stands alone.
    /// </summary>
    public int Port { get; init; } = DefaultPort;

    /// <summary>Whether it runs without a window of the game. Somebody who ends it may start it anew.</summary>
    public bool IsDedicated { get; init; }

    /// <summary>User names of the game masters.</summary>
    public IReadOnlyCollection<string> GameMasters { get; init; } = [];

    /// <summary>Game masters see over each toy of a match what it does, and what a robot is after.</summary>
    public bool ShowsDebugTags { get; init; }

    /// <summary>What the robots of matches are up to, to try things out in peace.</summary>
    public RobotBehaviour RobotBehaviour { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;
    public Log Log { get; init; } = Log.Console;
#pragma warning disable RS0030 // Where all others get theirs.
    public Random Random { get; init; } = Random.Shared;
#pragma warning restore RS0030

    /// <summary>A network in memory in place of the machine's. All links to the server go over it.</summary>
    public IDatagramNetwork? Network { get; init; }
}
