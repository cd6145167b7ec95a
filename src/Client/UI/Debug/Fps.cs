using Engine;

namespace Client;

/// <summary>
/// Label with the frame rate, and the shortest and longest frame of the last interval in milliseconds. In the first interval, the longest
/// frame includes all the time since the start of the program.
/// </summary>
public sealed class Fps : Component
{
    public Text myText;

    /// <summary>Length of the measuring interval, in seconds.</summary>
    public float updateInterval = 0.5f;

    int frames;
    double lastInterval, preTime, minTime, maxTime;

    protected override void WhenStarted() => lastInterval = Time.RealSeconds;

    protected override void EachFrame()
    {
        if (frames == 0) (minTime, maxTime) = (double.MaxValue, double.MinValue);
        frames++;
        var now = Time.RealSeconds;
        var duration = now - preTime;
        preTime = now;
        (minTime, maxTime) = (Math.Min(minTime, duration), Math.Max(maxTime, duration));
        if (now <= lastInterval + updateInterval) return;
        myText.Content = $"FPS: {frames / (now - lastInterval):F2}[{(int)(minTime * 1000)},{(int)(maxTime * 1000)}]";
        (frames, lastInterval) = (0, now);
    }
}
