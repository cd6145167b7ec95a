using System.Diagnostics;
using System.Numerics;
using Client;
using Engine;

namespace Bench;

/// <summary>
/// What a match costs a client: an update without drawing, a frame rendered offscreen, entering the match, and what stays
/// in memory after leaving.
/// </summary>
sealed class GameFigures : IFigures
{
    const double Frame = 1 / 60.0;

    static readonly int[] toys = [110, 100, 120, 130, 140, 150, 160, 170, 4101, 4702];

    public string Area => "match";

    public IEnumerable<Figure> Measure()
    {
        SampleState.Begin();
        // A sound device decodes music on its own thread. Without one, it would slow down the frames, so there is no music.
        SettingManager.Instance.Music = 0;
        Enter(moving: true);
        // Run long enough for each footstep sound to have been played once.
        Run(900);
        foreach (var figure in Bench.Measure.Updates("match.update", 600, Step)) yield return figure;
        using (var window = new GameWindow("bench", hidden: true))
        {
            foreach (var figure in Bench.Measure.Frames("match.draw", window, Step)) yield return figure;
            yield return new("match.memory", Process.GetCurrentProcess().WorkingSet64 / 1e6, "MB");
        }

        Leave();
        var (objects, memory) = MeasureRemaining();
        var entries = new double[100];
        for (var i = 0; i < entries.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            Enter(moving: false);
            entries[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Run(10);
            Leave();
        }
        Array.Sort(entries);
        var (objectsNow, memoryNow) = MeasureRemaining();
        yield return new("match.enter", entries[entries.Length / 2], "ms");
        yield return new("match.left.objects", objectsNow - objects, "objects after a hundred matches");
        yield return new("match.left.memory", (memoryNow - memory) / 1e3, "kB after a hundred matches");
    }

    static void Enter(bool moving)
    {
        var random = new Random(1);
        var match = new SampleMatch { Mode = 10 };
        for (var i = 0; i < toys.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / toys.Length);
            match.Toys.Add(new()
            {
                ClassId = toys[i], Name = $"Toy {i}", Faction = i % 2, Pos = new(sin * 3, 0, cos * 3), Yaw = i * 36 + 90, Runs = moving,
            });
        }
        for (var i = 0; i < 60; i++)
        {
            var position = new Vector3(random.NextSingle() * 20 - 10, 0, random.NextSingle() * 12 - 6);
            match.Things.Add(new() { ClassId = i % 4 == 0 ? 301 + i % 13 : 500, Pos = position });
        }
        match.Enter();
        Scenes.Load("Match");
        Run(2);
    }

    static void Leave()
    {
        MeManager.Instance!.ResetGame();
        Scenes.Load("Splash");
        Run(2);
    }

    static (int Objects, long Memory) MeasureRemaining()
    {
        for (var i = 0; i < 2; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        return (Scenes.All().Count(), GC.GetTotalMemory(true));
    }

    static void Run(int frames)
    {
        for (var i = 0; i < frames; i++) Step();
    }

    static void Step() => Loop.Step(Frame);
}
