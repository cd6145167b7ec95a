using Common;

namespace Server;

/// <summary>The lobby's teams, and what their members are told.</summary>
sealed class Teams(DataStore store, Sessions sessions)
{
    /// <summary>Numbers are short, for people tell them to each other.</summary>
    const int LowestId = 100_000, HighestId = 999_999;

    /// <summary>When the members who are away were seen last.</summary>
    readonly Dictionary<int, long> awaySince = [];

    public Team? Find(int teamId) => store.Teams.Find(teamId);

    /// <summary>The team of a person. Robots sit in many at once, so that every room gets its own.</summary>
    public Team? Of(int playerId) => store.Teams.All.FirstOrDefault(team => team.FindPlayerInfo(playerId) is { IsRobot: false });

    /// <summary>The team of a person who is in one, to be changed.</summary>
    public Team Change(int playerId) => store.Teams.Change(Of(playerId)!.Id);

    /// <summary>Chance draws the number: nobody knows those of others by his own, and an old invitation leads to no strangers.</summary>
    public Team Create(GameInfo mode, bool isPrivate)
    {
        int id;
        do id = Host.Current.Random.Next(LowestId, HighestId + 1);
        while (Find(id) != null);
        return store.Teams.Add(id, new Team { Id = id, GameClassId = mode.ClassId, IsPrivate = isPrivate, RowList = Rows(mode) });
    }

    /// <summary>The empty seats of a mode: a row for each faction.</summary>
    public static List<TeamRow?> Rows(GameInfo mode) =>
        [.. mode.FactionPlayerCount.Select((seats, faction) => new TeamRow { Faction = faction, PlayerCount = seats })];

    public static IEnumerable<TeamPlayerInfo> Members(Team team) =>
        team.RowList.OfType<TeamRow>().SelectMany(row => row.PlayerDict.Values).OfType<TeamPlayerInfo>();

    public void Tell(Team team, int msgType, MessageData message, int except = 0)
    {
        foreach (var member in Members(team))
            if (member.PlayerId != except)
                sessions.Find(member.PlayerId)?.Push(msgType, message);
    }

    /// <summary>Members hear what is said in their team without asking for it.</summary>
    public void OpenChat(Team team, int playerId) => sessions.Find(playerId)?.Channels.Add(ChatChannelManager.GetTeamChannel(team.Id));

    /// <summary>Takes a person out of his team, if he is in one.</summary>
    public void Leave(int playerId)
    {
        if (Of(playerId) is { } team) Remove(team, playerId, MsgType.TEAM_MEMBER_REMOVE, new TeamPlayerLeaveMsg { PlayerId = playerId });
    }

    /// <summary>Takes a member out and tells everybody, himself included. A team without people ends.</summary>
    public void Remove(Team team, int playerId, int msgType, MessageData message)
    {
        team = store.Teams.Change(team.Id);
        Tell(team, msgType, message);
        CloseChat(team, playerId);
        team.RemoveMember(playerId);
        awaySince.Remove(playerId);
        if (team.TeamLeaderId == 0) End(team);
    }

    public void End(Team team)
    {
        foreach (var member in Members(team)) CloseChat(team, member.PlayerId);
        store.Teams.Remove(team.Id);
        store.Channels.Remove((int)ChatChannelManager.GetTeamChannel(team.Id));
    }

    /// <summary>Takes out who has been away for too long.</summary>
    public void Step()
    {
        var time = Host.Current.Time;
        foreach (var id in store.Teams.All.SelectMany(Members).Where(member => !member.IsRobot).Select(member => member.PlayerId).ToList())
        {
            if (sessions.IsOnline(id)) awaySince.Remove(id);
            else if (awaySince.TryAdd(id, time.GetTimestamp())) continue;
            else if (time.GetElapsedTime(awaySince[id]).TotalSeconds > Const.TEAM_OFFLINE_KICK_TIME) Leave(id);
        }
    }

    void CloseChat(Team team, int playerId)
    {
        var channel = ChatChannelManager.GetTeamChannel(team.Id);
        if (sessions.Find(playerId) is { } member && member.Channels.Remove(channel)) member.Push(MsgType.CHAT_UNSCRIBE, new GameUIntMsg { Val = channel });
    }
}
