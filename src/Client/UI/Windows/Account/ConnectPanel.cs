using Engine;

namespace Client;

/// <summary>A window that covers the screen during a login that takes a while.</summary>
public sealed class ConnectPanel : Component
{
    public static void Popup() => WindowManager.Open<ConnectPanel>();

    /// <summary>
    /// Closes the window when the client has reached the account service, has logged in or has given up. This may happen before the window
    /// opens, so it is checked in every frame. As long as the error count isn't 0, the client will try again.
    /// </summary>
    protected override void EachFrame()
    {
        var hasEnded = ConnectManager.Instance is { Status: ConnectStatus.NoneLink, ErrCount: 0 }
            or { Status: ConnectStatus.AAALinked or ConnectStatus.Success };
        if (hasEnded) WindowManager.Instance.Close(Obj);
    }
}
