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
        MeManager.MainTeam!.AddMemberByIndex(join.PlayerInfo!, join.Faction, join.Index);
        if (!join.PlayerInfo!.IsRobot) MeManager.MainPlayer?.AddRecentlyPlayer(join.PlayerInfo.PlayerId);
        TeamManager.Instance.FireTeamJoin(join.PlayerInfo!, join.Faction, join.Index);
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_MEMBER_REMOVE)]
public static class MsgTeamLeave
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.Handle<TeamPlayerLeaveMsg>(message, leave => Remove(leave.PlayerId));

    /// <summary>Takes a member out; the team is gone for the player if it was himself.</summary>
    /// <returns>Whether it was himself.</returns>
    internal static bool Remove(int playerId)
    {
        if (playerId == MeManager.MainPlayer!.Id)
        {
            MeManager.Instance.Team = null;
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
        if (MsgTeamLeave.Remove(kick.PlayerId)) BroadcastManager.Instance.SystemMsg(LanguageManager.Instance.GetText("team_kicked"));
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_SIT)]
public static class MsgTeamSit
{
    public static void OnMessage(NetMessage message) => LobbyHandler.Handle<TeamPlayerSitMsg>(message, sit =>
    {
        MeManager.MainTeam!.Sit(sit.PlayerId, sit.Faction, sit.Index);
        TeamManager.Instance.FireTeamSit(sit.PlayerId, sit.Index);
    });
}

[MessageHandler(MessageSource.Player, MsgType.TEAM_ASK_SIT)]
public static class MsgTeamAskSit
{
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
        MeManager.Instance.Team = transfer.Team;
        TeamManager.Instance.FireTeamTransfer();
    });
}

/// <summary>
/// Somebody invites the player into his team. He is kept among those met lately, also when the player doesn't want to be asked.
/// </summary>
[MessageHandler(MessageSource.Player, MsgType.PLAYER_BE_INVITE_GAME)]
public static class MsgPlayerBeInviteGame
{
    public static void OnMessage(NetMessage message) =>
        LobbyHandler.HandleForPlayer<PlayerInviteJoinTeamMsg>(nameof(MsgPlayerBeInviteGame), message, (player, invitation) =>
        {
            var host = invitation.PlayerInfo!.PlayerId;
            player.AddRecentlyPlayer(host);
            if (!TeamManager.Instance.DeclinedInvitations.IsRecentlyRefused(host)) TeamManager.Instance.Run(Show(invitation));
        });

    /// <summary>Whoever still sees how his match has ended is asked when he is back in the lobby, if that doesn't take long.</summary>
    static IEnumerator Show(PlayerInviteJoinTeamMsg invitation)
    {
        const double patience = 30;
        var come = Time.RealSeconds;
        if (LobbyUIRoot.Instance == null) yield return Wait.Until(static () => LobbyUIRoot.Instance is { Started: true });
        if (Time.RealSeconds - come < patience) InvitePanel.Popup(invitation.GameName, invitation.PlayerInfo!, invitation.TeamId);
    }
}
