using Client;
using Common;
using Engine;

namespace App;

/// <summary>Shows one template by itself: in a picture, to a script, or in a window to try it.</summary>
static class ShowCommand
{
    public static int Run(Options options)
    {
        var name = options.Word(1, "the name of a template");
        Loop.Log.Written += (level, _) => { if (level == Base.LogLevel.Error) errors++; };

        if (options["picture"] is not { } picture) return Play(options, name);

        var (width, height) = options.Size;
        using var window = new GameWindow("Tumblix", width, height, hidden: true);
        if (name == "all") return ShowAll(options, window, picture);
        // A single picture has time for smooth edges.
        window.Samples = 4;
        Draw(options, window, name, picture, options.Number("seconds", 1));
        return errors == 0 ? 0 : 1;
    }

    static int errors;

    static int Play(Options options, string name)
    {
        var script = options["script"];
        if (script == null && !GameWindow.FindScreen()) throw new OptionException("There is no screen here. With --picture FILE.png a picture is drawn.");
        using var host = new WindowHost(options, script);
        Begin(options, name);
        if (script == null) host.Run();
        while (host.IsOpen) host.Step(1.0 / Time.FrameRate);
        return Math.Max(host.Close(), Math.Min(errors, 1));
    }

    static void Begin(Options options, string name)
    {
        SampleState.Begin(options["player"] ?? "player");
        SettingManager.Instance.Language = options["language"] ?? "en_US";
        // The scene of a match shows the one that the player is in.
        if (GameManager.Instance.GameInfoDict.Values.FirstOrDefault(mode => mode.SceneName == name) is { } mode)
        {
            var match = SampleMatch.Load(options["match"] ?? "match");
            // The sample belongs to one mode; in the scene of another its toys stand in that one's match.
            if (GameManager.Instance.GetGameInfo(match.Mode)?.SceneName != name) match.Mode = mode.ClassId;
            match.Enter();
        }
        Stage.Show(name);
    }

    static Texture Draw(Options options, GameWindow window, string name, string picture, double seconds)
    {
        Begin(options, name);
        Loop.Run(Math.Max(seconds, 1.0 / Time.FrameRate));
        var drawn = window.TakePicture();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(picture))!);
        File.WriteAllBytes(picture, drawn.ToPng());
        return drawn;
    }

    /// <summary>Draws every scene and template into a folder, and names those that fail or show nothing.</summary>
    static int ShowAll(Options options, GameWindow window, string folder)
    {
        var (drawn, bad) = (0, 0);
        foreach (var name in Stage.Names())
        {
            var before = errors;
            var picture = Draw(options, window, name, Path.Combine(folder, name.Replace('/', '-') + ".png"), options.Number("seconds", 0.4));
            drawn++;
            var isEmpty = Stage.MustBeSeen && !picture.Pixels.ContainsAnyExcept(picture[0, 0]);
            if (errors == before && !isEmpty) continue;
            bad++;
            Console.WriteLine($"{name}: {(isEmpty ? "shows nothing" : "has errors")}");
        }
        Console.WriteLine($"{drawn} pictures, {bad} problems");
        return bad == 0 ? 0 : 1;
    }
}
