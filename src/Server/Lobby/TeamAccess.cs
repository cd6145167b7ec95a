using Common;

namespace Server;

/// <summary>
/// Decides who may join which team. Nobody can find a team by trying numbers, and players who were kicked need an invitation to come back.
/// </summary>
sealed class TeamAccess(Teams teams)
{
    const int MaxFailedAttempts = 5;
    static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    /// <summary>
    /// True for players who were invited to a team, false for players who were kicked from it. Everybody else can join by the team's
    /// number.
    /// </summary>
    readonly Dictionary<(int TeamId, int PlayerId), bool> access = [];

    /// <summary>How many wrong team numbers each player has tried without a pause, and when they tried the last one.</summary>
    readonly Dictionary<int, (int Count, long Time)> wrongNumbers = [];

    public void Invite(int teamId, int playerId) => access[(teamId, playerId)] = true;
    public void Ban(int teamId, int playerId) => access[(teamId, playerId)] = false;

    /// <returns>0 or an error code.</returns>
    public int CheckJoin(int teamId, int playerId)
    {
        var isKnown = access.TryGetValue((teamId, playerId), out var isInvited);
        var failedAttempts = wrongNumbers.GetValueOrDefault(playerId).Count;
        if (failedAttempts >= MaxFailedAttempts && !isInvited) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (teams.Find(teamId) != null) return isKnown && !isInvited ? ErrCode.TEAM_NOT_EXISTS : 0;
        wrongNumbers[playerId] = (failedAttempts + 1, Host.Current.Time.GetTimestamp());
        return ErrCode.TEAM_NOT_EXISTS;
    }

    /// <summary>Removes entries about teams that no longer exist, and wrong numbers that were tried some time ago.</summary>
    public void Step()
    {
        foreach (var pair in access.Keys)
            if (teams.Find(pair.TeamId) == null) access.Remove(pair);
        foreach (var (playerId, (_, time)) in wrongNumbers)
            if (Host.Current.Time.GetElapsedTime(time) >= Pause) wrongNumbers.Remove(playerId);
    }
}
