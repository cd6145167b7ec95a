/*
 * Logs in to a running game, turns the ground under the player's toy into a hole, and follows the
 * toy's height down and back up to the respawn. The client's camera and navigation must then work
 * again.
 */
using System.Numerics;
using Client;

namespace MatchTests.World;

/// <summary>A fall into a hole as the player sees it, with a real server.</summary>
public class FallTests
{
    const int HoleClass = 9;

    [Fact]
    public void A_toy_that_falls_into_a_hole_disappears_there_and_respawns()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10, toy: 110);
        game.Run(2.5);
        var me = MeManager.MainCharacter!;
        // Turn the ground under the toy into a hole.
        var terrain = game.Match.Game.GridTerrain!;
        // Offsets of one unit to each side cover the toy's surroundings too, not just the point
        // below it.
        foreach (var x in new[] { -1, 0, 1 })
            foreach (var z in new[] { -1, 0, 1 })
                terrain.UpdateGrid(terrain.Vector2Grid(me.Obj.Position + new Vector3(x, 0, z)), HoleClass);
        game.Run(0.5);
        Assert.True(me.Obj.Position.Y < -0.2f, $"The toy is at {me.Obj.Position}.");
        game.Run(1.5);
        Assert.True(me.Obj.Position.Y < -2, $"The toy is at {me.Obj.Position}.");

        // The respawn is recognised by health above zero; the toy's height is checked half a
        // second later.
        game.Until(() => me.myCharacterEntity!.Hp > 0, "The respawn");
        game.Run(0.5);
        Assert.InRange(me.Obj.Position.Y, -0.01f, 0.01f);
        Assert.False(FollowCameraController.Instance!.Pause);
        Assert.True(me.myMoveAgent.myNavAgent.Enabled);
        Assert.Empty(game.Errors);
    }
}
