using Common;

namespace Server;

/// <summary>Somebody who has a seat in a match: a person with his game link, or a robot.</summary>
/// <param name="session">Where the lobby reaches him; none for robots.</param>
sealed class MatchPlayer(Match match, GamePlayerInfo seat, Session? session)
{
    /// <summary>Requests a second for longer: running and aiming need up to 40, buttons come on top.</summary>
    const int Rate = 60 + 30;

    /// <summary>How many may come at once when the network has held them back.</summary>
    const int Burst = 2 * Rate;

    Link? link;
    long toldAt, since = Host.Current.Time.GetTimestamp(), lastAsked = Host.Current.Time.GetTimestamp();
    double allowance = Burst;

    public Match Match => match;
    public GamePlayerInfo Info => seat;
    public Session? Session { get; set; } = session;

    /// <summary>The number that proves on his game link that it is he.</summary>
    public int Cookie { get; set; } = Sessions.NewCookie();

    /// <summary>Whom he watches. He has no seat then, and can do nothing.</summary>
    public MatchPlayer? Spectated { get; init; }

    /// <summary>He was told where his game link leads, and hasn't come since.</summary>
    public bool IsInvited { get; set; }

    /// <summary>He has come. In some modes he has no toy yet then.</summary>
    public bool HasJoined { get; set; }

    /// <summary>His toy, once he has one.</summary>
    public CharacterEntity? Character { get; set; }

    /// <summary>The class of the weapon that he has come to try; 0 for none.</summary>
    public int TrialWeaponClassId { get; set; }

    /// <summary>The class of the weapon with which he has hit somebody last; none for his fists and tricks.</summary>
    public int? LastHitWeaponClassId { get; set; }

    /// <summary>What his weapons have learnt in the match.</summary>
    public Dictionary<int, int> WeaponExp { get; } = [];

    /// <summary>He has knocked somebody out, or helped: his weapon learns from it, but only so much in one match.</summary>
    public void AddWeaponExp()
    {
        if (LastHitWeaponClassId is not { } weapon) return;
        var learnt = WeaponExp.GetValueOrDefault(weapon);
        if (learnt < Formula.MAX_WEAPN_EXP_GAIN_PER_GAME) WeaponExp[weapon] = learnt + 1;
    }

    /// <summary>When he has signalled last, by the numbers of the requests.</summary>
    public Dictionary<int, long> LastSignals { get; } = [];

    /// <summary>The match is over for him.</summary>
    public bool HasResult { get; set; }

    /// <summary>Who steers the character while no person does.</summary>
    public RobotBrain? Brain { get; set; }

    public Link? Link
    {
        get => link;
        set
        {
            if (link == value) return;
            if (link != null)
            {
                link.Player = null;
                KnowsResult |= Result != null && link.HasDelivered(toldAt);
            }
            if (value?.Player is { } other) other.Link = null;
            link = value;
            if (link != null) (link.Player, link.Owner, IsInvited) = (this, Session?.Player, false);
            since = Host.Current.Time.GetTimestamp();
        }
    }

    /// <summary>What the match has brought him, once it is over.</summary>
    public GameCompleteMsg? Result { get; set; }

    /// <summary>Whether he has left with his result.</summary>
    public bool KnowsResult { get; set; }

    /// <summary>He came back when the match was over.</summary>
    public bool JoinedAfterEnd { get; set; }

    public void SendResult()
    {
        toldAt = Host.Current.Time.GetTimestamp();
        match.Send(this, MsgType.GAME_GAME_COMPLETE, Result!);
    }

    /// <summary>For how many seconds he has had no link.</summary>
    public double Absence => link != null ? 0 : Host.Current.Time.GetElapsedTime(since).TotalSeconds;

    /// <summary>
    /// Seconds by which he sees his own toy ahead of where the server has it: the way of messages there and back. His clock runs one way
    /// behind, so it shows in the time of his requests.
    /// </summary>
    public float LeadSeconds { get; private set; }

    /// <summary>Learns from a request how long messages take.</summary>
    public void MeasureLatency(long sent)
    {
        const float MostLead = 0.3f;
        if (sent > 0) LeadSeconds += (Math.Clamp(match.Scheduler.SecondsSince(sent), 0, MostLead) - LeadSeconds) * 0.2f;
    }

    /// <summary>Counts a request.</summary>
    /// <returns>Whether he may send so many.</returns>
    public bool TryUseRequestToken()
    {
        var time = Host.Current.Time;
        allowance = Math.Min(Burst, allowance + time.GetElapsedTime(lastAsked).TotalSeconds * Rate);
        lastAsked = time.GetTimestamp();
        if (allowance < 1) return false;
        allowance--;
        return true;
    }
}
