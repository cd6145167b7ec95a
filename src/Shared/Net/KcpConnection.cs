using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Common;
using static KeelNetExt.KcpHandshake;

namespace KeelNetExt;

/// <summary>
/// A KCP conversation, driven by <see cref="KcpTransport"/>. A client's is connected once the server has answered. What is said is packed:
/// in a match nearly the same few messages come again and again, and need a third of their bytes.
/// </summary>
sealed class KcpConnection(byte[] buffer, TimeProvider time, IDatagramNetwork network) : Connection(buffer, time)
{
    /// <summary>After so many milliseconds without any datagram the other side is given up.</summary>
    const int TimeoutMilliseconds = 15000;

    /// <summary>A knock that is not answered is repeated after so many milliseconds.</summary>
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

    /// <summary>Where the server is, while its name is looked up.</summary>
    volatile Task<IPEndPoint>? lookup;

    /// <summary>The place where only this connection receives. A server's connections share one.</summary>
    internal IDatagramSocket? OwnSocket => ownsSocket ? socket : null;

    public override void Connect(string ip, int port)
    {
        if (IPAddress.TryParse(ip, out var known)) Open(new IPEndPoint(known, port));
        // That can take seconds, and the caller draws the game.
        else lookup = Task.Run(() => new IPEndPoint(ResolveHost(ip), port));
    }

    /// <summary>A name may have addresses of both kinds, but servers listen at the older one.</summary>
    static IPAddress ResolveHost(string name) =>
        Dns.GetHostAddresses(name).OrderBy(static address => address.AddressFamily != AddressFamily.InterNetwork).First();

    void Open(IPEndPoint server)
    {
        try
        {
            peer = server;
            nonce = BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8));
            lastReceiveTime = Now;
            ownsSocket = true;
            socket = network.Open(new IPEndPoint(GetLocalAddress(server.Address), 0));
        }
        catch (SocketException)
        {
            // Like a server that never answers: the caller's patience ends it.
        }
    }

    /// <summary>Other machines have nothing to say to whoever talks with his own.</summary>
    static IPAddress GetLocalAddress(IPAddress server)
    {
        if (IPAddress.IsLoopback(server)) return server;
        return server.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any;
    }

    /// <summary>Begins a conversation that was agreed on at a shared place.</summary>
    internal void Join(uint number, IDatagramSocket sharedPlace, IPEndPoint with)
    {
        (socket, peer) = (sharedPlace, with);
        Begin(number);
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

    internal void HandleDatagram(ReadOnlySpan<byte> datagram, IPEndPoint from)
    {
        if (!from.Equals(peer)) return;
        if (TryRead(datagram, out var greeting))
        {
            if (greeting.What == Kind.Welcome && kcp == null && greeting.Nonce == nonce) Begin(greeting.Conversation);
            else if (greeting.What == Kind.Goodbye && kcp != null && greeting.Conversation == conversation) End();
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
            lock (kcpLock) return decompressor!.Read(Free);
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            Host.Current.Log.Warning($"Link from {peer} cut: what it sends can't be unpacked");
            End();
            return 0;
        }
    }

    /// <summary>Sends what is due: a knock at first, later the conversation.</summary>
    internal void Talk()
    {
        if (IsClosed || IsDestroyed) return;
        if (lookup is { IsCompleted: true } found)
        {
            lookup = null;
            // An unknown name is like a server that never answers.
            if (found.IsCompletedSuccessfully) Open(found.Result);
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
            // Nobody answers a goodbye, so it is said several times: else the other side would wait for somebody who has gone.
            var goodbye = new KcpHandshake(Kind.Goodbye, 0, conversation).ToBytes();
            for (var i = 0; i < 3; i++) socket.Send(goodbye, peer!);
        }
        if (ownsSocket) socket.Dispose();
    }

    void Begin(uint number)
    {
        conversation = number;
        lastReceiveTime = Now;
        lock (kcpLock)
        {
            kcp = new Kcp(number, datagram => socket!.Send(datagram, peer!));
            var stream = new KcpStream(kcp);
            compressor = new(stream, CompressionLevel.Optimal);
            decompressor = new(stream, CompressionMode.Decompress);
        }
        NotifyConnected();
    }
}
