using Base;
using Engine;

namespace Client;

/// <summary>An entry in the server list. It pings its server at regular intervals.</summary>
public sealed class ServerItemUI : Component
{
    /// <summary>Minimum ping times of fair and far servers, in milliseconds.</summary>
    const int FairPingMs = 100, FarPingMs = 200;

    public Toggle myBtn;
    public Text myServerName, myPingText;
    public Image myPingIcon;
    public TestPing myTestPing;

    /// <summary>Seconds between two pings.</summary>
    public float myPingInterval = 15;

    /// <summary>Colours for near, fair, far and unreachable servers, in this order.</summary>
    public List<Colour> myStateColors = [];

    double nextPingTime;

    public ServerConfig Server { get; private set; } = null!;

    protected override void WhenCreated()
    {
        myTestPing.OnPingComplete += time => Show($"{time}ms", time switch { < FairPingMs => 0, < FarPingMs => 1, _ => 2 });
        myTestPing.OnPingError += () => Show(LanguageManager.Instance.GetText("test_ping_error"), 3);
    }

    public void Init(ServerConfig server)
    {
        Server = server;
        myServerName.Content = LanguageManager.Instance.GetText(server.name);
        myPingText.Content = LanguageManager.Instance.GetText("test_ping");
        myTestPing.Init(server.ip);
    }

    protected override void EachFrame()
    {
        if (Time.UnscaledSeconds < nextPingTime || myTestPing.myIsPing) return;
        nextPingTime = Time.UnscaledSeconds + myPingInterval;
        myTestPing.StartPing();
    }

    void Show(string text, int state)
    {
        myPingText.Content = text;
        myPingText.Colour = myPingIcon.Colour = myStateColors[state];
    }
}
