using Common;
using Engine;

namespace Client;

/// <summary>Label with the time that the servers take to answer.</summary>
public sealed class Ping : StatusDisplay
{
    protected override void WhenStarted()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPing), Show);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSmoothPing), Show);
    }

    /// <summary>Measures how long the player server takes to answer.</summary>
    public void DoPing()
    {
        var sent = TimeManager.Instance.GetTime();
        OperPing.DoOperation((_, _) => Show(TimeManager.Instance.GetTime() - sent));
    }

    void Show(long delay) => myText.Content = $"Ping: {delay}ms";
}
