using System.Net;

namespace KeelNetExt;

/// <summary>What a connection tells its owner.</summary>
public enum NetEvent
{
    Connected = 0,

    /// <summary>The connection is gone, or could not be made.</summary>
    Disconnected = 1,

    /// <summary>Bytes have arrived. What is not consumed is offered again, with the bytes that follow.</summary>
    Received = 2,

    /// <summary>Comes again and again while the connection lives.</summary>
    Timer = 5,
}

/// <summary>
/// Is told what happens to a connection, on the thread that steps its transport. The result of <see cref="NetEvent.Received"/>
/// is the number of bytes consumed, that of <see cref="NetEvent.Timer"/> the milliseconds until the next one; with -1 the
/// connection is dropped. The other results mean nothing.
/// </summary>
/// <param name="offset">Where the received bytes begin in the connection's buffer.</param>
public delegate int NetEventHandler(NetEvent netEvent, int offset, int length);

/// <summary>Carries connections of one kind. All that happens to them is told inside <see cref="Step"/>.</summary>
public interface ITransport : IDisposable
{
    /// <summary>Makes a connection that leads nowhere yet. It receives into <paramref name="buffer"/>.</summary>
    Connection Create(byte[] buffer, NetEventHandler onEvent);

    /// <summary>Takes connections at an address. For port 0 a free one is chosen; the result tells which.</summary>
    IPEndPoint Listen(IPEndPoint address, AcceptHandler accept);

    /// <summary>Sends, receives and tells what has happened, waiting a little while when there is nothing to do.</summary>
    void Step(int waitMilliseconds);
}

/// <summary>Takes a new connection, or refuses it by giving no handler.</summary>
/// <param name="to">The own address, as the other side knows it.</param>
public delegate NetEventHandler? AcceptHandler(Connection connection, IPEndPoint from, IPEndPoint to);
