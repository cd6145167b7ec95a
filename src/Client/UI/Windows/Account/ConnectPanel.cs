using Engine;

namespace Client;

/// <summary>A window that covers the screen during a login that takes a while.</summary>
public sealed class ConnectPanel : Component
{
    public static void Popup() => WindowManager.Open<ConnectPanel>();

    /// <summary>
    /// Closes the window when the login has succeeded or failed, which may already have happened when the window opens. If the error count
    /// isn't 0, the client is only waiting for its next attempt.
    /// </summary>
    protected override void EachFrame()
    {
        var isOver = ConnectManager.Instance is { Status: ConnectStatus.NoneLink, ErrCount: 0 }
            or { Status: ConnectStatus.AAALinked or ConnectStatus.Success };
        if (isOver) WindowManager.Instance.Close(Obj);
    }
}
