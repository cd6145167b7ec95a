namespace Base;

/// <summary>Moves values smoothly towards a target.</summary>
public static class DampedSpring
{
    /// <summary>
    /// Returns the next value on the way to a target, moving like a critically damped spring: fast, but without oscillating.
    /// </summary>
    /// <param name="velocity">The current velocity. Pass the same variable in every call.</param>
    /// <param name="smoothTime">Approximate number of seconds to reach the target.</param>
    /// <param name="deltaTime">Seconds since the last call.</param>
    public static float Step(float from, float to, ref float velocity, float smoothTime, float deltaTime)
    {
        var omega = 2 / MathF.Max(smoothTime, 0.0001f);
        var offset = from - to;
        var rate = velocity + omega * offset;
        var decay = MathF.Exp(-omega * deltaTime);
        velocity = (velocity - omega * rate * deltaTime) * decay;
        return to + (offset + rate * deltaTime) * decay;
    }
}
