using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>
/// Shows one template by itself: in a picture, to a script, or in a window to try it. A practice server is behind it, where the sample player has
/// friends and things.
/// </summary>
sealed class ShowCommand : IDisposable
{
    readonly Options options;
    readonly NearServer server = new();
    int errors;

    ShowCommand(Options options)
    {
        this.options = options;
        Loop.Log.Written += CountError;
    }

    public static int Run(Options options)
    {
        using var command = new ShowCommand(options);
        return command.Show(options.Word(1, "the name of a template"));
    }

    public void Dispose()
    {
        Loop.Log.Written -= CountError;
        server.Dispose();
    }

    void CountError(LogLevel level, string message)
    {
        if (level == LogLevel.Error) errors++;
    }

    int Show(string name)
    {
        if (options["picture"] is not { } picture) return Play(name);
        if (name == "all") return ShowAll(picture);
        Save(name.EndsWith('/') ? TakeFolder(name) : TakeMotion(name), picture);
        return errors == 0 ? 0 : 1;
    }

    int Play(string name)
    {
        var script = options["script"];
        if (script == null && !GameWindow.FindScreen()) throw new OptionException("There is no screen here. With --picture FILE.png a picture is drawn.");
        using var host = new WindowHost(options, script) { Turning = server.Turn };
        Begin(name);
        if (script == null) host.Run();
        while (host.IsOpen) host.Step(1.0 / Time.FrameRate);
        return Math.Max(host.Close(), Math.Min(errors, 1));
    }

    // ---- pictures

    /// <summary>One thing, at several moments if that was asked for.</summary>
    Texture TakeMotion(string name)
    {
        var (frames, every, time) = ((int)options.Number("frames", 1, least: 1, most: 100), options.Number("every", 0.1), options.Number("seconds", 1));
        using var photographer = new Photographer(options, Step, frames) { Smooth = true };
        Begin(name);
        return photographer.Sheet([.. Enumerable.Range(0, frames).Select(i => photographer.Take(i == 0 ? time : every, frames == 1 ? "" : $"{time + i * every:0.00}"))]);
    }

    /// <summary>All things of a folder, with a row for each when several moments were asked for.</summary>
    Texture TakeFolder(string folder)
    {
        var names = Stage.Names(folder);
        if (names.Length == 0) throw new OptionException($"There is nothing in {folder}.");
        var (frames, every, time) = ((int)options.Number("frames", 1, least: 1, most: 12), options.Number("every", 0.1), options.Number("seconds", 0.4));
        using var photographer = new Photographer(options, Step, names.Length * frames, frames > 1 ? frames : 0);
        var pictures = new List<Texture>();
        foreach (var name in names)
        {
            Begin(name);
            for (var i = 0; i < frames; i++) pictures.Add(photographer.Take(i == 0 ? time : every, i == 0 ? name[folder.Length..] : $"{time + i * every:0.00}"));
        }
        return photographer.Sheet(pictures);
    }

    /// <summary>Draws every scene, match and template into a folder, and names those that fail or show nothing.</summary>
    int ShowAll(string folder)
    {
        using var photographer = new Photographer(options, Step);
        var (drawn, bad) = (0, 0);
        foreach (var name in Stage.Names())
        {
            var before = errors;
            Begin(name);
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

    static void Save(Texture picture, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, picture.ToPng());
    }

    // ---- the game behind it

    void Begin(string name)
    {
        var player = options["player"] ?? "player";
        SampleState.Begin(player, server.Clock, server.Network);
        SettingManager.Instance.Language = options["language"] ?? "en_US";
        if (player != "none") Connect(SampleState.Load(player));
        Stage.Show(name, options["match"]);
    }

    /// <summary>Lets the sample player into the server, where he finds his friends, talk and notices.</summary>
    void Connect(Player me)
    {
        var around = SampleNeighbours.Load();
        // Somebody who has just come knows nobody.
        var known = me.Name == "" ? [] : around.People;
        var (fans, followed) = (known.FindAll(other => other.Follows), known.FindAll(other => other.IsFollowed));
        (me.FansCount, me.FollowersCount, me.BothFollowCount) = (fans.Count, followed.Count, fans.Intersect(followed).Count());
        foreach (var other in around.People) server.Server.Add(other.Player, fans.Contains(other) ? [me.Id] : []);
        server.Server.Add(me, followed.Select(other => other.Player.Id));
        server.Server.Say(around.Talk, around.Notices);
        // waits for OSSManager: the player's pictures are put into its store

        SampleState.Connect(server.Server.LetIn(me.Id));
        for (var frame = 0; ConnectManager.Instance.Status != ConnectStatus.Success; frame++)
        {
            if (frame > 100) throw new InvalidOperationException("The sample player doesn't reach the server.");
            Step(1.0 / Time.FrameRate);
        }
    }

    void Step(double seconds)
    {
        server.Turn(seconds);
        Loop.Step(seconds);
    }
}
