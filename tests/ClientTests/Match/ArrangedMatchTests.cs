/*
 * Sets up a match on the server without the usual lobby steps, and checks in the client that it
 * plays like a normal one. The toys are seated and armed before the match opens, and a button
 * press is then scheduled on the server.
 */
using Base;
using Client;
using ClientTests.Services;
using Common;
using Server;

namespace ClientTests.Match;

/// <summary>What tools arrange to show fights.</summary>
public class ArrangedMatchTests
{
    [Fact]
    public void Arranged_toys_fight_as_in_any_match()
    {
        using var game = new RunningGame();
        game.LogIn();
        var match = game.Server.Arrange(10, MeManager.MainPlayer!.Id);
        var me = match.Seat(new GamePlayerInfo { CharacterClassId = 110 }, new(3, 0, 0), Space.Rotation(0, 90, 0));
        // One unit away from the player, and turned by 270 degrees against 90, so the two face
        // each other within reach of a blow.
        var other = match.Seat(new GamePlayerInfo { PlayerId = -1, Name = "Tom", CharacterClassId = 130, Faction = 1 }, new(4, 0, 0), Space.Rotation(0, 270, 0));
        match.Arm(me, 301);
        match.Open();
        game.Until(() => MeManager.MainGame is { Applyed: true }, "The match");
        Assert.Equal(301, MeManager.MainGame!.GetEntity(MeManager.MainCharacterEntity!.Weapon)!.Info.ClassId);

        match.Push(0.5f, me, ToyButton.Attack, null);
        game.Run(2);
        // The toy must be hurt but alive, so full health and 0 both fail.
        Assert.InRange(((CharacterEntity)MeManager.MainGame.GetEntity(other.Id)!).Hp, 1, CharacterEntity.FullHp - 1);
        Assert.Empty(game.Errors);
    }
}
