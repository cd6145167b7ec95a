using Common;

namespace Server;

/// <summary>A participant in a match: a human player with a game connection, or a robot. Also used for spectators.</summary>
/// <param name="session">The player's lobby session; null for robots.</param>
sealed class MatchPlayer(Match match, GamePlayerInfo info, Session? session)
{
    /// <summary>Sustained limit for requests per second. Running and aiming need up to 40, plus the buttons.</summary>
    const int MaxRequestsPerSecond = 60 + 30;

    /// <summary>Limit for requests that arrive together after the network has delayed them.</summary>
    const int MaxRequestBurst = 2 * MaxRequestsPerSecond;

    Link? link;
    long resultSentAt, disconnectedAt = Host.Current.Time.GetTimestamp(), lastRequestAt = Host.Current.Time.GetTimestamp();
    double requestTokens = MaxRequestBurst;

    public Match Match => match;
    public GamePlayerInfo Info => info;
    public Session? Session { get; set; } = session;

    /// <summary>Secret number that identifies the player on the game connection.</summary>
    public int Cookie { get; set; } = Sessions.NewCookie();

    /// <summary>The player whom a spectator watches; null for everybody else. Spectators have no seat and can't do anything.</summary>
    public MatchPlayer? SpectatedPlayer { get; init; }

    /// <summary>Whether the player was sent the address of the match and hasn't connected since.</summary>
    public bool IsInvited { get; set; }

    /// <summary>Whether the player has connected to the match. In some modes, players have no toy at that point.</summary>
    public bool HasJoined { get; set; }

    /// <summary>Whether the others know about the player, who may still be loading.</summary>
    public bool IsAnnounced { get; set; }

    /// <summary>The player's toy; null until there is one.</summary>
    public CharacterEntity? Character { get; set; }

    /// <summary>Class of the weapon that the player wants to try; 0 for none.</summary>
    public int TrialWeaponClassId { get; set; }

    /// <summary>Class of the weapon with which the player last hit somebody; null for fists and tricks.</summary>
    public int? LastHitWeaponClassId { get; set; }

    /// <summary>Experience that the player's weapons have gained in this match, by class.</summary>
    public Dictionary<int, int> WeaponExp { get; } = [];

    /// <summary>
    /// Gives experience to the weapon of the last hit when the player has taken part in a knock-out, even if no hit did any damage. The
    /// amount per match is limited.
    /// </summary>
    public void AddWeaponExp()
    {
        if (LastHitWeaponClassId is not { } weapon) return;
        var gained = WeaponExp.GetValueOrDefault(weapon);
        if (gained < Formula.MAX_WEAPN_EXP_GAIN_PER_GAME) WeaponExp[weapon] = gained + 1;
    }

    /// <summary>Times of the player's last signals, by the number of the request.</summary>
    public Dictionary<int, long> LastSignalTimes { get; } = [];

    /// <summary>Whether the match is over for this player.</summary>
    public bool HasResult { get; set; }

    /// <summary>The robot that controls the character while no human does.</summary>
    public RobotBrain? Brain { get; set; }

    public bool IsRobot => Brain != null;

    public Link? Link
    {
        get => link;
        set
        {
            if (link == value) return;
            if (link != null)
            {
                link.Player = null;
                HasReceivedResult |= Result != null && link.HasDelivered(resultSentAt);
                HasLeftEnd = Result != null && link.IsResponsive;
            }
            if (value?.Player is { } other) other.Link = null;
            link = value;
            if (link != null) (link.Player, link.Owner, IsInvited) = (this, Session?.Player, false);
            disconnectedAt = Host.Current.Time.GetTimestamp();
        }
    }

    /// <summary>The player's result and rewards; null until the match is over for this player.</summary>
    public GameCompleteMsg? Result { get; set; }

    /// <summary>Whether the player has received the result and left.</summary>
    public bool HasReceivedResult { get; set; }

    /// <summary>
    /// Whether the client has closed its last connection after the result was sent. The player has probably skipped the end, unless they
    /// have closed the game.
    /// </summary>
    public bool HasLeftEnd { get; private set; }

    /// <summary>Whether the player rejoined after the match was over.</summary>
    public bool JoinedAfterEnd { get; set; }

    public void SendResult()
    {
        resultSentAt = Host.Current.Time.GetTimestamp();
        match.Send(this, MsgType.GAME_GAME_COMPLETE, Result!);
    }

    /// <summary>Seconds since the connection was lost; 0 while there is one.</summary>
    public double SecondsDisconnected => link != null ? 0 : Host.Current.Time.GetElapsedTime(disconnectedAt).TotalSeconds;

    /// <summary>
    /// How far ahead of the server a player sees their own toy, in seconds: the round-trip time of messages. The client's clock is behind
    /// by the time of one trip, so the age of a request is the full round-trip time.
    /// </summary>
    public float LeadSeconds { get; private set; }

    /// <summary>Updates the latency from the time at which a request was sent.</summary>
    public void MeasureLatency(long sentTime)
    {
        const float MaxLead = 0.3f;
        if (sentTime > 0) LeadSeconds += (Math.Clamp(match.Scheduler.SecondsSince(sentTime), 0, MaxLead) - LeadSeconds) * 0.2f;
    }

    /// <summary>Counts a request.</summary>
    /// <returns>False if the player sends too many.</returns>
    public bool TryUseRequestToken()
    {
        var time = Host.Current.Time;
        requestTokens = Math.Min(MaxRequestBurst, requestTokens + time.GetElapsedTime(lastRequestAt).TotalSeconds * MaxRequestsPerSecond);
        lastRequestAt = time.GetTimestamp();
        if (requestTokens < 1) return false;
        requestTokens--;
        return true;
    }
}
