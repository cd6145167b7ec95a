using System.Net;
using KeelNetExt;

namespace ClientTests.Services;

/// <summary>A way into a network that can be closed for those who go by it, while it is open for all others.</summary>
sealed class Firewall(IDatagramNetwork network) : IDatagramNetwork
{
    public bool IsClosed { get; set; }

    public IDatagramSocket Open(IPEndPoint address) => new Gate(this, network.Open(address));
    public void Wait(IEnumerable<IDatagramSocket> places, int milliseconds) { }

    sealed class Gate(Firewall wall, IDatagramSocket place) : IDatagramSocket
    {
        public IPEndPoint Address => place.Address;

        public void Send(ReadOnlySpan<byte> datagram, IPEndPoint to)
        {
            if (!wall.IsClosed) place.Send(datagram, to);
        }

        public bool TryReceive(Span<byte> into, out int length, out IPEndPoint from) =>
            place.TryReceive(into, out length, out from) && !wall.IsClosed;
        public void Dispose() => place.Dispose();
    }
}
