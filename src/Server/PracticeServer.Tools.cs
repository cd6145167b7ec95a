using Common;

namespace Server;

/// <summary>What tools ask of the server that no player could: they make players, and arrange what is to be seen.</summary>
partial class PracticeServer
{
    /// <summary>Takes in a player whose record was made elsewhere, for tools that show the game. He has no password.</summary>
    /// <param name="follows">The players whom he follows.</param>
    public void Add(Player player, params IEnumerable<int> follows) =>
        Store.Accounts.Add(player.Id, new Account { Player = player, Follows = follows.ToDictionary(id => id, _ => host.Clock.GetTime()) });

    /// <summary>Takes over what has been said to all, and the notices.</summary>
    public void ImportMessages(List<ChatMessageInfo> talk, List<Notice> notices)
    {
        Store.Channels.Add((int)ChatChannelManager.WorldChannel, new ChatLog { Messages = talk });
        foreach (var notice in notices) Store.Notices.Add(notice.Id, notice);
    }

    /// <summary>Takes over the file of a picture that a player has made.</summary>
    public void Add(string pictureName, byte[] file) => pictures.Save(pictureName, file);

    /// <summary>Lets in a player who needs no password, since the caller runs the server. He is in no match and in no team.</summary>
    /// <returns>What a login would have been answered.</returns>
    public AAALoginResponse LoginWithoutPassword(int playerId)
    {
        RunAsServer(() =>
        {
            Matches.DiscardMatchesOf(playerId);
            Lobby.LeaveTeam(playerId);
        });
        return sessions.CreatePending(playerId).CreateLoginResponse(Address);
    }

    /// <summary>Begins a match for a player that a tool arranges.</summary>
    public ScriptedMatch StartScriptedMatch(int modeId, int playerId)
    {
        ScriptedMatch? match = null;
        RunAsServer(() => match = Matches.CreateScripted(modeId, sessions.Find(playerId)!, RunAsServer));
        return match!;
    }

    /// <summary>Begins a match of any mode for a player, for tools to which it isn't open yet.</summary>
    public void Start(int playerId, int modeId) =>
        RunAsServer(() => Matches.Start(sessions.Find(playerId)!, new PlayerStartGameRequest { GameClassId = modeId, ForceNewGame = true }));

    /// <summary>Lets a robot play for a player, for tools that want to see a match.</summary>
    public void HandOverToRobot(int playerId) => RunAsServer(() => Matches.HandOverToRobot(playerId));

    /// <summary>Lets a player win his match at once, for tools that want to see what comes of it.</summary>
    public void Win(int playerId) => RunAsServer(() => Matches.Win(playerId));

    /// <summary>Puts a player's toy into the middle of its match, for tools that can't see where it is.</summary>
    public void Centre(int playerId) => RunAsServer(() => Matches.Centre(playerId));

    /// <summary>Does something between two steps, as if it belonged to one.</summary>
    void RunAsServer(Action work)
    {
        var caller = Host.Current;
        Host.Current = host;
        Do(work);
        Host.Current = caller;
    }
}
