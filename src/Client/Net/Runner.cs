using Common;

namespace KeelNetExt;

/// <summary>
/// The transport that links share. The process's own is made for the first link that needs it and runs on its own thread;
/// one that is given moves only when its links are updated.
/// </summary>
public sealed class Runner : IDisposable
{
    readonly Func<ITransport> make;
    readonly string? threadName;
    ITransport? transport;
    TransportThread? thread;

    Runner(string threadName, Func<ITransport> make) => (this.threadName, this.make) = (threadName, make);

    public Runner(ITransport given) => make = () => given;

    /// <summary>For the links over TCP.</summary>
    public static Runner Instance { get; set; } = new("TCP links", () => new TcpTransport(Host.Current.Time));

    /// <summary>For the links over KCP.</summary>
    public static Runner KcpInstance { get; set; } = new("KCP links", () => new KcpTransport(Host.Current.Time, new UdpNetwork()));

    public ITransport Touch()
    {
        if (transport != null) return transport;
        transport = make();
        if (threadName != null) thread = new TransportThread(threadName, transport);
        return transport;
    }

    /// <summary>Moves a transport that has no thread.</summary>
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
