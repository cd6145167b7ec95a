using System.Diagnostics;
using Base;

namespace Bench;

/// <summary>How much memory the whole program needs while it plays a real match with its own server.</summary>
sealed class ProcessFigures : IFigures
{
    public string Area => "process";

    public IEnumerable<Figure> Measure()
    {
        var folder = Directory.CreateTempSubdirectory("tumblix-bench").FullName;
        try
        {
            var program = Path.Combine(ContentFolder.Root, "artifacts", "bin", "App", "release", "Tumblix");
            var script = Path.Combine(ContentFolder.Root, "tools", "Bench", "match.txt");
            using var game = Process.Start(program, ["--script", script, "--realtime", "--data", folder, "--pictures", folder]);
            var memory = 0L;
            // The script ends in the middle of the match, so the last value counts. A process that has just ended reports 0.
            while (!game.WaitForExit(250))
            {
                game.Refresh();
                if (game.WorkingSet64 is > 0 and var now) memory = now;
            }
            if (game.ExitCode != 0) throw new InvalidOperationException("The game couldn't enter the match.");
            yield return new("process.memory", memory / 1e6, "MB in a real match with its server (under 400)");
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
