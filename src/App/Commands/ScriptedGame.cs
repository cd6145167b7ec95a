using System.Globalization;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>
/// Plays a script with an <see cref="InProcessServer"/>. Besides the usual steps, scripts can interrupt the network, restart the server and
/// control the match:
/// <code>
/// cable out                  interrupts the network;  cable in  restores it
/// server restart             restarts the server, which forgets who was connected
/// mode 16                    starts a match of that mode, even if the player hasn't unlocked it yet
/// match won                  the player wins immediately
/// match middle               moves the player's toy to the centre
/// match robot                lets a robot play for the player
/// until hit K                presses a key until the player's toy has hit somebody;  beaten: it is knocked out;  back: it is up again
/// until prizes Enter         presses a key until the result of a match shows the player's prizes
/// until home Enter           presses a key until the player is in the lobby and no window covers it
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

        using var host = new WindowHost(options, script, pictures) { BeforeFrame = server.Advance };
        host.Player!.Steps["cable"] = state => server.Network.IsDown = state == "out";
        host.Player.Steps["server"] = _ => server.Restart();
        host.Player.Steps["mode"] = id => server.Server.Start(MeManager.Instance.PlayerId, int.Parse(id, CultureInfo.InvariantCulture));
        host.Player.Steps["match"] = what =>
        {
            Action<int> change = what switch
            {
                "won" => server.Server.Win, "robot" => server.Server.HandOverToRobot, _ => server.Server.TeleportToCentre
            };
            change(MeManager.Instance.PlayerId);
        };
        host.Player.Conditions["hit"] = new PlayerHitTracker().HasHitAnybody;
        host.Player.Conditions["beaten"] = () => MeManager.MainCharacter?.myActionAgent.IsCurrentDie == true;
        host.Player.Conditions["back"] = () => MeManager.MainCharacter?.myActionAgent.IsCurrentDie == false;
        host.Player.Conditions["prizes"] = static () => Scenes.Find<AwardPanel>()?.myCloseBtn is { Obj.ActiveInTree: true };
        host.Player.Conditions["home"] = () => Scenes.All().Any(static obj => obj.Get<RobotSign>()?.myKey is { Enabled: true });
        while (host.IsOpen) host.Step(1.0 / Time.TargetFrameRate);
        return host.Close();
    }

    /// <summary>Tracks whether the player's toy hits anybody, whichever match it is in.</summary>
    sealed class PlayerHitTracker
    {
        Game? match;
        bool hasHit;

        /// <summary>Returns whether the toy has hit anybody since the last call.</summary>
        public bool HasHitAnybody()
        {
            if (match != MeManager.MainGame)
            {
                match = MeManager.MainGame;
                match?.OnHit += (source, _, _, _, _, _, _, _, _, _) => hasHit |= source == MeManager.MainCharacterEntity?.Id;
            }
            var result = hasHit;
            hasHit = false;
            return result;
        }
    }
}
