using Engine;

namespace Client;

/// <summary>Covers the screen while a login takes its time.</summary>
public sealed class ConnectPanel : Component
{
    protected override void WhenCreated()
    {
        ConnectManager.Instance.OnConnectPlayerSuccess += Close;
        ConnectManager.Instance.OnAnyLoginFailed += Close;
        if (ConnectManager.Instance.Status is ConnectStatus.NoneLink or ConnectStatus.AAALinked or ConnectStatus.Success) Close();
    }

    protected override void WhenDestroyed()
    {
        ConnectManager.Instance.OnConnectPlayerSuccess -= Close;
        ConnectManager.Instance.OnAnyLoginFailed -= Close;
    }

    void Close() => WindowManager.Instance?.Close(Obj);
}
