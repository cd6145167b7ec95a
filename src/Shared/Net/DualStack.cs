using System.Net;
using System.Net.Sockets;

namespace KeelNetExt;

/// <summary>
/// Sockets that accept both IPv4 and IPv6. They use IPv4 addresses that are mapped to IPv6; all other code gets the original ones.
/// </summary>
static class DualStack
{
    /// <summary>Binds a socket. The address :: means all addresses of the machine, including those of IPv4.</summary>
    public static void BindToAll(this Socket socket, IPEndPoint address)
    {
        if (address.Address.Equals(IPAddress.IPv6Any)) socket.DualMode = true;
        socket.Bind(address);
    }

    /// <summary>Returns the IPv4 address if it is mapped to IPv6, otherwise the same address.</summary>
    public static IPEndPoint Unmap(this IPEndPoint endPoint) =>
        endPoint.Address.IsIPv4MappedToIPv6 ? new IPEndPoint(endPoint.Address.MapToIPv4(), endPoint.Port) : endPoint;
}
