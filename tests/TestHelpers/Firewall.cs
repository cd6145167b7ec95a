using System.Net;
using KeelNetExt;

namespace TestHelpers;

/// <summary>Wraps a network so that its traffic can be blocked, while others still use the same network directly.</summary>
sealed class Firewall(IDatagramNetwork network) : IDatagramNetwork
{
    public bool IsClosed { get; set; }

    public IDatagramSocket Open(IPEndPoint address) => new Gate(this, network.Open(address));
    public void Wait(IEnumerable<IDatagramSocket> places, int milliseconds) { }

    sealed class Gate(Firewall firewall, IDatagramSocket socket) : IDatagramSocket
    {
        public IPEndPoint Address => socket.Address;

        public void Send(ReadOnlySpan<byte> datagram, IPEndPoint to)
        {
            if (!firewall.IsClosed) socket.Send(datagram, to);
        }

        public bool TryReceive(Span<byte> into, out int length, out IPEndPoint from) =>
            socket.TryReceive(into, out length, out from) && !firewall.IsClosed;
        public void Dispose() => socket.Dispose();
    }
}
