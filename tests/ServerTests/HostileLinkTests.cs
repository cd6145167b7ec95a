using System.Net.Sockets;
using Base;
using Common;
using KeelNetClient;
using KeelNetExt;
using Server;
using static KeelNetClient.NetCore;

namespace ServerTests;

/// <summary>Malformed data over real sockets disconnects its sender and affects nobody else.</summary>
public class HostileLinkTests
{
    static readonly byte[] ping = NewPing(null);

    static byte[] NewPing(RequestData? data)
    {
        var tag = Tag(ReqType.PLAYER_PING, TAG_SOURCE.CONNECTION, TAG_SIGN.REQUEST);
        return Frame.ToServer(Const.AAA_HANDLE, tag, 1, data == null ? null : SerializeUtils.Serialize(data));
    }

    public static TheoryData<string, byte[]> Malformed => new()
    {
        { "a wrong header", new byte[64] },
        { "a huge length", PingWith(4, int.MaxValue) },
        { "a negative length", PingWith(4, -1) },
        { "a record of an unknown class", [.. PingWith(4, 2), 0xFF, 0xFF] },
        { "a record that ends too early", [.. PingWith(4, 3), 0xE8, 0x03, 0x05] },
        { "a flood", [.. Enumerable.Repeat(ping, 3000).SelectMany(frame => frame)] },
        { "many megabytes", [.. Enumerable.Repeat(NewPing(new StringRequest { Val = new('a', 60000) }), 50).SelectMany(frame => frame)] },
    };

    static byte[] PingWith(int offset, int value)
    {
        var frame = ping.ToArray();
        BufferUtil.WriteInt(frame, offset, value);
        return frame;
    }

    [Theory, MemberData(nameof(Malformed), DisableDiscoveryEnumeration = true)]
    public async Task Malformed_bytes_close_one_connection_and_log_one_line(string description, byte[] bytes)
    {
        var folder = Directory.CreateTempSubdirectory("tumblix").FullName;
        var lines = new System.Collections.Concurrent.ConcurrentQueue<string>();
        var log = new Log(null);
        log.MessageLogged += (level, line) => { if (level != LogLevel.Info) lines.Enqueue(line); };
        Host.Current = new Host { Log = log };
        using (var server = PracticeServer.Start(new ServerOptions { DataFolder = folder, Port = 0, Log = log }))
        {
            var runner = new Runner(new TcpTransport(TimeProvider.System));
            TestPlayer player = null!;
            player = new TestPlayer("anna", server.Address.Port, runner, () =>
            {
                Thread.Sleep(5);
                player.Update();
            });
            player.LogIn();

            using var attacker = new TcpClient();
            await attacker.ConnectAsync(server.Address);
            await attacker.GetStream().WriteAsync(bytes);
            var buffer = new byte[65536];
            try
            {
                while (await attacker.GetStream().ReadAsync(buffer).AsTask().WaitAsync(TimeSpan.FromMinutes(2)) > 0) { }
            }
            catch (IOException)
            {
                // The server has closed the connection while the attacker was still sending.
            }
            Assert.Equal(0, player.Do(ReqType.PLAYER_PING));
            Assert.True(lines.Count == 1 && !lines.First().Contains('\n'), $"{description}: {string.Join('\n', lines)}");
            runner.Dispose();
        }
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_server_waits_for_the_rest_of_a_frame_but_not_for_ever()
    {
        using var world = new TestWorld();
        var events = new List<NetEvent>();
        using var transport = new KcpTransport(world.Clock, world.Network);
        var connection = transport.Create(new byte[65536], (netEvent, _, length) =>
        {
            if (netEvent == NetEvent.Timer) return 100;
            events.Add(netEvent);
            return length;
        });
        connection.Connect("127.0.0.1", 1000);
        for (var i = 0; i < 900 && !events.Contains(NetEvent.Disconnected); i++)
        {
            if (i == 30) connection.Send(ping.AsSpan(0, 10));
            if (i == 60) connection.Send(ping.AsSpan(10));
            if (i == 90) connection.Send(ping.AsSpan(0, 10));
            world.Step();
            transport.Step(0);
        }
        Assert.Equal([NetEvent.Connected, NetEvent.Received, NetEvent.Disconnected], events);
        Assert.Single(world.Log);
    }
}
