namespace Engine;

/// <summary>
/// The clocks of the frame, in seconds. The game clock, which follows the server, is another one and not kept here.
/// </summary>
public static class Time
{
    static TimeProvider provider = TimeProvider.System;
    static long start = provider.GetTimestamp();

    /// <summary>How fast the scaled clock runs: 0 stands still.</summary>
    public static float Scale { get; set; } = 1;

    /// <summary>Seconds since the last frame, scaled.</summary>
    public static float Delta { get; private set; }

    /// <summary>Scaled seconds since the start, as of this frame.</summary>
    public static double Seconds { get; private set; }

    public static float UnscaledDelta { get; private set; }
    public static double UnscaledSeconds { get; private set; }

    /// <summary>Seconds since the start, running on within the frame.</summary>
    public static double RealSeconds => provider.GetElapsedTime(start).TotalSeconds;

    public static long Frame { get; private set; }

    /// <summary>Frames a second that the game aims at.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>Steps that are told per frame count per thirtieth of a second: how many of them this frame makes.</summary>
    public static float FramesAt30Fps => Delta * 30;

    internal static void Advance(double seconds)
    {
        // After a halt (a debugger, a window being dragged) the game goes on where it was.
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
