using Common;

namespace KeelNetExt;

/// <summary>Steps a transport on its own thread, which uses the same <see cref="Host"/> as the thread that created it.</summary>
public sealed class TransportThread : IDisposable
{
    const int MaxWaitMilliseconds = 10;

    readonly ITransport transport;
    readonly Thread thread;
    volatile bool stopped;

    public TransportThread(string name, ITransport transport)
    {
        this.transport = transport;
        var host = Host.Current;
        thread = new Thread(() => Run(host)) { Name = name, IsBackground = true };
        thread.Start();
    }

    /// <summary>Ends the thread and all connections.</summary>
    public void Dispose()
    {
        if (stopped) return;
        stopped = true;
        thread.Join();
        transport.Dispose();
    }

    void Run(Host host)
    {
        Host.Current = host;
        while (!stopped)
        {
            try
            {
                transport.Step(MaxWaitMilliseconds);
            }
            catch (Exception error)
            {
                host.Log.Error($"The thread {thread.Name} failed: {error}");
                Thread.Sleep(MaxWaitMilliseconds);
            }
        }
    }
}
