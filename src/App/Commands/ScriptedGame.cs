using Base;
using Client;
using Engine;
using KeelNetExt;
using Server;

namespace App;

/// <summary>
/// Plays a script. Client, server and what travels between them take turns on one thread, and time passes as fast as it is computed: every run
/// is like the last. Scripts may pull the cable and restart the server:
/// <code>
/// cable out                  nothing gets through any more;  cable in
/// server restart             it forgets who was there
/// </code>
/// </summary>
static class ScriptedGame
{
    const int Port = 1;

    public static int Run(Options options, string script, string? pictures = null)
    {
        var clock = new HandClock();
        var network = new MemoryNetwork(clock);
        var own = options["data"] == null ? Directory.CreateTempSubdirectory("tumblix") : null;
        var data = options["data"] ?? own!.FullName;
        var server = NewServer();
        GameApp.Start(new GameOptions
        {
            DataFolder = data, UserName = options["user"] ?? "player", PracticePort = () => Port, Time = clock, Network = network,
        });

        using var host = new WindowHost(options, script, pictures);
        host.Player!.Steps["cable"] = end => network.IsCut = end == "out";
        host.Player.Steps["server"] = _ =>
        {
            server.Dispose();
            server = NewServer();
        };
        const double step = 1.0 / PracticeServer.StepsASecond;
        var ahead = 0.0;
        while (host.IsOpen)
        {
            var frame = 1.0 / Time.FrameRate;
            clock.Turn(frame);
            for (ahead += frame; ahead >= step - 0.0001; ahead -= step) server.Step();
            host.Step(frame);
        }
        var status = host.Close();
        server.Dispose();
        own?.Delete(recursive: true);
        return status;

        PracticeServer NewServer() => new(new ServerOptions
        {
            DataFolder = Path.Combine(data, "server"), Port = Port, Time = clock, Network = network, Random = new Random(1),
        });
    }
}
