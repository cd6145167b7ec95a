using System.Net;
using System.Net.Sockets;
using Common;

namespace KeelNetExt;

/// <summary>Connections over TCP.</summary>
public sealed class TcpTransport(TimeProvider time) : ITransport
{
    readonly List<TcpConnection> connections = [];
    readonly List<(Socket Socket, AcceptHandler Accept)> listeners = [];
    readonly List<Socket> readable = [], writable = [];

    /// <summary>After a link that could not be taken nobody is listened to for so many milliseconds.</summary>
    const int Pause = 1000;
    long nextAcceptTime;

    // Connections made on other threads, until the next step takes them over.
    readonly Lock createdLock = new();
    readonly List<TcpConnection> created = [];

    long Now => (long)time.GetElapsedTime(0).TotalMilliseconds;

    public Connection Create(byte[] buffer, NetEventHandler onEvent)
    {
        var connection = new TcpConnection(buffer, time) { OnEvent = onEvent };
        lock (createdLock) created.Add(connection);
        return connection;
    }

    public IPEndPoint Listen(IPEndPoint address, AcceptHandler accept)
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
        lock (createdLock)
        {
            connections.AddRange(created);
            created.Clear();
        }
        Wait(waitMilliseconds);
        foreach (var (socket, accept) in listeners)
            if (readable.Contains(socket))
                AcceptAll(socket, accept);
        foreach (var connection in connections)
        {
            connection.FinishConnecting();
            if (connection.Socket is { } socket)
            {
                // Also when the socket takes nothing: a peer who never reads has to be noticed.
                connection.SendQueued();
                if (readable.Contains(socket)) connection.Receive();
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

    /// <summary>Waits until a socket has something to say, and notes which.</summary>
    void Wait(int milliseconds)
    {
        readable.Clear();
        writable.Clear();
        if (Now >= nextAcceptTime)
            foreach (var (socket, _) in listeners)
                readable.Add(socket);
        foreach (var connection in connections)
        {
            if (connection.Socket is not { } socket) continue;
            readable.Add(socket);
            if (connection.HasUnsent) writable.Add(socket);
        }
        if (readable.Count > 0) Socket.Select(readable, writable, null, milliseconds * 1000);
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
            // Mostly there are no file handles left. Whoever waits outside goes on to knock: without a pause this thread would do nothing
            // else.
            nextAcceptTime = Now + Pause;
            Host.Current.Log.Warning($"Nobody new can link for a moment: {error.Message}");
        }
    }

    void AcceptSocket(Socket socket, AcceptHandler accept)
    {
        if (socket is { RemoteEndPoint: IPEndPoint from, LocalEndPoint: IPEndPoint to } && connections.HasRoomFor(from.Address))
        {
            var connection = new TcpConnection(new byte[KeelNetClient.Frame.MaxLength], time) { RemoteAddress = from.Address };
            if (accept(connection, from, to) is { } handler)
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
