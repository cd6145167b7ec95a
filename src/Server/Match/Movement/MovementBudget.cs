using System.Numerics;

namespace Server;

/// <summary>
/// How far a player can be from where the server sees him. His client runs ahead by the time that his requests travel, which is never twice
/// the same, so that he may gain or lose a moment; but he comes no farther than he can have walked since his last request, and over time no
/// farther than his speed allows.
/// </summary>
sealed class MovementBudget(Vector3 place)
{
    /// <summary>Seconds of walking that he may gain by requests that come sooner than those before.</summary>
    const float SlackSeconds = 0.6f;

    /// <summary>
    /// Seconds of walking that he may be away from where the server sees him. When the network has stood still, all that he did meanwhile
    /// comes at once.
    /// </summary>
    public const float MaxSeconds = 4;

    /// <summary>Milliseconds for which a request may be on its way.</summary>
    const int MaxLatencyMilliseconds = 500;

    /// <summary>Cells a second for somebody who can't walk at all just now.</summary>
    const float MinSpeed = 0.1f;

    /// <summary>Where he was when he was last heard of.</summary>
    public Vector3 AgreedPos { get; private set; } = place;

    /// <summary>Seconds that he has walked and not used yet.</summary>
    float credit;

    /// <summary>When he was at the agreed place, as far as he can be believed.</summary>
    long agreedAt;

    long heardAt;

    /// <summary>
    /// What the network holds back may come long after a silence, and what slows him down is news to his client for a while.
    /// </summary>
    RecentMaximum silence = new(3000), fastest = new(1000);

    /// <summary>He has walked on, as far as the server knows, whatever slowed him down where it saw him.</summary>
    public void Earn(float seconds) => credit += seconds;

    /// <summary>Something else than his feet has brought him somewhere.</summary>
    public void Reset(Vector3 place, long now) => (AgreedPos, agreedAt) = (place, now);

    /// <summary>Whether he can be where he says.</summary>
    /// <param name="seen">Where the server sees him.</param>
    /// <param name="speed">How fast he can walk.</param>
    /// <param name="sentAt">When he was there, by his clock.</param>
    public bool Allows(Vector3 seen, Vector3 claimed, float speed, long sentAt, long now)
    {
        // Whoever runs to and fro earns steps that he doesn't need. They can't be saved for one long leap.
        var pace = MathF.Max(fastest.Update(speed, now), MinSpeed);
        var most = MathF.Min(credit, (now - agreedAt) / 1000f) * pace;
        var isAllowed = most - Vector3.Distance(AgreedPos, claimed) >= -SlackSeconds * pace;
        var place = isAllowed ? claimed : seen;
        var walked = Vector3.Distance(AgreedPos, place) / pace;
        credit = MathF.Min(credit - walked, MaxSeconds);
        // Only what came after a silence can be old: the network had held it back.
        var held = (long)silence.Update(now - heardAt, now);
        var heard = Math.Clamp(sentAt, now - MaxLatencyMilliseconds - held, now);
        // Whoever was quicker than he can walk has to wait for that: one leap isn't followed by the next.
        var earliest = isAllowed ? agreedAt + (long)(walked * 1000) : agreedAt;
        Reset(place, Math.Max(heard, earliest));
        heardAt = now;
        return isAllowed;
    }

    /// <summary>The greatest of some numbers, as long as it isn't too old.</summary>
    struct RecentMaximum(int milliseconds)
    {
        float most;
        long since;

        public float Update(float number, long now)
        {
            if (number >= most || now - since > milliseconds) (most, since) = (number, now);
            return most;
        }
    }
}
