using System.Net.Sockets;

namespace KeelNetExt;

/// <summary>A TCP connection, driven by <see cref="TcpTransport"/>.</summary>
sealed class TcpConnection(byte[] buffer, TimeProvider time) : Connection(buffer, time)
{
    readonly Lock sendLock = new();
    readonly Queue<byte[]> sendQueue = new();
    int queuedBytes, sendOffset;
    volatile Socket? socket;
    Task? connecting;

    /// <summary>The socket to watch, once there is one.</summary>
    internal Socket? Socket => IsConnected ? socket : null;

    internal bool HasUnsent { get { lock (sendLock) return sendQueue.Count > 0; } }

    public override void Connect(string ip, int port)
    {
        try
        {
            var made = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            connecting = made.ConnectAsync(ip, port);
            socket = made;
        }
        catch (Exception error) when (error is SocketException or ArgumentException)
        {
            connecting = Task.FromException(error);
        }
    }

    internal void Attach(Socket accepted)
    {
        accepted.NoDelay = true;
        accepted.Blocking = false;
        socket = accepted;
        NotifyConnected();
    }

    internal void FinishConnecting()
    {
        if (connecting is not { IsCompleted: true } done) return;
        connecting = null;
        if (!done.IsCompletedSuccessfully)
        {
            _ = done.Exception;
            End();
            return;
        }
        socket!.Blocking = false;
        NotifyConnected();
    }

    public override void Send(ReadOnlySpan<byte> bytes)
    {
        lock (sendLock)
        {
            if (socket is not { } to || IsClosed || !IsConnected) return;
            if (sendQueue.Count == 0) bytes = bytes[Write(to, bytes)..];
            if (bytes.IsEmpty) return;
            sendQueue.Enqueue(bytes.ToArray());
            queuedBytes += bytes.Length;
        }
    }

    internal void SendQueued()
    {
        lock (sendLock)
        {
            while (socket is { } to && sendQueue.TryPeek(out var first))
            {
                var written = Write(to, first.AsSpan(sendOffset));
                if (written == 0) break;
                queuedBytes -= written;
                sendOffset += written;
                if (sendOffset < first.Length) break;
                sendOffset = 0;
                sendQueue.Dequeue();
            }
            if (queuedBytes <= MaxUnsentBytes) return;
        }
        End();
    }

    /// <summary>Receives what is there, up to a measure, so that one busy peer doesn't keep the others waiting.</summary>
    internal void Receive()
    {
        for (var turn = 0; turn < 4 && socket is { } from && !IsClosed; turn++)
        {
            var count = from.Receive(Free, SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock) return;
            if (count <= 0 || error != SocketError.Success)
            {
                End();
                return;
            }
            NotifyReceived(count);
        }
    }

    protected override void Release()
    {
        lock (sendLock)
        {
            socket?.Dispose();
            socket = null;
            sendQueue.Clear();
        }
    }

    // A failed write shows in the next receive, which ends the connection.
    static int Write(Socket to, ReadOnlySpan<byte> bytes)
    {
        var written = to.Send(bytes, SocketFlags.None, out var error);
        return error == SocketError.Success ? written : 0;
    }
}
