using System.Net;
using Common;

namespace KeelNetExt;

/// <summary>
/// One connection of a transport. <see cref="Connect"/>, <see cref="Send"/> and <see cref="Destroy"/> may be called on every
/// thread; whatever a derived class does in the transport's step stays on the thread that makes it.
/// </summary>
public abstract class Connection(byte[] buffer, TimeProvider time)
{
    /// <summary>What waits to be sent to a peer that doesn't take it; with more the peer is given up.</summary>
    protected const int MaxUnsentBytes = 8 << 20;

    int start, end;
    long nextTimer;
    volatile bool destroyed;

    /// <summary>Where received bytes are found.</summary>
    public byte[] Buffer => buffer;

    /// <summary>Who has come to a server here; none for a connection of one's own.</summary>
    internal IPAddress? RemoteAddress { get; init; }

    internal NetEventHandler OnEvent = (_, _, _) => 0;

    /// <summary>Whether the connection has ended, by its owner or by itself.</summary>
    internal bool IsClosed { get; private set; }

    protected bool IsConnected { get; private set; }
    protected bool IsDestroyed => destroyed;

    /// <summary>Milliseconds of the transport's clock.</summary>
    protected long Now => (long)time.GetElapsedTime(0).TotalMilliseconds;

    public abstract void Connect(string ip, int port);

    /// <summary>Sends bytes, which the caller may change as soon as the call returns. Without a connection they are dropped.</summary>
    public abstract void Send(ReadOnlySpan<byte> bytes);

    /// <summary>Ends the connection; its owner hears no more of it.</summary>
    public void Destroy() => destroyed = true;

    /// <summary>Lets go of what the connection holds, with a word to the other side if there is one.</summary>
    protected abstract void Release();

    protected void NotifyConnected()
    {
        IsConnected = true;
        nextTimer = Now;
        Raise(NetEvent.Connected, 0, 0);
    }

    /// <summary>Where the next received bytes belong; empty when the owner leaves too much unread.</summary>
    protected Span<byte> Free
    {
        get
        {
            if (end == buffer.Length && start > 0)
            {
                buffer.AsSpan(start, end - start).CopyTo(buffer);
                end -= start;
                start = 0;
            }
            return buffer.AsSpan(end);
        }
    }

    /// <summary>Offers the owner what he has not consumed yet and the bytes that were just written to <see cref="Free"/>.</summary>
    protected void NotifyReceived(int count)
    {
        end += count;
        var consumed = Raise(NetEvent.Received, start, end - start);
        if (consumed < 0 || (consumed == 0 && end - start == buffer.Length))
        {
            End();
            return;
        }
        start += Math.Min(consumed, end - start);
        if (start == end) start = end = 0;
    }

    /// <summary>Does what every connection needs in each step: the timer, and the end that the owner asked for.</summary>
    internal void Update()
    {
        if (IsClosed) return;
        if (destroyed)
        {
            End();
            return;
        }
        if (!IsConnected || Now < nextTimer) return;
        var wait = Raise(NetEvent.Timer, 0, 0);
        if (wait < 0) End();
        else nextTimer = Now + wait;
    }

    /// <summary>The connection is gone. The owner is told, unless he ended it himself.</summary>
    protected internal void End()
    {
        if (IsClosed) return;
        IsClosed = true;
        IsConnected = false;
        Release();
        Raise(NetEvent.Disconnected, 0, 0);
    }

    int Raise(NetEvent netEvent, int offset, int length)
    {
        if (destroyed) return 0;
        try
        {
            return OnEvent(netEvent, offset, length);
        }
        catch (Exception error)
        {
            Host.Current.Log.Error($"A connection's owner failed: {error}");
            return -1;
        }
    }
}
