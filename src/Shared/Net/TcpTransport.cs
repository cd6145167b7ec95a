using System.Net;
using System.Net.Sockets;
using Common;

namespace KeelNetExt;

/// <summary>Connections over TCP.</summary>
public sealed class TcpTransport(TimeProvider time) : ITransport
{
    readonly List<TcpConnection> connections = [];
    readonly List<(Socket Socket, Accept Accept)> listeners = [];
    readonly List<Socket> readable = [], writable = [];

    /// <summary>After a link that could not be taken nobody is listened to for so many milliseconds.</summary>
    const int Pause = 1000;
    long listenAgain;

    // Connections made on other threads, until the next step takes them over.
    readonly Lock making = new();
    readonly List<TcpConnection> made = [];

    long Now => (long)time.GetElapsedTime(0).TotalMilliseconds;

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
        if (Now >= listenAgain)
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

    void TakeAll(Socket listener, Accept accept)
    {
        try
        {
            while (listener.Poll(0, SelectMode.SelectRead)) Take(listener.Accept(), accept);
        }
        catch (SocketException error)
        {
            // Mostly there are no file handles left. Whoever waits outside goes on to knock: without a pause this thread would do nothing
            // else.
            listenAgain = Now + Pause;
            Host.Current.Log.Warning($"Nobody new can link for a moment: {error.Message}");
        }
    }

    void Take(Socket socket, Accept accept)
    {
        if (socket is { RemoteEndPoint: IPEndPoint from, LocalEndPoint: IPEndPoint to } && connections.HaveRoomFor(from.Address))
        {
            var connection = new TcpConnection(new byte[KeelNetClient.Frame.MaxLength], time) { Sender = from.Address };
            if (accept(connection, from, to) is { } handler)
            {
                connection.OnEvent = handler;
                connection.Take(socket);
                connections.Add(connection);
                return;
            }
        }
        socket.Dispose();
    }
}
