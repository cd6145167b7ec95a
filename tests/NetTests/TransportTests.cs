/*
 * Exercises the TCP and KCP transports through ITransport, some over real sockets and some on an
 * in-memory network with a hand-turned clock, where the test itself decides loss, delay and time.
 * The server has to listen first, because Side.Open needs the port that Listen returns. After that
 * nothing moves unless the test steps both transports, and on the in-memory network turns the
 * clock as well. The handler made by Hear gathers events and bytes in a Side for each end, and the
 * assertions compare what the Sides hold.
 */
using System.Net;
using System.Net.Sockets;
using Base;
using Common;
using KeelNetExt;

namespace NetTests;

/// <summary>What all transports promise, and what KCP makes of a bad network.</summary>
public class TransportTests
{
    /// <summary>
    /// With port 0 the system picks a free port, so the port to connect to is known only from the
    /// result of Listen.
    /// </summary>
    static readonly IPEndPoint anyPort = new(IPAddress.Loopback, 0);

    /// <summary>An owner that reads all he gets.</summary>
    sealed class Side
    {
        public readonly MemoryStream Received = new();
        public readonly List<NetEvent> Events = [];
        /// <summary>
        /// Open sets this for a client at once. For a server it stays null, despite its type, until
        /// a peer is taken, so the tests check it before they send from that side.
        /// </summary>
        public Connection Connection = null!;

        /// <summary>
        /// The handler closes over the same buffer that Create receives, because Hear copies the
        /// received bytes out of it. Only the port of the end point is used; the host comes from
        /// the name.
        /// </summary>
        public static Side Open(ITransport transport, IPEndPoint to, string name = "127.0.0.1")
        {
            var side = new Side();
            var buffer = new byte[65536];
            side.Connection = transport.Create(buffer, side.Hear(buffer));
            side.Connection.Connect(name, to.Port);
            return side;
        }

        public NetEventHandler Hear(byte[] buffer) => (netEvent, offset, length) =>
        {
            // A timer event is answered but not recorded, so the event lists that the tests
            // compare do not depend on how much time has passed.
            if (netEvent == NetEvent.Timer) return 100;
            if (netEvent == NetEvent.Received) Received.Write(buffer, offset, length);
            else Events.Add(netEvent);
            return length;
        };
    }

    /// <summary>
    /// The callback runs when a peer is taken, and gives it a handler over that connection's own
    /// buffer. There is one Side for the whole server: a second peer would replace the stored
    /// connection and add its events and bytes to the same lists.
    /// </summary>
    static (IPEndPoint At, Side There) Listen(ITransport server)
    {
        var there = new Side();
        return (server.Listen(anyPort, (connection, _, _) =>
        {
            there.Connection = connection;
            return there.Hear(connection.Buffer);
        }), there);
    }

    static byte[] Bytes(int count, int seed)
    {
        var bytes = new byte[count];
        new Random(seed).NextBytes(bytes);
        return bytes;
    }

    [Fact]
    public void Kcp_loses_and_reorders_nothing_over_a_link_that_does()
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock, seed: 7)
        {
            Loss = 0.2, Delay = TimeSpan.FromMilliseconds(200), Jitter = TimeSpan.FromMilliseconds(60),
        };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (at, there) = Listen(server);
        var here = Side.Open(client, at);

        var (down, up) = (new MemoryStream(), new MemoryStream());
        // The 4000 steps of 0.01 s make 40 seconds. Sending ends at step 3000, which leaves ten
        // seconds to repeat whatever is still lost or on its way.
        for (var step = 0; step < 4000; step++)
        {
            if (here.Events.Count > 0 && step < 3000)
            {
                // Upwards go 0 to 39 bytes, so every fortieth message is empty and must not
                // disturb the stream. Downwards go 1 to 3000 bytes, which covers messages too
                // large for a usual datagram.
                Send(here, up, Bytes(step % 40, -step));
                if (there.Connection != null) Send(there, down, Bytes(1 + step % 3000, step));
            }
            server.Step(0);
            client.Step(0);
            clock.Turn(0.01);
        }
        Assert.Equal([NetEvent.Connected], here.Events);
        Assert.Equal([NetEvent.Connected], there.Events);
        // Guards against a run that passes because hardly anything was sent. All 3000 steps
        // together would give 4,501,500 bytes, less what is skipped before both sides are
        // connected.
        Assert.True(down.Length > 1_000_000);
        Assert.Equal(down.ToArray(), here.Received.ToArray());
        Assert.Equal(up.ToArray(), there.Received.ToArray());

        here.Connection.Destroy();
        for (var step = 0; step < 100; step++, clock.Turn(0.01))
        {
            client.Step(0);
            server.Step(0);
        }
        // The side that calls Destroy hears no Disconnected itself, even after another second of
        // steps.
        Assert.Equal([NetEvent.Connected], here.Events);

        static void Send(Side from, MemoryStream log, byte[] message)
        {
            from.Connection.Send(message);
            log.Write(message);
        }
    }

    [Fact]
    public void What_is_said_in_one_step_goes_out_at_once_and_again_only_where_some_gets_lost()
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock) { Delay = TimeSpan.FromMilliseconds(50), Jitter = TimeSpan.FromMilliseconds(5) };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (at, there) = Listen(server);
        var here = Side.Open(client, at);
        int datagrams = 0, bytes = 0, said = 0;
        // Only what the server sends is counted, told by its port; the client's own datagrams
        // would spoil the counts.
        network.DatagramSent += (from, _, length) =>
        {
            if (from.Port != at.Port) return;
            datagrams++;
            bytes += length;
        };
        Play(1);
        // The server takes a link that says something.
        here.Connection.Send([1]);
        Play(15);
        Play(10);
        // Ten seconds have 1000 steps with a Say in every tenth, so 100 rounds. Exactly 100
        // datagrams mean one for each round: three messages travel together, and the jitter alone
        // causes no repeats. Each round holds 150 bytes, so the limit of 50 for a datagram can
        // only be kept by packing them.
        Assert.Equal(100, datagrams);
        // Three messages share a header, and what was said before takes hardly any room.
        Assert.InRange(bytes, 0, 100 * 50);
        network.Loss = 0.1;
        Play(1);
        Play(10);
        // The same 100 rounds now take about three datagrams each. The second of loss before is
        // not counted, since each Play starts the counters again.
        Assert.InRange(datagrams, 250, 350);
        // Without loss the repeating has to die down again. The 15 seconds give it time, and then
        // one datagram a round is expected as before.
        network.Loss = 0;
        Play(15);
        Play(10);
        Assert.Equal(100, datagrams);
        // The total runs over all the Play calls, unlike the two counters. One round of 150 bytes
        // may still be on its way.
        Assert.True(here.Received.Length >= said - 150);

        void Play(int seconds)
        {
            datagrams = bytes = 0;
            for (var step = 0; step < seconds * 100; step++)
            {
                // The server says nothing until it has a connection. From then on three messages
                // fall between two of its steps, which is what lets them share a datagram.
                if (step % 10 == 0 && there.Connection != null) Say();
                server.Step(0);
                client.Step(0);
                clock.Turn(0.01);
            }
        }

        void Say()
        {
            for (var i = 0; i < 3; i++) there.Connection.Send(new byte[50]);
            said += 150;
        }
    }

    [Fact]
    public void After_a_cut_what_was_missed_is_there_with_the_next_round_trip()
    {
        var waits = Enumerable.Range(1, 10).Select(WaitAfterCut).ToList();
        // One way takes 0.15 s, so a round trip takes 0.3 s and 0.1 s is left over. A sender that
        // waited ever longer between its attempts during the cut would miss this limit. The
        // message lists the waits of all ten seeds.
        Assert.True(waits.Max() < 0.4, string.Join(' ', waits));
    }

    /// <returns>The seconds from the end of a cut until both sides have all that was sent before it ended.</returns>
    static double WaitAfterCut(int seed)
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock, seed) { Delay = TimeSpan.FromMilliseconds(150), Loss = 0.1 };
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var (at, there) = Listen(server);
        var here = Side.Open(client, at);
        int up = 0, down = 0, steps = 0;
        while (steps < 300) Step();
        // The link works for three seconds and is then down for four, steps 300 to 699, while both
        // sides go on sending.
        network.IsDown = true;
        while (steps < 700) Step();
        network.IsDown = false;
        // A copy, because Step keeps sending and raises both counters during the wait. Each
        // message is one byte, so the lengths received can be compared with the counts directly.
        var missed = (up, down);
        while (there.Received.Length < missed.up || here.Received.Length < missed.down) Step();
        return (steps - 700) / 100.0;

        void Step()
        {
            if (steps % 10 == 0 && here.Events.Count > 0)
            {
                here.Connection.Send([(byte)up++]);
                if (there.Connection != null) there.Connection.Send([(byte)down++]);
            }
            steps++;
            server.Step(0);
            client.Step(0);
            clock.Turn(0.01);
        }
    }

    public static TheoryData<string> Transports => ["tcp", "kcp"];

    /// <summary>
    /// Here KCP runs over real UDP sockets and the system's clock, so these tests have to wait for
    /// events instead of turning time on.
    /// </summary>
    static ITransport Make(string name) =>
        name == "tcp" ? new TcpTransport(TimeProvider.System) : new KcpTransport(TimeProvider.System, new UdpNetwork());

    /// <summary>
    /// Gives up without an error after 2000 rounds. The caller has to assert the outcome
    /// afterwards, and a condition that never comes true then shows as a failed assertion instead
    /// of a hang.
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
    public void Both_transports_carry_bytes_from_two_threads_and_tell_the_end(string name)
    {
        using var server = Make(name);
        using var client = Make(name);
        var (at, there) = Listen(server);
        var here = Side.Open(client, at, "localhost");
        Step(() => here.Events.Count > 0);
        Assert.Equal([NetEvent.Connected], here.Events);

        const int count = 2000, size = 100;
        // Each thread fills its messages with its own number, 1 or 2, and sends while the test's
        // thread steps the transports. This makes it visible if two calls of Send get mixed up.
        var senders = Enumerable.Range(1, 2).Select(sender => new Thread(() =>
        {
            var message = Enumerable.Repeat((byte)sender, size).ToArray();
            for (var i = 0; i < count; i++) here.Connection.Send(message);
        })).ToList();
        senders.ForEach(sender => sender.Start());
        Step(() => there.Received.Length >= 2 * count * size);
        senders.ForEach(sender => sender.Join());
        var parts = there.Received.ToArray().Chunk(size).ToList();
        // Cut into pieces of 100 bytes, the stream must show a single number in each piece, or one
        // message has broken into another. With 2000 pieces of ones, none of the first sender's
        // messages is missing or doubled.
        Assert.All(parts, part => Assert.Single(part.Distinct()));
        Assert.Equal(count, parts.Count(part => part[0] == 1));

        // The end is told to the other side only: the client gets Disconnected, while the server,
        // which destroyed the connection, gets nothing more.
        there.Connection.Destroy();
        Step(() => here.Events.Count > 1);
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], here.Events);
        Assert.Equal([NetEvent.Connected], there.Events);

        void Step(Func<bool> done) => StepBoth(server, client, done);
    }

    [Fact]
    public void An_empty_datagram_is_passed_over_by_server_and_client()
    {
        using var server = Make("kcp");
        using var client = Make("kcp");
        var there = new Side();
        // The client's address as the server sees it, needed to send an empty datagram to the
        // client as well.
        IPEndPoint? caller = null;
        var at = server.Listen(anyPort, (connection, from, _) =>
        {
            there.Connection = connection;
            caller = from;
            return there.Hear(connection.Buffer);
        });
        var here = Side.Open(client, at);
        Step(() => here.Events.Count > 0);
        // The server takes a connection only once the client has said something, so without this
        // byte neither the server's connection nor the caller would be set.
        here.Connection.Send([1]);
        Step(() => there.Received.Length == 1);

        using var stranger = new UdpClient();
        // Both empty datagrams are sent before the next real messages, so those arrive only if
        // each transport carries on after an empty one.
        stranger.Send([], at);
        stranger.Send([], caller!);
        here.Connection.Send([2]);
        there.Connection.Send([3]);
        Step(() => there.Received.Length == 2 && here.Received.Length == 1);
        Assert.Equal([1, 2], there.Received.ToArray());
        Assert.Equal([3], here.Received.ToArray());

        void Step(Func<bool> done) => StepBoth(server, client, done);
    }

    [Fact]
    public void Who_knocks_without_end_keeps_nobody_out()
    {
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock);
        using var server = new KcpTransport(clock, network);
        using var client = new KcpTransport(clock, network);
        var there = new Side();
        var at = server.Listen(anyPort, (connection, _, _) => there.Hear(connection.Buffer));
        using var knocker = network.Open(anyPort);
        // All 3000 datagrams, alike but for the number in them, are sent before the client even
        // opens, so they are ahead of it at the server.
        for (var nonce = 1; nonce <= 3000; nonce++) knocker.Send([0, 0, 0, 0, 4, .. BitConverter.GetBytes((long)nonce), 0, 0, 0, 0], at);
        var here = Side.Open(client, at);
        for (var step = 0; step < 20; step++, clock.Turn(0.01))
        {
            client.Step(0);
            server.Step(0);
            // Being connected on the client's side is not enough; the server reports a connection
            // only when it hears data.
            if (here.Events.Count > 0) here.Connection.Send([1]);
        }
        // A single Connected in the shared Side shows both that the client got in and that no
        // knock became a connection.
        Assert.Equal([NetEvent.Connected], there.Events);
    }

    [Fact]
    public void Who_sends_what_cannot_be_unpacked_is_cut_off()
    {
        // Host.Current is shared by the whole process, so the test sets it itself and does not
        // depend on which tests ran before.
        Host.Current = new Host { Log = new Log(null) };
        var clock = new ManualClock();
        var network = new MemoryNetwork(clock);
        using var server = new KcpTransport(clock, network);
        var (at, there) = Listen(server);
        using var stranger = network.Open(anyPort);
        stranger.Send([0, 0, 0, 0, 4, .. new byte[12]], at);
        server.Step(0);
        // The stranger speaks the protocol by hand. The last four bytes of the answer, from index
        // 13 on, name his conversation and have to open the segment he sends next.
        var welcome = new byte[17];
        Assert.True(stranger.TryReceive(welcome, out _, out _));
        // The first segment of his conversation: a push of eight bytes.
        stranger.Send([.. welcome[13..], 81, 0, 1, 0, .. new byte[12], 8, 0, 0, 0, .. Enumerable.Repeat((byte)0xFF, 8)], at);
        // The segment has a KCP header of 24 bytes with sequence number 0, so its eight bytes of
        // 0xFF are due at once. One step both takes the connection and ends it, hence the two
        // events.
        server.Step(0);
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], there.Events);
    }

    [Fact]
    public void A_peer_who_never_reads_is_given_up()
    {
        using var server = Make("tcp");
        var (at, there) = Listen(server);
        using var lazy = new TcpClient();
        lazy.Connect(at);
        var message = new byte[1 << 20];
        // The client never reads, so the messages of 1 MiB pile up. The loop ends with the second
        // event, or after 100 rounds, and then the assertion fails.
        for (var i = 0; i < 100 && there.Events.Count < 2; i++)
        {
            server.Step(1);
            there.Connection?.Send(message);
        }
        Assert.Equal([NetEvent.Connected, NetEvent.Disconnected], there.Events);
    }

    [Fact]
    public void Nobody_is_connected_to_a_port_where_nobody_answers()
    {
        using var silent = new Socket(SocketType.Dgram, ProtocolType.Udp);
        silent.Bind(new IPEndPoint(IPAddress.IPv6Any, 0));
        using var client = Make("kcp");
        var here = Side.Open(client, (IPEndPoint)silent.LocalEndPoint!);
        for (var i = 0; i < 50; i++) client.Step(5);
        Assert.Empty(here.Events);

        using var tcp = Make("tcp");
        // Nothing normally listens on port 1, so the system refuses. The owner then hears
        // Disconnected without a Connected before it.
        var refused = Side.Open(tcp, new IPEndPoint(IPAddress.Loopback, 1));
        // A busy machine takes its time.
        for (var i = 0; i < 4000 && refused.Events.Count == 0; i++) tcp.Step(5);
        Assert.Equal([NetEvent.Disconnected], refused.Events);
    }
}
