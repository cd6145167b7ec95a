using System.Diagnostics;
using Base;
using Client;
using Engine;
using KeelNetExt;
using Server;

namespace App;

/// <summary>The game in its window, or played by a script.</summary>
static class GameCommand
{
    public static int Run(Options options) => options["script"] is { } script && !options.Has("realtime") ? PlayByHand(options, script) : Play(options);

    /// <summary>On the real clock and over real sockets.</summary>
    static int Play(Options options)
    {
        GameApp.Preload();
        var only = ServerOf(options);
        using var server = only == null ? new LocalServer(ServeCommand.ServerOptionsOf(options)) : null;
        GameApp.Start(new GameOptions
        {
            DataFolder = options["data"] ?? ServerOptions.PlayerFolder, UserName = options["user"],
            Server = only, PracticePort = () => server?.FindPort() ?? 0,
        });

        var script = options["script"];
        using var host = new WindowHost(options, script);
        var clock = Stopwatch.StartNew();
        var last = 0.0;
        while (host.IsOpen)
        {
            var wait = last + 1.0 / Time.FrameRate - clock.Elapsed.TotalSeconds;
            if (wait > 0.001) Thread.Sleep((int)(wait * 1000));
            var now = clock.Elapsed.TotalSeconds;
            host.Step(now - last);
            last = now;
        }
        return host.Close();
    }

    /// <summary>
    /// Client, server and what travels between them take turns on one thread, and time passes as fast as it is computed: every run is like the last.
    /// </summary>
    static int PlayByHand(Options options, string script)
    {
        const int port = 1;
        var clock = new HandClock();
        var network = new MemoryNetwork(clock);
        var data = options["data"] ?? Directory.CreateTempSubdirectory("tumblix").FullName;
        using var server = new PracticeServer(new ServerOptions
        {
            DataFolder = Path.Combine(data, "server"), Port = port, Time = clock, Network = network, Random = new Random(1),
        });
        GameApp.Start(new GameOptions
        {
            DataFolder = data, UserName = options["user"] ?? "player", PracticePort = () => port, Time = clock, Network = network,
        });

        using var host = new WindowHost(options, script);
        const double step = 1.0 / PracticeServer.StepsASecond;
        var ahead = 0.0;
        while (host.IsOpen)
        {
            var frame = 1.0 / Time.FrameRate;
            clock.Turn(frame);
            for (ahead += frame; ahead >= step - 0.0001; ahead -= step) server.Step();
            host.Step(frame);
        }
        return host.Close();
    }

    static ServerConfig? ServerOf(Options options)
    {
        if (options["server"] is not { } place) return null;
        var colon = place.LastIndexOf(':');
        return colon > 0 && int.TryParse(place[(colon + 1)..], out var port)
            ? new ServerConfig(place, place[..colon], port, id: -1)
            : throw new OptionException($"--server is written as HOST:PORT, not {place}.");
    }
}
