using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using static KeelNetExt.KcpHandshake;

namespace KeelNetExt;

/// <summary>Connections over KCP, a protocol that makes datagrams reliable and is quick about it.</summary>
public sealed class KcpTransport(TimeProvider time, IDatagramNetwork network) : ITransport
{
    readonly List<KcpConnection> connections = [];
    readonly List<Listener> listeners = [];
    readonly byte[] datagram = new byte[65536];

    // Connections made on other threads, until the next step takes them over.
    readonly Lock createdLock = new();
    readonly List<KcpConnection> created = [];

    public Connection Create(byte[] buffer, NetEventHandler onEvent)
    {
        var connection = NewConnection(buffer);
        connection.OnEvent = onEvent;
        lock (createdLock) created.Add(connection);
        return connection;
    }

    public IPEndPoint Listen(IPEndPoint address, AcceptHandler accept)
    {
        var place = network.Open(address);
        listeners.Add(new Listener(this, place, accept));
        return place.Address;
    }

    public void Step(int waitMilliseconds)
    {
        lock (createdLock)
        {
            connections.AddRange(created);
            created.Clear();
        }
        var ownPlaces = connections.Select(connection => connection.OwnSocket).OfType<IDatagramSocket>();
        network.Wait(listeners.Select(listener => listener.Place).Concat(ownPlaces), waitMilliseconds);
        foreach (var listener in listeners) listener.ReceiveAll(datagram);
        foreach (var connection in connections)
        {
            connection.ReceiveAll(datagram);
            connection.Update();
            connection.Talk();
        }
        connections.RemoveAll(static connection => connection.IsClosed);
    }

    public void Dispose()
    {
        foreach (var connection in connections) connection.End();
        foreach (var listener in listeners) listener.Place.Dispose();
        connections.Clear();
        listeners.Clear();
    }

    KcpConnection NewConnection(byte[] buffer, IPAddress? sender = null) => new(buffer, time, network) { RemoteAddress = sender };

    /// <summary>
    /// The place where a server is knocked at. A conversation costs nothing but its number until the client has used that number,
    /// which only the one who knocked gets to know.
    /// </summary>
    sealed class Listener(KcpTransport transport, IDatagramSocket place, AcceptHandler accept)
    {
        /// <summary>So many datagrams are read in one step: whoever sends more than can be read loses some.</summary>
        const int MaxDatagramsPerStep = 4096;

        /// <summary>
        /// So many offers wait at once for senders, and for each. Who knocks without end pushes out his own, not those of others.
        /// </summary>
        const int MaxSenders = 1024, MaxOffersPerSender = 256;

        readonly OrderedDictionary<IPAddress, List<Offer>> offers = [];
        readonly Dictionary<uint, KcpConnection> conversations = [];

        public IDatagramSocket Place => place;

        public void ReceiveAll(byte[] datagram)
        {
            foreach (var (number, connection) in conversations)
                if (connection.IsClosed)
                    conversations.Remove(number);
            for (var i = 0; i < MaxDatagramsPerStep && place.TryReceive(datagram, out var length, out var from); i++)
                HandleDatagram(datagram.AsSpan(0, length), from);
        }

        void HandleDatagram(ReadOnlySpan<byte> datagram, IPEndPoint from)
        {
            if (TryRead(datagram, out var greeting))
            {
                if (greeting.What == Kind.Hello) AnswerHello(greeting.Nonce, from);
                else if (conversations.TryGetValue(greeting.Conversation, out var leaving)) leaving.HandleDatagram(datagram, from);
                return;
            }
            if (datagram.Length < Kcp.HeaderBytes) return;
            var number = BinaryPrimitives.ReadUInt32LittleEndian(datagram);
            if (!conversations.TryGetValue(number, out var connection) && TryUseOffer(number, from)) connection = Open(number, from);
            if (connection != null) connection.HandleDatagram(datagram, from);
            else place.Send(new KcpHandshake(Kind.Goodbye, 0, number).ToBytes(), from);
        }

        void AnswerHello(ulong nonce, IPEndPoint from)
        {
            if (!offers.TryGetValue(from.Address, out var made))
            {
                if (offers.Count == MaxSenders) offers.RemoveAt(0);
                offers.Add(from.Address, made = []);
            }
            var number = made.Find(offer => offer.Nonce == nonce && offer.Port == from.Port).Number;
            if (number == 0)
            {
                if (made.Count == MaxOffersPerSender) made.RemoveAt(0);
                number = NewConversationId();
                made.Add(new Offer(number, from.Port, nonce));
            }
            place.Send(new KcpHandshake(Kind.Welcome, nonce, number).ToBytes(), from);
        }

        uint NewConversationId()
        {
            uint number;
            do number = BinaryPrimitives.ReadUInt32LittleEndian(RandomNumberGenerator.GetBytes(4));
            while (number == 0 || conversations.ContainsKey(number));
            return number;
        }

        /// <returns>Whether the number was offered to him. He can take it once.</returns>
        bool TryUseOffer(uint number, IPEndPoint from) => offers.TryGetValue(from.Address, out var made)
            && made.RemoveAll(offer => offer.Number == number && offer.Port == from.Port) > 0;

        KcpConnection? Open(uint number, IPEndPoint from)
        {
            if (!transport.connections.HasRoomFor(from.Address)) return null;
            var connection = transport.NewConnection(new byte[KeelNetClient.Frame.MaxLength], from.Address);
            if (accept(connection, from, place.Address) is not { } handler) return null;
            connection.OnEvent = handler;
            transport.connections.Add(connection);
            conversations.Add(number, connection);
            connection.Join(number, place, from);
            return connection;
        }

        readonly record struct Offer(uint Number, int Port, ulong Nonce);
    }
}
