using System.Net;
using System.Net.Sockets;
using System.Text;
using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>Where the player finds his servers, and what he can do when he finds none.</summary>
public sealed class ServerListTests : IDisposable
{
    readonly string assets = StreamingAssets.Folder;
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly RunningGame game = new();

    /// <summary>Begins again with another list.</summary>
    void Begin(string list)
    {
        game.Until(() => Scenes.Find<LoginPanel>() != null, "The login window");
        StreamingAssets.Folder = folder.FullName;
        File.WriteAllText(Path.Combine(folder.FullName, "channel.json"), $$"""{ "ServerListUrl": "{{list}}" }""");
        File.WriteAllText(Path.Combine(folder.FullName, "list.json"), """
            { "list": [{ "id": 3, "name": "Attic", "ip": "10.0.0.3", "port": 4, "zone": "en", "weight": 1 }] }
            """);
        ChannelManager.ServerOverride = null;
        var servers = new SceneObject("Servers");
        servers.KeepAcrossScenes();
        servers.Add<ChannelManager>();
        MySceneManager.Instance.EnterLobbyScene();
        game.Run(1);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void Without_a_list_from_the_web_the_player_reads_why_and_can_play_on_his_own_server_or_wait(bool answers)
    {
        var list = "Moved";
        using var web = new TcpListener(IPAddress.Loopback, 0);
        web.Start();
        var address = web.LocalEndpoint;
        var asked = 0;
        if (answers) _ = Task.Run(async () =>
        {
            while (await web.AcceptSocketAsync() is { } guest)
            {
                asked++;
                await guest.ReceiveAsync(new byte[1000]);
                var head = $"HTTP/1.1 200 OK\r\nContent-Length: {list.Length}\r\nConnection: close\r\n\r\n";
                await guest.SendAsync(Encoding.ASCII.GetBytes(head + list));
                guest.Dispose();
            }
        });
        else web.Stop();

        Begin($"http://{address}/list");
        // The web keeps to no clock that a test can turn.
        Until(() => Scenes.Find<ConfirmDialog>() != null);
        Assert.InRange(asked, 0, 3);
        Assert.False(Scenes.Find<LoginPanel>()!.myLoginBtn.Obj.ActiveInTree);
        ChannelManager.PracticePort = () => 1;
        // Somebody mends it, or he doesn't wait for that.
        list = """{ "list": [{ "name": "Attic", "ip": "127.0.0.1" }] }""";
        var question = Scenes.Find<ConfirmDialog>()!;
        (answers ? question.myCancelBtn : question.myConfirmBtn)!.Click();
        Until(() => ChannelManager.Instance.IsInit);
        Assert.Equal(answers, ChannelManager.Instance.CurrentServer.name == "Attic");
        game.LogIn();
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);

        void Until(Func<bool> done) => Assert.True(SpinWait.SpinUntil(() =>
        {
            game.Run(0.1);
            return done();
        }, 20_000));
    }

    [Fact]
    public void A_typed_address_is_remembered_until_a_server_of_the_list_is_chosen()
    {
        Begin("list.json");
        Assert.Equal("Attic", ChannelManager.Instance.CurrentServer.name);
        ChannelManager.Instance.CurrentServer = ServerConfig.FromAddress("[::1]:9333")!;
        Begin("list.json");
        Assert.Equal(("::1", 9333), (ChannelManager.Instance.IP, ChannelManager.Instance.Port));
        ChannelManager.Instance.CurrentServer = ChannelManager.Instance.ServerList.list[0];
        Begin("list.json");
        Assert.Equal("Attic", ChannelManager.Instance.CurrentServer.name);
        Assert.Equal(("::1", 9222), PlaceOf("::1"));
        Assert.Equal(("friend", 80), PlaceOf("friend:80"));
        Assert.Equal(("10.0.0.7", 9222), PlaceOf("10.0.0.7"));
        Assert.Null(PlaceOf("friend:door"));

        static (string, int)? PlaceOf(string typed) => ServerConfig.FromAddress(typed) is { } server ? (server.ip, server.port) : null;
    }

    public void Dispose()
    {
        StreamingAssets.Folder = assets;
        ChannelManager.PracticePort = () => 0;
        game.Dispose();
        folder.Delete(recursive: true);
    }
}
