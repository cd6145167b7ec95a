using Base;
using Client;
using Engine;

namespace App;

/// <summary>Shows one template by itself: in a picture, to a script, or in a window to try it.</summary>
static class ShowCommand
{
    static readonly HandClock clock = new();
    static int errors;

    public static int Run(Options options)
    {
        var name = options.Word(1, "the name of a template");
        Loop.Log.Written += (level, _) => { if (level == LogLevel.Error) errors++; };

        if (options["picture"] is not { } picture) return Play(options, name);

        if (name == "all") return ShowAll(options, picture);
        Save(name.EndsWith('/') ? TakeFolder(options, name) : TakeMotion(options, name), picture);
        return errors == 0 ? 0 : 1;
    }

    /// <summary>One thing, at several moments if that was asked for.</summary>
    static Texture TakeMotion(Options options, string name)
    {
        var (frames, every, time) = ((int)options.Number("frames", 1, least: 1, most: 100), options.Number("every", 0.1), options.Number("seconds", 1));
        using var photographer = new Photographer(options, Step, frames) { Smooth = true };
        Begin(options, name);
        return photographer.Sheet([.. Enumerable.Range(0, frames).Select(i => photographer.Take(i == 0 ? time : every, frames == 1 ? "" : $"{time + i * every:0.00}"))]);
    }

    /// <summary>All things of a folder, with a row for each when several moments were asked for.</summary>
    static Texture TakeFolder(Options options, string folder)
    {
        var names = Stage.Names(folder);
        if (names.Length == 0) throw new OptionException($"There is nothing in {folder}.");
        var (frames, every, time) = ((int)options.Number("frames", 1, least: 1, most: 12), options.Number("every", 0.1), options.Number("seconds", 0.4));
        using var photographer = new Photographer(options, Step, names.Length * frames, frames > 1 ? frames : 0);
        var pictures = new List<Texture>();
        foreach (var name in names)
        {
            Begin(options, name);
            for (var i = 0; i < frames; i++) pictures.Add(photographer.Take(i == 0 ? time : every, i == 0 ? name[folder.Length..] : $"{time + i * every:0.00}"));
        }
        return photographer.Sheet(pictures);
    }

    static int Play(Options options, string name)
    {
        var script = options["script"];
        if (script == null && !GameWindow.FindScreen()) throw new OptionException("There is no screen here. With --picture FILE.png a picture is drawn.");
        using var host = new WindowHost(options, script) { Turning = clock.Turn };
        Begin(options, name);
        if (script == null) host.Run();
        while (host.IsOpen) host.Step(1.0 / Time.FrameRate);
        return Math.Max(host.Close(), Math.Min(errors, 1));
    }

    static void Step(double seconds)
    {
        clock.Turn(seconds);
        Loop.Step(seconds);
    }

    static void Begin(Options options, string name)
    {
        SampleState.Begin(options["player"] ?? "player", clock);
        SettingManager.Instance.Language = options["language"] ?? "en_US";
        Stage.Show(name, options["match"]);
    }

    static void Save(Texture picture, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, picture.ToPng());
    }

    /// <summary>Draws every scene, match and template into a folder, and names those that fail or show nothing.</summary>
    static int ShowAll(Options options, string folder)
    {
        using var photographer = new Photographer(options, Step);
        var (drawn, bad) = (0, 0);
        foreach (var name in Stage.Names())
        {
            var before = errors;
            Begin(options, name);
            var picture = photographer.Take(options.Number("seconds", 0.4));
            Save(picture, Path.Combine(folder, name.Replace('/', '-') + ".png"));
            drawn++;
            var isEmpty = !picture.Pixels.ContainsAnyExcept(picture[0, 0]);
            if (errors == before && !isEmpty) continue;
            bad++;
            Console.WriteLine($"{name}: {(isEmpty ? "shows nothing" : "has errors")}");
        }
        Console.WriteLine($"{drawn} pictures, {bad} problems");
        return bad == 0 ? 0 : 1;
    }
}
