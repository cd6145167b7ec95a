using Engine;

namespace Client;

/// <summary>Small performance displays, each of which can be switched on and off separately.</summary>
public sealed class StatusManager : Component
{
    public FrameRate FPS;
    public Ping PING;

    public static StatusManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}

/// <summary>Label that is visible while this component is enabled.</summary>
public abstract class StatusDisplay : Component
{
    public Text myText;

    protected override void WhenEnabled() => myText.Enabled = true;
    protected override void WhenDisabled() => myText.Enabled = false;
}

/// <summary>Number of frames in the last second.</summary>
public sealed class FrameRate : StatusDisplay
{
    double intervalStart;
    int frames;

    protected override void EachFrame()
    {
        frames++;
        if (Time.RealSeconds - intervalStart < 1) return;
        myText.Content = $"FPS: {frames}";
        intervalStart = Time.RealSeconds;
        frames = 0;
    }
}
