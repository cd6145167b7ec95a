/*
 * Starts the lobby again with a chosen server list and checks which server the client takes. Each
 * test has a running game, and Restart writes a channel file and a list to a temporary folder that
 * replaces the folder of the streaming assets. One test lets the web address fail or answer with
 * nonsense, and the other keeps a typed address across restarts. The folder and the practice port
 * are static, so Dispose puts them back.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>Where the client finds the list of servers, and what the player can do without one.</summary>
public sealed class ServerListTests : IDisposable
{
    /// <summary>
    /// Read before any test replaces the folder, so that Dispose can restore it.
    /// </summary>
    readonly string assets = StreamingAssets.Folder;
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly RunningGame game = new();

    /// <summary>Starts the lobby again with another server list.</summary>
    void Restart(string list)
    {
        game.Until(() => Scenes.Find<LoginPanel>() != null, "The login window");
        StreamingAssets.Folder = folder.FullName;
        File.WriteAllText(Path.Combine(folder.FullName, "channel.json"), $$"""{ "ServerListUrl": "{{list}}" }""");
        File.WriteAllText(Path.Combine(folder.FullName, "list.json"), """
            { "list": [{ "id": 3, "name": "Attic", "ip": "10.0.0.3", "port": 4, "zone": "en", "weight": 1 }] }
            """);
        // Without an override the servers come from the list.
        ChannelManager.ServerOverride = null;
        var servers = new SceneObject("Servers");
        // Otherwise the new manager would go with the old scene when the lobby is entered.
        servers.KeepAcrossScenes();
        servers.Add<ChannelManager>();
        MySceneManager.Instance.EnterLobbyScene();
        game.Run(1);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Without_an_online_server_list_the_player_can_use_a_local_server_or_wait(bool answers)
    {
        // Sent with status 200 though it is no JSON, so the client has to reject the content
        // itself.
        var list = "Moved";
        using var web = new TcpListener(IPAddress.Loopback, 0);
        web.Start();
        // Read while the listener is active. After Stop the property would give the requested port
        // 0 and not the port that the system chose.
        var address = web.LocalEndpoint;
        var requestCount = 0;
        // The task reads the shared variable for each answer, so a list that is repaired later
        // reaches the next request.
        if (answers) _ = Task.Run(async () =>
        {
            while (await web.AcceptSocketAsync() is { } client)
            {
                requestCount++;
                await client.ReceiveAsync(new byte[1000]);
                var header = $"HTTP/1.1 200 OK\r\nContent-Length: {list.Length}\r\nConnection: close\r\n\r\n";
                await client.SendAsync(Encoding.ASCII.GetBytes(header + list));
                client.Dispose();
            }
        });
        else web.Stop();

        Restart($"http://{address}/list");
        // Web requests take real time, so the test's clock has no effect on them.
        Until(() => Scenes.Find<ConfirmDialog>() != null);
        // The client may repeat a failed request, but only a few times before it asks the player.
        Assert.InRange(requestCount, 0, 3);
        Assert.False(Scenes.Find<LoginPanel>()!.myLoginBtn.Obj.ActiveInTree);
        // Port 1 is where the server of the running game listens, so the local server is that one.
        ChannelManager.PracticePort = () => 1;
        // Either the list is repaired while the player waits, or the player chooses the local server instead.
        list = """{ "list": [{ "name": "Attic", "ip": "127.0.0.1" }] }""";
        var dialog = Scenes.Find<ConfirmDialog>()!;
        (answers ? dialog.myCancelBtn : dialog.myConfirmBtn)!.Click();
        Until(() => ChannelManager.Instance.IsInit);
        Assert.Equal(answers, ChannelManager.Instance.CurrentServer.name == "Attic");
        game.LogIn();
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);

        // Turns the game by a tenth of a second at each look, and gives up after 120 seconds of
        // real time.
        void Until(Func<bool> done) => Assert.True(SpinWait.SpinUntil(() =>
        {
            game.Run(0.1);
            return done();
        }, 120_000));
    }

    [Fact]
    public void A_typed_address_is_remembered_until_a_server_of_the_list_is_chosen()
    {
        // A plain name is looked up in the folder of the streaming assets, where Restart has
        // written the list.
        Restart("list.json");
        Assert.Equal("Attic", ChannelManager.Instance.CurrentServer.name);
        ChannelManager.Instance.CurrentServer = ServerConfig.FromAddress("[::1]:9333")!;
        Restart("list.json");
        Assert.Equal(("::1", 9333), (ChannelManager.Instance.IP, ChannelManager.Instance.Port));
        // Choosing a server of the list replaces the remembered address, so the next start takes
        // the list again.
        ChannelManager.Instance.CurrentServer = ChannelManager.Instance.ServerList.list[0];
        Restart("list.json");
        Assert.Equal("Attic", ChannelManager.Instance.CurrentServer.name);
        // An IPv6 address without brackets is taken whole and gets the default port 9222. With
        // brackets, as above, a port can follow. A port that isn't a number makes the address
        // invalid.
        Assert.Equal(("::1", 9222), Parse("::1"));
        Assert.Equal(("friend", 80), Parse("friend:80"));
        Assert.Equal(("10.0.0.7", 9222), Parse("10.0.0.7"));
        Assert.Null(Parse("friend:door"));

        static (string, int)? Parse(string address) => ServerConfig.FromAddress(address) is { } server ? (server.ip, server.port) : null;
    }

    public void Dispose()
    {
        StreamingAssets.Folder = assets;
        ChannelManager.PracticePort = () => 0;
        game.Dispose();
        folder.Delete(recursive: true);
    }
}
