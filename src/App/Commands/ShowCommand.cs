using Client;
using Common;
using Engine;

namespace App;

/// <summary>Draws one template by itself into a picture.</summary>
static class ShowCommand
{
    public static int Run(Options options)
    {
        var name = options.Word(1, "the name of a template");
        var picture = options["picture"] ?? throw new OptionException("show needs --picture FILE.png.");
        Loop.Log.Written += (level, _) => { if (level == Base.LogLevel.Error) errors++; };

        var (width, height) = options.Size;
        using var window = new GameWindow("Tumblix", width, height, hidden: true);
        if (name == "all") return ShowAll(options, window, picture);
        // A single picture has time for smooth edges.
        window.Samples = 4;
        Draw(options, window, name, picture, options.Number("seconds", 1));
        return errors == 0 ? 0 : 1;
    }

    static int errors;

    static Texture Draw(Options options, GameWindow window, string name, string picture, double seconds)
    {
        SampleState.Begin(options["player"] ?? "player");
        SettingManager.Instance.Language = options["language"] ?? "en_US";
        // The scene of a match shows the one that the player is in.
        if (GameManager.Instance.GameInfoDict.Values.Any(mode => mode.SceneName == name)) SampleMatch.Load(options["match"] ?? "match").Enter();
        Stage.Show(name);
        Loop.Run(Math.Max(seconds, 1.0 / Time.FrameRate));
        var drawn = window.TakePicture();
        File.WriteAllBytes(picture, drawn.ToPng());
        return drawn;
    }

    /// <summary>Draws every scene and template into a folder, and names those that fail or show nothing.</summary>
    static int ShowAll(Options options, GameWindow window, string folder)
    {
        Directory.CreateDirectory(folder);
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
