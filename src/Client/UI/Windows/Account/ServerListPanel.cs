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

    /// <summary>Raised when the window has closed and the selection has taken effect.</summary>
    public event Action<ServerListPanel>? OnCloseEvent;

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
        if (mySelectServer != channel.CurrentServer)
        {
            channel.CurrentServer = mySelectServer;
            ConnectManager.Instance.UnlinkAAA(true);
        }
        OnCloseEvent?.Invoke(this);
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
