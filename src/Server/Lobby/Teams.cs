using Common;

namespace Server;

/// <summary>
/// The teams in the lobby, and the messages to their members. Members who are in a match keep their seats, but the others don't see
/// them until they are back.
/// </summary>
sealed class Teams(DataStore store, Sessions sessions, Matches matches)
{
    /// <summary>The ids are short, because people tell them to each other.</summary>
    const int MinId = 100_000, MaxId = 999_999;

    /// <summary>
    /// How many seconds a client may show the result of a match. After that its player counts as back, even if the client hasn't said so.
    /// </summary>
    const int ResultTimeoutSeconds = 60;

    /// <summary>How many seconds a leader may be away before somebody else can start the match.</summary>
    const int LeaderTimeoutSeconds = 5;

    /// <summary>When the members who are away were last seen, in the lobby or in their match.</summary>
    readonly Dictionary<int, long> awaySince = [];

    /// <summary>
    /// Members who went into a match with their team and aren't back. It isn't stored, because a restarted server has no matches.
    /// </summary>
    readonly HashSet<int> playingMembers = [];

    /// <summary>Who led each team before they entered a match or went offline. They lead it again when they are back.</summary>
    readonly Dictionary<int, int> originalLeaders = [];

    public Team? Find(int teamId) => store.Teams.Find(teamId);

    /// <summary>Whether a member is in a match. Their seat is kept, but the others don't see them.</summary>
    public bool IsPlaying(int playerId) => playingMembers.Contains(playerId);

    /// <summary>The team that a person is in at the moment. Not for robots, which can be in many teams simultaneously.</summary>
    public Team? FindCurrentTeam(int playerId) => IsPlaying(playerId) ? null : FindHomeTeam(playerId);

    /// <summary>The team in which a person has a seat, even while they are still in its match.</summary>
    public Team? FindHomeTeam(int playerId) => store.Teams.All.FirstOrDefault(team => team.FindPlayerInfo(playerId) is { IsRobot: false });

    /// <summary>Returns a person's current team for editing. They must be in a team.</summary>
    public Team EditCurrentTeam(int playerId) => store.Teams.Edit(FindCurrentTeam(playerId)!.Id);

    /// <summary>
    /// Creates a team with a random id. That way nobody can guess the ids of other teams, and an old invitation doesn't lead to strangers.
    /// </summary>
    public Team Create(GameInfo mode, bool isPrivate)
    {
        int id;
        do id = Host.Current.Random.Next(MinId, MaxId + 1);
        while (Find(id) != null);
        return store.Teams.Add(id, new Team { Id = id, GameClassId = mode.ClassId, IsPrivate = isPrivate, RowList = CreateRows(mode) });
    }

    /// <summary>Creates the empty seats of a mode, with a row for each faction.</summary>
    public static List<TeamRow?> CreateRows(GameInfo mode) =>
        [.. mode.FactionPlayerCount.Select((seats, faction) => new TeamRow { Faction = faction, PlayerCount = seats })];

    /// <summary>Returns a team as its members see it, without members who are in a match.</summary>
    public Team GetVisibleTeam(Team team) => new()
    {
        Id = team.Id, GameClassId = team.GameClassId, TeamLeaderId = team.TeamLeaderId, IsPrivate = team.IsPrivate,
        RowList = [.. team.RowList.OfType<TeamRow>().Select(row => new TeamRow
        {
            Faction = row.Faction, PlayerCount = row.PlayerCount,
            PlayerDict = row.PlayerDict.Where(seat => !IsPlaying(seat.Value!.PlayerId)).ToDictionary(),
        })],
    };

    public void Broadcast(Team team, int msgType, MessageData message, int except = 0)
    {
        foreach (var member in PresentMembers(team))
            if (member.PlayerId != except)
                sessions.Find(member.PlayerId)?.Push(msgType, message);
    }

    /// <summary>Subscribes a member to the team's chat and sends the earlier messages. Clients don't ask for either.</summary>
    public void OpenChat(Team team, int playerId)
    {
        if (sessions.Find(playerId) is not { } member) return;
        var channel = ChatChannelManager.GetTeamChannel(team.Id);
        member.Channels.Add(channel);
        if (store.Channels.Find((int)channel) is not { } log) return;
        member.Push(MsgType.CHAT_MESSAGE_ADD, new ChatAddMessageMsg { ChannelID = channel, MessageList = [.. log.Messages] });
    }

    /// <summary>Shows a team to a member whose client doesn't know it.</summary>
    public void Show(Team team, Session member)
    {
        OpenChat(team, member.Id);
        member.Push(MsgType.TEAM_CREATE, new TeamCreateMsg { Team = GetVisibleTeam(team) });
    }

    /// <summary>Marks members as being in a match. Their seats are kept until they come back.</summary>
    public void EnterMatch(Team team, params IReadOnlyCollection<int> playerIds)
    {
        team = store.Teams.Edit(team.Id);
        playingMembers.UnionWith(playerIds);
        foreach (var playerId in playerIds) Broadcast(team, MsgType.TEAM_MEMBER_REMOVE, new TeamPlayerLeaveMsg { PlayerId = playerId });
        ChooseLeader(team);
    }

    /// <summary>Gives a player who sees the lobby again their old seat in the team, unless the match is still running.</summary>
    public void EnterLobby(Session member)
    {
        matches.ConfirmResults(member);
        if (!matches.IsInMatch(member.Id)) ReturnFromMatch(member);
    }

    /// <summary>Gives a player who is back from a match their old seat in the team.</summary>
    public void ReturnFromMatch(Session member)
    {
        if (!playingMembers.Remove(member.Id) || FindHomeTeam(member.Id) is not { } team) return;
        awaySince.Remove(member.Id);
        team = store.Teams.Edit(team.Id);
        team.FindPlayerInfo(member.Id, out var row, out var index, out _);
        // Refresh the member's data, because the player may have reached a higher level in the match.
        var seat = PlayerInfoFactory.Create<TeamPlayerInfo>(member.Player);
        seat.TeamId = team.Id;
        row!.PlayerDict[index] = seat;
        var message = new TeamPlayerJoinMsg { PlayerInfo = seat, Faction = row.Faction, Index = index };
        Broadcast(team, MsgType.TEAM_MEMBER_ADD, message, except: member.Id);
        ChooseLeader(team);
        Show(team, member);
    }

    /// <summary>Removes a person from their team, if they have one.</summary>
    /// <param name="joinsOtherTeam">Whether the player joins another team now, so that they don't need a message.</param>
    public void Leave(int playerId, bool joinsOtherTeam = false)
    {
        if (FindHomeTeam(playerId) is not { } team) return;
        var message = new TeamPlayerLeaveMsg { PlayerId = playerId };
        Remove(team, playerId, MsgType.TEAM_MEMBER_REMOVE, message, except: joinsOtherTeam ? playerId : 0);
    }

    /// <summary>Removes a member and tells everybody, including the removed player. A team without people is closed.</summary>
    public void Remove(Team team, int playerId, int msgType, MessageData message, int except = 0)
    {
        team = store.Teams.Edit(team.Id);
        Broadcast(team, msgType, message, except);
        CloseChat(team, playerId);
        var leader = team.TeamLeaderId;
        team.RemoveMember(playerId);
        awaySince.Remove(playerId);
        playingMembers.Remove(playerId);
        if (originalLeaders.GetValueOrDefault(team.Id) == playerId) originalLeaders.Remove(team.Id);
        if (team.TeamLeaderId == 0) End(team);
        else ChooseLeader(team, leader);
    }

    public void End(Team team)
    {
        foreach (var member in team.HumanMembers) CloseChat(team, member.PlayerId);
        originalLeaders.Remove(team.Id);
        store.Teams.Remove(team.Id);
        store.Channels.Remove((int)ChatChannelManager.GetTeamChannel(team.Id));
    }

    /// <summary>Returns members to their team after a match, and removes members who have been away for too long.</summary>
    public void Step()
    {
        var time = Host.Current.Time;
        foreach (var id in store.Teams.All.SelectMany(team => team.HumanMembers).Select(member => member.PlayerId).ToList())
        {
            var isThere = IsPlaying(id) ? matches.IsInMatch(id) : sessions.IsOnline(id);
            if (isThere)
            {
                if (awaySince.Remove(id)) ChooseLeader(FindHomeTeam(id)!);
                continue;
            }
            awaySince.TryAdd(id, time.GetTimestamp());
            var away = GetAbsenceSeconds(id);
            if (away > ResultTimeoutSeconds && sessions.Find(id) is { Link: not null } member) ReturnFromMatch(member);
            else if (away > Const.TEAM_OFFLINE_KICK_TIME) Leave(id);
            else ChooseLeader(FindHomeTeam(id)!);
        }
    }

    double GetAbsenceSeconds(int playerId) =>
        awaySince.TryGetValue(playerId, out var since) ? Host.Current.Time.GetElapsedTime(since).TotalSeconds : 0;

    IEnumerable<TeamPlayerInfo> PresentMembers(Team team) => team.HumanMembers.Where(member => !IsPlaying(member.PlayerId));

    /// <summary>
    /// Lets the previous leader lead again if they are here. Otherwise the current leader stays, or the first
    /// member who is here takes over.
    /// </summary>
    /// <param name="knownLeader">The leader that the members know, if the team has another one by now.</param>
    public void ChooseLeader(Team team, int? knownLeader = null)
    {
        knownLeader ??= team.TeamLeaderId;
        List<int> present =
            [.. PresentMembers(team).Select(member => member.PlayerId).Where(id => GetAbsenceSeconds(id) <= LeaderTimeoutSeconds)];
        var original = originalLeaders.GetValueOrDefault(team.Id, team.TeamLeaderId);
        int[] candidates = [original, team.TeamLeaderId, .. present];
        var leader = candidates.FirstOrDefault(present.Contains, original);
        originalLeaders[team.Id] = original;
        if (team.TeamLeaderId != leader) store.Teams.Edit(team.Id).TeamLeaderId = leader;
        if (leader != knownLeader) Broadcast(team, MsgType.TEAM_TRANSFER, new TeamTransferMsg { Team = GetVisibleTeam(team) });
    }

    void CloseChat(Team team, int playerId)
    {
        var channel = ChatChannelManager.GetTeamChannel(team.Id);
        var member = sessions.Find(playerId);
        if (member?.Channels.Remove(channel) == true) member.Push(MsgType.CHAT_UNSCRIBE, new GameUIntMsg { Val = channel });
    }
}
