/*
 * Measures the garbage, start time and drawing cost of effects in a sample match. Measure enters
 * the match and then works in a fixed order: garbage without and with statuses, single hits, a
 * drawn fight, and the scene after its effects are destroyed. Each part starts from the state that
 * the one before leaves, so the order matters. Loop.Step advances the game by a sixtieth of a
 * second however long that really takes, and only the local function Draw shows frames in a
 * window.
 */
using System.Diagnostics;
using Client;
using Engine;

namespace Bench;

/// <summary>
/// What effects cost in a fight of eight toys: each has a visible status, all hit each other, and now and then a bomb explodes.
/// </summary>
sealed class EffectFigures : IFigures
{
    const double Frame = 1 / 60.0;

    /// <summary>The effects of statuses: stars, fire, fog, a bubble, water, hunger, a hot mouth, and having just respawned.</summary>
    static readonly int[] statusEffects = [41003, 41015, 41016, 41006, 41017, 41021, 41023, 41022];

    /// <summary>
    /// The fixed seed gives the same sequence of victims and weights in each run.
    /// </summary>
    readonly Random random = new(1);

    public string Area => "effects";

    public IEnumerable<Figure> Measure()
    {
        SampleState.Begin();
        SettingManager.Instance.Music = 0;
        SampleMatch.Load("brawl").Enter();
        Scenes.Load("Match");
        Run(3);
        var toys = MyGame.Instance!.myCharacters.Select(entity => entity.MyCharacter!.Obj).ToArray();
        // Must be measured before the statuses start, because only the difference is charged to
        // the effects. Chance can make that difference negative, hence the limit of 0 below.
        var baseline = MeasureGarbage();
        // Each toy gets a status of its own, so the match may not have more toys than
        // statusEffects has entries.
        for (var i = 0; i < toys.Length; i++) TriggerManager.Instance!.ExecuteTrigger(statusEffects[i], toys[i], toys[i]);
        yield return new("effects.garbage", Math.Max(0, MeasureGarbage() - baseline), "bytes per frame added by running effects");

        yield return new("effects.hit", MeasureHit(toys), "ms to start a heavy hit with all its effects");

        using var window = new GameWindow("bench", hidden: true);
        foreach (var figure in Draw("effects.draw", frame => Fight(toys, frame))) yield return figure;
        // Measure the same scene without effects, to show what they cost.
        foreach (var effect in Scenes.All().Where(obj => obj.Get<TriggerInfo>() != null).ToArray()) effect.DestroyNow();
        foreach (var figure in Draw("effects.calm", _ => { })) yield return figure;

        IEnumerable<Figure> Draw(string name, Action<int> prepare)
        {
            // These frames are shown but not counted, which keeps the cost of the first ones out
            // of the figures.
            for (var i = 0; i < 60; i++) Show(i);
            var frames = new List<(double Time, int Calls, int Triangles)>();
            // The namespace is needed, because Measure alone would mean the method of this class.
            var work = Bench.Measure.Work;
            var time = Stopwatch.StartNew();
            while (time.Elapsed.TotalSeconds < 5)
            {
                var start = Stopwatch.GetTimestamp();
                // The number of counted frames is the frame number, so Fight starts again at 0
                // here, with a heavy hit and an explosion.
                Show(frames.Count);
                frames.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, window.DrawStats.DrawCalls, window.DrawStats.Triangles));
            }
            yield return new(name, frames.Count / time.Elapsed.TotalSeconds, "frames per second");
            yield return new(name + ".work", (Bench.Measure.Work - work).TotalMilliseconds / frames.Count, "ms of CPU time per frame");
            yield return new(name + ".slowest", frames.Max(frame => frame.Time), "ms for the slowest frame");
            yield return new(name + ".calls", frames.Max(frame => frame.Calls), "draw calls in the worst frame");
            yield return new(name + ".triangles", frames.Max(frame => frame.Triangles), "triangles in the worst frame");

            void Show(int frame)
            {
                prepare(frame);
                Loop.Step(Frame);
                Bench.Measure.Present(window);
            }
        }
    }

    /// <summary>Hits fifteen times per second. Every tenth hit comes with an explosion.</summary>
    void Fight(SceneObject[] toys, int frame)
    {
        if (frame % 4 == 0)
        {
            // Next excludes its upper limit, so the weight is 1, 2 or 3. The first toy is the
            // source of all hits, even of those on itself.
            var weight = frame % 40 == 0 ? 3 : random.Next(1, 4);
            Hit(toys[random.Next(toys.Length)], toys[0], weight);
        }
        if (frame % 40 == 0) TriggerManager.ExecuteTrigger(Templates.Find("Trigger/Bang"), toys[random.Next(toys.Length)], toys[0]);
    }

    static double MeasureHit(SceneObject[] toys)
    {
        var times = new double[200];
        for (var i = 0; i < times.Length; i++)
        {
            var time = Stopwatch.StartNew();
            Hit(toys[i % toys.Length], toys[0], 3);
            times[i] = time.Elapsed.TotalMilliseconds;
            // Lets a tenth of a second of game time pass between hits, outside the measured time.
            Run(6);
        }
        // Takes the median, so that a few slow hits don't distort the result.
        return times.Order().ElementAt(times.Length / 2);
    }

    static void Hit(SceneObject toy, SceneObject source, int weight)
    {
        var effect = TriggerManager.Instance!.myGlobalDamageTrigger;
        TriggerManager.ExecuteTrigger(effect, toy, source, param: new() { ["weight"] = weight, ["own"] = weight });
    }

    static double MeasureGarbage()
    {
        // Run long enough for all lists to reach their final size.
        Run(600);
        // Counts only what this thread allocates. The division by a double keeps fractions: 600
        // bytes in 1200 frames give 0.5.
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        Run(1200);
        return (GC.GetAllocatedBytesForCurrentThread() - bytes) / 1200.0;
    }

    static void Run(int frames)
    {
        for (var i = 0; i < frames; i++) Loop.Step(Frame);
    }
}
