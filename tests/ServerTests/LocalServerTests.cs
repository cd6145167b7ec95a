/*
 * Runs real servers on temporary folders to pin down who gets a data folder and a port. Dedicated
 * servers, ordinary ones and a LocalServer window get copies of the same options, changed through
 * "with". Port 0 lets the system choose a free port, which the tests then read from Address.
 * Folders are deleted last, after the servers that use them are disposed.
 */
using System.Net;
using System.Net.Sockets;
using App;
using Base;
using Server;

namespace ServerTests;

/// <summary>Which server a game window uses when other servers are running or have been.</summary>
public class LocalServerTests
{
    [Fact]
    public void A_dedicated_server_can_restart_before_a_game_window_takes_over_its_data()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix");
        var clock = new ManualClock();
        var options = new ServerOptions { DataFolder = folder.FullName, Port = 0, Time = clock, Log = new Log(null) };
        var dedicated = PracticeServer.Start(options with { IsDedicated = true });
        using (var window = new LocalServer(options))
        {
            // The second round shows that an outage the server recovered from leaves nothing
            // behind that would let the window take over sooner next time.
            for (var start = 0; start < 2; start++)
            {
                Assert.Equal(dedicated.Address.Port, window.FindPort());
                // The clock jumps far ahead while the server is still up, so a long time since the
                // last poll must not count as an outage.
                clock.Advance(100);
                dedicated.Dispose();
                Poll(window, times: 5, pause: 1);
                dedicated = PracticeServer.Start(options with { IsDedicated = true });
            }
            // The polls above reach only 4 seconds past a shutdown. These come at 0, 2.4, 4.8, 7.2
            // and 9.6 seconds, and by then the window must hold the data, which is why the start
            // below fails.
            dedicated.Dispose();
            // On Windows, connecting to a closed port takes two seconds to fail.
            Poll(window, times: 5, pause: 2.4);
            Assert.Throws<DataInUseException>(() => PracticeServer.Start(options));
        }
        folder.Delete(recursive: true);

        void Poll(LocalServer window, int times, double pause)
        {
            for (var i = 0; i < times; i++)
            {
                window.FindPort();
                clock.Advance(pause);
            }
        }
    }

    [Fact]
    public void A_dedicated_server_never_moves_to_another_port()
    {
        var folders = Enumerable.Range(0, 2).Select(_ => Directory.CreateTempSubdirectory("tumblix").FullName).ToArray();
        using (var first = PracticeServer.Start(new ServerOptions { DataFolder = folders[0], Port = 0, Log = new Log(null) }))
        {
            // Each server has its own folder, so the port is all they compete for.
            var nextOptions = new ServerOptions { DataFolder = folders[1], Port = first.Address.Port, Log = new Log(null) };
            Assert.Throws<IOException>(() => PracticeServer.Start(nextOptions with { IsDedicated = true }));
            using var window = PracticeServer.Start(nextOptions);
            Assert.NotEqual(first.Address.Port, window.Address.Port);
        }
        foreach (var folder in folders) Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_server_that_cannot_use_a_port_over_TCP_does_not_block_it_over_UDP(bool isDedicated)
    {
        var folder = Directory.CreateTempSubdirectory("tumblix");
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var address = (IPEndPoint)other.LocalEndpoint;
        var options = new ServerOptions
        {
            DataFolder = folder.FullName, Address = address.Address, Port = address.Port, IsDedicated = isDedicated, Log = new Log(null),
        };
        PracticeServer? server = null;
        // Both kinds of server fail to get the TCP port, but only the dedicated one gives up. The
        // other stays open during the Bind below, which would throw if the server still held that
        // number over UDP.
        if (isDedicated) Assert.Throws<IOException>(() => new PracticeServer(options));
        else server = new PracticeServer(options);
        using (server)
        using (var socket = new Socket(SocketType.Dgram, ProtocolType.Udp)) socket.Bind(address);
        folder.Delete(recursive: true);
    }

    [Fact]
    public void A_server_that_fails_to_start_releases_its_port()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix");
        var options = new ServerOptions { DataFolder = folder.FullName, Port = 0, IsDedicated = true, Log = new Log(null) };
        // This run only finds a free port. The later starts ask for exactly that number, so a port
        // kept by the failed start would make the last one throw.
        using (var server = new PracticeServer(options)) options = options with { Port = server.Address.Port };
        // The server can't write its port into a file, here because a folder has the file's name.
        var portFile = Path.Combine(folder.FullName, "server.port");
        File.Delete(portFile);
        Directory.CreateDirectory(portFile);
        Assert.ThrowsAny<Exception>(() => new PracticeServer(options));
        Directory.Delete(portFile);
        using (new PracticeServer(options)) { }
        folder.Delete(recursive: true);
    }
}
