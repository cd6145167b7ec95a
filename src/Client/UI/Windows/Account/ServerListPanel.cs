using Base;
using Engine;

namespace Client;

/// <summary>The list of servers with their ping times. The selection takes effect when the window closes.</summary>
public sealed class ServerListPanel : Component
{
    public ServerItemUI myServerPrefab;
    public SceneObject myGrid;

    /// <summary>The address of a server that isn't in the list, such as a friend's.</summary>
    public InputField myAddress;

    readonly List<ServerItemUI> myList = [];
    ServerConfig mySelectServer = null!;

    protected override void WhenCreated() => myAddress.EditingFinished += text =>
    {
        if (text.Trim() is not { Length: > 0 } address) return;
        if (ServerConfig.FromAddress(address) is { } server) Choose(server);
        else myAddress.Reject();
    };

    public void OnOpen()
    {
        var servers = ChannelManager.Instance.ServerList.list;
        while (myList.Count < servers.Count) myList.Add(NewItem(servers[myList.Count]));
        Choose(ChannelManager.Instance.CurrentServer);
        myAddress.SetQuietly(servers.Contains(mySelectServer) ? "" : mySelectServer.name);
    }

    public void OnClose()
    {
        var channel = ChannelManager.Instance;
        if (mySelectServer == channel.CurrentServer) return;
        channel.CurrentServer = mySelectServer;
        ConnectManager.Instance.UnlinkAAA(true);
    }

    ServerItemUI NewItem(ServerConfig server)
    {
        var item = myServerPrefab.Obj.Copy<ServerItemUI>(myGrid);
        item.Init(server);
        item.myBtn.Changed += _ => Choose(server);
        return item;
    }

    void Choose(ServerConfig server)
    {
        mySelectServer = server;
        foreach (var item in myList) item.myBtn.SetQuietly(item.Server == server);
    }
}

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
