/*
 * Steers the character with keys on a slow network and checks that it reacts at once. The test
 * joins a match, then raises the delay and presses each key in turn.
 */
using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Match;

/// <summary>The whole game, steered by keys.</summary>
public class WalkingTests
{
    /// <summary>
    /// The order must match the directions that the test zips with it: forward, right, back, left.
    /// </summary>
    static readonly Key[] keys = [Key.W, Key.D, Key.S, Key.A];

    [Fact]
    public void The_own_character_moves_in_the_frame_after_the_key_at_any_delay()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(24);
        // Far longer than the time measured below, so the movement can't have waited for the
        // server.
        game.Network.Delay = TimeSpan.FromSeconds(0.8);
        var me = MeManager.MainCharacter!;
        foreach (var (key, dir) in keys.Zip([Space.Forward, Space.Right, -Space.Forward, -Space.Right]))
        {
            // Longer than the delay, so the previous key has no more effect.
            game.Run(1.2);
            var before = me.Obj.Position;
            RunningGame.Press(key, true);
            game.Run(1.0 / 30);
            Assert.InRange(Vector3.Dot(me.Obj.Position - before, dir), 0.01f, 1);
            game.Run(0.3);
            // A dot product near 1 means that the character has turned fully towards its
            // direction.
            Assert.InRange(Vector3.Dot(me.Obj.Forward, dir), 0.99f, 1.01f);
            RunningGame.Press(key, false);
        }
        Assert.Empty(game.Errors);
    }
}
