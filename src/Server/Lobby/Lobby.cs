using Common;

namespace Server;

/// <summary>Handles everything that players can request outside of matches, and updates the lobby regularly.</summary>
sealed class Lobby
{
    readonly Teams teams;
    readonly TeamRequests teamRequests;
    readonly DailyChests chests;
    readonly NoticeBoard notices;
    readonly RequestLimits requestLimits;

    /// <param name="noticeFile">The table of announcements to all players.</param>
    /// <param name="answer">Completes a request that took a while, and sends the reply.</param>
    public Lobby(DataStore store, Sessions sessions, Matches matches, PictureFolder pictures, string noticeFile,
        Action<Call, Func<Reply>> answer)
    {
        teams = new Teams(store, sessions, matches);
        chests = new DailyChests(sessions);
        var permissions = new Permissions(teams);
        var wordFilter = new WordFilter();
        _ = new ProfileRequests(Requests, store, wordFilter);
        _ = new ImageRequests(Requests, store, pictures, answer);
        _ = new CollectionRequests(Requests, permissions);
        teamRequests = new TeamRequests(Requests, permissions, teams, sessions, store, matches);
        _ = new ChatRequests(Requests, store, sessions, teams, wordFilter);
        _ = new SocialRequests(Requests, store, sessions, matches, teams);
        notices = new NoticeBoard(Requests, store, sessions, noticeFile);
        _ = new MatchRequests(Requests, permissions, teams, matches);
        requestLimits = new RequestLimits(Requests);
    }

    public RequestTable<Session> Requests { get; } = new();

    public Reply Answer(Session me, Call call, int number, object? data)
    {
        if (!requestLimits.Allows(me.Id, number)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        me.CurrentCall = call;
        return Requests.Handle(me, number, data);
    }

    /// <summary>Removes a player from their team, if they are in one.</summary>
    public void LeaveTeam(int playerId) => teams.Leave(playerId);

    /// <summary>To be called about once a second.</summary>
    public void Step()
    {
        teams.Step();
        teamRequests.Step();
        chests.Step();
        notices.Step();
    }
}
