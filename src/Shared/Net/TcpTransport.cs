using System.Net;
using System.Net.Sockets;
using Common;

namespace KeelNetExt;

/// <summary>Connections over TCP.</summary>
public sealed class TcpTransport(TimeProvider time) : ITransport
{
    readonly List<TcpConnection> connections = [];
    readonly List<(Socket Socket, AcceptHandler Accept)> listeners = [];
    readonly List<Socket> readableSockets = [], writableSockets = [];

    /// <summary>After a failed accept, no new connections are accepted for this many milliseconds.</summary>
    const int AcceptPauseMilliseconds = 1000;
    long nextAcceptTime;

    // Connections created on other threads since the last step.
    readonly Lock createdLock = new();
    readonly List<TcpConnection> newConnections = [];

    long Now => (long)time.GetElapsedTime(0).TotalMilliseconds;

    public Connection Create(byte[] buffer, NetEventHandler onEvent)
    {
        var connection = new TcpConnection(buffer, time) { OnEvent = onEvent };
        lock (createdLock) newConnections.Add(connection);
        return connection;
    }

    public IPEndPoint Listen(IPEndPoint address, AcceptHandler accept)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            socket.BindToAll(address);
            socket.Listen();
            socket.Blocking = false;
        }
        catch
        {
            socket.Dispose();
            throw;
        }
        listeners.Add((socket, accept));
        return (IPEndPoint)socket.LocalEndPoint!;
    }

    public void Step(int waitMilliseconds)
    {
        lock (createdLock)
        {
            connections.AddRange(newConnections);
            newConnections.Clear();
        }
        Wait(waitMilliseconds);
        foreach (var (socket, accept) in listeners)
            if (readableSockets.Contains(socket))
                AcceptAll(socket, accept);
        foreach (var connection in connections)
        {
            connection.FinishConnecting();
            if (connection.Socket is { } socket)
            {
                // Called even if the socket isn't writable, because this also disconnects a peer that never reads.
                connection.SendQueued();
                if (readableSockets.Contains(socket)) connection.Receive();
            }
            connection.Update();
        }
        connections.RemoveAll(static connection => connection.IsClosed);
    }

    public void Dispose()
    {
        foreach (var (socket, _) in listeners) socket.Dispose();
        foreach (var connection in connections) connection.End();
        listeners.Clear();
        connections.Clear();
    }

    /// <summary>Waits until a socket is ready or the timeout expires, and remembers which sockets are readable.</summary>
    void Wait(int milliseconds)
    {
        readableSockets.Clear();
        writableSockets.Clear();
        if (Now >= nextAcceptTime)
            foreach (var (socket, _) in listeners)
                readableSockets.Add(socket);
        foreach (var connection in connections)
        {
            if (connection.Socket is not { } socket) continue;
            readableSockets.Add(socket);
            if (connection.HasUnsent) writableSockets.Add(socket);
        }
        if (readableSockets.Count > 0) Socket.Select(readableSockets, writableSockets, null, milliseconds * 1000);
        else if (milliseconds > 0) Thread.Sleep(milliseconds);
    }

    void AcceptAll(Socket listener, AcceptHandler accept)
    {
        try
        {
            while (listener.Poll(0, SelectMode.SelectRead)) AcceptSocket(listener.Accept(), accept);
        }
        catch (SocketException error)
        {
            // Usually the process has run out of file handles. The waiting clients stay in the queue, so without a pause this thread would
            // do nothing but fail to accept them.
            nextAcceptTime = Now + AcceptPauseMilliseconds;
            Host.Current.Log.Warning($"New connections can't be accepted for a moment: {error.Message}");
        }
    }

    void AcceptSocket(Socket socket, AcceptHandler accept)
    {
        if (socket is { RemoteEndPoint: IPEndPoint client, LocalEndPoint: IPEndPoint to }
            && client.Unmap() is var from && connections.HasRoomFor(from.Address))
        {
            var connection = new TcpConnection(new byte[KeelNetClient.Frame.MaxLength], time) { RemoteAddress = from.Address };
            if (accept(connection, from, to.Unmap()) is { } handler)
            {
                connection.OnEvent = handler;
                connection.Attach(socket);
                connections.Add(connection);
                return;
            }
        }
        socket.Dispose();
    }
}
