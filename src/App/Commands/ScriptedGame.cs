using Client;
using Engine;

namespace App;

/// <summary>
/// Plays a script with a <see cref="NearServer"/>. Scripts may pull the cable and restart the server:
/// <code>
/// cable out                  nothing gets through any more;  cable in
/// server restart             it forgets who was there
/// </code>
/// </summary>
static class ScriptedGame
{
    public static int Run(Options options, string script, string? pictures = null)
    {
        using var server = new NearServer(options["data"]);
        GameApp.Start(new GameOptions
        {
            DataFolder = server.Folder, UserName = options["user"] ?? "player", PracticePort = () => NearServer.Port, Time = server.Clock, Network = server.Network,
        });

        using var host = new WindowHost(options, script, pictures) { Turning = server.Turn };
        host.Player!.Steps["cable"] = end => server.Network.IsCut = end == "out";
        host.Player.Steps["server"] = _ => server.Restart();
        while (host.IsOpen) host.Step(1.0 / Time.FrameRate);
        return host.Close();
    }
}
