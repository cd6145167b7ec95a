/*
 * Plays three matches in one running game and goes back to the lobby after each, so that whatever
 * a match leaves behind would disturb the next one.
 */
using Client;
using Engine;

namespace MatchTests.World;

/// <summary>From the lobby into matches of the real server and back.</summary>
public class VisitTests
{
    [Fact]
    public void Matches_and_practice_can_be_entered_and_left_again_and_again()
    {
        using var game = new RunningGame();
        game.LogIn();
        // Mode 10 comes twice, so it is also entered after a match of another mode.
        foreach (var mode in new[] { 10, 24, 10 })
        {
            game.Play(mode, toy: 110);
            Assert.Equal(MeManager.MainGame!.EntityDict.Count, GameObjectManager.Instance!.myObjectList.Count);
            game.Run(3);
            LobbyManager.Instance.ExitGame((_, _) => MySceneManager.Instance.EnterLobbyScene());
            game.Until(() => Scenes.Current == "Lobby" && GameObjectManager.Instance == null, "The lobby");
            Assert.Null(Navigation.Ground);
        }
        Assert.Empty(game.Errors);
    }
}
