using System.Net;

namespace KeelNetExt;

public interface IDatagramSocket : IDisposable
{
    IPEndPoint Address { get; }

    /// <summary>Sends a datagram, which may get lost. Thread-safe.</summary>
    void Send(ReadOnlySpan<byte> datagram, IPEndPoint to);

    /// <summary>Reads the next datagram that has arrived. Returns false if there is none.</summary>
    bool TryReceive(Span<byte> into, out int length, out IPEndPoint from);
}

/// <summary>A network that carries datagrams: the machine's own, or a simulated one in memory.</summary>
public interface IDatagramNetwork
{
    /// <summary>Opens a socket. Port 0 chooses a free port.</summary>
    IDatagramSocket Open(IPEndPoint address);

    /// <summary>Waits until one of the sockets may have received something, or the time is over.</summary>
    void Wait(IEnumerable<IDatagramSocket> sockets, int milliseconds);
}
