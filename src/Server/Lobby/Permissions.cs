using Common;

namespace Server;

/// <summary>Checks of who may send which requests. Each returns 0 or an error code.</summary>
sealed class Permissions(Teams teams)
{
    public int RequireMember(Session me) => teams.FindCurrentTeam(me.Id) != null ? 0 : ErrCode.TEAM_NOT_EXISTS;

    public int RequireLeader(Session me)
    {
        if (teams.FindCurrentTeam(me.Id) is not { } team) return ErrCode.TEAM_NOT_EXISTS;
        return team.TeamLeaderId == me.Id ? 0 : ErrCode.TEAM_PLAYER_NOT_LEADER;
    }

    public int RequireGameMaster(Session me) => me.Player.IsGM ? 0 : ErrCode.GM_PLAYER_IS_NOT_GM;
}
