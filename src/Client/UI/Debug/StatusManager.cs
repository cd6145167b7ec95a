using Engine;

namespace Client;

/// <summary>Small displays for those who look for what is slow. Each is switched on and off by itself.</summary>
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

/// <summary>A line that can be seen as long as its display is switched on.</summary>
public abstract class StatusDisplay : Component
{
    public Text myText;

    protected override void WhenEnabled() => myText.Enabled = true;
    protected override void WhenDisabled() => myText.Enabled = false;
}

/// <summary>Shows how many pictures were drawn in the last second.</summary>
public sealed class FrameRate : StatusDisplay
{
    double since;
    int frames;

    protected override void EachFrame()
    {
        frames++;
        if (Time.RealSeconds - since < 1) return;
        myText.Content = $"FPS: {frames}";
        since = Time.RealSeconds;
        frames = 0;
    }
}
