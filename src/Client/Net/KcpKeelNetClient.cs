using KeelNetExt;
using static KeelNetClient.NetCore;

namespace KeelNetClient;

public sealed class KcpKeelNetClient(NetConfig config, ITransport transport, NetCore.MessageListener listener)
    : LinkClient(config, transport, listener)
{
    protected override string TransportName => "kcp";

    /// <summary>Sends an empty frame, because the server only learns of a KCP connection when its first bytes arrive.</summary>
    protected override void Greet() =>
        Send(S_HEART_BEAT_HANDLE, Tag(0, TAG_SOURCE.CONNECTION, TAG_SIGN.NORMAL), 0, null);
}
