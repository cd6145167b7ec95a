using System.Numerics;

namespace Server;

/// <summary>
/// Limits how far a player's reported position can be from the position on the server. The client runs ahead by its latency, which varies,
/// so a player may gain or lose a moment. But they get no farther than they could have run since the last message, and over time no farther
/// than their speed allows.
/// </summary>
sealed class MovementBudget(Vector3 pos)
{
    /// <summary>Seconds of running that a player may gain when messages arrive faster than before.</summary>
    const float SlackSeconds = 0.6f;

    /// <summary>
    /// Seconds of running by which a player may be away from the position on the server. After a network failure, everything that the
    /// player did in the meantime arrives together.
    /// </summary>
    public const float MaxSeconds = 4;

    /// <summary>Longest time that a message is assumed to take.</summary>
    const int MaxLatencyMilliseconds = 500;

    /// <summary>Cells per second that are assumed for a character that can't move now.</summary>
    const float MinSpeed = 0.1f;

    /// <summary>Position of the player at the last message, or where something else has moved the character since.</summary>
    public Vector3 AgreedPos { get; private set; } = pos;

    /// <summary>Seconds of running that the player has earned and not used yet.</summary>
    float credit;

    /// <summary>When the player was at the agreed position, as far as the client's clock can be trusted.</summary>
    long agreedAt;

    long lastMessageAt;

    RecentMaximum
        // Delayed messages may still arrive after a long pause.
        longestPause = new(3000),
        // The client learns late that something slows its character down.
        highestSpeed = new(1000);

    /// <summary>Adds time in which the player has run at a speed, even if something was in the way on the server.</summary>
    public void Earn(float seconds, float speed, long now)
    {
        credit += seconds;
        highestSpeed.Update(speed, now, now - lastMessageAt);
    }

    /// <summary>Sets the agreed position, for example when something else has moved the character.</summary>
    public void Reset(Vector3 pos, long now) => (AgreedPos, agreedAt) = (pos, now);

    /// <summary>Whether the player can be at a position.</summary>
    /// <param name="serverPos">Position on the server.</param>
    /// <param name="maxSpeed">How fast the player can run now.</param>
    /// <param name="sentAt">When the player was there, by the client's clock.</param>
    public bool Allows(Vector3 serverPos, Vector3 claimedPos, float maxSpeed, long sentAt, long now)
    {
        var delay = (long)longestPause.Update(now - lastMessageAt, now);
        // During a pause, the character may have run into water on the server, although its player has turned in time.
        var pace = MathF.Max(highestSpeed.Update(maxSpeed, now, delay), MinSpeed);
        // Running to and fro earns unused time. The time since the agreed position limits it, so it can't be saved for a long leap.
        var maxDistance = MathF.Min(credit, (now - agreedAt) / 1000f) * pace;
        var isAllowed = maxDistance - Vector3.Distance(AgreedPos, claimedPos) >= -SlackSeconds * pace;
        var pos = isAllowed ? claimedPos : serverPos;
        var walked = Vector3.Distance(AgreedPos, pos) / pace;
        credit = MathF.Min(credit - walked, MaxSeconds);
        // Accept old messages only after a pause in which the network could have held them back.
        var sent = Math.Clamp(sentAt, now - MaxLatencyMilliseconds - delay, now);
        // A player who was faster than possible has to wait for the difference, so that one leap can't follow another.
        var earliest = isAllowed ? agreedAt + (long)(walked * 1000) : agreedAt;
        Reset(pos, Math.Max(sent, earliest));
        lastMessageAt = now;
        return isAllowed;
    }

    /// <summary>The maximum of recent values.</summary>
    struct RecentMaximum(int milliseconds)
    {
        float max;
        long since;

        /// <param name="extraMilliseconds">How much longer the last maximum counts.</param>
        public float Update(float value, long now, long extraMilliseconds = 0)
        {
            if (value >= max || now - since > milliseconds + extraMilliseconds) (max, since) = (value, now);
            return max;
        }
    }
}
