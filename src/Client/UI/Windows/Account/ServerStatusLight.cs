/*
 * Probes the selected server with short-lived connections and lights up if one succeeds. Enabling
 * the component or changing the server restarts the loop, which holds at most one connection,
 * shared through a field so that a restart or disabling can close it.
 */
using System.Collections;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>A light that is on while the selected server accepts connections.</summary>
public sealed class ServerStatusLight : Component
{
    /// <summary>In seconds. An unreachable server is checked more often.</summary>
    const float AnswerTimeout = 3, OnlineCheckInterval = 30, OfflineCheckInterval = 2;

    public SceneObject myLight;

    KeelNetwork? connection;

    protected override void WhenEnabled()
    {
        this.Listen(ChannelManager.Instance, nameof(ChannelManager.OnServerChanged), RestartChecks);
        RestartChecks();
    }

    protected override void WhenDisabled() => connection?.Close();

    void RestartChecks()
    {
        // A stopped routine never reaches its own Close call, so the connection is closed here
        // too.
        this.StopRoutines();
        connection?.Close();
        myLight.Active = false;
        Run(CheckPeriodically());
    }

    IEnumerator CheckPeriodically()
    {
        while (true)
        {
            if (ChannelManager.Instance is { IsInit: true } channel)
            {
                connection = new KeelNetwork(new NetConfig { connectTimeOut = AnswerTimeout, enableHeartBeat = false });
                connection.Connect(DeviceManager.GetIP(channel.IP), channel.Port, null);
                var deadline = Time.RealSeconds + AnswerTimeout;
                // The connection is polled once per frame, for 3 seconds at most. With the
                // 2-second pause, an unreachable server is tried about every 5 seconds.
                while (!connection.Connected && Time.RealSeconds < deadline)
                {
                    yield return null;
                    connection.Update();
                }
                myLight.Active = connection.Connected;
                connection.Close();
            }
            yield return Wait.Seconds(myLight.Active ? OnlineCheckInterval : OfflineCheckInterval);
        }
    }
}
