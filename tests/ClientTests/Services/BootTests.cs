using Client;
using Engine;

namespace ClientTests.Services;

/// <summary>The way from the start of the program to the lobby.</summary>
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
}
