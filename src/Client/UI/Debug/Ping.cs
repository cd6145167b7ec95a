using Common;
using Engine;

namespace Client;

/// <summary>Shows how long the servers take to answer.</summary>
public sealed class Ping : StatusDisplay
{
    protected override void WhenStarted()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnPing), Show);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSmoothPing), Show);
    }

    /// <summary>Asks the player server.</summary>
    public void DoPing()
    {
        var sent = TimeManager.Instance.GetTime();
        OperPing.DoOperation((_, _) => Show(TimeManager.Instance.GetTime() - sent));
    }

    void Show(long delay) => myText.Content = $"Ping: {delay}ms";
}
