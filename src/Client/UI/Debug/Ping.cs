using Common;
using Engine;

namespace Client;

/// <summary>Label with the last measured round-trip time to a server.</summary>
public sealed class Ping : StatusDisplay
{
    protected override void WhenStarted()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPing), Show);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSmoothPing), Show);
    }

    /// <summary>Measures the round-trip time to the player server.</summary>
    public void DoPing()
    {
        var sent = TimeManager.Instance.GetTime();
        OperPing.DoOperation((_, _) => Show(TimeManager.Instance.GetTime() - sent));
    }

    void Show(long delay) => myText.Content = $"Ping: {delay}ms";
}
