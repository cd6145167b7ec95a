using Common;

namespace KeelNetExt;

/// <summary>
/// A transport that several connections share. The process-wide ones are created on first use and run on their own threads. A transport
/// that is passed to the constructor runs only inside <see cref="Update"/>.
/// </summary>
public sealed class Runner : IDisposable
{
    readonly Func<ITransport> factory;
    readonly string? threadName;
    ITransport? transport;
    TransportThread? thread;

    Runner(string threadName, Func<ITransport> factory) => (this.threadName, this.factory) = (threadName, factory);

    public Runner(ITransport sharedTransport) => factory = () => sharedTransport;

    /// <summary>The process-wide transport for TCP.</summary>
    public static Runner Instance { get; set; } = new("Client TCP", () => new TcpTransport(Host.Current.Time));

    /// <summary>The process-wide transport for KCP.</summary>
    public static Runner KcpInstance { get; set; } = new("Client KCP", () => new KcpTransport(Host.Current.Time, new UdpNetwork()));

    public ITransport Touch()
    {
        if (transport != null) return transport;
        transport = factory();
        if (threadName != null) thread = new TransportThread(threadName, transport);
        return transport;
    }

    /// <summary>Runs the transport once, unless it has its own thread.</summary>
    public void Update()
    {
        if (thread == null) transport?.Step(0);
    }

    public void Dispose()
    {
        thread?.Dispose();
        transport?.Dispose();
        (thread, transport) = (null, null);
    }
}
