/*
 * Turns transport events into queued messages for one server connection. The transport calls
 * Handle, which feeds received bytes to the frame reader; each finished message goes through
 * Receive into the queue. The listener sees them only when Update drains that queue, so its code
 * runs on the thread calling Update. Sending skips the queue and goes straight to the connection.
 */
using System.Net;
using Common;
using KeelNetExt;
using static KeelNetClient.NetCore;

namespace KeelNetClient;

/// <summary>Base class for connections over a transport. Reads the received frames and maintains the heartbeat.</summary>
public abstract class LinkClient : IKeelNetClient
{
    const int TimerPeriodMs = 100;

    readonly Connection connection;
    readonly HeartBeat heartBeat;
    readonly FrameReader reader;
    /// <summary>
    /// Volatile because the transport's thread and the thread that owns the client both use them.
    /// </summary>
    volatile bool isConnected, isDestroyed;

    protected LinkClient(NetConfig config, ITransport transport, MessageListener listener)
    {
        MessageQueue = new NetMessageQueue(listener);
        heartBeat = new HeartBeat(this, config);
        reader = new FrameReader(atServer: false, NetMessageRegister.Instance.Deserialize, Receive);
        connection = transport.Create(new byte[config.receiveBufferSize], Handle);
    }

    public NetMessageQueue MessageQueue { get; }
    public bool IsConnected => isConnected;
    public IPAddress? ServerAddress => connection.RemoteAddress;

    /// <summary>The name of the transport in log messages.</summary>
    protected abstract string TransportName { get; }

    /// <summary>Sends whatever the server must receive first.</summary>
    protected virtual void Greet() { }

    public void Connect(string ip, int port) => connection.Connect(ip, port);
    public void Disconnect() => connection.Destroy();

    public void Send(int handle, int msgTagType, int msgSession, object? msgData)
    {
        // The serializer gets the bare type, without tag bits, while the frame keeps the full
        // tagged value.
        var payload = NetMessageRegister.Instance.Serialize(msgTagType & MSG_TYPE_MASK, msgData);
        connection.Send(Frame.ToServer(handle, msgTagType, msgSession, payload));
    }

    public void Update() => MessageQueue.Update();

    public void Destroy()
    {
        // Set before the connection is destroyed, so that Handle ignores any event this raises and
        // queues no DISCONNECTED.
        isDestroyed = true;
        isConnected = false;
        connection.Destroy();
        MessageQueue.UnRegisterListener();
    }

    /// <summary>
    /// The result depends on the event: bytes consumed for Received, milliseconds or -1 for Timer,
    /// otherwise 0.
    /// </summary>
    int Handle(NetEvent netEvent, int offset, int length)
    {
        if (isDestroyed) return 0;
        switch (netEvent)
        {
            case NetEvent.Connected:
                isConnected = true;
                MessageQueue.Push(new NetMessage(NetMessageType.CONNECTED));
                Greet();
                // Starts the silence timeout; until then, DriveOnce only logs an error and detects
                // nothing.
                heartBeat.OnReceiveMessage();
                Host.Current.Log.Info($"{TransportName} connection succeeded");
                return 0;
            case NetEvent.Disconnected:
                isConnected = false;
                MessageQueue.Push(new NetMessage(NetMessageType.DISCONNECTED));
                Host.Current.Log.Info($"{TransportName} disconnected");
                return 0;
            case NetEvent.Received:
                var consumed = reader.OnRecBytes(connection.Buffer, offset, length);
                if (reader.Fault is { } fault) Host.Current.Log.Info(fault);
                return consumed;
            case NetEvent.Timer:
                // -1 reports a silent server; otherwise the next check is due in 100 ms.
                return heartBeat.DriveOnce() ? -1 : TimerPeriodMs;
            default:
                return 0;
        }
    }

    void Receive(NetMessage message)
    {
        MessageQueue.Push(message);
        if (message.isReply || message.msgTagType == NetMessageType.HEART_BEAT) heartBeat.OnReceiveMessage();
    }
}
