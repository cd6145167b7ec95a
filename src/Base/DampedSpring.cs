namespace Base;

/// <summary>Values that glide towards others.</summary>
public static class DampedSpring
{
    /// <summary>Follows a value as if held by a spring that never swings over it.</summary>
    /// <param name="velocity">Is kept between the calls.</param>
    /// <param name="time">About how many seconds it takes to arrive.</param>
    public static float Step(float from, float to, ref float velocity, float time, float seconds)
    {
        var pull = 2 / MathF.Max(time, 0.0001f);
        var off = from - to;
        var push = velocity + pull * off;
        var rest = MathF.Exp(-pull * seconds);
        velocity = (velocity - pull * push * seconds) * rest;
        return to + (off + push * seconds) * rest;
    }
}
