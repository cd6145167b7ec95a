/*
 * Names the transport "tcp" for LinkClient, which does the work; the caller must pass a matching
 * transport.
 */
using KeelNetExt;

namespace KeelNetClient;

public sealed class TcpKeelNetClient(NetConfig config, ITransport transport, NetCore.MessageListener listener)
    : LinkClient(config, transport, listener)
{
    protected override string TransportName => "tcp";
}
