using Common;

namespace Server;

/// <summary>Functions for tools, which can add players and set up matches to look at.</summary>
partial class PracticeServer
{
    /// <summary>Adds a player whose record was made elsewhere, for tools that show the game. The account has no password.</summary>
    /// <param name="follows">The ids of the players that this player follows.</param>
    public void Add(Player player, params IEnumerable<int> follows) =>
        Store.Accounts.Add(player.Id, new Account { Player = player, Follows = follows.ToDictionary(id => id, _ => host.Clock.GetTime()) });

    /// <summary>Adds notices, and messages to the public chat channel.</summary>
    public void ImportMessages(List<ChatMessageInfo> messages, List<Notice> notices)
    {
        Store.Channels.Add((int)ChatChannelManager.WorldChannel, new ChatLog { Messages = messages });
        foreach (var notice in notices) Store.Notices.Add(notice.Id, notice);
    }

    /// <summary>Adds the file of an image that a player has made.</summary>
    public void Add(string pictureName, byte[] file) => pictures.Save(pictureName, file);

    /// <summary>
    /// Logs a player in without a password, because the caller runs the server. The player is removed from all matches and teams.
    /// </summary>
    /// <returns>The reply that a normal login would have got.</returns>
    public AAALoginResponse LoginWithoutPassword(int playerId)
    {
        RunAsServer(() =>
        {
            Matches.DiscardMatches(playerId);
            Lobby.LeaveTeam(playerId);
        });
        return sessions.CreatePending(playerId).CreateLoginResponse(Address.Address.ToString(), Address.Port);
    }

    /// <summary>Starts a match for a player, which a tool then arranges.</summary>
    public ScriptedMatch StartScriptedMatch(int modeId, int playerId)
    {
        ScriptedMatch? match = null;
        RunAsServer(() => match = Matches.CreateScripted(modeId, sessions.Find(playerId)!, RunAsServer));
        return match!;
    }

    /// <summary>Starts a match of any mode for a player, even if the player hasn't unlocked it yet.</summary>
    public void Start(int playerId, int modeId) =>
        RunAsServer(() => Matches.Start(
            sessions.Find(playerId)!, new PlayerStartGameRequest { GameClassId = modeId, ForceNewGame = true }));

    /// <summary>Lets a robot play for a player, for tools that want to watch a match.</summary>
    public void HandOverToRobot(int playerId) => RunAsServer(() => Matches.HandOverToRobot(playerId));

    /// <summary>Lets a player win their match immediately, for tools that want to see what follows.</summary>
    public void Win(int playerId) => RunAsServer(() => Matches.Win(playerId));

    /// <summary>Moves a player's toy to the centre of the match, for tools that can't see where it is.</summary>
    public void TeleportToCentre(int playerId) => RunAsServer(() => Matches.TeleportToCentre(playerId));

    /// <summary>Runs an action between two steps of the server as if it were part of a step.</summary>
    void RunAsServer(Action work)
    {
        var caller = Host.Current;
        Host.Current = host;
        RunTransaction(work);
        Host.Current = caller;
    }
}
