using System.Net;
using System.Net.Sockets;

namespace KeelNetExt;

/// <summary>Connections over TCP.</summary>
public sealed class TcpTransport(TimeProvider time) : ITransport
{
    readonly List<TcpConnection> connections = [];
    readonly List<(Socket Socket, Accept Accept)> listeners = [];
    readonly List<Socket> readable = [], writable = [];

    // Connections made on other threads, until the next step takes them over.
    readonly Lock making = new();
    readonly List<TcpConnection> made = [];

    public Connection Create(byte[] buffer, NetEventHandler onEvent)
    {
        var connection = new TcpConnection(buffer, time) { OnEvent = onEvent };
        lock (making) made.Add(connection);
        return connection;
    }

    public IPEndPoint Listen(IPEndPoint address, Accept accept)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            socket.Bind(address);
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
        lock (making)
        {
            connections.AddRange(made);
            made.Clear();
        }
        Wait(waitMilliseconds);
        foreach (var (socket, accept) in listeners)
            if (readable.Contains(socket))
                TakeAll(socket, accept);
        foreach (var connection in connections)
        {
            connection.FinishConnecting();
            if (connection.Socket is { } socket)
            {
                // Also when the socket takes nothing: a peer who never reads has to be noticed.
                connection.SendWaiting();
                if (readable.Contains(socket)) connection.Receive();
            }
            connection.Tend();
        }
        connections.RemoveAll(static connection => connection.IsOver);
    }

    public void Dispose()
    {
        foreach (var (socket, _) in listeners) socket.Dispose();
        foreach (var connection in connections) connection.End();
        listeners.Clear();
        connections.Clear();
    }

    /// <summary>Waits until a socket has something to say, and notes which.</summary>
    void Wait(int milliseconds)
    {
        readable.Clear();
        writable.Clear();
        foreach (var (socket, _) in listeners) readable.Add(socket);
        foreach (var connection in connections)
        {
            if (connection.Socket is not { } socket) continue;
            readable.Add(socket);
            if (connection.HasUnsent) writable.Add(socket);
        }
        if (readable.Count > 0) Socket.Select(readable, writable, null, milliseconds * 1000);
        else if (milliseconds > 0) Thread.Sleep(milliseconds);
    }

    void TakeAll(Socket listener, Accept accept)
    {
        while (listener.Poll(0, SelectMode.SelectRead))
        {
            var socket = listener.Accept();
            if (socket is not { RemoteEndPoint: IPEndPoint from, LocalEndPoint: IPEndPoint to })
            {
                socket.Dispose();
                continue;
            }
            var connection = new TcpConnection(new byte[KeelNetClient.Frame.MaxLength], time);
            if (accept(connection, from, to) is not { } handler)
            {
                socket.Dispose();
                continue;
            }
            connection.OnEvent = handler;
            connections.Add(connection);
            connection.Take(socket);
        }
    }
}
