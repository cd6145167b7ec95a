using Engine;

namespace Client;

/// <summary>What the game itself has to say, whatever window is open.</summary>
public sealed class SystemMsgPanel : ToastMessage
{
    protected override void WhenEnabled() => this.Listen(BroadcastManager.Instance, nameof(BroadcastManager.OnSystemMsg), Show);
}
