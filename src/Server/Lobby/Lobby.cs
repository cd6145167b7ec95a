using Common;

namespace Server;

/// <summary>All that a player can ask of the player server, and what happens there by itself.</summary>
sealed class Lobby
{
    readonly Teams teams;
    readonly TeamRequests teamRequests;
    readonly DailyChests chests;
    readonly NoticeBoard notices;
    readonly RequestLimits requestLimits;

    /// <param name="noticeFile">The table of what all players are told.</param>
    /// <param name="answer">Finishes a request that took a while, and answers it.</param>
    public Lobby(DataStore store, Sessions sessions, Matches matches, PictureFolder pictures, string noticeFile,
        Action<Call, Func<Reply>> answer)
    {
        teams = new Teams(store, sessions, matches);
        chests = new DailyChests(sessions);
        var rights = new Permissions(teams);
        _ = new ProfileRequests(Requests, store);
        _ = new ImageRequests(Requests, store, pictures, answer);
        _ = new CollectionRequests(Requests, rights);
        teamRequests = new TeamRequests(Requests, rights, teams, sessions, store, matches);
        _ = new ChatRequests(Requests, store, sessions, teams);
        _ = new SocialRequests(Requests, store, sessions, matches, teams);
        notices = new NoticeBoard(Requests, store, sessions, noticeFile);
        _ = new MatchRequests(Requests, rights, teams, matches);
        requestLimits = new RequestLimits(Requests);
    }

    public RequestTable<Session> Requests { get; } = new();

    public Reply Answer(Session me, Call call, int number, object? data)
    {
        if (!requestLimits.Allows(me.Id, number)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        me.CurrentCall = call;
        return Requests.Handle(me, number, data);
    }

    /// <summary>Takes a player out of his team, if he is in one.</summary>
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
