using System.Collections.Concurrent;
using System.Net;
using System.Net.NetworkInformation;
using Common;
using KeelNetClient;
using KeelNetExt;

namespace Server;

/// <summary>
/// A client's connection. Messages are read on the transport's thread and queued for the server's loop, which does everything else. Clients
/// that send invalid frames or too much data are disconnected.
/// </summary>
sealed class Link
{
    const int MaxFramesPerSecond = 400;

    /// <summary>Enough for a few images at a time. Bytes are counted after decompression, because all of them have to be read.</summary>
    const int MaxBytesPerSecond = 2 << 20;

    /// <summary>
    /// Clients send a heartbeat if the server hasn't replied for a second. If no complete frame arrives for this long, the connection
    /// counts as lost.
    /// </summary>
    const int TimeoutSeconds = 15;

    const int TimerPeriodMilliseconds = 500;

    /// <summary>
    /// A connection that is to be closed stays open until this long after the client's last frame, so that the client can still receive the
    /// reason.
    /// </summary>
    const int CloseDelaySeconds = 2;
    const int MaxFailedAttempts = 5;

    /// <summary>How long a message may take to arrive.</summary>
    const int MaxLatencySeconds = 2;

    readonly Connection connection;
    readonly FrameReader reader;
    readonly ConcurrentQueue<(Link, NetMessage?)> inbox;
    readonly DisconnectLog disconnectLog;
    long lastFrameTime, secondStartTime;
    int framesThisSecond, bytesThisSecond, failedAttempts;
    volatile bool isLeaving;

    public Link(
        Connection connection, IPEndPoint from, IPEndPoint to, ConcurrentQueue<(Link, NetMessage?)> inbox, DisconnectLog disconnectLog)
    {
        this.connection = connection;
        (this.inbox, this.disconnectLog) = (inbox, disconnectLog);
        (From, To) = (from, to);
        reader = new FrameReader(atServer: true, Read, Receive);
        lastFrameTime = secondStartTime = Host.Current.Time.GetTimestamp();
    }

    public IPEndPoint From { get; }

    /// <summary>The address at which the client has reached the server, and can also reach its other services.</summary>
    public IPEndPoint To { get; }

    /// <summary>
    /// The IP address at which the client can reach the server's other services. Empty if a router may be between them and forward the
    /// client's data, because only the client knows that router's address.
    /// </summary>
    public string ServerIp => IsLocal || !IsPrivate(To.Address) || IsNeighbour(From.Address, To.Address) ? To.Address.ToString() : "";

    /// <summary>Whether the client runs on the server's own machine.</summary>
    public bool IsLocal => IPAddress.IsLoopback(From.Address) || From.Address.Equals(To.Address);

    /// <summary>The player whose session cookie was sent over this connection.</summary>
    public Session? Session { get; set; }

    /// <summary>The player in a match whose cookie was sent over this connection.</summary>
    public MatchPlayer? Player { get; set; }

    /// <summary>The last player identified on this connection, for the log.</summary>
    public Player? Owner { get; set; }

    /// <summary>
    /// Whether the client has certainly received everything sent up to a given time. That is the case if it was heard from well after that
    /// time. A client notices a dead connection earlier than the server, so whatever is sent in between is lost.
    /// </summary>
    public bool HasDelivered(long sentAt)
    {
        var heardAfter = Host.Current.Time.GetElapsedTime(sentAt, Volatile.Read(ref lastFrameTime));
        return heardAfter.TotalSeconds > MaxLatencySeconds;
    }

    /// <summary>
    /// Whether the client was heard from a moment ago. If such a connection ends, the client has closed it; otherwise the network may have
    /// failed.
    /// </summary>
    public bool IsResponsive => Host.Current.Time.GetElapsedTime(Volatile.Read(ref lastFrameTime)).TotalSeconds < MaxLatencySeconds;

    public void Send(byte[] frame) => connection.Send(frame);

    public void Close()
    {
        if (Session is { } session) session.Link = null;
        if (Player is { } player) player.Link = null;
        connection.Destroy();
    }

    /// <summary>Counts a wrong password or cookie. A client that has sent too many is disconnected.</summary>
    public void CountFailedAttempt()
    {
        failedAttempts++;
        if (failedAttempts >= MaxFailedAttempts) Disconnect($"{MaxFailedAttempts} wrong passwords or cookies");
    }

    /// <summary>Closes the connection after a short delay, so that the last messages can arrive.</summary>
    public void CloseSoon() => isLeaving = true;

    /// <summary>Disconnects the client and logs the reason.</summary>
    public void Disconnect(string reason)
    {
        disconnectLog.Write(this, reason);
        Close();
    }

    /// <summary>Handles the connection's events on the transport's thread.</summary>
    public int Handle(NetEvent netEvent, int offset, int length)
    {
        switch (netEvent)
        {
            case NetEvent.Received:
                var consumed = reader.OnRecBytes(connection.Buffer, offset, length);
                bytesThisSecond += consumed;
                return GetFault() is { } fault ? End(fault) : consumed;
            case NetEvent.Timer:
                var silence = Host.Current.Time.GetElapsedTime(lastFrameTime).TotalSeconds;
                if (isLeaving) return silence > CloseDelaySeconds ? -1 : TimerPeriodMilliseconds;
                return silence > TimeoutSeconds ? End($"silent for {TimeoutSeconds} seconds") : TimerPeriodMilliseconds;
            case NetEvent.Disconnected:
                inbox.Enqueue((this, null));
                return 0;
            default:
                return 0;
        }
    }

    /// <summary>Returns the reason to disconnect the client, or null if there is none.</summary>
    string? GetFault()
    {
        if (reader.Fault != null) return reader.Fault;
        if (framesThisSecond > MaxFramesPerSecond) return $"more than {MaxFramesPerSecond} frames a second";
        return bytesThisSecond > MaxBytesPerSecond ? $"more than {MaxBytesPerSecond} bytes a second" : null;
    }

    int End(string reason)
    {
        disconnectLog.Write(this, reason);
        return -1;
    }

    void Receive(NetMessage message)
    {
        if (isLeaving) return;
        lastFrameTime = Host.Current.Time.GetTimestamp();
        if (Host.Current.Time.GetElapsedTime(secondStartTime).TotalSeconds >= 1)
        {
            secondStartTime = lastFrameTime;
            framesThisSecond = bytesThisSecond = 0;
        }
        framesThisSecond++;
        if (framesThisSecond <= MaxFramesPerSecond) inbox.Enqueue((this, message));
    }

    /// <summary>Whether an address is only valid on this machine or in its network.</summary>
    static bool IsPrivate(IPAddress address)
    {
        if (IPAddress.IsLoopback(address) || address.IsIPv6UniqueLocal || address.IsIPv6LinkLocal) return true;
        return address.GetAddressBytes() is [10, _, _, _] or [172, >= 16 and < 32, _, _] or [192, 168, _, _] or [169, 254, _, _]
            or [100, >= 64 and < 128, _, _];
    }

    /// <summary>
    /// Whether a client is in the same network as the server. A client with the address of that network's router can be anywhere behind it.
    /// </summary>
    static bool IsNeighbour(IPAddress client, IPAddress server)
    {
        // The server's own notation of such an address isn't valid on other machines.
        if (server.IsIPv6LinkLocal) return false;
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces().Select(static card => card.GetIPProperties()).Any(card =>
                card.UnicastAddresses.Any(own => own.Address.Equals(server) && new IPNetwork(server, own.PrefixLength).Contains(client))
                && !card.GatewayAddresses.Any(gateway => gateway.Address.Equals(client)));
        }
        catch (NetworkInformationException)
        {
            return false;
        }
    }

    // Unlike SerializeUtils, this throws if a record can't be read, which ends the connection.
    static object? Read(int type, byte[] bytes, int offset, int length) => new MyBinaryReader(bytes, offset, length).ReadSerializable();
}
