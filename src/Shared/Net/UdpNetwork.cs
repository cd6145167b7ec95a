using System.Net;
using System.Net.Sockets;

namespace KeelNetExt;

public sealed class UdpNetwork : IDatagramNetwork
{
    readonly List<Socket> readableSockets = [];

    public IDatagramSocket Open(IPEndPoint address) => new UdpSocket(address);

    public void Wait(IEnumerable<IDatagramSocket> sockets, int milliseconds)
    {
        readableSockets.Clear();
        foreach (var socket in sockets) readableSockets.Add(((UdpSocket)socket).Socket);
        if (readableSockets.Count > 0) Socket.Select(readableSockets, null, null, milliseconds * 1000);
        else if (milliseconds > 0) Thread.Sleep(milliseconds);
    }

    sealed class UdpSocket : IDatagramSocket
    {
        public readonly Socket Socket;
        readonly IPEndPoint anyEndPoint;

        public UdpSocket(IPEndPoint address)
        {
            Socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            anyEndPoint = new IPEndPoint(address.AddressFamily == AddressFamily.InterNetworkV6 ? IPAddress.IPv6Any : IPAddress.Any, 0);
            try
            {
                Socket.BindToAll(address);
                Socket.Blocking = false;
            }
            catch
            {
                Socket.Dispose();
                throw;
            }
        }

        public IPEndPoint Address => (IPEndPoint)Socket.LocalEndPoint!;

        public void Send(ReadOnlySpan<byte> datagram, IPEndPoint to)
        {
            try
            {
                Socket.SendTo(datagram, SocketFlags.None, to);
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException)
            {
                // Treated like a datagram that got lost.
            }
        }

        public bool TryReceive(Span<byte> into, out int length, out IPEndPoint from)
        {
            (length, from) = (0, anyEndPoint);
            // Poll, because Socket.Available is 0 for an empty datagram, which has to be received too. An error only means that an earlier
            // datagram could not be delivered, so continue with the next one.
            while (Socket.Poll(0, SelectMode.SelectRead))
            {
                try
                {
                    EndPoint sender = anyEndPoint;
                    length = Socket.ReceiveFrom(into, SocketFlags.None, ref sender);
                    from = ((IPEndPoint)sender).Unmap();
                    return true;
                }
                catch (SocketException)
                {
                }
            }
            return false;
        }

        public void Dispose() => Socket.Dispose();
    }
}
