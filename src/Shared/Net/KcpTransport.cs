using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using static KeelNetExt.KcpHandshake;

namespace KeelNetExt;

/// <summary>Connections over KCP, a low-latency protocol that makes datagrams reliable.</summary>
public sealed class KcpTransport(TimeProvider time, IDatagramNetwork network) : ITransport
{
    readonly List<KcpConnection> connections = [];
    readonly List<Listener> listeners = [];
    readonly byte[] datagram = new byte[65536];

    // Connections created on other threads since the last step.
    readonly Lock createdLock = new();
    readonly List<KcpConnection> newConnections = [];

    public Connection Create(byte[] buffer, NetEventHandler onEvent)
    {
        var connection = NewConnection(buffer);
        connection.OnEvent = onEvent;
        lock (createdLock) newConnections.Add(connection);
        return connection;
    }

    public IPEndPoint Listen(IPEndPoint address, AcceptHandler accept)
    {
        var socket = network.Open(address);
        listeners.Add(new Listener(this, socket, accept));
        return socket.Address;
    }

    public void Step(int waitMilliseconds)
    {
        lock (createdLock)
        {
            connections.AddRange(newConnections);
            newConnections.Clear();
        }
        var ownSockets = connections.Select(connection => connection.OwnSocket).OfType<IDatagramSocket>();
        network.Wait(listeners.Select(listener => listener.Socket).Concat(ownSockets), waitMilliseconds);
        foreach (var listener in listeners) listener.ReceiveAll(datagram);
        foreach (var connection in connections)
        {
            connection.ReceiveAll(datagram);
            connection.Update();
            connection.SendPending();
        }
        connections.RemoveAll(static connection => connection.IsClosed);
    }

    public void Dispose()
    {
        foreach (var connection in connections) connection.End();
        foreach (var listener in listeners) listener.Socket.Dispose();
        connections.Clear();
        listeners.Clear();
    }

    KcpConnection NewConnection(byte[] buffer, IPAddress? sender = null) => new(buffer, time, network) { RemoteAddress = sender };

    /// <summary>
    /// The socket at which a server accepts clients. Until the client uses the conversation id that it was offered, a conversation costs
    /// nothing but that id. The id is sent only to the address that the hello came from, so a forged address can't open a connection.
    /// </summary>
    sealed class Listener(KcpTransport transport, IDatagramSocket socket, AcceptHandler accept)
    {
        /// <summary>Maximum number of datagrams read in one step. If more keep arriving, some get lost.</summary>
        const int MaxDatagramsPerStep = 4096;

        /// <summary>
        /// Limits for open offers. A client that sends endless hellos only displaces its own offers, not those of others.
        /// </summary>
        const int MaxSenders = 1024, MaxOffersPerSender = 256;

        readonly OrderedDictionary<IPAddress, List<Offer>> offers = [];
        readonly Dictionary<uint, KcpConnection> conversations = [];

        public IDatagramSocket Socket => socket;

        public void ReceiveAll(byte[] datagram)
        {
            foreach (var (id, connection) in conversations)
                if (connection.IsClosed)
                    conversations.Remove(id);
            for (var i = 0; i < MaxDatagramsPerStep && socket.TryReceive(datagram, out var length, out var from); i++)
                HandleDatagram(datagram.AsSpan(0, length), from);
        }

        void HandleDatagram(ReadOnlySpan<byte> datagram, IPEndPoint from)
        {
            if (TryRead(datagram, out var handshake))
            {
                if (handshake.Type == Kind.Hello) AnswerHello(handshake.Nonce, from);
                else if (conversations.TryGetValue(handshake.Conversation, out var leaving)) leaving.HandleDatagram(datagram, from);
                return;
            }
            if (datagram.Length < Kcp.HeaderBytes) return;
            var id = BinaryPrimitives.ReadUInt32LittleEndian(datagram);
            if (!conversations.TryGetValue(id, out var connection) && TryUseOffer(id, from)) connection = Open(id, from);
            // If a router has given the client another address, end the conversation, so that the client immediately opens a new one.
            if (connection != null && connection.IsFrom(from)) connection.HandleDatagram(datagram, from);
            else socket.Send(new KcpHandshake(Kind.Goodbye, 0, id).ToBytes(), from);
        }

        void AnswerHello(ulong nonce, IPEndPoint from)
        {
            if (!offers.TryGetValue(from.Address, out var clientOffers))
            {
                if (offers.Count == MaxSenders) offers.RemoveAt(0);
                offers.Add(from.Address, clientOffers = []);
            }
            var id = clientOffers.Find(offer => offer.Nonce == nonce && offer.Port == from.Port).ConversationId;
            if (id == 0)
            {
                if (clientOffers.Count == MaxOffersPerSender) clientOffers.RemoveAt(0);
                id = NewConversationId();
                clientOffers.Add(new Offer(id, from.Port, nonce));
            }
            socket.Send(new KcpHandshake(Kind.Welcome, nonce, id).ToBytes(), from);
        }

        uint NewConversationId()
        {
            uint id;
            do id = BinaryPrimitives.ReadUInt32LittleEndian(RandomNumberGenerator.GetBytes(4));
            while (id == 0 || conversations.ContainsKey(id));
            return id;
        }

        /// <returns>Whether the id was offered to this client. Each offer can be used once.</returns>
        bool TryUseOffer(uint id, IPEndPoint from) => offers.TryGetValue(from.Address, out var clientOffers)
            && clientOffers.RemoveAll(offer => offer.ConversationId == id && offer.Port == from.Port) > 0;

        KcpConnection? Open(uint id, IPEndPoint from)
        {
            if (!transport.connections.HasRoomFor(from.Address)) return null;
            var connection = transport.NewConnection(new byte[KeelNetClient.Frame.MaxLength], from.Address);
            if (accept(connection, from, socket.Address) is not { } handler) return null;
            connection.OnEvent = handler;
            transport.connections.Add(connection);
            conversations.Add(id, connection);
            connection.Join(id, socket, from);
            return connection;
        }

        readonly record struct Offer(uint ConversationId, int Port, ulong Nonce);
    }
}
