using System.Diagnostics;
using Base;

namespace Bench;

/// <summary>How long players wait from the start of the program until they can press a button.</summary>
sealed class StartFigures : IFigures
{
    const int Runs = 5;

    public string Area => "start";

    public IEnumerable<Figure> Measure()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix").FullName;
        var script = Path.Combine(folder, "start.script");
        File.WriteAllText(script, "wait LoginPanel/Front/Ready/Play");
        var times = new List<double>();
        for (var run = 0; run < Runs; run++)
        {
            var clock = Stopwatch.StartNew();
            using var game = Process.Start(new ProcessStartInfo(Path.Combine(ContentFolder.Root, "artifacts/bin/App/release/Tumblix"),
                ["--script", script, "--realtime", "--data", folder, "--pictures", folder]) { RedirectStandardError = true })!;
            game.StandardError.ReadToEnd();
            game.WaitForExit();
            if (game.ExitCode == 0) times.Add(clock.Elapsed.TotalSeconds);
        }
        Directory.Delete(folder, recursive: true);
        if (times.Count > 0) yield return new("start.login", times.Order().ElementAt(times.Count / 2), "s (under 3)");
    }
}
