using Base;
using Engine;

namespace Client;

/// <summary>The servers, and how long each takes to answer. The choice counts when the window closes.</summary>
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
        if (text.Trim() is not { Length: > 0 } place) return;
        if (ServerConfig.FromAddress(place) is { } server) Choose(server);
        else myAddress.Refuse();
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

/// <summary>A server, asked now and then how far away it is.</summary>
public sealed class ServerItemUI : Component
{
    /// <summary>Milliseconds from which a server counts as fair, and as far.</summary>
    const int FairPingMs = 100, FarPingMs = 200;

    public Toggle myBtn;
    public Text myServerName, myPingText;
    public Image myPingIcon;
    public TestPing myTestPing;

    /// <summary>Seconds between the questions.</summary>
    public float myPingInterval = 15;

    /// <summary>For near, fair and far ones, and for those that don't answer.</summary>
    public List<Colour> myStateColors = [];

    double next;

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
        if (Time.UnscaledSeconds < next || myTestPing.myIsPing) return;
        next = Time.UnscaledSeconds + myPingInterval;
        myTestPing.StartPing();
    }

    void Show(string words, int state)
    {
        myPingText.Content = words;
        myPingText.Colour = myPingIcon.Colour = myStateColors[state];
    }
}
