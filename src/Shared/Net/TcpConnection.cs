using System.Net.Sockets;

namespace KeelNetExt;

/// <summary>A TCP connection, driven by <see cref="TcpTransport"/>.</summary>
sealed class TcpConnection(byte[] buffer, TimeProvider time) : Connection(buffer, time)
{
    readonly Lock sending = new();
    readonly Queue<byte[]> waiting = new();
    int waitingBytes, sentOfFirst;
    volatile Socket? socket;
    Task? connecting;

    /// <summary>The socket to watch, once there is one.</summary>
    internal Socket? Socket => IsConnected ? socket : null;

    internal bool HasUnsent { get { lock (sending) return waiting.Count > 0; } }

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

    internal void Take(Socket accepted)
    {
        accepted.NoDelay = true;
        accepted.Blocking = false;
        socket = accepted;
        TellConnected();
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
        TellConnected();
    }

    public override void Send(ReadOnlySpan<byte> bytes)
    {
        lock (sending)
        {
            if (socket is not { } to || IsOver || !IsConnected) return;
            if (waiting.Count == 0) bytes = bytes[Write(to, bytes)..];
            if (bytes.IsEmpty) return;
            waiting.Enqueue(bytes.ToArray());
            waitingBytes += bytes.Length;
        }
    }

    internal void SendWaiting()
    {
        lock (sending)
        {
            while (socket is { } to && waiting.TryPeek(out var first))
            {
                var written = Write(to, first.AsSpan(sentOfFirst));
                if (written == 0) break;
                waitingBytes -= written;
                sentOfFirst += written;
                if (sentOfFirst < first.Length) break;
                sentOfFirst = 0;
                waiting.Dequeue();
            }
            if (waitingBytes <= MostWaitingBytes) return;
        }
        End();
    }

    /// <summary>Receives what is there, up to a measure, so that one busy peer doesn't keep the others waiting.</summary>
    internal void Receive()
    {
        for (var turn = 0; turn < 4 && socket is { } from && !IsOver; turn++)
        {
            var count = from.Receive(Free, SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock) return;
            if (count <= 0 || error != SocketError.Success)
            {
                End();
                return;
            }
            TellReceived(count);
        }
    }

    protected override void Release()
    {
        lock (sending)
        {
            socket?.Dispose();
            socket = null;
            waiting.Clear();
        }
    }

    // A failed write shows in the next receive, which ends the connection.
    static int Write(Socket to, ReadOnlySpan<byte> bytes)
    {
        var written = to.Send(bytes, SocketFlags.None, out var error);
        return error == SocketError.Success ? written : 0;
    }
}
