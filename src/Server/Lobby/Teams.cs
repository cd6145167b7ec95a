using Common;

namespace Server;

/// <summary>
/// The lobby's teams, and what their members are told. Whoever is in the team's match keeps his seat, but for the others he is only there
/// when he is back.
/// </summary>
sealed class Teams(DataStore store, Sessions sessions, Matches matches)
{
    /// <summary>Numbers are short, for people tell them to each other.</summary>
    const int MinId = 100_000, MaxId = 999_999;

    /// <summary>
    /// So many seconds a client may show how the match has ended. Then its player is taken to be back, though it hasn't said so.
    /// </summary>
    const int ResultTimeoutSeconds = 30;

    /// <summary>So many seconds a leader may be gone before somebody else can start the match.</summary>
    const int LeaderTimeoutSeconds = 5;

    /// <summary>When the members who are away were seen last, in the lobby or in their match.</summary>
    readonly Dictionary<int, long> awaySince = [];

    /// <summary>Who went into a match with his team and isn't back. A server that starts anew has no matches.</summary>
    readonly HashSet<int> playing = [];

    /// <summary>Who led a team before its match. He leads it again when he is back.</summary>
    readonly Dictionary<int, int> ledBy = [];

    public Team? Find(int teamId) => store.Teams.Find(teamId);

    /// <summary>Whether a member is in a match. His seat is kept, though the others don't see him.</summary>
    public bool IsPlaying(int playerId) => playing.Contains(playerId);

    /// <summary>The team in which a person is now. Robots sit in many at once, so that every room gets its own.</summary>
    public Team? FindCurrentTeam(int playerId) => IsPlaying(playerId) ? null : FindHomeTeam(playerId);

    /// <summary>The team in which a person has a seat, though he may still be in its match.</summary>
    public Team? FindHomeTeam(int playerId) => store.Teams.All.FirstOrDefault(team => team.FindPlayerInfo(playerId) is { IsRobot: false });

    /// <summary>The team of a person who is in one, to be changed.</summary>
    public Team EditTeamOf(int playerId) => store.Teams.Edit(FindCurrentTeam(playerId)!.Id);

    /// <summary>Chance draws the number: nobody knows those of others by his own, and an old invitation leads to no strangers.</summary>
    public Team Create(GameInfo mode, bool isPrivate)
    {
        int id;
        do id = Host.Current.Random.Next(MinId, MaxId + 1);
        while (Find(id) != null);
        return store.Teams.Add(id, new Team { Id = id, GameClassId = mode.ClassId, IsPrivate = isPrivate, RowList = Rows(mode) });
    }

    /// <summary>The empty seats of a mode: a row for each faction.</summary>
    public static List<TeamRow?> Rows(GameInfo mode) =>
        [.. mode.FactionPlayerCount.Select((seats, faction) => new TeamRow { Faction = faction, PlayerCount = seats })];

    /// <summary>A team as its members see it: without those who are in a match.</summary>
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

    /// <summary>Members hear what is said in their team, and what was said before they came, without asking for it.</summary>
    public void OpenChat(Team team, int playerId)
    {
        if (sessions.Find(playerId) is not { } member) return;
        var channel = ChatChannelManager.GetTeamChannel(team.Id);
        member.Channels.Add(channel);
        if (store.Channels.Find((int)channel) is not { } said) return;
        member.Push(MsgType.CHAT_MESSAGE_ADD, new ChatAddMessageMsg { ChannelID = channel, MessageList = [.. said.Messages] });
    }

    /// <summary>Opens a team's room at a member who doesn't know it.</summary>
    public void Show(Team team, Session member)
    {
        OpenChat(team, member.Id);
        member.Push(MsgType.TEAM_CREATE, new TeamCreateMsg { Team = GetVisibleTeam(team) });
    }

    /// <summary>Members go into a match. Their seats are kept until they come back.</summary>
    public void Play(Team team, params IReadOnlyCollection<int> players)
    {
        team = store.Teams.Edit(team.Id);
        playing.UnionWith(players);
        foreach (var playerId in players) Broadcast(team, MsgType.TEAM_MEMBER_REMOVE, new TeamPlayerLeaveMsg { PlayerId = playerId });
        ChooseLeader(team);
    }

    /// <summary>Whoever is back from a match is in his team again, where he sat.</summary>
    public void ComeBack(Session member)
    {
        if (!playing.Remove(member.Id) || FindHomeTeam(member.Id) is not { } team) return;
        awaySince.Remove(member.Id);
        team = store.Teams.Edit(team.Id);
        team.FindPlayerInfo(member.Id, out var row, out var index, out _);
        // The match may have raised his level.
        var seat = PlayerInfoFactory.Create<TeamPlayerInfo>(member.Player);
        seat.TeamId = team.Id;
        row!.PlayerDict[index] = seat;
        var message = new TeamPlayerJoinMsg { PlayerInfo = seat, Faction = row.Faction, Index = index };
        Broadcast(team, MsgType.TEAM_MEMBER_ADD, message, except: member.Id);
        ChooseLeader(team);
        Show(team, member);
    }

    /// <summary>Takes a person out of his team, if he has one.</summary>
    /// <param name="isElsewhere">Another team takes its place, so that he needn't be told.</param>
    public void Leave(int playerId, bool isElsewhere = false)
    {
        if (FindHomeTeam(playerId) is not { } team) return;
        var message = new TeamPlayerLeaveMsg { PlayerId = playerId };
        Remove(team, playerId, MsgType.TEAM_MEMBER_REMOVE, message, except: isElsewhere ? playerId : 0);
    }

    /// <summary>Takes a member out and tells everybody, himself included. A team without people ends.</summary>
    public void Remove(Team team, int playerId, int msgType, MessageData message, int except = 0)
    {
        team = store.Teams.Edit(team.Id);
        Broadcast(team, msgType, message, except);
        CloseChat(team, playerId);
        var leader = team.TeamLeaderId;
        team.RemoveMember(playerId);
        awaySince.Remove(playerId);
        playing.Remove(playerId);
        if (ledBy.GetValueOrDefault(team.Id) == playerId) ledBy.Remove(team.Id);
        if (team.TeamLeaderId == 0) End(team);
        else ChooseLeader(team, leader);
    }

    public void End(Team team)
    {
        foreach (var member in team.HumanMembers) CloseChat(team, member.PlayerId);
        ledBy.Remove(team.Id);
        store.Teams.Remove(team.Id);
        store.Channels.Remove((int)ChatChannelManager.GetTeamChannel(team.Id));
    }

    /// <summary>Takes back who is in no match any more, and takes out who has been away for too long.</summary>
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
            var away = AwayFor(id);
            if (away > ResultTimeoutSeconds && sessions.Find(id) is { Link: not null } member) ComeBack(member);
            else if (away > Const.TEAM_OFFLINE_KICK_TIME) Leave(id);
            else ChooseLeader(FindHomeTeam(id)!);
        }
    }

    double AwayFor(int playerId) =>
        awaySince.TryGetValue(playerId, out var since) ? Host.Current.Time.GetElapsedTime(since).TotalSeconds : 0;

    IEnumerable<TeamPlayerInfo> PresentMembers(Team team) => team.HumanMembers.Where(member => !IsPlaying(member.PlayerId));

    /// <summary>Lets the old leader lead if he is there, else whoever came first.</summary>
    /// <param name="known">Who led as far as the members know, if that has changed since.</param>
    public void ChooseLeader(Team team, int? known = null)
    {
        known ??= team.TeamLeaderId;
        List<int> here = [.. PresentMembers(team).Select(member => member.PlayerId).Where(id => AwayFor(id) <= LeaderTimeoutSeconds)];
        var old = ledBy.GetValueOrDefault(team.Id, team.TeamLeaderId);
        int[] heirs = [old, team.TeamLeaderId, .. here];
        var leader = heirs.FirstOrDefault(here.Contains, old);
        ledBy[team.Id] = old;
        if (team.TeamLeaderId != leader) store.Teams.Edit(team.Id).TeamLeaderId = leader;
        if (leader != known) Broadcast(team, MsgType.TEAM_TRANSFER, new TeamTransferMsg { Team = GetVisibleTeam(team) });
    }

    void CloseChat(Team team, int playerId)
    {
        var channel = ChatChannelManager.GetTeamChannel(team.Id);
        var member = sessions.Find(playerId);
        if (member?.Channels.Remove(channel) == true) member.Push(MsgType.CHAT_UNSCRIBE, new GameUIntMsg { Val = channel });
    }
}
