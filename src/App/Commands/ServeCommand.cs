/*
 * Runs the practice server as a process of its own until a signal stops it, and turns command-line
 * options into server settings. Run starts the server and then blocks; the signal handler only
 * wakes it, so that cleanup happens as Run returns.
 */
using System.Net;
using System.Runtime.InteropServices;
using Base;
using Server;

namespace App;

/// <summary>The "serve" command, which runs the practice server without the game.</summary>
static class ServeCommand
{
    public static int Run(Options options)
    {
        WindowsPlatform.RaiseTimerResolution();
        // Logs to standard error, which keeps messages apart from the address and folder printed
        // to standard output.
        var log = new Log(Console.Error, TimeProvider.System) { MinLevel = Log.Console.MinLevel };
        using var server = PracticeServer.Start(GetServerOptions(options, isDedicated: true) with { Log = log });
        Console.WriteLine($"Listening on {server.Address}");
        Console.WriteLine($"Data in {server.DataFolder}");
        // Disposal runs in reverse order: first the signal registrations, then this event, which
        // their handler sets, and the server last.
        using var stopRequested = new ManualResetEventSlim();
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        // Sent when the terminal is closed.
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
        stopRequested.Wait();
        return 0;

        void Stop(PosixSignalContext signal)
        {
            // Without this, the signal's default handling would end the process before Run could
            // dispose the server.
            signal.Cancel = true;
            stopRequested.Set();
        }
    }

    /// <summary>
    /// Returns the server settings from the command line. With another data folder, the game's own server uses any free port.
    /// </summary>
    public static ServerOptions GetServerOptions(Options options, bool isDedicated = false)
    {
        var server = new ServerOptions { IsDedicated = isDedicated };
        if (options["data"] is { } data)
            server = server with { DataFolder = Path.Combine(data, "server"), Port = isDedicated ? server.Port : 0 };
        // Must follow the data folder, so that a given port replaces the 0 set there.
        if (options["port"] is { } port) server = server with { Port = ParsePort(port) };
        if (options["address"] is { } address) server = server with { Address = ParseAddress(address) };
        return server with { GameMasters = options.GetList("masters", ','), ShowsDebugTags = options.Has("marks") };
    }

    /// <summary>
    /// The ushort range does the checking: 70000 and -1 are refused, but 0 passes and requests any
    /// free port.
    /// </summary>
    static int ParsePort(string text) => ushort.TryParse(text, out var port)
        ? port
        : throw new OptionException($"--port needs a number up to {ushort.MaxValue}, not {text}.");

    static IPAddress ParseAddress(string text) => IPAddress.TryParse(text, out var address)
        ? address
        : throw new OptionException($"--address needs an IP address, such as 0.0.0.0 for all networks, not {text}.");
}
