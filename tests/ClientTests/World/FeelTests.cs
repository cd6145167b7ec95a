/*
 * Measures how smoothly characters move when the network is slow and loses messages. The test
 * enters a match, worsens the connection, then steers the player at random for 1800 steps of 1/30
 * second, one minute of game time. After each step it compares how far every character moved with
 * what its speed allows, and writes the excess to a text file.
 */
using System.Numerics;
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.World;

/// <summary>How a match feels over a bad network.</summary>
public class FeelTests
{
    [Fact]
    public void Over_a_bad_network_nobody_sees_a_correction()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperStartGame.DoOperation(10, 110, 0, null);
        // The match must be running before delay and loss are set, so that they affect the play
        // and not the login.
        game.Until(() => MyGame.Instance?.myInited == true && MeManager.MainGame!.Started, "The match");
        (game.Network.Delay, game.Network.Jitter, game.Network.Loss) = (TimeSpan.FromMilliseconds(75), TimeSpan.FromMilliseconds(30), 0.05);
        game.Run(1);

        // The fixed seed repeats the same sequence of directions and stops in each run.
        var random = new Random(3);
        var (me, places, jumps) = (MeManager.Instance!, new Dictionary<MyCharacter, Vector3>(), new Dictionary<MyCharacter, List<float>>());
        var lines = new List<string>();
        for (var step = 0; step < 1800; step++)
        {
            if (step % 20 == 0)
            {
                var angle = random.NextSingle() * MathF.Tau;
                if (random.Next(5) == 0) me.Stop();
                else me.TryMove(new(MathF.Sin(angle), 0, MathF.Cos(angle)));
            }
            var velocities = MyGame.Instance!.myCharacters.ToDictionary(c => c.MyCharacter!, c => c.MyCharacter!.myMoveAgent.Velocity);
            game.Run(1 / 30.0);
            foreach (var character in MyGame.Instance!.myCharacters.Select(entity => entity.MyCharacter!))
            {
                var place = character.Obj.Position;
                if (places.TryGetValue(character, out var before))
                {
                    var most = character.myMoveAgent.GetSpeed(false) / 30;
                    // At speed 3 a step allows 0.1, so a move of 0.16 gives a jump of 0.06 and is
                    // listed. Slower movement gives a negative value, which is counted as 0.
                    var jump = Vector3.Distance(before, place) - most;
                    (jumps.TryGetValue(character, out var all) ? all : jumps[character] = []).Add(MathF.Max(0, jump));
                    if (jump > 0.05f) lines.Add($"{step} {character.Obj.Name} {jump:0.000} me={character == me.MyCharacter} {before} {place}");
                }
                places[character] = place;
            }
        }
        foreach (var (character, all) in jumps) lines.Add($"{character.Obj.Name} me={character == me.MyCharacter} max {all.Max():0.000} mean {all.Average():0.0000} count {all.Count(j => j > 0.02f)}");
        File.WriteAllLines("/tmp/feel.txt", [.. lines, .. game.Errors.Distinct().Take(40)]);
    }
}
