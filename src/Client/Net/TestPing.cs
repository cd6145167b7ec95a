using System.Collections;
using System.Net.NetworkInformation;
using System.Net.Sockets;
using Engine;

namespace Client;

/// <summary>Measures how far away a server is, for the server list.</summary>
public sealed class TestPing : Component
{
    /// <summary>Seconds that one attempt may take.</summary>
    public float myTimeout = 2;

    /// <summary>Attempts after the first.</summary>
    public int myMaxRetryTimes = 3;

    string address = "";

    /// <summary>Raised with the milliseconds there and back.</summary>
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
            var end = Time.Seconds + myTimeout;
            yield return Wait.Until(() => ping.IsCompleted || Time.Seconds > end);
            if (ping is not { IsCompletedSuccessfully: true, Result: { } milliseconds }) continue;
            myIsPing = false;
            OnPingComplete?.Invoke(milliseconds);
            yield break;
        }
        myIsPing = false;
        OnPingError?.Invoke();
    }

    /// <summary>None when there was no answer. A server on this machine answers in less than a millisecond, which counts as one.</summary>
    static async Task<int?> SendPing(string address, TimeSpan patience)
    {
        try
        {
            using var ping = new System.Net.NetworkInformation.Ping();
            var reply = await ping.SendPingAsync(address, patience);
            return reply.Status == IPStatus.Success ? (int)Math.Max(1, reply.RoundtripTime) : null;
        }
        catch (Exception error) when (error is PingException or PlatformNotSupportedException)
        {
            // Some systems let only their administrators ping.
            return await PingByTcp(address, patience);
        }
    }

    /// <summary>A refused connection takes as long as an answered ping.</summary>
    static async Task<int?> PingByTcp(string address, TimeSpan patience)
    {
        const int port = 9;
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        using var timeout = new CancellationTokenSource(patience);
        var time = TimeProvider.System;
        var began = time.GetTimestamp();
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
        return (int)Math.Max(1, time.GetElapsedTime(began).TotalMilliseconds);
    }
}
