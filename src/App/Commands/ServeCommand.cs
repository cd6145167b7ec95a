using System.Net;
using System.Runtime.InteropServices;
using Base;
using Server;

namespace App;

/// <summary>Runs the practice server alone.</summary>
static class ServeCommand
{
    public static int Run(Options options)
    {
        WindowsPlatform.RaiseTimerResolution();
        var log = new Log(Console.Error, TimeProvider.System) { MinLevel = Log.Console.MinLevel };
        using var server = PracticeServer.Start(GetServerOptions(options, standsAlone: true) with { Log = log });
        Console.WriteLine($"Listening on {server.Address}");
        Console.WriteLine($"Data in {server.DataFolder}");
        using var end = new ManualResetEventSlim();
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        // Its terminal is closed.
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
        end.Wait();
        return 0;

        void Stop(PosixSignalContext signal)
        {
            signal.Cancel = true;
            end.Set();
        }
    }

    /// <summary>The server that the command line asks for. The game's own takes a free port if it has another data folder.</summary>
    public static ServerOptions GetServerOptions(Options options, bool standsAlone = false)
    {
        var server = new ServerOptions { IsDedicated = standsAlone };
        if (options["data"] is { } data)
            server = server with { DataFolder = Path.Combine(data, "server"), Port = standsAlone ? server.Port : 0 };
        if (options["port"] is { } port) server = server with { Port = ParsePort(port) };
        if (options["address"] is { } address) server = server with { Address = ParseAddress(address) };
        return server with { GameMasters = options.GetList("masters", ','), ShowsDebugTags = options.Has("marks") };
    }

    static int ParsePort(string text) => ushort.TryParse(text, out var port)
        ? port
        : throw new OptionException($"--port needs a number up to {ushort.MaxValue}, not {text}.");

    static IPAddress ParseAddress(string text) => IPAddress.TryParse(text, out var address)
        ? address
        : throw new OptionException($"--address needs an address, not {text}.");
}
