using System.Net;
using System.Net.Sockets;

namespace KeelNetExt;

/// <summary>
/// Connects to a host that may have several addresses. If one doesn't answer, for example because a firewall drops everything over IPv6,
/// the others are tried without waiting for its timeout, which is longer than players wait.
/// </summary>
static class TcpConnector
{
    /// <summary>Time after which the next address is tried as well.</summary>
    static readonly TimeSpan attemptInterval = TimeSpan.FromMilliseconds(250);

    /// <summary>Returns the first connection that is established, with the server's address. Fails if there is none.</summary>
    public static async Task<(Socket, IPAddress)> Connect(string host, int port, TimeProvider time, CancellationToken cancellation) =>
        await Connect(await Dns.GetHostAddressesAsync(host, cancellation), port, time, cancellation);

    internal static async Task<(Socket, IPAddress)> Connect(
        IPAddress[] addresses, int port, TimeProvider time, CancellationToken cancellation)
    {
        using var connected = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        var attempts = addresses.Select((address, index) =>
            Connect(new IPEndPoint(address, port), index * attemptInterval, time, connected.Token)).ToList();
        await foreach (var attempt in Task.WhenEach(attempts))
        {
            if (!attempt.IsCompletedSuccessfully) continue;
            await connected.CancelAsync();
            attempts.Remove(attempt);
            attempts.ForEach(Discard);
            return await attempt;
        }
        throw new SocketException((int)SocketError.HostUnreachable);
    }

    /// <summary>Closes the connection if the attempt still succeeds.</summary>
    public static void Discard(Task<(Socket Socket, IPAddress)> attempt) => attempt.ContinueWith(static attempt =>
    {
        if (attempt.IsCompletedSuccessfully) attempt.Result.Socket.Dispose();
        else _ = attempt.Exception;
    }, TaskScheduler.Default);

    static async Task<(Socket, IPAddress)> Connect(IPEndPoint server, TimeSpan delay, TimeProvider time, CancellationToken cancellation)
    {
        await Task.Delay(delay, time, cancellation);
        var socket = new Socket(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(server, cancellation);
            return (socket, server.Address);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
