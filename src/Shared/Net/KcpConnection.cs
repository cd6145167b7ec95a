using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Common;
using static KeelNetExt.KcpHandshake;

namespace KeelNetExt;

/// <summary>
/// A KCP conversation, driven by <see cref="KcpTransport"/>. On the client it is connected once the server has answered. The stream is
/// compressed, because a match repeats the same few messages with small changes; they shrink to a third of their size.
/// </summary>
sealed class KcpConnection(byte[] buffer, TimeProvider time, IDatagramNetwork network) : Connection(buffer, time)
{
    /// <summary>Time without any datagram after which the connection is closed.</summary>
    const int TimeoutMilliseconds = 15000;

    /// <summary>Time after which an unanswered hello is repeated.</summary>
    const int HelloIntervalMilliseconds = 200;

    readonly Lock kcpLock = new();
    Kcp? kcp;
    DeflateStream? compressor, decompressor;
    uint conversation;
    ulong nonce;
    IPEndPoint? peer;
    volatile IDatagramSocket? socket;
    bool ownsSocket;
    long lastReceiveTime, nextHelloTime;

    /// <summary>The DNS lookup of the server's address, while it runs.</summary>
    volatile Task<IPEndPoint>? lookup;

    /// <summary>The socket that only this connection uses; null on a server, where all connections share one.</summary>
    internal IDatagramSocket? OwnSocket => ownsSocket ? socket : null;

    public override void Connect(string ip, int port)
    {
        if (IPAddress.TryParse(ip, out var known)) Open(new IPEndPoint(known, port));
        // The lookup can take seconds, and the calling thread has to keep drawing the game.
        else lookup = Task.Run(() => new IPEndPoint(ResolveHost(ip), port));
    }

    /// <summary>Returns the IPv4 address of a host if it has one, because not every server listens on IPv6.</summary>
    static IPAddress ResolveHost(string name) =>
        Dns.GetHostAddresses(name).OrderBy(static address => address.AddressFamily != AddressFamily.InterNetwork).First();

    void Open(IPEndPoint server)
    {
        try
        {
            peer = server;
            RemoteAddress = server.Address;
            nonce = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8));
            lastReceiveTime = Now;
            ownsSocket = true;
            socket = network.Open(new IPEndPoint(GetLocalAddress(server.Address), 0));
        }
        catch (SocketException)
        {
            // Treated like a server that never answers: the caller's timeout ends the attempt.
        }
    }

    /// <summary>Returns the loopback address for a server on this machine, so that other machines can't reach the socket.</summary>
    static IPAddress GetLocalAddress(IPAddress server)
    {
        if (IPAddress.IsLoopback(server)) return server;
        return server.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
    }

    /// <summary>Starts a conversation that was agreed on over a server's shared socket.</summary>
    internal void Join(uint id, IDatagramSocket sharedSocket, IPEndPoint client)
    {
        (socket, peer) = (sharedSocket, client);
        Begin(id);
    }

    public override void Send(ReadOnlySpan<byte> bytes)
    {
        lock (kcpLock)
            if (!IsClosed) compressor?.Write(bytes);
    }

    internal void ReceiveAll(byte[] datagram)
    {
        while (!IsClosed && OwnSocket?.TryReceive(datagram, out var length, out var sender) == true)
            HandleDatagram(datagram.AsSpan(0, length), sender);
    }

    internal bool IsFrom(IPEndPoint sender) => sender.Equals(peer);

    internal void HandleDatagram(ReadOnlySpan<byte> datagram, IPEndPoint from)
    {
        if (!IsFrom(from)) return;
        if (TryRead(datagram, out var handshake))
        {
            if (handshake.Type == Kind.Welcome && kcp == null && handshake.Nonce == nonce) Begin(handshake.Conversation);
            else if (handshake.Type == Kind.Goodbye && kcp != null && handshake.Conversation == conversation) End();
            return;
        }
        if (kcp == null) return;
        lastReceiveTime = Now;
        lock (kcpLock) kcp.Input(datagram, (uint)Now);
        while (!IsClosed)
        {
            var count = Decompress();
            if (count <= 0) return;
            NotifyReceived(count);
        }
    }

    int Decompress()
    {
        try
        {
            lock (kcpLock) return decompressor!.Read(FreeSpace);
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            Host.Current.Log.Warning($"Connection to {peer} closed: the received data can't be decompressed");
            End();
            return 0;
        }
    }

    /// <summary>Sends what is due: a hello until the server has answered, then the conversation's data.</summary>
    internal void SendPending()
    {
        if (IsClosed || IsDestroyed) return;
        if (lookup is { IsCompleted: true } completed)
        {
            lookup = null;
            // A host that can't be resolved is treated like a server that never answers.
            if (completed.IsCompletedSuccessfully) Open(completed.Result);
        }
        if (socket == null) return;
        if (kcp == null)
        {
            if (Now < nextHelloTime) return;
            nextHelloTime = Now + HelloIntervalMilliseconds;
            socket.Send(new KcpHandshake(Kind.Hello, nonce, 0).ToBytes(), peer!);
            return;
        }
        int unsent;
        lock (kcpLock)
        {
            compressor!.Flush();
            kcp.Flush((uint)Now);
            unsent = kcp.UnsentBytes;
        }
        if (unsent > MaxUnsentBytes || Now - lastReceiveTime > TimeoutMilliseconds) End();
    }

    protected override void Release()
    {
        if (socket == null) return;
        if (kcp != null)
        {
            lock (kcpLock)
            {
                compressor!.Flush();
                kcp.Flush((uint)Now);
                compressor.Dispose();
                decompressor!.Dispose();
            }
            // Goodbyes aren't acknowledged, so several are sent. If all of them got lost, the peer would only notice by its timeout.
            var goodbye = new KcpHandshake(Kind.Goodbye, 0, conversation).ToBytes();
            for (var i = 0; i < 3; i++) socket.Send(goodbye, peer!);
        }
        if (ownsSocket) socket.Dispose();
    }

    void Begin(uint id)
    {
        conversation = id;
        lastReceiveTime = Now;
        lock (kcpLock)
        {
            kcp = new Kcp(id, datagram => socket!.Send(datagram, peer!));
            var stream = new KcpStream(kcp);
            compressor = new(stream, CompressionLevel.Optimal);
            decompressor = new(stream, CompressionMode.Decompress);
        }
        NotifyConnected();
    }
}
