using Engine;

namespace Client;

/// <summary>Covers the screen while a login takes its time.</summary>
public sealed class ConnectPanel : Component
{
    public static void Popup() => WindowManager.Open<ConnectPanel>();

    /// <summary>
    /// The login may have ended before the window came, for this time or the last. A pause before the next attempt isn't its end.
    /// </summary>
    protected override void EachFrame()
    {
        var isOver = ConnectManager.Instance is { Status: ConnectStatus.NoneLink, ErrCount: 0 }
            or { Status: ConnectStatus.AAALinked or ConnectStatus.Success };
        if (isOver) WindowManager.Instance.Close(Obj);
    }
}
