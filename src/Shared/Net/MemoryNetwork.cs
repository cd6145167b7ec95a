using System.Net;

namespace KeelNetExt;

/// <summary>
/// Datagrams that never leave the process. They take time, get lost and overtake each other as told, always in the same way for the same
/// seed, and arrive when the clock says so: with a clock turned by hand nothing depends on the machine.
/// </summary>
public sealed class MemoryNetwork(TimeProvider time, int seed = 1) : IDatagramNetwork
{
    readonly Lock travelling = new();
    readonly Random random = new(seed);
    readonly Dictionary<int, Place> places = [];
    int nextPort = 40000;
    long sent;

    /// <summary>The time that every datagram needs.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>What a datagram may need on top; whatever differs from its neighbours' overtakes them.</summary>
    public TimeSpan Jitter { get; set; }

    /// <summary>The share of datagrams that get lost, from 0 to 1.</summary>
    public double Loss { get; set; }

    /// <summary>Makes it as bad as this: the delay and the jitter in milliseconds.</summary>
    public void Slow(int delay, int jitter = 0, double loss = 0) =>
        (Delay, Jitter, Loss) = (TimeSpan.FromMilliseconds(delay), TimeSpan.FromMilliseconds(jitter), loss);

    /// <summary>While it is cut, nothing gets through.</summary>
    public bool IsCut { get; set; }

    /// <summary>The machine of those who come from now on.</summary>
    public IPAddress Machine { get; set; } = IPAddress.Loopback;

    /// <summary>
    /// Tells of each datagram before it travels: from where, to where, and how many bytes. Raised on the sender's thread.
    /// </summary>
    public event Action<IPEndPoint, IPEndPoint, int>? Sent;

    public IDatagrams Open(IPEndPoint address)
    {
        lock (travelling)
        {
            var place = new Place(this, new IPEndPoint(Machine, address.Port == 0 ? nextPort++ : address.Port));
            if (!places.TryAdd(place.Address.Port, place)) throw new InvalidOperationException($"Port {address.Port} is taken.");
            return place;
        }
    }

    /// <summary>Time passes by the clock alone.</summary>
    public void Wait(IEnumerable<IDatagrams> places, int milliseconds) { }

    sealed class Place(MemoryNetwork network, IPEndPoint address) : IDatagrams
    {
        readonly PriorityQueue<(byte[] Data, IPEndPoint From), (long Due, long Order)> arriving = new();

        public IPEndPoint Address => address;

        public void Send(ReadOnlySpan<byte> datagram, IPEndPoint to)
        {
            network.Sent?.Invoke(address, to, datagram.Length);
            lock (network.travelling)
            {
                if (network.IsCut || network.random.NextDouble() < network.Loss) return;
                if (!network.places.TryGetValue(to.Port, out var target)) return;
                var needs = network.Delay + network.Jitter * network.random.NextDouble();
                target.arriving.Enqueue((datagram.ToArray(), address), (network.Now + needs.Ticks, network.sent++));
            }
        }

        public bool Receive(Span<byte> into, out int length, out IPEndPoint from)
        {
            (length, from) = (0, address);
            lock (network.travelling)
            {
                if (!arriving.TryPeek(out var first, out var when) || when.Due > network.Now) return false;
                arriving.Dequeue();
                first.Data.CopyTo(into);
                (length, from) = (first.Data.Length, first.From);
                return true;
            }
        }

        public void Dispose()
        {
            lock (network.travelling) network.places.Remove(address.Port);
        }
    }

    long Now => time.GetElapsedTime(0).Ticks;
}
