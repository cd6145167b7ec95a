/*
 * Sends the player's team actions to the server. Each DoOperation packs its arguments into a
 * request and passes it to Operation.Do with a name, a request type and optional callbacks. Most
 * of them leave the local team alone, because the handlers of the team messages update it when the
 * server reports the change. Joining and starting a game are the exceptions: they set or clear the
 * team from their own reply handlers.
 */
using Common;

namespace Client;

/// <summary>Creates a team. The server then sends it in a separate message.</summary>
public static class OperPlayerTeamCreate
{
    /// <param name="faction">The side to sit on, or -1 for any.</param>
    public static void DoOperation(
        int gameClassId, bool isPrivate, int faction,
        Action<ResponseData?, int>? callback = null, Action<ResponseData?, int>? errorCallback = null) =>
        Operation.Do(nameof(OperPlayerTeamCreate), ReqType.PLAYER_TEAM_CREATE,
            new PlayerTeamCreateRequest { GameClassId = gameClassId, IsPrivate = isPrivate, Faction = faction }, callback,
            onError: errorCallback);
}

public static class OperPlayerTeamJoin
{
    /// <summary>
    /// Unlike creation, joining delivers the team in the reply itself, hence the TeamResponse in
    /// both callbacks.
    /// </summary>
    public static void DoOperation(
        int teamId, Action<TeamResponse?, int>? callback = null, Action<TeamResponse?, int>? failedCallback = null) =>
        Operation.Do(nameof(OperPlayerTeamJoin), ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = teamId }, callback,
            reply =>
            {
                MeManager.Instance.Team = reply!.Team;
                // The team is stored even without a main player; only the recording of members is
                // skipped.
                if (MeManager.MainPlayer is not { } me) return;
                // With own id 7 and human members 7, 9 and 12, players 9 and 12 are recorded.
                // Those who join later are recorded by MsgTeamJoin.
                foreach (var member in reply.Team!.HumanMembers)
                    if (member.PlayerId != me.Id) me.AddRecentlyPlayer(member.PlayerId);
            }, failedCallback);
}

/// <summary>Leaves the team. The local copy is removed when the server notifies all members.</summary>
public static class OperPlayerTeamLeave
{
    /// <summary>
    /// The request names no player. The removal message later reaches MsgTeamLeave.Remove, which
    /// clears the team for the local player.
    /// </summary>
    public static void DoOperation(Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamLeave), ReqType.PLAYER_TEAM_LEAVE, new RequestData(), callback);
}

public static class OperPlayerTeamSit
{
    /// <summary>
    /// Index comes before faction here, the reverse of the order in Team's Sit call. Both are int,
    /// so swapped arguments would compile unnoticed.
    /// </summary>
    public static void DoOperation(int index, int faction, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamSit), ReqType.PLAYER_TEAM_SIT,
            new PlayerTeamSitRequest { Index = index, Faction = faction }, callback);
}

/// <summary>Asks another member for their seat.</summary>
public static class OperPlayerTeamAskSit
{
    /// <summary>
    /// Shares its request class with OperPlayerTeamSit, so only the request type tells the server
    /// that this is a question and not a move.
    /// </summary>
    public static void DoOperation(int index, int faction, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamAskSit), ReqType.PLAYER_TEAM_ASK_SIT,
            new PlayerTeamSitRequest { Index = index, Faction = faction }, callback,
            log: $"{nameof(OperPlayerTeamAskSit)}:{faction}");
}

public static class OperPlayerTeamInvite
{
    public static void DoOperation(int playerId, Action<ResponseData?, int>? callback = null)
    {
        // Recorded before sending, so the invited player is remembered even if the request fails.
        MeManager.MainPlayer?.AddRecentlyPlayer(playerId);
        Operation.Do(nameof(OperPlayerTeamInvite), ReqType.PLAYER_TEAM_INVITE,
            new PlayerTeamInviteRequest { TargetPlayerId = playerId }, callback);
    }
}

public static class OperPlayerTeamStartGame
{
    /// <summary>
    /// The reply handler drops the local team without firing a TeamManager event, so code that must
    /// react to the start should use the callback.
    /// </summary>
    public static void DoOperation(Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamStartGame), ReqType.PLAYER_TEAM_START_GAME, new RequestData(), callback,
            _ => MeManager.Instance.Team = null);
}

public static class OperPlayerTeamKick
{
    /// <summary>
    /// The member stays in the local team until TEAM_MEMBER_KICK arrives and MsgTeamKick removes
    /// them.
    /// </summary>
    public static void DoOperation(int playerId, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamKick), ReqType.PLAYER_TEAM_KICK,
            new PlayerTeamKickRequest { TargetPlayerId = playerId }, callback);
}

/// <summary>Swaps seats with a member who has asked for the player's seat.</summary>
public static class OperPlayerTeamSwitch
{
    /// <summary>
    /// Expects the id of the member who asked, which is what FireTeamAskSit passes to its
    /// listeners.
    /// </summary>
    public static void DoOperation(int targetPlayerId, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamSwitch), ReqType.PLAYER_TEAM_SWITCH,
            new PlayerTeamSwitchRequest { TargetPlayerId = targetPlayerId }, callback);
}

public static class OperPlayerTeamAddRobot
{
    /// <summary>
    /// Only the side is sent, not a seat index. A joining robot's index comes with the
    /// TEAM_MEMBER_ADD message.
    /// </summary>
    public static void DoOperation(int faction, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerTeamAddRobot), ReqType.PLAYER_TEAM_ADD_ROBOT,
            new PlayerTeamAddRobotRequest { Faction = faction }, callback);
}

/// <summary>Moves the team to another mode.</summary>
public static class OperPlayerTeamTransfer
{
    /// <summary>
    /// The moved team arrives in a TEAM_TRANSFER message, which replaces the local one. The failure
    /// callback must be passed by name, because the position after callback belongs to the reply
    /// handler, which is left out here.
    /// </summary>
    public static void DoOperation(
        int gameClassId, bool isPrivate, int faction,
        Action<ResponseData?, int>? callback = null, Action<ResponseData?, int>? failedCallback = null) =>
        Operation.Do(nameof(OperPlayerTeamTransfer), ReqType.PLAYER_TEAM_TRANSFER,
            new PlayerTeamTransferRequest { GameClassId = gameClassId, IsPrivate = isPrivate, Faction = faction }, callback,
            onError: failedCallback, log: $"{nameof(OperPlayerTeamTransfer)}, is private:{isPrivate}");
}
