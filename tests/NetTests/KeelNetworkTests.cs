/*
 * Tests one KeelNetwork link against a server that answers nothing by itself. Its listener keeps
 * the latest connection in peer and collects the parsed messages in received, and a test answers
 * with Push. Run moves the clock, the server and the link forward together, and callbacks leave
 * texts in events for comparison. The link's KCP runner has a network of its own where nobody
 * listens, so a connection can only come up over TCP.
 */
using System.Net;
using Base;
using Client;
using Common;
using KeelNetClient;
using KeelNetExt;
using static KeelNetClient.NetCore;

namespace NetTests;

/// <summary>One link by itself, against a server that only does what the test says.</summary>
public class KeelNetworkTests
{
    const int Port = 1000;

    readonly ManualClock clock = new();
    readonly MemoryNetwork network;
    readonly KcpTransport server;
    readonly KeelNetwork link;
    readonly List<NetMessage> received = [];
    readonly List<string> events = [];
    Connection? peer;

    public KeelNetworkTests()
    {
        Host.Current = new Host { Time = clock, Log = new Log(null) };
        NetMessageRegister.Instance.SetupSerializer(new MyKeelNetwork.NetMessageSerializer());
        network = new MemoryNetwork(clock);
        server = new KcpTransport(clock, network);
        server.Listen(new IPEndPoint(IPAddress.Loopback, Port), (connection, _, _) =>
        {
            peer = connection;
            var reader = new FrameReader(atServer: true, Read, received.Add);
            return (netEvent, offset, length) => netEvent == NetEvent.Received ? reader.OnRecBytes(connection.Buffer, offset, length) : 100;
        });
        link = new KeelNetwork(new NetConfig { port = Port, connectTimeOut = 5 })
        {
            Tcp = new Runner(new KcpTransport(clock, network)), Kcp = new Runner(new KcpTransport(clock, new MemoryNetwork(clock))),
            CloseListener = _ => events.Add("closed"), ErrorListener = _ => events.Add("error"),
        };

        static object? Read(int type, byte[] bytes, int offset, int length) => SerializeUtils.Deserialize(bytes, offset, length);
    }

    /// <summary>
    /// Goes in steps of a hundredth of a second, so Run(0.2) makes 20 of them. In each, the server
    /// moves before the link, which can then take what was just sent.
    /// </summary>
    void Run(double seconds)
    {
        for (var left = seconds * 100; left > 0; left--)
        {
            clock.Turn(0.01);
            server.Step(0);
            link.Update();
        }
    }

    /// <summary>
    /// Needs a link that has connected before, because peer is null until then. Without a record,
    /// the frame has no body.
    /// </summary>
    void Push(int msgType, int session = 0, MySerializable? record = null) =>
        peer!.Send(Frame.ToClient(msgType, session, record == null ? null : SerializeUtils.Serialize(record)));

    [Fact]
    public void Where_kcp_is_blocked_the_first_connect_comes_up_over_tcp_and_later_ones_do_so_at_once()
    {
        // In this mode the link tries KCP and turns to TCP when the time for connecting is over.
        link.NetConfig.dpMode = 2;
        link.Connect((_, _) => events.Add("connected"));
        // A second call while the first is under way changes nothing, and its callback isn't
        // called.
        link.Connect((_, _) => events.Add("never"));
        // The limit is 5 seconds: at 4.9 nothing has happened, and at 5.9 the link is up over TCP.
        Run(4.9);
        Assert.Empty(events);
        Run(1);
        Assert.Equal(["connected"], events);
        link.Close();
        link.Connect((_, _) => events.Add("again"));
        // Far too short for another timeout, so the link must have remembered that KCP failed.
        Run(0.2);
        Assert.Equal(["connected", "again"], events);
    }

    [Fact]
    public void A_link_that_was_told_to_use_tcp_can_be_told_to_use_kcp_later()
    {
        link.Connect((_, _) => events.Add("connected"));
        Run(0.2);
        link.Close();
        // This mode allows KCP alone. With nobody listening there, the attempt ends in an error
        // and not over TCP.
        link.NetConfig.dpMode = 1;
        link.Connect((_, _) => events.Add("never"));
        Run(6);
        Assert.Equal(["connected", "error"], events);
    }

    [Fact]
    public void Only_answers_count_as_life()
    {
        link.Connect(null);
        Run(0.5);
        link.Send(210, 1000, 7, null);
        for (var i = 0; i < 10; i++)
        {
            Run(0.3);
            // Ten pushes over three seconds keep the line busy, but they don't stop the link from
            // asking with a heartbeat.
            Push(MsgType.PLAYER_KICK_OUT);
        }
        var ping = Assert.Single(received, message => message.type == NetMessageType.HEART_BEAT);
        Assert.Equal((S_HEART_BEAT_HANDLE, 33554445), (ping.handle, ping.msgTagType));
        // The answer to the first heartbeat. It keeps the link alive, and a second one follows
        // within two seconds.
        Push(NetMessageType.HEART_BEAT);
        Run(2);
        Assert.Equal(2, received.Count(message => message.type == NetMessageType.HEART_BEAT));
        Assert.Empty(events);
        // The second heartbeat stays without an answer, so the link gives itself up.
        Run(5);
        Assert.Equal(["closed"], events);
        Assert.False(link.Connected);
    }

    [Fact]
    public void Replies_find_their_calls_and_a_closed_link_hands_on_nothing_more()
    {
        link.RegisterUsrMessage(11010, message => events.Add($"push {((IntMsg)message.data!).Val}"));
        // Closes the link from inside a message handler, while more messages are waiting.
        link.RegisterUsrMessage(11011, _ => link.Close());
        link.Connect(null);
        Run(0.2);
        link.RPC(5, 1170, new IntRequest { Val = 3 }, (data, code) => events.Add($"first {code} {(data as IntArrayResponse)?.Val.Count}"));
        link.RPC(5, 1170, new IntRequest(), (_, code) => events.Add($"second {code}"));
        link.RPC(5, 1170, new IntRequest(), (_, _) => events.Add("never"));
        Run(0.2);
        var call = received[0];
        Assert.Equal((5, 1170, TAG_SIGN.REQUEST, 3), (call.handle, call.type, call.GetSign(), ((IntRequest)call.data!).Val));
        // The answers come in another order than the calls. The session in the tag finds the call,
        // and the second number arrives as the code, here 406.
        Push(Reply(1), 406);
        Push(Reply(0), 0, new IntArrayResponse { Val = [1, 2] });
        Push(11010, 0, new IntMsg { Val = 9 });
        Push(11011);
        // Arrives together with the message that closes the link, so its callback must not run any
        // more.
        Push(Reply(2));
        Run(0.2);
        Assert.Equal(["second 406", "first 0 2", "push 9"], events);

        // Builds the message type of a reply from the session number that the call had when it
        // reached the server.
        int Reply(int call) => Tag(received[call].session, TAG_SOURCE.SERVICE, TAG_SIGN.REPLY);
    }
}
