using Engine;

namespace Client;

/// <summary>Shows one message at a time about the state of the match, for example that a team has enough stars to win.</summary>
public sealed class GameMsgPanel : ToastMessage
{
    protected override void WhenEnabled() => this.Listen(BroadcastManager.Instance, nameof(BroadcastManager.OnGameMsg), Show);
}
