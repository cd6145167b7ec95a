using Engine;

namespace Client;

/// <summary>Covers the screen while a login takes its time.</summary>
public sealed class ConnectPanel : Component
{
    public static void Popup() => WindowManager.Open<ConnectPanel>();

    protected override void WhenCreated()
    {
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnConnectPlayerSuccess), Close);
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnAnyLoginFailed), Close);
    }

    protected override void WhenStarted()
    {
        // It may have ended before the window came.
        if (ConnectManager.Instance.Status is ConnectStatus.NoneLink or ConnectStatus.AAALinked or ConnectStatus.Success) Close();
    }

    void Close() => WindowManager.Instance.Close(Obj);
}
