using System.Net;

namespace KeelNetExt;

/// <summary>A place that datagrams are sent from and received at.</summary>
public interface IDatagramSocket : IDisposable
{
    IPEndPoint Address { get; }

    /// <summary>Sends a datagram, which may get lost. Safe on every thread.</summary>
    void Send(ReadOnlySpan<byte> datagram, IPEndPoint to);

    /// <summary>Takes the next datagram that has arrived; false when there is none.</summary>
    bool TryReceive(Span<byte> into, out int length, out IPEndPoint from);
}

/// <summary>Where datagrams travel: the machine's network, or one in memory.</summary>
public interface IDatagramNetwork
{
    /// <summary>Opens a place; for port 0 a free port is chosen.</summary>
    IDatagramSocket Open(IPEndPoint address);

    /// <summary>Waits until one of the places may have received something, or the time is over.</summary>
    void Wait(IEnumerable<IDatagramSocket> places, int milliseconds);
}
