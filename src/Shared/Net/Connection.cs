using System.Net;
using Common;

namespace KeelNetExt;

/// <summary>
/// One connection of a transport. <see cref="Connect"/>, <see cref="Send"/> and <see cref="Destroy"/> are thread-safe; everything else runs
/// on the thread that steps the transport.
/// </summary>
public abstract class Connection(byte[] buffer, TimeProvider time)
{
    /// <summary>Maximum number of unsent bytes. A peer that receives too slowly and exceeds it is disconnected.</summary>
    protected const int MaxUnsentBytes = 8 << 20;

    int dataStart, dataEnd;
    long nextTimerTime;
    volatile bool destroyed;

    /// <summary>The receive buffer. <see cref="NetEvent.Received"/> says which part of it holds new bytes.</summary>
    public byte[] Buffer => buffer;

    /// <summary>The peer's address; null until an outgoing connection is established.</summary>
    public IPAddress? RemoteAddress { get; protected internal set; }

    internal NetEventHandler OnEvent = (_, _, _) => 0;

    /// <summary>Whether the connection has ended, no matter which side ended it.</summary>
    internal bool IsClosed { get; private set; }

    protected bool IsConnected { get; private set; }
    protected bool IsDestroyed => destroyed;

    protected TimeProvider Time => time;

    /// <summary>The transport's time in milliseconds.</summary>
    protected long Now => (long)time.GetElapsedTime(0).TotalMilliseconds;

    public abstract void Connect(string ip, int port);

    /// <summary>
    /// Sends bytes, or drops them if there is no connection. The caller may reuse the memory as soon as the call returns.
    /// </summary>
    public abstract void Send(ReadOnlySpan<byte> bytes);

    /// <summary>Closes the connection in the next step. Its owner receives no more events.</summary>
    public void Destroy() => destroyed = true;

    /// <summary>Frees the connection's resources, and says goodbye to the peer if the protocol has a message for it.</summary>
    protected abstract void Release();

    protected void NotifyConnected()
    {
        IsConnected = true;
        nextTimerTime = Now;
        Raise(NetEvent.Connected, 0, 0);
    }

    /// <summary>The part of the buffer for the next received bytes; empty if the owner has left too many unread.</summary>
    protected Span<byte> FreeSpace
    {
        get
        {
            if (dataEnd == buffer.Length && dataStart > 0)
            {
                buffer.AsSpan(dataStart, dataEnd - dataStart).CopyTo(buffer);
                dataEnd -= dataStart;
                dataStart = 0;
            }
            return buffer.AsSpan(dataEnd);
        }
    }

    /// <summary>Passes the owner all unread bytes, including those just written to <see cref="FreeSpace"/>.</summary>
    protected void NotifyReceived(int count)
    {
        dataEnd += count;
        var consumed = Raise(NetEvent.Received, dataStart, dataEnd - dataStart);
        if (consumed < 0 || (consumed == 0 && dataEnd - dataStart == buffer.Length))
        {
            End();
            return;
        }
        dataStart += Math.Min(consumed, dataEnd - dataStart);
        if (dataStart == dataEnd) dataStart = dataEnd = 0;
    }

    /// <summary>
    /// Raises the timer event when it is due, and ends the connection if its owner has asked for it. Called in every step.
    /// </summary>
    internal void Update()
    {
        if (IsClosed) return;
        if (destroyed)
        {
            End();
            return;
        }
        if (!IsConnected || Now < nextTimerTime) return;
        var wait = Raise(NetEvent.Timer, 0, 0);
        if (wait < 0) End();
        else nextTimerTime = Now + wait;
    }

    /// <summary>Ends the connection and notifies its owner, unless the owner ended it with <see cref="Destroy"/>.</summary>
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
            Host.Current.Log.Error($"The event handler of a connection failed: {error}");
            return -1;
        }
    }
}
