using Engine;

namespace Client;

/// <summary>Messages from the system, shown above all windows.</summary>
public sealed class SystemMsgPanel : ToastMessage
{
    protected override void WhenEnabled() => this.Listen(BroadcastManager.Instance, nameof(BroadcastManager.OnSystemMsg), Show);
}
