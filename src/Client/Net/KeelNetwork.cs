using Common;
using KeelNetExt;
using static KeelNetClient.NetCore;

namespace KeelNetClient;

/// <summary>
/// A message connection to a server, which can be opened repeatedly. All callbacks run inside <see cref="Update"/>, on the thread that
/// calls it. A lost connection is closed before <see cref="CloseListener"/> or <see cref="ErrorListener"/> is called. <see cref="Close"/>
/// calls neither of them.
/// </summary>
public sealed class KeelNetwork
{
    enum Transport { Unknown, Tcp, Kcp }

    readonly Dictionary<int, MessageListener> handlers = [];
    IKeelNetClient? client;
    NetRpc? calls;
    NetCallBack? connectedCallback;
    long connectStartTime;
    bool isConnecting, isTestingKcp;

    /// <summary>The result of the first connection in hybrid mode, which tries KCP and falls back to TCP. Later ones use the same.</summary>
    Transport workingTransport;

    public KeelNetwork(NetConfig config) => NetConfig = config;

    public NetConfig NetConfig { get; }

    public Runner Tcp { get; init; } = Runner.Instance;
    public Runner Kcp { get; init; } = Runner.KcpInstance;

    /// <summary>Called when a connection attempt has timed out.</summary>
    public MessageListener? ErrorListener { get; set; }

    /// <summary>Called when the connection is lost or can't be established.</summary>
    public MessageListener? CloseListener { get; set; }

    public bool Connected => client is { IsConnected: true };

    /// <summary>The IP address of the connected server, or null without a connection.</summary>
    public string? ServerAddress => Connected ? client!.ServerAddress?.ToString() : null;

    /// <summary>Shuts down the process-wide transports with all their connections.</summary>
    public static void Quit()
    {
        Runner.Instance.Dispose();
        Runner.KcpInstance.Dispose();
    }

    public void Connect(string ip, int port, NetCallBack? callback)
    {
        if (!CanConnect()) return;
        (NetConfig.ip, NetConfig.port) = (ip, port);
        Connect(callback);
    }

    /// <param name="callback">Called once the connection is established.</param>
    public void Connect(NetCallBack? callback)
    {
        if (!CanConnect()) return;
        connectedCallback = callback;
        Connect();
    }

    public void Connect()
    {
        if (client == null)
        {
            client = MakeClient();
            calls = new NetRpc(client);
        }
        isConnecting = true;
        connectStartTime = Host.Current.Time.GetTimestamp();
        client.Connect(NetConfig.ip, NetConfig.port);
    }

    /// <summary>Registers the handler for a type of pushed message.</summary>
    public void RegisterUsrMessage(int msgType, MessageListener listener)
    {
        if ((uint)msgType > MSG_TYPE_MASK) Host.Current.Log.Error("msgtype cannot combine with tag!!!");
        else if (!handlers.TryAdd(msgType, listener)) Host.Current.Log.Error($"registerusrmsg: already has the key: {msgType}");
    }

    /// <summary>Sends a request. Without a connection, the request is dropped and the callback never runs.</summary>
    public void RPC(int handle, int msgType, object? data, NetCallBack? callback)
    {
        if (Connected) calls!.RPC(handle, msgType, data, callback);
        else Host.Current.Log.Info("warn: 非连接状态, 错误的RPC");
    }

    /// <summary>Sends a message that needs no reply.</summary>
    public void Send(int handle, int msgType, int session, object? data)
    {
        if (Connected) client!.Send(handle, Tag(msgType, TAG_SOURCE.CONNECTION, TAG_SIGN.NORMAL), session, data);
        else Host.Current.Log.Info("warn: 非连接状态, 错误的Send");
    }

    /// <summary>Delivers all received messages. Must be called once per frame.</summary>
    public void Update()
    {
        Tcp.Update();
        Kcp.Update();
        client?.Update();
        if (!isConnecting || Host.Current.Time.GetElapsedTime(connectStartTime).TotalSeconds <= NetConfig.connectTimeOut) return;
        client!.MessageQueue.Push(new NetMessage(NetMessageType.NET_ERROR));
        Host.Current.Log.Info("连接超时了!");
    }

    /// <summary>Closes the connection and discards its pending calls. It can be opened again.</summary>
    public void Close()
    {
        client?.Destroy();
        (client, calls, isConnecting) = (null, null, false);
    }

    bool CanConnect()
    {
        if (!Connected && !isConnecting) return true;
        Host.Current.Log.Info("连接中, 忽略重复连接");
        return false;
    }

    IKeelNetClient MakeClient()
    {
        isTestingKcp = NetConfig.dpMode == 2 && workingTransport == Transport.Unknown;
        if (NetConfig.dpMode == 0 || workingTransport == Transport.Tcp) return new TcpKeelNetClient(NetConfig, Tcp.Touch(), Dispatch);
        return new KcpKeelNetClient(NetConfig, Kcp.Touch(), Dispatch);
    }

    void Dispatch(NetMessage message)
    {
        if (message.isReply)
        {
            calls?.ProcessMsg(message);
            return;
        }
        switch (message.type)
        {
            case NetMessageType.CONNECTED:
                isConnecting = false;
                if (isTestingKcp) (workingTransport, isTestingKcp) = (Transport.Kcp, false);
                connectedCallback?.Invoke(null, 0);
                break;
            case NetMessageType.HEART_BEAT:
                break;
            case NetMessageType.DISCONNECTED:
                HandleLoss("收到断开消息DISCONNECTED", CloseListener, message);
                break;
            case NetMessageType.NET_ERROR:
                HandleLoss("收到错误NET_ERROR", ErrorListener, message);
                break;
            case var type when message.isNormal:
                if (handlers.TryGetValue(type, out var handler)) handler(message);
                else Host.Current.Log.Info($"消息没有被监听执行, msgtype:{type}");
                break;
        }
    }

    void HandleLoss(string reason, MessageListener? listener, NetMessage message)
    {
        Host.Current.Log.Info(reason);
        var connectFailed = isConnecting;
        Close();
        if (isTestingKcp)
        {
            workingTransport = Transport.Tcp;
            Connect();
            return;
        }
        // The player may have moved to a network that blocks UDP. Test it again, or the player couldn't enter a match until a restart.
        if (connectFailed && workingTransport == Transport.Kcp) workingTransport = Transport.Unknown;
        listener?.Invoke(message);
    }
}
