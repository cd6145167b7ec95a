using System.Collections;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Engine;

namespace Client;

/// <summary>Measures the latency of a server, for the server list.</summary>
public sealed class TestPing : Component
{
    /// <summary>Timeout of a single attempt, in seconds.</summary>
    public float myTimeout = 2;

    /// <summary>Number of attempts after the first.</summary>
    public int myMaxRetryTimes = 3;

    string address = "";

    /// <summary>Raised with the round-trip time in milliseconds.</summary>
    public event Action<int>? OnPingComplete;

    public event Action? OnPingError;

    public bool myIsPing { get; private set; }

    public void Init(string ip)
    {
        address = DeviceManager.GetIP(ip);
        myIsPing = false;
    }

    public void StartPing()
    {
        if (myIsPing) return;
        myIsPing = true;
        Run(Measure());
    }

    protected override void WhenDisabled() => myIsPing = false;

    IEnumerator Measure()
    {
        for (var attempt = 0; attempt <= myMaxRetryTimes; attempt++)
        {
            var ping = SendPing(address, TimeSpan.FromSeconds(myTimeout));
            var deadline = Time.Seconds + myTimeout;
            yield return Wait.Until(() => ping.IsCompleted || Time.Seconds > deadline);
            if (ping is not { IsCompletedSuccessfully: true, Result: { } milliseconds }) continue;
            myIsPing = false;
            OnPingComplete?.Invoke(milliseconds);
            yield break;
        }
        myIsPing = false;
        OnPingError?.Invoke();
    }

    /// <summary>
    /// Returns the round-trip time in milliseconds, or null if there was no answer. A server on this machine answers in less than a
    /// millisecond, which is rounded up to 1.
    /// </summary>
    static async Task<int?> SendPing(string address, TimeSpan maxWait)
    {
        try
        {
            using var ping = new System.Net.NetworkInformation.Ping();
            var reply = await ping.SendPingAsync(address, maxWait);
            return reply.Status == IPStatus.Success ? (int)Math.Max(1, reply.RoundtripTime) : null;
        }
        catch (Exception error) when (error is PingException or PlatformNotSupportedException)
        {
            // Some systems only allow administrators to ping, so measure a TCP connection instead.
            return await PingByTcp(address, maxWait);
        }
    }

    /// <summary>Measures how long a TCP connection takes to be refused or accepted, which is one round trip, like a ping.</summary>
    static async Task<int?> PingByTcp(string address, TimeSpan maxWait)
    {
        const int port = 9;
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        using var timeout = new CancellationTokenSource(maxWait);
        var time = TimeProvider.System;
        var startTime = time.GetTimestamp();
        try
        {
            await socket.ConnectAsync(address, port, timeout.Token);
        }
        catch (OperationCanceledException)
        {
            return null;
        }
        catch (SocketException error) when (error.SocketErrorCode != SocketError.ConnectionRefused)
        {
            return null;
        }
        catch (SocketException)
        {
        }
        return (int)Math.Max(1, time.GetElapsedTime(startTime).TotalMilliseconds);
    }
}
