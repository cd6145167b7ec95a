namespace Engine;

/// <summary>
/// The frame clocks, in seconds. A clock that is synchronised with a server has to be separate.
/// </summary>
public static class Time
{
    static TimeProvider provider = TimeProvider.System;
    static long start = provider.GetTimestamp();

    /// <summary>Speed of the scaled clock; 0 stops it.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Scaled seconds since the last frame.</summary>
    public static float Delta { get; private set; }

    /// <summary>Scaled seconds since the start, as of this frame.</summary>
    public static double Seconds { get; private set; }

    public static float UnscaledDelta { get; private set; }
    public static double UnscaledSeconds { get; private set; }

    /// <summary>Unscaled seconds since the start. Unlike the others, this clock also advances during a frame.</summary>
    public static double RealSeconds => provider.GetElapsedTime(start).TotalSeconds;

    public static long Frame { get; private set; }

    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>Length of this frame in thirtieths of a second, for speeds that are specified per frame at 30 fps.</summary>
    public static float FramesAt30Fps => Delta * 30;

    internal static void Advance(double seconds)
    {
        // Limit the step, so that the game continues where it was after a long pause, for example at a breakpoint.
        UnscaledDelta = (float)Math.Clamp(seconds, 0, 1.0 / 3);
        UnscaledSeconds += UnscaledDelta;
        Delta = UnscaledDelta * Scale;
        Seconds += Delta;
        Frame++;
    }

    internal static void Reset(TimeProvider time)
    {
        provider = time;
        start = time.GetTimestamp();
        Scale = 1;
        (Delta, Seconds) = (0, 0);
        (UnscaledDelta, UnscaledSeconds) = (0, 0);
        Frame = 0;
    }
}
