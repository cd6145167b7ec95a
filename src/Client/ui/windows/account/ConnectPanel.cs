using Engine;

namespace Client;

/// <summary>Covers the screen while a login takes its time.</summary>
public sealed class ConnectPanel : Component
{
    protected override void WhenCreated()
    {
        ConnectManager.Instance.OnConnectPlayerSuccess += Close;
        ConnectManager.Instance.OnAnyLoginFailed += Close;
    }

    protected override void WhenStarted()
    {
        // It may have ended before the window came.
        if (ConnectManager.Instance.Status is ConnectStatus.NoneLink or ConnectStatus.AAALinked or ConnectStatus.Success) Close();
    }

    protected override void WhenDestroyed()
    {
        ConnectManager.Instance.OnConnectPlayerSuccess -= Close;
        ConnectManager.Instance.OnAnyLoginFailed -= Close;
    }

    void Close() => WindowManager.Instance?.Close(Obj);
}
