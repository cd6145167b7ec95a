/*
 * Applies the server's team messages to the client's copy of the team and reports them through
 * TeamManager. Each OnMessage hands its message to LobbyHandler along with a lambda that works on
 * the typed content. Where a message alters the team, the lambda changes the data first and fires
 * the event second, so listeners that read the team find the new state. Leaving and being kicked
 * share MsgTeamLeave.Remove, while seat requests and invitations leave the team as it is.
 */
using System.Collections;
using Common;
using Engine;
using KeelNetClient;

namespace Client;

[MessageHandler(MessageSource.Player, MsgType.TEAM_CREATE)]
public static class MsgTeamCreate
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamCreateMsg>(message, create =>
    {
        MeManager.Instance.Team = create.Team;
        TeamManager.Instance.FireTeamCreate();
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_MEMBER_ADD)]
public static class MsgTeamJoin
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamPlayerJoinMsg>(message, join =>
    {
        // Relies on a team being present, since MainTeam is dereferenced without a check.
        MeManager.MainTeam!.AddMemberByIndex(join.PlayerInfo!, join.Faction, join.Index);
        // Robots are kept out of the recently met players.
        if (!join.PlayerInfo!.IsRobot) MeManager.MainPlayer?.AddRecentlyPlayer(join.PlayerInfo.PlayerId);
        TeamManager.Instance.FireTeamJoin(join.PlayerInfo!, join.Faction, join.Index);
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_MEMBER_REMOVE)]
public static class MsgTeamLeave
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.Handle<TeamPlayerLeaveMsg>(message, leave => Remove(leave.PlayerId));

    /// <summary>Removes a member from the team. If the member is the local player, the client forgets the whole team.</summary>
    /// <returns>Whether the member was the local player.</returns>
    internal static bool Remove(int playerId)
    {
        // With local player 7, Remove(7) clears the team and returns true, whereas Remove(8) takes
        // only member 8 out and returns false.
        if (playerId == MeManager.MainPlayer!.Id)
        {
            MeManager.Instance.Team = null;
            // Fires for a voluntary leave too, because both messages end up here. Listeners can't
            // conclude from it that the player was kicked.
            TeamManager.Instance.FireTeamKicked();
            return true;
        }
        MeManager.MainTeam!.RemoveMember(playerId);
        TeamManager.Instance.FireTeamLeave(playerId);
        return false;
    }
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_MEMBER_KICK)]
public static class MsgTeamKick
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamKickMsg>(message, kick =>
    {
        // Remove runs for every kicked member, but its result limits the notice to the client
        // whose own player was kicked.
        if (MsgTeamLeave.Remove(kick.PlayerId)) BroadcastManager.Instance.SystemMsg(LanguageManager.Instance.GetText("team_kicked"));
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_SIT)]
public static class MsgTeamSit
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamPlayerSitMsg>(message, sit =>
    {
        MeManager.MainTeam!.Sit(sit.PlayerId, sit.Faction, sit.Index);
        // The event carries no faction. A listener that needs it has to look it up in the team,
        // which is already updated.
        TeamManager.Instance.FireTeamSit(sit.PlayerId, sit.Index);
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_ASK_SIT)]
public static class MsgTeamAskSit
{
    /// <summary>
    /// No seat changes yet. The asked player can agree through OperPlayerTeamSwitch, and the swap
    /// then arrives as TEAM_SWITCH.
    /// </summary>
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.Handle<TeamPlayerAskSitMsg>(message, ask => TeamManager.Instance.FireTeamAskSit(ask.PlayerId));
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_SWITCH)]
public static class MsgTeamSwitch
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamPlayerSwitchMsg>(message, change =>
    {
        MeManager.MainTeam!.Switch(change.PlayerId, change.TargetPlayerId);
        TeamManager.Instance.FireTeamSwitch(change.PlayerId, change.TargetPlayerId);
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_TRANSFER)]
public static class MsgTeamTransfer
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamTransferMsg>(message, transfer =>
    {
        // Replaces the whole team object, so a reference kept from before the transfer no longer
        // follows later changes.
        MeManager.Instance.Team = transfer.Team;
        TeamManager.Instance.FireTeamTransfer();
    });
}

/// <summary>Shows an invitation to another player's team, and adds the host to the list of recently met players.</summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_BE_INVITE_GAME)]
public static class MsgPlayerBeInviteGame
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<PlayerInviteJoinTeamMsg>(nameof(MsgPlayerBeInviteGame), message, (player, invitation) =>
        {
            // Done before the wait in Show, so the host is remembered even if the invitation
            // expires.
            player.AddRecentlyPlayer(invitation.PlayerInfo!.PlayerId);
            TeamManager.Instance.Run(Show(invitation));
        });

    /// <summary>
    /// Shows an invitation once the player is in the lobby. It expires if that takes too long, for example because of a match result.
    /// </summary>
    static IEnumerator Show(PlayerInviteJoinTeamMsg invitation)
    {
        const double maxSeconds = 30;
        var receivedAt = Time.RealSeconds;
        if (LobbyUIRoot.Instance == null) yield return Wait.Until(static () => LobbyUIRoot.Instance is { Started: true });
        // An invitation received at second 100 still pops up if the lobby is ready at 125, but at
        // 130 the difference is no longer below 30 and it is dropped silently.
        if (Time.RealSeconds - receivedAt < maxSeconds) InvitePanel.Popup(invitation.GameName, invitation.PlayerInfo!, invitation.TeamId);
    }
}
