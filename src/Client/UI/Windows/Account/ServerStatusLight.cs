using System.Collections;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>A light that is on while the selected server accepts connections.</summary>
public sealed class ServerStatusLight : Component
{
    /// <summary>Seconds to wait for a connection, and seconds between two checks. An unreachable server is checked more often.</summary>
    const float AnswerTimeout = 3, OnlineCheckInterval = 30, OfflineCheckInterval = 2;

    public SceneObject myLight;

    KeelNetwork? link;

    protected override void WhenEnabled()
    {
        this.Listen(ChannelManager.Instance, nameof(ChannelManager.OnServerChanged), Begin);
        Begin();
    }

    protected override void WhenDisabled() => link?.Close();

    void Begin()
    {
        this.StopRoutines();
        link?.Close();
        myLight.Active = false;
        Run(Watch());
    }

    IEnumerator Watch()
    {
        while (true)
        {
            if (ChannelManager.Instance is { IsInit: true } channel)
            {
                link = new KeelNetwork(new NetConfig { connectTimeOut = AnswerTimeout, enableHeartBeat = false });
                link.Connect(DeviceManager.GetIP(channel.IP), channel.Port, null);
                var deadline = Time.RealSeconds + AnswerTimeout;
                while (!link.Connected && Time.RealSeconds < deadline)
                {
                    yield return null;
                    link.Update();
                }
                myLight.Active = link.Connected;
                link.Close();
            }
            yield return Wait.Seconds(myLight.Active ? OnlineCheckInterval : OfflineCheckInterval);
        }
    }
}
