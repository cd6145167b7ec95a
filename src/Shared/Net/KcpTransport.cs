using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using static KeelNetExt.KcpGreeting;

namespace KeelNetExt;

/// <summary>Connections over KCP, a protocol that makes datagrams reliable and is quick about it.</summary>
public sealed class KcpTransport(TimeProvider time, IDatagramNetwork network) : ITransport
{
    readonly List<KcpConnection> connections = [];
    readonly List<Listener> listeners = [];
    readonly byte[] datagram = new byte[65536];

    // Connections made on other threads, until the next step takes them over.
    readonly Lock making = new();
    readonly List<KcpConnection> made = [];

    public Connection Create(byte[] buffer, NetEventHandler onEvent)
    {
        var connection = New(buffer);
        connection.OnEvent = onEvent;
        lock (making) made.Add(connection);
        return connection;
    }

    public IPEndPoint Listen(IPEndPoint address, Accept accept)
    {
        var place = network.Open(address);
        listeners.Add(new Listener(this, place, accept));
        return place.Address;
    }

    public void Step(int waitMilliseconds)
    {
        lock (making)
        {
            connections.AddRange(made);
            made.Clear();
        }
        var ownPlaces = connections.Select(connection => connection.OwnPlace).OfType<IDatagrams>();
        network.Wait(listeners.Select(listener => listener.Place).Concat(ownPlaces), waitMilliseconds);
        foreach (var listener in listeners) listener.ReceiveAll(datagram);
        foreach (var connection in connections)
        {
            connection.ReceiveAll(datagram);
            connection.Tend();
            connection.Talk();
        }
        connections.RemoveAll(static connection => connection.IsOver);
    }

    public void Dispose()
    {
        foreach (var connection in connections) connection.End();
        foreach (var listener in listeners) listener.Place.Dispose();
        connections.Clear();
        listeners.Clear();
    }

    KcpConnection New(byte[] buffer, IPAddress? sender = null) => new(buffer, time, network) { Sender = sender };

    /// <summary>
    /// The place where a server is knocked at. A conversation costs nothing but its number until the client has used that number,
    /// which only the one who knocked gets to know.
    /// </summary>
    sealed class Listener(KcpTransport transport, IDatagrams place, Accept accept)
    {
        /// <summary>So many datagrams are read in one step: whoever sends more than can be read loses some.</summary>
        const int MostInOneStep = 4096;

        /// <summary>
        /// So many offers wait at once for senders, and for each. Who knocks without end pushes out his own, not those of others.
        /// </summary>
        const int MostSenders = 1024, MostOffers = 256;

        readonly OrderedDictionary<IPAddress, List<Offer>> offers = [];
        readonly Dictionary<uint, KcpConnection> talking = [];

        public IDatagrams Place => place;

        public void ReceiveAll(byte[] datagram)
        {
            foreach (var (number, connection) in talking)
                if (connection.IsOver)
                    talking.Remove(number);
            for (var i = 0; i < MostInOneStep && place.Receive(datagram, out var length, out var from); i++)
                Hear(datagram.AsSpan(0, length), from);
        }

        void Hear(ReadOnlySpan<byte> datagram, IPEndPoint from)
        {
            if (TryRead(datagram, out var greeting))
            {
                if (greeting.What == Kind.Knock) Answer(greeting.Nonce, from);
                else if (talking.TryGetValue(greeting.Conversation, out var leaving)) leaving.Hear(datagram, from);
                return;
            }
            if (datagram.Length < Kcp.Header) return;
            var number = BinaryPrimitives.ReadUInt32LittleEndian(datagram);
            if (!talking.TryGetValue(number, out var connection) && TakeOffer(number, from)) connection = Open(number, from);
            if (connection != null) connection.Hear(datagram, from);
            else place.Send(new KcpGreeting(Kind.Goodbye, 0, number).ToBytes(), from);
        }

        void Answer(ulong nonce, IPEndPoint from)
        {
            if (!offers.TryGetValue(from.Address, out var made))
            {
                if (offers.Count == MostSenders) offers.RemoveAt(0);
                offers.Add(from.Address, made = []);
            }
            var number = made.Find(offer => offer.Nonce == nonce && offer.Port == from.Port).Number;
            if (number == 0)
            {
                if (made.Count == MostOffers) made.RemoveAt(0);
                number = NewNumber();
                made.Add(new Offer(number, from.Port, nonce));
            }
            place.Send(new KcpGreeting(Kind.Welcome, nonce, number).ToBytes(), from);
        }

        uint NewNumber()
        {
            uint number;
            do number = BinaryPrimitives.ReadUInt32LittleEndian(RandomNumberGenerator.GetBytes(4));
            while (number == 0 || talking.ContainsKey(number));
            return number;
        }

        /// <returns>Whether the number was offered to him. He can take it once.</returns>
        bool TakeOffer(uint number, IPEndPoint from) => offers.TryGetValue(from.Address, out var made)
            && made.RemoveAll(offer => offer.Number == number && offer.Port == from.Port) > 0;

        KcpConnection? Open(uint number, IPEndPoint from)
        {
            if (!transport.connections.HaveRoomFor(from.Address)) return null;
            var connection = transport.New(new byte[KeelNetClient.Frame.MaxLength], from.Address);
            if (accept(connection, from, place.Address) is not { } handler) return null;
            connection.OnEvent = handler;
            transport.connections.Add(connection);
            talking.Add(number, connection);
            connection.Join(number, place, from);
            return connection;
        }

        readonly record struct Offer(uint Number, int Port, ulong Nonce);
    }
}
