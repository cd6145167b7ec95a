using System.Numerics;

namespace Server;

/// <summary>
/// How far a player can be from where the server sees him. His client runs ahead by the time that his requests travel, which is never twice
/// the same, so that he may gain or lose a moment; but over time he comes no farther than his speed allows.
/// </summary>
sealed class Leash(Vector3 place)
{
    /// <summary>Seconds of walking that he may gain by requests that come sooner than those before.</summary>
    const float Slack = 0.6f;

    /// <summary>
    /// Seconds of walking that he may be away from where the server sees him. When the network has stood still, all that he did meanwhile
    /// comes at once.
    /// </summary>
    public const float Longest = 4;

    Vector3 agreed = place;
    float credit;

    /// <summary>He has walked on, as far as the server knows.</summary>
    public void Earn(float way) => credit += way;

    /// <summary>Something else than his feet has brought him somewhere.</summary>
    public void Put(Vector3 place) => agreed = place;

    /// <summary>Whether he can be where he says.</summary>
    /// <param name="seen">Where the server sees him.</param>
    /// <param name="speed">How fast he can walk.</param>
    public bool Allows(Vector3 seen, Vector3 claimed, float speed)
    {
        var isAllowed = credit - Vector3.Distance(agreed, claimed) >= -Slack * speed;
        var place = isAllowed ? claimed : seen;
        credit = MathF.Min(credit - Vector3.Distance(agreed, place), Longest * speed);
        agreed = place;
        return isAllowed;
    }
}
