using System.Globalization;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>
/// Plays a script with a <see cref="InProcessServer"/>. Scripts may pull the cable, restart the server and end a match:
/// <code>
/// cable out                  nothing gets through any more;  cable in
/// server restart             it forgets who was there
/// mode 16                    a match of that mode begins, also if it isn't open to the player yet
/// match won                  it ends at once;  match middle: the own toy stands there;  match robot: a robot plays for him
/// until hit K                the own toy has hit somebody; beaten: it is knocked out; back: it isn't any more
/// until home Enter           he is in the lobby, and no window lies over it
/// </code>
/// </summary>
static class ScriptedGame
{
    public static int Run(Options options, string script, string? pictures = null)
    {
        var user = options["user"] ?? "player";
        var marks = options.Has("marks");
        string[] masters = marks || options.Has("master") ? [user] : [];
        using var server = new InProcessServer(options["data"], marks, masters);
        GameApp.Start(new GameOptions
        {
            DataFolder = server.Folder, UserName = user, ShowMapMarks = marks,
            PracticePort = () => InProcessServer.Port, Time = server.Clock, Network = server.Network,
        });

        using var host = new WindowHost(options, script, pictures) { BeforeFrame = server.Turn };
        host.Player!.Steps["cable"] = end => server.Network.IsDown = end == "out";
        host.Player.Steps["server"] = _ => server.Restart();
        host.Player.Steps["mode"] = id => server.Server.Start(MeManager.Instance.PlayerId, int.Parse(id, CultureInfo.InvariantCulture));
        host.Player.Steps["match"] = what =>
        {
            Action<int> happen = what switch { "won" => server.Server.Win, "robot" => server.Server.HandOverToRobot, _ => server.Server.Centre };
            happen(MeManager.Instance.PlayerId);
        };
        host.Player.Conditions["hit"] = new PlayerHitTracker().Any;
        host.Player.Conditions["beaten"] = () => MeManager.MainCharacter?.myActionAgent.IsCurrentDie == true;
        host.Player.Conditions["back"] = () => MeManager.MainCharacter?.myActionAgent.IsCurrentDie == false;
        host.Player.Conditions["home"] = () => Scenes.All().Any(static obj => obj.Get<RobotSign>()?.myKey is { Enabled: true });
        while (host.IsOpen) host.Step(1.0 / Time.TargetFrameRate);
        return host.Close();
    }

    /// <summary>Notices whom the own toy hits, in whichever match it is.</summary>
    sealed class PlayerHitTracker
    {
        Game? match;
        bool hasHit;

        /// <summary>Whether it has hit somebody since the last question.</summary>
        public bool Any()
        {
            if (match != MeManager.MainGame)
            {
                match = MeManager.MainGame;
                match?.OnHit += (source, _, _, _, _, _, _, _, _, _) => hasHit |= source == MeManager.MainCharacterEntity?.Id;
            }
            var before = hasHit;
            hasHit = false;
            return before;
        }
    }
}
