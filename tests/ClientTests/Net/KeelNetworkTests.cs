/*
 * Drives a KeelNetwork client against a listening KcpTransport over an in-memory network and a
 * manual clock, so timeouts pass without real waiting. Run moves the clock and steps both sides,
 * and the tests call it after an action to let messages arrive. What the server reads lands in
 * received, while the client's callbacks and listeners append words to events, whose order is
 * compared. Push needs the peer that the listener stores when a client connects.
 */
using System.Net;
using Base;
using Client;
using Common;
using KeelNetClient;
using KeelNetExt;
using static KeelNetClient.NetCore;

namespace ClientTests.Net;

/// <summary>The client's side of a connection, against a server that only does what the test tells it to.</summary>
public class KeelNetworkTests
{
    const int Port = 1000;

    readonly ManualClock clock = new();
    readonly MemoryNetwork network;
    readonly KcpTransport server;
    readonly KeelNetwork client;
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
        client = new KeelNetwork(new NetConfig { port = Port, connectTimeOut = 5 })
        {
            // Both runners use the same kind of transport, but the one for Kcp has a network of
            // its own on which nobody listens. That is how kcp is blocked.
            Tcp = new Runner(new KcpTransport(clock, network)), Kcp = new Runner(new KcpTransport(clock, new MemoryNetwork(clock))),
            CloseListener = _ => events.Add("closed"), ErrorListener = _ => events.Add("error"),
        };

        static object? Read(int type, byte[] bytes, int offset, int length) => SerializeUtils.Deserialize(bytes, offset, length);
    }

    void Run(double seconds)
    {
        // A pass is a hundredth of a second and a remaining fraction costs a whole pass, so the
        // tests keep a margin around the limit of 5 seconds.
        for (var left = seconds * 100; left > 0; left--)
        {
            clock.Advance(0.01);
            server.Step(0);
            client.Update();
        }
    }

    void Push(int msgType, int session = 0, MySerializable? record = null) =>
        peer!.Send(Frame.ToClient(msgType, session, record == null ? null : SerializeUtils.Serialize(record)));

    [Fact]
    public void If_kcp_is_blocked_the_first_connection_falls_back_to_tcp_and_later_ones_use_it_immediately()
    {
        // The attempt over kcp uses up connectTimeOut: nothing at 4.9 seconds, connected by 5.9. A
        // second Connect during the attempt is dropped with its callback.
        client.NetConfig.dpMode = 2;
        client.Connect((_, _) => events.Add("connected"));
        client.Connect((_, _) => events.Add("never"));
        Run(4.9);
        Assert.Empty(events);
        Run(1);
        Assert.Equal(["connected"], events);
        client.Close();
        client.Connect((_, _) => events.Add("again"));
        Run(0.2);
        Assert.Equal(["connected", "again"], events);
    }

    [Fact]
    public void A_client_configured_for_tcp_can_later_be_configured_for_kcp()
    {
        client.Connect((_, _) => events.Add("connected"));
        Run(0.2);
        client.Close();
        // With this mode there is no fallback to tcp, so the attempt ends in an error. Closing
        // from the client's side does not call CloseListener, or events would contain it.
        client.NetConfig.dpMode = 1;
        client.Connect((_, _) => events.Add("never"));
        Run(6);
        Assert.Equal(["connected", "error"], events);
    }

    [Fact]
    public void Only_replies_and_heartbeats_keep_a_connection_alive()
    {
        client.Connect(null);
        Run(0.5);
        client.Send(210, 1000, 7, null);
        // Three seconds of pushes neither hold back the client's heartbeat nor bring a second one;
        // that follows only after the server's own heartbeat.
        for (var i = 0; i < 10; i++)
        {
            Run(0.3);
            Push(MsgType.PLAYER_KICK_OUT);
        }
        var ping = Assert.Single(received, message => message.type == NetMessageType.HEART_BEAT);
        Assert.Equal((S_HEART_BEAT_HANDLE, 33554445), (ping.handle, ping.msgTagType));
        Push(NetMessageType.HEART_BEAT);
        Run(2);
        Assert.Equal(2, received.Count(message => message.type == NetMessageType.HEART_BEAT));
        Assert.Empty(events);
        Run(5);
        Assert.Equal(["closed"], events);
        Assert.False(client.Connected);
    }

    [Fact]
    public void Replies_reach_their_callers_and_a_closed_connection_delivers_nothing_more()
    {
        client.RegisterUsrMessage(11010, message => events.Add($"push {((IntMsg)message.data!).Val}"));
        client.RegisterUsrMessage(11011, _ => client.Close());
        client.Connect(null);
        Run(0.2);
        client.RPC(5, 1170, new IntRequest { Val = 3 },
            (data, code) => events.Add($"first {code} {(data as IntArrayResponse)?.Val.Count}"));
        client.RPC(5, 1170, new IntRequest(), (_, code) => events.Add($"second {code}"));
        client.RPC(5, 1170, new IntRequest(), (_, _) => events.Add("never"));
        Run(0.2);
        var request = received[0];
        Assert.Equal((5, 1170, TAG_SIGN.REQUEST, 3), (request.handle, request.type, request.GetSign(), ((IntRequest)request.data!).Val));
        // In a reply the second argument carries the result code, here 406. The replies are sent
        // out of order because the session in the tag alone decides whose they are.
        Push(ReplyTag(1), 406);
        Push(ReplyTag(0), 0, new IntArrayResponse { Val = [1, 2] });
        Push(11010, 0, new IntMsg { Val = 9 });
        // The handler of this push closes the client while the third reply is already on its way.
        Push(11011);
        Push(ReplyTag(2));
        Run(0.2);
        Assert.Equal(["second 406", "first 0 2", "push 9"], events);

        int ReplyTag(int requestIndex) => Tag(received[requestIndex].session, TAG_SOURCE.SERVICE, TAG_SIGN.REPLY);
    }
}
