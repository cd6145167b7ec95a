using System.Collections.Concurrent;
using System.Net;
using Common;
using KeelNetClient;
using KeelNetExt;

namespace Server;

/// <summary>
/// A client's connection. What it receives is read on the transport's thread and handed to the server's loop, to which all the rest
/// belongs. Whoever sends what is no frame, or too much, is cut off.
/// </summary>
sealed class Link
{
    const int MaxFramesPerSecond = 400;

    /// <summary>A few pictures at once. What is packed takes little on the way, and all the same has to be read.</summary>
    const int MaxBytesPerSecond = 2 << 20;

    /// <summary>Clients ask for a sign of life every other second. After so many without a whole frame they are gone.</summary>
    const int TimeoutSeconds = 15;

    const int TimerPeriod = 500;

    /// <summary>Who is sent away gets so many seconds to hear why.</summary>
    const int CloseDelaySeconds = 2;
    const int MaxFailedAttempts = 5;

    /// <summary>So many seconds a message may need.</summary>
    const int MaxLatencySeconds = 2;

    readonly Connection connection;
    readonly FrameReader reader;
    readonly ConcurrentQueue<(Link, NetMessage?)> inbox;
    readonly DisconnectLog disconnectLog;
    long lastFrame, secondBegan;
    int framesThisSecond, bytesThisSecond, failedAttempts;
    volatile bool isLeaving;

    public Link(Connection connection, IPEndPoint from, IPEndPoint to, ConcurrentQueue<(Link, NetMessage?)> inbox, DisconnectLog cuts)
    {
        this.connection = connection;
        (this.inbox, this.disconnectLog) = (inbox, cuts);
        (From, To) = (from, to);
        reader = new FrameReader(atServer: true, Read, Receive);
        lastFrame = secondBegan = Host.Current.Time.GetTimestamp();
    }

    public IPEndPoint From { get; }

    /// <summary>Where the client has reached the server, and will reach its other services.</summary>
    public IPEndPoint To { get; }

    /// <summary>Whether the client runs on the server's own machine.</summary>
    public bool IsLocal => IPAddress.IsLoopback(From.Address) || From.Address.Equals(To.Address);

    /// <summary>The player who has shown his cookie here.</summary>
    public Session? Session { get; set; }

    /// <summary>The player of a match who has shown his cookie here.</summary>
    public MatchPlayer? Player { get; set; }

    /// <summary>Who has shown a cookie here last, for the log.</summary>
    public Player? Owner { get; set; }

    /// <summary>
    /// Whether what was said at a time has reached the client for sure: it still gave a sign of life a good while later. A client notices
    /// sooner than the server that their link is dead, and what was said in between is lost.
    /// </summary>
    public bool HasDelivered(long saidAt)
    {
        var heardLater = Host.Current.Time.GetElapsedTime(saidAt, Volatile.Read(ref lastFrame));
        return heardLater.TotalSeconds > MaxLatencySeconds;
    }

    public void Send(byte[] frame) => connection.Send(frame);

    public void Close()
    {
        if (Session is { } session) session.Link = null;
        if (Player is { } player) player.Link = null;
        connection.Destroy();
    }

    /// <summary>Counts a wrong password or cookie. Who has it wrong again and again is cut off.</summary>
    public void CountFailedAttempt()
    {
        failedAttempts++;
        if (failedAttempts >= MaxFailedAttempts) Disconnect($"{MaxFailedAttempts} wrong passwords or cookies");
    }

    /// <summary>Ends the connection a moment later, when the last messages have arrived.</summary>
    public void CloseSoon() => isLeaving = true;

    /// <summary>Cuts the client off and tells the log why.</summary>
    public void Disconnect(string reason)
    {
        disconnectLog.Write(this, reason);
        Close();
    }

    /// <summary>Takes the connection's events, on the transport's thread.</summary>
    public int Handle(NetEvent netEvent, int offset, int length)
    {
        switch (netEvent)
        {
            case NetEvent.Received:
                var consumed = reader.OnRecBytes(connection.Buffer, offset, length);
                bytesThisSecond += consumed;
                return Fault() is { } fault ? End(fault) : consumed;
            case NetEvent.Timer:
                var silence = Host.Current.Time.GetElapsedTime(lastFrame).TotalSeconds;
                if (isLeaving) return silence > CloseDelaySeconds ? -1 : TimerPeriod;
                return silence > TimeoutSeconds ? End($"silent for {TimeoutSeconds} seconds") : TimerPeriod;
            case NetEvent.Disconnected:
                inbox.Enqueue((this, null));
                return 0;
            default:
                return 0;
        }
    }

    /// <summary>Why the client has to be cut off; none as long as all is well.</summary>
    string? Fault()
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
        lastFrame = Host.Current.Time.GetTimestamp();
        if (Host.Current.Time.GetElapsedTime(secondBegan).TotalSeconds >= 1)
        {
            secondBegan = lastFrame;
            framesThisSecond = bytesThisSecond = 0;
        }
        framesThisSecond++;
        if (framesThisSecond <= MaxFramesPerSecond) inbox.Enqueue((this, message));
    }

    // Unlike SerializeUtils this throws for a record that can't be read, and the link ends.
    static object? Read(int type, byte[] bytes, int offset, int length) => new MyBinaryReader(bytes, offset, length).ReadSerializable();
}

/// <summary>
/// Tells the log of clients that were cut off: of one a second, or whoever comes again and again would fill the disk. Safe on every thread.
/// </summary>
sealed class DisconnectLog
{
    readonly Lock telling = new();
    long? last;
    int suppressed;

    public void Write(Link link, string reason)
    {
        lock (telling)
        {
            if (last is { } before && Host.Current.Time.GetElapsedTime(before).TotalSeconds < 1)
            {
                suppressed++;
                return;
            }
            var others = suppressed > 0 ? $"; and {suppressed} others since the last one" : "";
            var whose = link.Owner is { } player ? $" of {player.Name} ({player.Id})" : "";
            Host.Current.Log.Warning($"Link{whose} from {link.From} cut: {reason}{others}");
            (last, suppressed) = (Host.Current.Time.GetTimestamp(), 0);
        }
    }
}
