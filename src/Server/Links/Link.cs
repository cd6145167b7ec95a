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
    const int MostFramesASecond = 400;

    /// <summary>A few pictures at once. What is packed takes little on the way, and all the same has to be read.</summary>
    const int MostBytesASecond = 2 << 20;

    /// <summary>Clients ask for a sign of life every other second. After so many without a whole frame they are gone.</summary>
    const int SilentTooLong = 15;

    const int TimerPeriod = 500;

    /// <summary>Who is sent away gets so many seconds to hear why.</summary>
    const int LastWords = 2;
    const int MostMistakes = 5;

    /// <summary>So many seconds a message may need.</summary>
    const int LongestWay = 2;

    readonly Connection connection;
    readonly FrameReader reader;
    readonly ConcurrentQueue<(Link, NetMessage?)> inbox;
    readonly Cuts cuts;
    long lastFrame, secondBegan;
    int framesThisSecond, bytesThisSecond, mistakes;
    volatile bool isLeaving;

    public Link(Connection connection, IPEndPoint from, IPEndPoint to, ConcurrentQueue<(Link, NetMessage?)> inbox, Cuts cuts)
    {
        this.connection = connection;
        (this.inbox, this.cuts) = (inbox, cuts);
        (From, To) = (from, to);
        reader = new FrameReader(atServer: true, Read, Receive);
        lastFrame = secondBegan = Host.Current.Time.GetTimestamp();
    }

    public IPEndPoint From { get; }

    /// <summary>Where the client has reached the server, and will reach its other services.</summary>
    public IPEndPoint To { get; }

    /// <summary>Whether the client runs on the server's own machine.</summary>
    public bool IsFromHere => IPAddress.IsLoopback(From.Address) || From.Address.Equals(To.Address);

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
        return heardLater.TotalSeconds > LongestWay;
    }

    public void Send(byte[] frame) => connection.Send(frame);

    public void Close()
    {
        if (Session is { } session) session.Link = null;
        if (Player is { } player) player.Link = null;
        connection.Destroy();
    }

    /// <summary>Counts a wrong password or cookie. Who has it wrong again and again is cut off.</summary>
    public void CountMistake()
    {
        mistakes++;
        if (mistakes >= MostMistakes) Refuse($"{MostMistakes} wrong passwords or cookies");
    }

    /// <summary>Ends the connection a moment later, when the last messages have arrived.</summary>
    public void CloseSoon() => isLeaving = true;

    /// <summary>Cuts the client off and tells the log why.</summary>
    public void Refuse(string reason)
    {
        cuts.Tell(this, reason);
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
                if (isLeaving) return silence > LastWords ? -1 : TimerPeriod;
                return silence > SilentTooLong ? End($"silent for {SilentTooLong} seconds") : TimerPeriod;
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
        if (framesThisSecond > MostFramesASecond) return $"more than {MostFramesASecond} frames a second";
        return bytesThisSecond > MostBytesASecond ? $"more than {MostBytesASecond} bytes a second" : null;
    }

    int End(string reason)
    {
        cuts.Tell(this, reason);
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
        if (framesThisSecond <= MostFramesASecond) inbox.Enqueue((this, message));
    }

    // Unlike SerializeUtils this throws for a record that can't be read, and the link ends.
    static object? Read(int type, byte[] bytes, int offset, int length) => new MyBinaryReader(bytes, offset, length).ReadSerializable();
}

/// <summary>
/// Tells the log of clients that were cut off: of one a second, or whoever comes again and again would fill the disk. Safe on every thread.
/// </summary>
sealed class Cuts
{
    readonly Lock telling = new();
    long? last;
    int untold;

    public void Tell(Link link, string reason)
    {
        lock (telling)
        {
            if (last is { } before && Host.Current.Time.GetElapsedTime(before).TotalSeconds < 1)
            {
                untold++;
                return;
            }
            var others = untold > 0 ? $"; and {untold} others since the last one" : "";
            var whose = link.Owner is { } player ? $" of {player.Name} ({player.Id})" : "";
            Host.Current.Log.Warning($"Link{whose} from {link.From} cut: {reason}{others}");
            (last, untold) = (Host.Current.Time.GetTimestamp(), 0);
        }
    }
}
