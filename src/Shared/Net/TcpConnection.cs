using System.Net;
using System.Net.Sockets;

namespace KeelNetExt;

/// <summary>A TCP connection, driven by <see cref="TcpTransport"/>.</summary>
sealed class TcpConnection(byte[] buffer, TimeProvider time) : Connection(buffer, time)
{
    readonly Lock sendLock = new();
    readonly Queue<byte[]> sendQueue = new();
    int queuedBytes, sendOffset;
    readonly CancellationTokenSource connectCancellation = new();
    volatile Socket? socket;
    Task<(Socket, IPAddress)>? connectTask;

    /// <summary>The socket, or null until it is connected.</summary>
    internal Socket? Socket => IsConnected ? socket : null;

    internal bool HasUnsent { get { lock (sendLock) return sendQueue.Count > 0; } }

    public override void Connect(string ip, int port) => connectTask = TcpConnector.Connect(ip, port, Time, connectCancellation.Token);

    internal void Attach(Socket accepted)
    {
        accepted.NoDelay = true;
        accepted.Blocking = false;
        socket = accepted;
        NotifyConnected();
    }

    internal void FinishConnecting()
    {
        if (connectTask is not { IsCompleted: true } done) return;
        if (!done.IsCompletedSuccessfully)
        {
            _ = done.Exception;
            End();
            return;
        }
        connectTask = null;
        (socket, RemoteAddress) = done.Result;
        socket.Blocking = false;
        NotifyConnected();
    }

    public override void Send(ReadOnlySpan<byte> bytes)
    {
        lock (sendLock)
        {
            if (socket is not { } target || IsClosed || !IsConnected) return;
            if (sendQueue.Count == 0) bytes = bytes[Write(target, bytes)..];
            if (bytes.IsEmpty) return;
            sendQueue.Enqueue(bytes.ToArray());
            queuedBytes += bytes.Length;
        }
    }

    internal void SendQueued()
    {
        lock (sendLock)
        {
            while (socket is { } target && sendQueue.TryPeek(out var first))
            {
                var written = Write(target, first.AsSpan(sendOffset));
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

    /// <summary>Receives waiting bytes, but reads only a few times, so that a busy peer doesn't delay the others.</summary>
    internal void Receive()
    {
        for (var reads = 0; reads < 4 && socket is { } source && !IsClosed; reads++)
        {
            var count = source.Receive(FreeSpace, SocketFlags.None, out var error);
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
        connectCancellation.Cancel();
        if (connectTask != null) TcpConnector.Discard(connectTask);
        lock (sendLock)
        {
            socket?.Dispose();
            socket = null;
            sendQueue.Clear();
        }
    }

    // If this fails, so does the next receive, which ends the connection.
    static int Write(Socket target, ReadOnlySpan<byte> bytes)
    {
        var written = target.Send(bytes, SocketFlags.None, out var error);
        return error == SocketError.Success ? written : 0;
    }
}
