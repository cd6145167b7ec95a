using System.Net;

namespace KeelNetExt;

/// <summary>
/// Datagrams that never leave the process. They take time, get lost and overtake each other as told, always in the same way for the same
/// seed, and arrive when the clock says so: with a clock turned by hand nothing depends on the machine.
/// </summary>
public sealed class MemoryNetwork(TimeProvider time, int seed = 1) : IDatagramNetwork
{
    readonly Lock networkLock = new();
    readonly Random random = new(seed);
    readonly Dictionary<int, Place> sockets = [];
    int nextPort = 40000;
    long sentCount;

    /// <summary>The time that every datagram needs.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>What a datagram may need on top; whatever differs from its neighbours' overtakes them.</summary>
    public TimeSpan Jitter { get; set; }

    /// <summary>The share of datagrams that get lost, from 0 to 1.</summary>
    public double Loss { get; set; }

    /// <summary>Makes it as bad as this: the delay and the jitter in milliseconds.</summary>
    public void SetConditions(int delay, int jitter = 0, double loss = 0) =>
        (Delay, Jitter, Loss) = (TimeSpan.FromMilliseconds(delay), TimeSpan.FromMilliseconds(jitter), loss);

    /// <summary>While it is cut, nothing gets through.</summary>
    public bool IsDown { get; set; }

    /// <summary>The machine of those who come from now on.</summary>
    public IPAddress LocalAddress { get; set; } = IPAddress.Loopback;

    /// <summary>
    /// Tells of each datagram before it travels: from where, to where, and how many bytes. Raised on the sender's thread.
    /// </summary>
    public event Action<IPEndPoint, IPEndPoint, int>? DatagramSent;

    public IDatagramSocket Open(IPEndPoint address)
    {
        lock (networkLock)
        {
            var place = new Place(this, new IPEndPoint(LocalAddress, address.Port == 0 ? nextPort++ : address.Port));
            if (!sockets.TryAdd(place.Address.Port, place)) throw new InvalidOperationException($"Port {address.Port} is taken.");
            return place;
        }
    }

    /// <summary>Time passes by the clock alone.</summary>
    public void Wait(IEnumerable<IDatagramSocket> places, int milliseconds) { }

    sealed class Place(MemoryNetwork network, IPEndPoint address) : IDatagramSocket
    {
        readonly PriorityQueue<(byte[] Data, IPEndPoint From), (long Due, long Order)> incoming = new();

        public IPEndPoint Address => address;

        public void Send(ReadOnlySpan<byte> datagram, IPEndPoint to)
        {
            network.DatagramSent?.Invoke(address, to, datagram.Length);
            lock (network.networkLock)
            {
                if (network.IsDown || network.random.NextDouble() < network.Loss) return;
                if (!network.sockets.TryGetValue(to.Port, out var target)) return;
                var needs = network.Delay + network.Jitter * network.random.NextDouble();
                target.incoming.Enqueue((datagram.ToArray(), address), (network.Now + needs.Ticks, network.sentCount++));
            }
        }

        public bool TryReceive(Span<byte> into, out int length, out IPEndPoint from)
        {
            (length, from) = (0, address);
            lock (network.networkLock)
            {
                if (!incoming.TryPeek(out var first, out var when) || when.Due > network.Now) return false;
                incoming.Dequeue();
                first.Data.CopyTo(into);
                (length, from) = (first.Data.Length, first.From);
                return true;
            }
        }

        public void Dispose()
        {
            lock (network.networkLock) network.sockets.Remove(address.Port);
        }
    }

    long Now => time.GetElapsedTime(0).Ticks;
}
