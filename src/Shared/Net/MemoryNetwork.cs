using System.Net;

namespace KeelNetExt;

/// <summary>
/// A simulated network inside the process, with adjustable delay, jitter and loss. The same seed always gives the same results. Datagrams
/// arrive by the given clock, so with a manual clock nothing depends on the machine's speed.
/// </summary>
public sealed class MemoryNetwork(TimeProvider time, int seed = 1) : IDatagramNetwork
{
    readonly Lock networkLock = new();
    readonly Random random = new(seed);
    readonly Dictionary<int, MemorySocket> sockets = [];
    int nextPort = 40000;
    long sentCount;

    /// <summary>The minimum travel time of a datagram.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>The maximum random delay added to each datagram, which lets datagrams overtake each other.</summary>
    public TimeSpan Jitter { get; set; }

    /// <summary>The fraction of datagrams that get lost, from 0 to 1.</summary>
    public double Loss { get; set; }

    /// <summary>The size of the largest datagrams that arrive.</summary>
    public int MaxDatagramBytes { get; set; } = ushort.MaxValue;

    /// <summary>Sets the delay and the jitter, both in milliseconds, and the fraction of datagrams that get lost.</summary>
    public void SetConditions(int delay, int jitter = 0, double loss = 0) =>
        (Delay, Jitter, Loss) = (TimeSpan.FromMilliseconds(delay), TimeSpan.FromMilliseconds(jitter), loss);

    /// <summary>Whether the network is interrupted, so that no datagram arrives.</summary>
    public bool IsDown { get; set; }

    /// <summary>The IP address of sockets opened from now on, which makes them part of another simulated machine.</summary>
    public IPAddress LocalAddress { get; set; } = IPAddress.Loopback;

    /// <summary>Gives an open socket another address, as a router does with the connections of the machines behind it.</summary>
    public void ChangePort(int port)
    {
        lock (networkLock)
        {
            sockets.Remove(port, out var socket);
            socket!.Address = new IPEndPoint(socket.Address.Address, nextPort++);
            sockets.Add(socket.Address.Port, socket);
        }
    }

    /// <summary>
    /// Raised with the sender, the receiver and the size of each datagram, even if it then gets lost. Runs on the sender's thread.
    /// </summary>
    public event Action<IPEndPoint, IPEndPoint, int>? DatagramSent;

    public IDatagramSocket Open(IPEndPoint address)
    {
        lock (networkLock)
        {
            var socket = new MemorySocket(this, new IPEndPoint(LocalAddress, address.Port == 0 ? nextPort++ : address.Port));
            if (!sockets.TryAdd(socket.Address.Port, socket)) throw new InvalidOperationException($"Port {address.Port} is in use.");
            return socket;
        }
    }

    /// <summary>Returns immediately, because only the clock lets time pass.</summary>
    public void Wait(IEnumerable<IDatagramSocket> sockets, int milliseconds) { }

    sealed class MemorySocket(MemoryNetwork network, IPEndPoint address) : IDatagramSocket
    {
        readonly PriorityQueue<(byte[] Data, IPEndPoint From), (long Due, long Order)> incoming = new();

        public IPEndPoint Address { get; set; } = address;

        public void Send(ReadOnlySpan<byte> datagram, IPEndPoint to)
        {
            network.DatagramSent?.Invoke(Address, to, datagram.Length);
            lock (network.networkLock)
            {
                if (network.IsDown || datagram.Length > network.MaxDatagramBytes || network.random.NextDouble() < network.Loss) return;
                if (!network.sockets.TryGetValue(to.Port, out var target)) return;
                var travelTime = network.Delay + network.Jitter * network.random.NextDouble();
                target.incoming.Enqueue((datagram.ToArray(), Address), (network.Now + travelTime.Ticks, network.sentCount++));
            }
        }

        public bool TryReceive(Span<byte> into, out int length, out IPEndPoint from)
        {
            (length, from) = (0, Address);
            lock (network.networkLock)
            {
                if (!incoming.TryPeek(out var first, out var schedule) || schedule.Due > network.Now) return false;
                incoming.Dequeue();
                first.Data.CopyTo(into);
                (length, from) = (first.Data.Length, first.From);
                return true;
            }
        }

        public void Dispose()
        {
            lock (network.networkLock) network.sockets.Remove(Address.Port);
        }
    }

    long Now => time.GetElapsedTime(0).Ticks;
}
