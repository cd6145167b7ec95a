/*
 * Starts whole games in a RunningGame and checks what the player meets: the lobby, the account
 * taken from the platform, or an error screen. The last test exchanges shared state such as
 * Host.Current and StreamingAssets.Folder, and puts it back before its assertions so that a
 * failure does not spoil later tests.
 */
using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>From the start of the program to the lobby.</summary>
public class BootTests
{
    [Fact]
    public void The_game_starts_in_the_lobby_and_its_player_can_log_in()
    {
        using var game = new RunningGame();
        game.LogIn();
        Assert.Equal("anna", MeManager.MainPlayer!.UserName);
        Assert.Equal("Lobby", Scenes.Current);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void An_unreadable_login_answer_of_the_platform_does_not_change_the_account()
    {
        using var game = new RunningGame();
        game.Run(1);
        // The good answer comes first, so the broken and the empty one would have to overwrite ben
        // to do harm. The three together log a single error.
        foreach (var answer in new[] { """{ "UserName": "ben", "Password": "secret" }""", "{", "" })
            DeviceManager.Instance.loginCallback(answer);
        Assert.Equal("ben", SDKManager.Instance.GetUserName());
        Assert.Single(game.Errors);
    }

    [Fact]
    public void Damaged_files_are_named_on_an_error_screen_instead_of_the_lobby()
    {
        using var game = new RunningGame();
        game.Until(() => Scenes.Current == "Lobby", "The lobby");
        var before = Host.Current;
        var folder = Directory.CreateTempSubdirectory("tumblix");
        // The content folder is empty, which is why text_game.csv is reported too. The log stays
        // that of the loop.
        Host.Current = new Host { Content = new ContentFiles(folder.FullName), Log = Loop.Log };
        var assets = StreamingAssets.Folder;
        StreamingAssets.Folder = folder.FullName;
        File.WriteAllText(Path.Combine(folder.FullName, "channel.json"), "{\n  \"ServerListUrl\": servers.json\n}");
        // A ChannelManager reads its files while it is being added. Each file must therefore be
        // written before the Add that should complain about it, and may be overwritten straight
        // afterwards.
        new SceneObject("Servers").Add<ChannelManager>();
        File.WriteAllText(Path.Combine(folder.FullName, "channel.json"), """{ "ServerListUrl": "servers.json" }""");
        File.WriteAllText(Path.Combine(folder.FullName, "servers.json"), """{ "list": [] }""");
        ChannelManager.ServerOverride = null;
        new SceneObject("Servers").Add<ChannelManager>();
        // Ports end at 65535, so 92220 is readable as a number but not valid.
        File.WriteAllText(Path.Combine(folder.FullName, "servers.json"), """{ "list": [{ "name": "Attic", "port": 92220 }] }""");
        new SceneObject("Servers").Add<ChannelManager>();
        StreamingAssets.Folder = assets;
        var start = new SceneObject("Start").Add<ConsoleInitializer>();
        // Inactive at first, so that only the start itself can have shown it.
        start.myFailure = new SceneObject("Failure") { Active = false };
        start.myFailureText = start.myFailure.Add<Text>();
        game.Run(1);
        folder.Delete(recursive: true);
        Host.Current = before;
        // Loads the texts again from the restored content.
        LanguageManager.Instance.Init();
        Assert.True(start.myFailure.Active);
        Assert.Contains("text_game.csv", start.myFailureText.Content);
        Assert.Contains("channel.json, line 2", start.myFailureText.Content);
        Assert.Contains("servers.json, line 1: The server list is empty.", start.myFailureText.Content);
        Assert.Contains("Attic: 92220 is not a valid port", start.myFailureText.Content);
        Assert.Equal("Lobby", Scenes.Current);
    }
}
