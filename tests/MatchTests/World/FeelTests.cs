/*
 * Walks the player's toy at random over a simulated bad network and measures how smoothly the toys
 * move on the client. Walk samples the toys after each step, feeds a Jumps for each of them, and
 * returns these with the final distance between client and server and the path seen by both. One
 * test checks the limits after 15 seconds; the explicit one walks for a minute, reports averages,
 * draws the path and then checks the same limits.
 */
using System.Numerics;
using Base;
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>How walking feels over a bad network: 150 ms each way, up to 30 more, and one datagram in twenty lost.</summary>
public class FeelTests
{
    const int StepsASecond = 30;

    /// <summary>How much farther than he can run somebody came in one step: what one sees as a jump.</summary>
    sealed class Jumps
    {
        /// <summary>By how much somebody can become slower in a step, when he runs into water.</summary>
        const float Brake = 0.5f;

        /// <summary>
        /// Null until the first sample, which has nothing to be compared with.
        /// </summary>
        Vector3? before;
        /// <summary>
        /// The speed that a step is measured against. It rises at once with the toy's own speed but
        /// falls by at most Brake a step: after a drop from 3 to 1 it goes 2.5, 2, 1.5, 1.
        /// </summary>
        float fastest;

        public float Largest { get; private set; }
        public float Sum { get; private set; }

        public void Add(MyCharacter toy)
        {
            var place = toy.Obj.Position;
            fastest = MathF.Max(toy.myMoveAgent.GetSpeed(false), fastest - Brake);
            if (before is { } last)
            {
                // Only the distance beyond a normal step counts. At speed 3 a step may cover 0.1,
                // so moving 0.13 is a jump of 0.03, and moving less is 0.
                var jump = MathF.Max(0, Vector3.Distance(last, place) - fastest / StepsASecond);
                Largest = MathF.Max(Largest, jump);
                Sum += jump;
            }
            before = place;
        }
    }

    [Fact]
    public void Nobody_jumps_and_the_own_toy_is_never_corrected()
    {
        var (own, others, apart, _) = Walk(seconds: 15);
        Check(own, others, apart);
    }

    static void Check(Jumps own, IReadOnlyCollection<Jumps> others, float apart)
    {
        Assert.True(own.Largest < 0.02f, $"The own toy jumps by {own.Largest}.");
        Assert.True(others.Max(jumps => jumps.Largest) < 0.15f, $"Others jump by {others.Max(jumps => jumps.Largest)}.");
        Assert.True(apart < 0.05f, $"At rest the server sees him {apart} away.");
    }

    /// <summary>
    /// Writes the run of a minute into artifacts/run.png: the own place as the client shows it in blue, as the server sees it in red.
    /// </summary>
    [Fact(Explicit = true)]
    public void A_minute_of_walking_is_drawn()
    {
        var (own, others, apart, run) = Walk(seconds: 60);
        // Dividing by the 60 seconds passed to Walk and by the steps in a second gives the mean
        // per step.
        var (mean, meanOfOthers) = (own.Sum / 60 / StepsASecond, others.Average(jumps => jumps.Sum) / 60 / StepsASecond);
        TestContext.Current.SendDiagnosticMessage($"""
            own jump: largest {own.Largest}, mean {mean}; others: largest {others.Max(jumps => jumps.Largest)}, mean {meanOfOthers};
            at rest {apart} from the server
            """);
        const int dots = 48;
        var map = GameMap.Load("SunnySquare");
        var picture = new Texture((map.Width + 1) * dots, (map.Depth + 1) * dots, "run");
        // The client's dot is drawn second, so red shows only where the server's place differs.
        foreach (var (shown, seen) in run)
        {
            Dot(seen, new(230, 70, 60));
            Dot(shown, new(40, 90, 230));
        }
        Directory.CreateDirectory(Path.Combine(ContentFolder.Root, "artifacts"));
        File.WriteAllBytes(Path.Combine(ContentFolder.Root, "artifacts", "run.png"), picture.ToPng());
        Check(own, others, apart);

        void Dot(Vector3 place, Pixel colour)
        {
            // Rows count downwards while Z grows upwards in the picture, so Z is measured from the
            // map's maximum.
            var (left, top) = ((int)((place.X - map.Min.X) * dots), (int)((map.Max.Z - place.Z) * dots));
            // Fills a square of 3 by 3 pixels: i = 5 is column 2, row 1.
            for (var i = 0; i < 9; i++) picture[left + i % 3, top + i / 3] = colour;
        }
    }

    static (Jumps Own, IReadOnlyCollection<Jumps> Others, float Apart, List<(Vector3 Shown, Vector3 Seen)> Run) Walk(int seconds)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(10, toy: 110);
        game.Network.SetConditions(delay: 150, jitter: 30, loss: 0.05);
        game.Run(1);

        // The fixed seed repeats the same sequence of turns and stops in each run.
        var random = new Random(3);
        var me = MeManager.Instance;
        var jumps = MyGame.Instance!.myCharacters.ToDictionary(toy => toy.MyCharacter!, _ => new Jumps());
        var run = new List<(Vector3, Vector3)>();
        var seen = game.Match.Game.EntityDict[me.CharacterEntity!.Id];
        for (var step = 0; step < seconds * StepsASecond; step++)
        {
            // A new decision comes every 20 steps, or two thirds of a second; one in five is to
            // stop.
            if (step % 20 == 0)
            {
                var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
                if (random.Next(5) == 0) me.Stop();
                else me.TryMove(new(sin, 0, cos));
            }
            game.Run(1.0 / StepsASecond);
            run.Add((me.MyCharacter!.Obj.Position, seen.Pos));
            foreach (var (toy, its) in jumps) its.Add(toy);
        }
        me.Stop();
        // Messages need up to 180 ms each way, so the toy gets time to come to rest on both sides
        // before they are compared.
        game.Run(1.5);
        var apart = Vector3.Distance(me.MyCharacter!.Obj.Position, seen.Pos);
        Assert.Empty(game.Errors);
        // Taking the own toy out leaves only the others in the values returned below.
        jumps.Remove(me.MyCharacter, out var own);
        return (own!, jumps.Values, apart, run);
    }
}
