using Common;

namespace Server;

/// <summary>
/// Who may go into which room: nobody finds one by trying numbers, and whom a leader has sent out needs an invitation to come back.
/// </summary>
sealed class TeamAccess(Teams teams)
{
    const int MaxFailedAttempts = 5;
    static readonly TimeSpan Pause = TimeSpan.FromMinutes(1);

    /// <summary>Whom a room has invited, and whom it has sent out. All others come by its number.</summary>
    readonly Dictionary<(int TeamId, int PlayerId), bool> access = [];

    /// <summary>How many wrong numbers somebody has tried without a pause, and when he tried the last one.</summary>
    readonly Dictionary<int, (int Count, long Time)> wrongNumbers = [];

    public void Invite(int teamId, int playerId) => access[(teamId, playerId)] = true;
    public void Ban(int teamId, int playerId) => access[(teamId, playerId)] = false;

    /// <returns>0, or the code that keeps him out.</returns>
    public int CheckJoin(int teamId, int playerId)
    {
        var isKnown = access.TryGetValue((teamId, playerId), out var isInvited);
        var tried = wrongNumbers.GetValueOrDefault(playerId).Count;
        if (tried >= MaxFailedAttempts && !isInvited) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        if (teams.Find(teamId) != null) return isKnown && !isInvited ? ErrCode.TEAM_NOT_EXISTS : 0;
        wrongNumbers[playerId] = (tried + 1, Host.Current.Time.GetTimestamp());
        return ErrCode.TEAM_NOT_EXISTS;
    }

    /// <summary>Forgets what doesn't matter any more.</summary>
    public void Step()
    {
        foreach (var pair in access.Keys)
            if (teams.Find(pair.TeamId) == null) access.Remove(pair);
        foreach (var (playerId, (_, time)) in wrongNumbers)
            if (Host.Current.Time.GetElapsedTime(time) >= Pause) wrongNumbers.Remove(playerId);
    }
}
