using System.Collections;
using Engine;
using KeelNetClient;

namespace Client;

/// <summary>A light that is on while the chosen server answers.</summary>
public sealed class ServerStatusLight : Component
{
    /// <summary>Seconds that an answer may take, and those until the next question: fewer while there is none.</summary>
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
            if (ChannelManager.Instance is { IsInit: true } server)
            {
                link = new KeelNetwork(new NetConfig { connectTimeOut = AnswerTimeout, enableHeartBeat = false });
                link.Connect(DeviceManager.GetIP(server.IP), server.Port, null);
                var end = Time.RealSeconds + AnswerTimeout;
                while (!link.Connected && Time.RealSeconds < end)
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
