/*
 * Runs the KCP and TCP transports from end to end and compares the bytes and events that arrive
 * with what was sent. Listen and Peer.Connect set up the two ends, and the handler of a Peer
 * collects what its connection reports. Many KCP tests use a MemoryNetwork and a ManualClock: data
 * moves when the test calls Step, and time passes when it advances the clock, so seconds of
 * traffic take little real time. The others use real sockets on this machine. A KCP server accepts
 * a connection once the client has sent data, so the tests let the client send first.
 */
using System.Net;
using System.Net.Sockets;
using Base;
using Common;
using KeelNetExt;

namespace WireTests;

/// <summary>The guarantees of all transports, and how KCP copes with a bad network.</summary>
public class TransportTests
{
    static readonly IPEndPoint anyPort = new(IPAddress.Loopback, 0);

    /// <summary>One end of a connection, which keeps everything that it receives.</summary>
    sealed class Peer
    {
        public readonly MemoryStream Received = new();
        public readonly List<NetEvent> Events = [];
        /// <summary>
        /// Stays null until Connect or the callback in Listen sets it, so tests that may send from
        /// the server too early check it first.
        /// </summary>
        public Connection Connection = null!;

        public static Peer Connect(ITransport transport, IPEndPoint server, string name = "127.0.0.1")
        {
            var peer = new Peer();
            var buffer = new byte[65536];
            // The transport and the handler must share one buffer, because the handler gets an
            // offset and a length and reads the received bytes from there.
            peer.Connection = transport.Create(buffer, peer.CreateHandler(buffer));
            peer.Connection.Connect(name, server.Port);
            return peer;
        }

        /// <summary>
        /// Timer events return before anything is recorded, so tests can compare Events with an
        /// exact list of connects and disconnects. Received data goes to the stream, which
        /// therefore shows the bytes but not where one message ended.
        /// </summary>
        public NetEventHandler CreateHandler(byte[] buffer) => (netEvent, offset, length) =>
        {
            if (netEvent == NetEvent.Timer) return 100;
            if (netEvent == NetEvent.Received) Received.Write(buffer, offset, length);
            else Events.Add(netEvent);
            return length;
        };
    }

    /// <summary>
    /// The returned peer is empty at first and gets its connection when the callback runs during a
    /// later step. A second client would replace the connection of the first, so this suits tests
    /// with a single client.
    /// </summary>
    static (IPEndPoint Address, Peer ServerPeer) Listen(ITransport server)
    {
        var serverPeer = new Peer();
        return (server.Listen(anyPort, (connection, _, _) =>
        {
            serverPeer.Connection = connection;
            return serverPeer.CreateHandler(connection.Buffer);
        }), serverPeer);
    }

    /// <summary>
    /// The same seed gives the same bytes, so a failed run can be repeated exactly.
    /// </summary>
    static byte[] Bytes(int count, int seed)
    {
        var bytes = new byte[count];
        new Random(seed).NextBytes(bytes);
        return bytes;
    }

    [Fact]
    public void Kcp_delivers_everything_in_order_over_a_network_that_loses_and_reorders_datagrams()
    {
        var clock = new ManualClock();
        // The jitter lets a later datagram overtake an earlier one, and the fixed seed keeps the
        // pattern of losses the same in each run.
        var network = new MemoryNetwork(clock, seed: 7)
        {
            Loss = 0.2, Delay = TimeSpan.FromMilliseconds(200), Jitter = TimeSpan.FromMilliseconds(60),
        };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (address, serverPeer) = Listen(server);
        var clientPeer = Peer.Connect(client, address);

        var (down, up) = (new MemoryStream(), new MemoryStream());
        // 4000 steps of 10 ms are 40 simulated seconds. Sending stops at step 3000, which leaves
        // 10 seconds to repeat what was lost before the streams are compared.
        for (var step = 0; step < 4000; step++)
        {
            if (clientPeer.Events.Count > 0 && step < 3000)
            {
                // The length runs from 0 to 39, so empty messages are mixed in and must not
                // disturb the stream. The other direction sends 1 to 3000 bytes, which includes
                // messages larger than one datagram.
                Send(clientPeer, up, Bytes(step % 40, -step));
                if (serverPeer.Connection != null) Send(serverPeer, down, Bytes(1 + step % 3000, step));
            }
            server.Step(0);
            client.Step(0);
            clock.Advance(0.01);
        }
        Assert.Equal([NetEvent.Connected], clientPeer.Events);
        Assert.Equal([NetEvent.Connected], serverPeer.Events);
        // Guards against a test that passes because hardly anything was sent. All lengths from 1
        // to 3000 add up to 4,501,500 bytes, and the steps before both sides are connected take
        // away a part of that.
        Assert.True(down.Length > 1_000_000);
        Assert.Equal(down.ToArray(), clientPeer.Received.ToArray());
        Assert.Equal(up.ToArray(), serverPeer.Received.ToArray());

        clientPeer.Connection.Destroy();
        for (var step = 0; step < 100; step++, clock.Advance(0.01))
        {
            client.Step(0);
            server.Step(0);
        }
        // The side that destroys its connection gets no Disconnected event for it, not even during
        // the second after the call.
        Assert.Equal([NetEvent.Connected], clientPeer.Events);

        static void Send(Peer from, MemoryStream log, byte[] message)
        {
            from.Connection.Send(message);
            log.Write(message);
        }
    }

    [Fact]
    public void Kcp_delivers_large_messages_over_a_network_that_drops_large_packets()
    {
        const int maxPacketBytes = 1280, headerBytes = 48;
        var clock = new ManualClock();
        // Datagrams can have at most 1280 - 48 = 1232 bytes, so the 100,000 random bytes, which
        // hardly compress, need at least 82 of them.
        var network = new MemoryNetwork(clock) { MaxDatagramBytes = maxPacketBytes - headerBytes };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (address, serverPeer) = Listen(server);
        var clientPeer = Peer.Connect(client, address);
        var message = Bytes(100_000, 1);
        // The order matters: the first run connects the client, the second carries its message and
        // so makes the server accept, and only then does serverPeer have a connection with which
        // to answer.
        Play();
        clientPeer.Connection.Send(message);
        Play();
        serverPeer.Connection.Send(message);
        Play();
        Assert.Equal(message, serverPeer.Received.ToArray());
        Assert.Equal(message, clientPeer.Received.ToArray());

        void Play()
        {
            // 100 steps of 10 ms give each phase one simulated second.
            for (var step = 0; step < 100; step++, clock.Advance(0.01))
            {
                client.Step(0);
                server.Step(0);
            }
        }
    }

    /// <summary>
    /// The segment header in front of the data has 24 bytes, so the largest accepted datagram has
    /// 24 + 1376 = 1400 bytes. One byte more must be dropped without an answer.
    /// </summary>
    [Theory, InlineData(1376, true), InlineData(1377, false)]
    public void Kcp_accepts_the_usual_datagrams_of_other_programs_but_no_larger_ones(int size, bool isAccepted)
    {
        // Counts the datagrams that Kcp wants to send. Nothing else is waiting to be sent here, so
        // an answer after Flush is the acknowledgement of the push and shows that it was accepted.
        var answers = 0;
        var kcp = new Kcp(1, _ => answers++);
        // A push whose data is still out of order, so that it would have to be kept.
        kcp.Input([1, 0, 0, 0, 81, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, .. BitConverter.GetBytes(size), .. new byte[size]], 0);
        kcp.Flush(0);
        Assert.Equal(isAccepted, answers > 0);
    }

    [Fact]
    public void A_client_whose_address_changes_can_reconnect_immediately()
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock);
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var clientPort = 0;
        var address = server.Listen(anyPort, (connection, from, _) =>
        {
            // The server sees the port that the network gave to the client, and ChangePort needs
            // it below to find that client.
            clientPort = from.Port;
            return new Peer().CreateHandler(connection.Buffer);
        });
        var clientPeer = Peer.Connect(client, address);
        Play();
        clientPeer.Connection.Send([1]);
        Play();
        // From now on the client's datagrams come from a port that the server has not seen before,
        // while the client still believes that it is connected.
        network.ChangePort(clientPort);
        clientPeer.Connection.Send([2]);
        Play();
        // The client must learn of this within the last 10 steps, which are 0.1 simulated seconds.
        // It can then connect again at once instead of waiting until a timeout ends the old
        // connection.
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], clientPeer.Events);

        void Play()
        {
            for (var step = 0; step < 10; step++, clock.Advance(0.01))
            {
                client.Step(0);
                server.Step(0);
            }
        }
    }

    [Fact]
    public void Messages_of_one_step_share_a_datagram_and_are_only_repeated_on_a_lossy_network()
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock) { Delay = TimeSpan.FromMilliseconds(50), Jitter = TimeSpan.FromMilliseconds(5) };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (address, serverPeer) = Listen(server);
        var clientPeer = Peer.Connect(client, address);
        int datagrams = 0, bytes = 0, sentBytes = 0;
        network.DatagramSent += (from, _, length) =>
        {
            // Counts what the server sends and leaves out the client's datagrams, such as its
            // acknowledgements.
            if (from.Port != address.Port) return;
            datagrams++;
            bytes += length;
        };
        Play(1);
        // The server only accepts a connection once the client has sent something.
        clientPeer.Connection.Send([1]);
        // Gives the connection time to settle. Play resets the counters when it starts, so the
        // assertions see only the 10 seconds of the next call.
        Play(15);
        Play(10);
        // The server sends three messages in every tenth step, which makes 10 groups a second and
        // 100 in 10 seconds. Exactly 100 datagrams mean that each group shared one and none was
        // repeated.
        Assert.Equal(100, datagrams);
        // Three messages share a header, and repeated content is compressed to almost nothing.
        Assert.InRange(bytes, 0, 100 * 50);
        // With losses, each group should go out about three times, so 100 groups make roughly 300
        // datagrams. The range leaves room for chance.
        network.Loss = 0.1;
        Play(1);
        Play(10);
        Assert.InRange(datagrams, 250, 350);
        // Once the losses end, the server must return to one datagram for each group. The 15
        // seconds let it notice this before the count begins.
        network.Loss = 0;
        Play(15);
        Play(10);
        Assert.Equal(100, datagrams);
        // The last group may still be on its way, which is why 150 bytes can be missing. Unlike
        // the other counters, sentBytes covers the whole test.
        Assert.True(clientPeer.Received.Length >= sentBytes - 150);

        void Play(int seconds)
        {
            datagrams = bytes = 0;
            for (var step = 0; step < seconds * 100; step++)
            {
                if (step % 10 == 0 && serverPeer.Connection != null) SendMessages();
                server.Step(0);
                client.Step(0);
                clock.Advance(0.01);
            }
        }

        void SendMessages()
        {
            for (var i = 0; i < 3; i++) serverPeer.Connection.Send(new byte[50]);
            sentBytes += 150;
        }
    }

    [Fact]
    public void After_an_outage_missed_data_arrives_with_the_next_round_trip()
    {
        // Ten seeds give ten different patterns of loss, and the slowest recovery counts. The
        // delay is 150 ms each way, so 0.4 seconds leave 0.1 for more than one round trip.
        var waits = Enumerable.Range(1, 10).Select(MeasureRecovery).ToList();
        Assert.True(waits.Max() < 0.4, string.Join(' ', waits));
    }

    /// <returns>Seconds from the end of an outage until both sides have received everything that was sent before its end.</returns>
    static double MeasureRecovery(int seed)
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock, seed) { Delay = TimeSpan.FromMilliseconds(150), Loss = 0.1 };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (address, serverPeer) = Listen(server);
        var clientPeer = Peer.Connect(client, address);
        int up = 0, down = 0, steps = 0;
        while (steps < 300) Step();
        // The outage lasts from step 300 to step 700, which is 4 simulated seconds. Both sides
        // keep sending during it.
        network.IsDown = true;
        while (steps < 700) Step();
        network.IsDown = false;
        // Each message is one byte long, so the number of messages sent is also the length that
        // the other side's stream must reach. Messages sent after this point don't have to arrive.
        var missed = (up, down);
        while (serverPeer.Received.Length < missed.up || clientPeer.Received.Length < missed.down) Step();
        return (steps - 700) / 100.0;

        void Step()
        {
            if (steps % 10 == 0 && clientPeer.Events.Count > 0)
            {
                clientPeer.Connection.Send([(byte)up++]);
                if (serverPeer.Connection != null) serverPeer.Connection.Send([(byte)down++]);
            }
            steps++;
            server.Step(0);
            client.Step(0);
            clock.Advance(0.01);
        }
    }

    public static TheoryData<string> Transports => ["tcp", "kcp"];

    /// <summary>
    /// Uses real sockets and the system clock, so tests with these transports wait for real time to
    /// pass and cannot repeat a run exactly.
    /// </summary>
    static ITransport CreateTransport(string name) =>
        name == "tcp" ? new TcpTransport(TimeProvider.System) : new KcpTransport(TimeProvider.System, new UdpNetwork());

    /// <summary>
    /// Gives up after 2000 rounds without an error, so the caller has to assert what it was waiting
    /// for.
    /// </summary>
    static void StepBoth(ITransport server, ITransport client, Func<bool> done)
    {
        for (var i = 0; i < 2000 && !done(); i++)
        {
            server.Step(1);
            client.Step(1);
        }
    }

    [Theory, MemberData(nameof(Transports))]
    public void Both_transports_carry_data_from_two_threads_and_report_a_disconnection(string name)
    {
        using var server = CreateTransport(name);
        using var client = CreateTransport(name);
        var (address, serverPeer) = Listen(server);
        var clientPeer = Peer.Connect(client, address, "localhost");
        Step(() => clientPeer.Events.Count > 0);
        Assert.Equal([NetEvent.Connected], clientPeer.Events);

        const int count = 2000, size = 100;
        // Both threads send on the same connection while the test's own thread steps it. Every
        // message consists of 100 copies of its sender's number, which shows later whether
        // messages were mixed.
        var senders = Enumerable.Range(1, 2).Select(sender => new Thread(() =>
        {
            var message = Enumerable.Repeat((byte)sender, size).ToArray();
            for (var i = 0; i < count; i++) clientPeer.Connection.Send(message);
        })).ToList();
        senders.ForEach(sender => sender.Start());
        Step(() => serverPeer.Received.Length >= 2 * count * size);
        senders.ForEach(sender => sender.Join());
        var parts = serverPeer.Received.ToArray().Chunk(size).ToList();
        // A part with two different values would mean that one thread's message was cut into by
        // the other's.
        Assert.All(parts, part => Assert.Single(part.Distinct()));
        Assert.Equal(count, parts.Count(part => part[0] == 1));

        serverPeer.Connection.Destroy();
        Step(() => clientPeer.Events.Count > 1);
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], clientPeer.Events);
        // Destroy is reported to the other side, not to the one that called it.
        Assert.Equal([NetEvent.Connected], serverPeer.Events);

        void Step(Func<bool> done) => StepBoth(server, client, done);
    }

    [Theory, MemberData(nameof(Transports))]
    public void A_server_on_all_addresses_accepts_players_over_IPv4_and_IPv6(string name)
    {
        try
        {
            // Opening a listener on the IPv6 loopback address fails with a SocketException on a
            // machine without IPv6, where this test would prove nothing.
            using var listener = new TcpListener(IPAddress.IPv6Loopback, 0);
            listener.Start();
        }
        catch (SocketException) { Assert.Skip("This machine has no IPv6."); }
        using var server = CreateTransport(name);
        using var client = CreateTransport(name);
        var clients = new List<IPAddress>();
        var address = server.Listen(new IPEndPoint(IPAddress.IPv6Any, 0), (connection, from, _) =>
        {
            clients.Add(from.Address);
            return new Peer().CreateHandler(connection.Buffer);
        });
        foreach (var ip in new[] { IPAddress.Loopback, IPAddress.IPv6Loopback })
        {
            var clientPeer = Peer.Connect(client, address, $"{ip}");
            StepBoth(server, client, () => clientPeer.Events.Count > 0);
            // Needed for KCP, where the callback runs only after the client has sent something.
            clientPeer.Connection.Send([1]);
            StepBoth(server, client, () => clients.Contains(ip));
        }
        Assert.Equal([IPAddress.Loopback, IPAddress.IPv6Loopback], clients);
    }

    [Fact]
    public async Task An_address_that_never_answers_does_not_keep_a_client_from_trying_the_next_one()
    {
        // Linux drops connection requests while the queue of a server is full, as a firewall would.
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Other systems refuse the connection.");
        using var live = new TcpListener(IPAddress.Loopback, 0);
        live.Start();
        var port = ((IPEndPoint)live.LocalEndpoint).Port;
        var silentAddress = IPAddress.Parse("127.0.0.2");
        // Uses the port of the live server, because TcpConnector takes one port for all addresses.
        using var silent = new TcpListener(silentAddress, port);
        silent.Start(0);
        // Fills the queue of the silent server, which nobody empties, so the next request to that
        // address gets no answer.
        using var waiting = new TcpClient();
        waiting.Connect(silentAddress, port);

        // A connector that waited for the first address to fail would be cancelled after 20
        // seconds, and the test would fail.
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(20));
        var (socket, address) = await TcpConnector.Connect([silentAddress, IPAddress.Loopback], port, TimeProvider.System, timeout.Token);
        socket.Dispose();
        Assert.Equal(IPAddress.Loopback, address);
    }

    [Fact]
    public void Server_and_client_ignore_empty_datagrams()
    {
        using var server = CreateTransport("kcp");
        using var client = CreateTransport("kcp");
        var serverPeer = new Peer();
        IPEndPoint? caller = null;
        var address = server.Listen(anyPort, (connection, from, _) =>
        {
            serverPeer.Connection = connection;
            caller = from;
            return serverPeer.CreateHandler(connection.Buffer);
        });
        var clientPeer = Peer.Connect(client, address);
        Step(() => clientPeer.Events.Count > 0);
        clientPeer.Connection.Send([1]);
        // The server must have accepted the client before the next part, because caller is set in
        // its callback.
        Step(() => serverPeer.Received.Length == 1);

        // Sends empty datagrams to both ends from a socket that belongs to neither. The messages
        // after them must still arrive, so an empty datagram may neither stop the receiving nor
        // end the connection.
        using var stranger = new UdpClient();
        stranger.Send([], address);
        stranger.Send([], caller!);
        clientPeer.Connection.Send([2]);
        serverPeer.Connection.Send([3]);
        Step(() => serverPeer.Received.Length == 2 && clientPeer.Received.Length == 1);
        Assert.Equal([1, 2], serverPeer.Received.ToArray());
        Assert.Equal([3], clientPeer.Received.ToArray());

        void Step(Func<bool> done) => StepBoth(server, client, done);
    }

    [Fact]
    public void A_flood_of_connection_requests_keeps_nobody_out()
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock);
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var serverPeer = new Peer();
        // Every accepted connection would report to this one peer, so a connection made for the
        // flooder would show up as a second Connected event.
        var address = server.Listen(anyPort, (connection, _, _) => serverPeer.CreateHandler(connection.Buffer));
        using var flooder = network.Open(anyPort);
        // Sends 3000 requests of 17 bytes, each with another nonce, before the server takes its
        // first step. None is followed by data, so none may become a connection.
        for (var nonce = 1; nonce <= 3000; nonce++)
            flooder.Send([0, 0, 0, 0, 4, .. BitConverter.GetBytes((long)nonce), 0, 0, 0, 0], address);
        var clientPeer = Peer.Connect(client, address);
        for (var step = 0; step < 20; step++, clock.Advance(0.01))
        {
            client.Step(0);
            server.Step(0);
            if (clientPeer.Events.Count > 0) clientPeer.Connection.Send([1]);
        }
        // The single event belongs to the real client, which got through although its request came
        // after the flood.
        Assert.Equal([NetEvent.Connected], serverPeer.Events);
    }

    [Fact]
    public void A_client_that_sends_data_that_cannot_be_decompressed_is_disconnected()
    {
        Host.Current = new Host { Log = new Log(null) };
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock);
        using var server = new KcpTransport(clock, network);
        var (address, serverPeer) = Listen(server);
        using var stranger = network.Open(anyPort);
        stranger.Send([0, 0, 0, 0, 4, .. new byte[12]], address);
        server.Step(0);
        // The answer has 17 bytes. Its last four, from index 13, are the number of the
        // conversation and must open each KCP segment that the stranger sends.
        var welcome = new byte[17];
        Assert.True(stranger.TryReceive(welcome, out _, out _));
        // The first KCP segment of the conversation: a push of eight bytes.
        stranger.Send([.. welcome[13..], 81, 0, 1, 0, .. new byte[12], 8, 0, 0, 0, .. Enumerable.Repeat((byte)0xFF, 8)], address);
        server.Step(0);
        // The push is the first data, so it makes the server accept the connection. The same data
        // then fails to decompress, which ends the connection within one step.
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], serverPeer.Events);
    }

    [Fact]
    public void A_peer_that_never_reads_is_disconnected()
    {
        using var server = CreateTransport("tcp");
        var (address, serverPeer) = Listen(server);
        using var lazy = new TcpClient();
        lazy.Connect(address);
        var message = new byte[1 << 20];
        // Offers up to 100 messages of 1 MiB that the client leaves unread. The loop ends early
        // once the server has reported both the connection and its end.
        for (var i = 0; i < 100 && serverPeer.Events.Count < 2; i++)
        {
            server.Step(1);
            serverPeer.Connection?.Send(message);
        }
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], serverPeer.Events);
    }

    [Fact]
    public void Connecting_to_a_port_without_a_server_never_succeeds()
    {
        using var silent = new Socket(SocketType.Dgram, ProtocolType.Udp);
        silent.Bind(new IPEndPoint(IPAddress.IPv6Any, 0));
        using var client = CreateTransport("kcp");
        var clientPeer = Peer.Connect(client, (IPEndPoint)silent.LocalEndPoint!);
        for (var i = 0; i < 50; i++) client.Step(5);
        // Silence is not yet a failure after these few steps, so neither Connected nor
        // Disconnected may have been reported.
        Assert.Empty(clientPeer.Events);

        using var tcp = CreateTransport("tcp");
        // Nothing is expected to listen on port 1, so the system refuses the connection, and this
        // must be reported as a disconnection without a Connected before it.
        var refused = Peer.Connect(tcp, new IPEndPoint(IPAddress.Loopback, 1));
        // This can take a while on a busy machine.
        for (var i = 0; i < 4000 && refused.Events.Count == 0; i++) tcp.Step(5);
        Assert.Equal([NetEvent.Disconnected], refused.Events);
    }
}
