using System.Net;

namespace KeelNetExt;

/// <summary>The events that a connection raises to its owner.</summary>
public enum NetEvent
{
    Connected = 0,

    /// <summary>The connection was lost, or could not be established.</summary>
    Disconnected = 1,

    /// <summary>Bytes have arrived. Bytes that the owner doesn't consume are passed again, together with the next ones.</summary>
    Received = 2,

    /// <summary>Raised repeatedly while the connection is open.</summary>
    Timer = 5,
}

/// <summary>
/// Handles a connection's events, on the thread that steps its transport. For <see cref="NetEvent.Received"/> it returns the number of
/// bytes consumed, for <see cref="NetEvent.Timer"/> the milliseconds until the next timer event; for both, -1 closes the connection. The
/// results of other events are ignored.
/// </summary>
/// <param name="offset">Where the received bytes start in the connection's buffer.</param>
public delegate int NetEventHandler(NetEvent netEvent, int offset, int length);

/// <summary>Manages the connections of one protocol. All their events are raised inside <see cref="Step"/>.</summary>
public interface ITransport : IDisposable
{
    /// <summary>Creates a connection that isn't connected yet and receives into <paramref name="buffer"/>.</summary>
    Connection Create(byte[] buffer, NetEventHandler onEvent);

    /// <summary>Accepts connections at an address and returns that address. Port 0 chooses a free port.</summary>
    IPEndPoint Listen(IPEndPoint address, AcceptHandler accept);

    /// <summary>Sends, receives and raises events. If there is nothing to do, it waits up to the given time.</summary>
    void Step(int waitMilliseconds);
}

/// <summary>Returns the event handler for a new connection, or null to reject it.</summary>
/// <param name="to">The local address that the client connected to.</param>
public delegate NetEventHandler? AcceptHandler(Connection connection, IPEndPoint from, IPEndPoint to);
