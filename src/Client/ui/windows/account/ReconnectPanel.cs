using Engine;

namespace Client;

/// <summary>Covers the screen while a lost link is made anew. It closes when both links are back, or when the match's link is given up.</summary>
public sealed class ReconnectPanel : Component
{
    protected override void WhenCreated()
    {
        var links = ConnectManager.Instance;
        links.OnReConnectPlayerSuccess += CloseWhenLinked;
        links.OnConnectPlayerSuccess += CloseWhenLinked;
        links.OnReConnectGameSuccess += CloseWhenLinked;
        links.OnConnectGameSuccess += CloseWhenLinked;
        links.OnAnyConnectGameFailed += Close;
    }

    protected override void WhenDestroyed()
    {
        var links = ConnectManager.Instance;
        links.OnReConnectPlayerSuccess -= CloseWhenLinked;
        links.OnConnectPlayerSuccess -= CloseWhenLinked;
        links.OnReConnectGameSuccess -= CloseWhenLinked;
        links.OnConnectGameSuccess -= CloseWhenLinked;
        links.OnAnyConnectGameFailed -= Close;
    }

    void CloseWhenLinked()
    {
        var links = ConnectManager.Instance;
        if (links.GameStatus == GameConnectStatus.Success || links.Status == ConnectStatus.Success && links.GameStatus == GameConnectStatus.NoneLink) Close();
    }

    void Close() => WindowManager.Instance?.Close(Obj);
}
