/*
 * Runs a client and a server together over a simulated bad network and measures how evenly the
 * toys move on the client. Walk steers the player's toy at random, lets a Jumps object follow each
 * toy step by step and records the player's position on both sides. Check then holds the results
 * against fixed limits. The quick test and the explicit ones share both methods and differ in
 * duration, seed and whether the course is drawn.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>How smooth walking is over a bad network: 150 ms each way, up to 30 ms more, and one datagram in twenty lost.</summary>
public class SmoothWalkingTests
{
    const int StepsPerSecond = 30;

    /// <summary>Measures how much farther a toy moves in a step than it can run. Players see that as a jump.</summary>
    sealed class Jumps
    {
        /// <summary>How much a toy can slow down in one step, when it runs into water.</summary>
        const float MaxSlowdown = 0.5f;

        Vector3? before;
        float maxSpeed;

        public float Largest { get; private set; }
        public float Sum { get; private set; }

        public void Add(MyCharacter toy)
        {
            var position = toy.Obj.Position;
            // A higher speed counts at once, a lower one is approached by 0.5 per step: from 5 to
            // 3 the limit goes 4.5, 4, 3.5, 3. Without this, a toy shown slightly late would seem
            // to jump when it slows down.
            maxSpeed = MathF.Max(toy.myMoveAgent.GetSpeed(false), maxSpeed - MaxSlowdown);
            if (before is { } last)
            {
                // At a speed of 6 a toy may cover 0.2 metres in a step, so 0.25 counts as a jump
                // of 0.05. Shorter steps count as zero and do not offset others in the sum.
                var jump = MathF.Max(0, Vector3.Distance(last, position) - maxSpeed / StepsPerSecond);
                Largest = MathF.Max(Largest, jump);
                Sum += jump;
            }
            before = position;
        }
    }

    [Fact]
    public void Toys_do_not_jump_and_the_players_own_toy_is_never_corrected()
    {
        var (own, others, distance, _) = Walk(seconds: 15);
        Check(own, others, distance);
    }

    [Fact(Explicit = true)]
    public void Toys_do_not_jump_in_ten_other_matches()
    {
        for (var seed = 2; seed < 12; seed++)
        {
            var (own, others, distance, _) = Walk(seconds: 60, seed);
            Check(own, others, distance);
        }
    }

    static void Check(Jumps own, IReadOnlyCollection<Jumps> others, float distance)
    {
        // A toy that avoids another one moves sideways as well, and so slightly faster.
        Assert.True(own.Largest < 0.03f, $"The player's toy jumps by {own.Largest}.");
        Assert.True(others.Max(jumps => jumps.Largest) < 0.15f, $"Other toys jump by {others.Max(jumps => jumps.Largest)}.");
        Assert.True(distance < 0.05f, $"At rest, client and server differ by {distance}.");
    }

    /// <summary>Draws a minute of walking to artifacts/run.png: the player's toy on the client in blue, and on the server in red.</summary>
    [Fact(Explicit = true)]
    public void A_minute_of_walking_is_drawn()
    {
        var (own, others, distance, run) = Walk(seconds: 60);
        var (mean, meanOfOthers) = (own.Sum / 60 / StepsPerSecond, others.Average(jumps => jumps.Sum) / 60 / StepsPerSecond);
        TestContext.Current.SendDiagnosticMessage($"""
            player's toy: largest {own.Largest}, mean {mean}; others: largest {others.Max(jumps => jumps.Largest)}, mean {meanOfOthers};
            at rest {distance} from the server
            """);
        const int pixelsPerMetre = 48;
        var map = GameMap.Load("SunnySquare");
        var image = new Texture((map.Width + 1) * pixelsPerMetre, (map.Depth + 1) * pixelsPerMetre, "run");
        foreach (var (onClient, onServer) in run)
        {
            // The server's point comes first, so blue covers red where both agree and red remains
            // where they differ.
            DrawPoint(onServer, new(230, 70, 60));
            DrawPoint(onClient, new(40, 90, 230));
        }
        Directory.CreateDirectory(Path.Combine(ContentFolder.Root, "artifacts"));
        File.WriteAllBytes(Path.Combine(ContentFolder.Root, "artifacts", "run.png"), image.ToPng());
        Check(own, others, distance);

        void DrawPoint(Vector3 position, Pixel colour)
        {
            // Rows count downwards while Z grows upwards on the picture, hence the distance from
            // the largest Z.
            var (left, top) = ((int)((position.X - map.Min.X) * pixelsPerMetre), (int)((map.Max.Z - position.Z) * pixelsPerMetre));
            for (var i = 0; i < 9; i++) image[left + i % 3, top + i / 3] = colour;
        }
    }

    static (Jumps Own, IReadOnlyCollection<Jumps> Others, float Distance, List<(Vector3 OnClient, Vector3 OnServer)> Run) Walk(
        int seconds, int seed = 1)
    {
        using var game = new RunningGame(seed: seed);
        game.LogIn();
        game.Play(10, toy: 110);
        game.Network.SetConditions(delay: 150, jitter: 30, loss: 0.05);
        game.Run(1);

        // The seed here is fixed, so every match gets the same sequence of random numbers for
        // steering; the seed parameter varies the game alone.
        var random = new Random(3);
        var me = MeManager.Instance;
        var jumps = MyGame.Instance!.myCharacters.ToDictionary(toy => toy.MyCharacter!, _ => new Jumps());
        var run = new List<(Vector3, Vector3)>();
        var serverToy = game.Match.Game.EntityDict[me.CharacterEntity!.Id];
        for (var step = 0; step < seconds * StepsPerSecond; step++)
        {
            // A new order every 20 steps, or two thirds of a second: a stop in one case out of
            // five, otherwise a run in a random direction.
            if (step % 20 == 0)
            {
                var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                if (random.Next(5) == 0) me.Stop();
                else me.TryMove(new(sin, 0, cos));
            }
            game.Run(1.0 / StepsPerSecond);
            run.Add((me.MyCharacter!.Obj.Position, serverToy.Pos));
            foreach (var (toy, toyJumps) in jumps) toyJumps.Add(toy);
        }
        me.Stop();
        // Time for the stop to cross the slow network and for both sides to come to rest, as the
        // distance is meant to be measured standing still.
        game.Run(1.5);
        var distance = Vector3.Distance(me.MyCharacter!.Obj.Position, serverToy.Pos);
        Assert.Empty(game.Errors);
        // Takes the player's toy out of the dictionary, so that the values returned below belong
        // to the other toys and are held to their own limit.
        jumps.Remove(me.MyCharacter, out var own);
        return (own!, jumps.Values, distance, run);
    }
}
