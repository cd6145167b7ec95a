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
        var names = name.EndsWith('/') ? Stage.Names(name) : [name];
        if (names.Length == 0) throw new OptionException($"There is nothing in {name}.");
        Save(TakeSheet(names), picture);
        return errors == 0 ? 0 : 1;
    }

    int Play(string name)
    {
        var script = options["script"];
        if (script == null && !GameWindow.FindScreen()) throw new OptionException("There is no screen here. With --picture FILE.png a picture is drawn.");
        using var host = new WindowHost(options, script) { Turning = server.Turn };
        Begin(name, Languages[0]);
        if (script == null) host.Run();
        while (host.IsOpen) host.Step(1.0 / Time.FrameRate);
        return Math.Max(host.Close(), Math.Min(errors, 1));
    }

    // ---- pictures

    /// <summary>Takes one or many things in one or many languages, each at one or many moments.</summary>
    Texture TakeSheet(string[] names)
    {
        var (languages, frames) = (Languages, (int)options.Number("frames", 1, least: 1, most: 100));
        var (every, began) = (options.Number("every", 0.1), options.Number("seconds", 1));
        var (views, pictures) = (names.Length * languages.Length, new List<Texture>());
        // Several things have a row of moments each.
        using var photographer = new Photographer(options, Step, views * frames, views > 1 && frames > 1 ? frames : 0) { Smooth = views == 1 };
        foreach (var name in names)
            foreach (var language in languages)
            {
                Begin(name, language);
                var wait = began;
                if (options["do"] is { } steps)
                {
                    photographer.Play(began, steps);
                    wait = 0;
                }
                for (var i = 0; i < frames; i++)
                {
                    var moment = frames > 1 ? $"{wait + i * every:0.00}" : "";
                    var caption = i > 0 || views == 1 ? moment : $"{name[(name.LastIndexOf('/') + 1)..]} {(languages.Length > 1 ? language[..2] : "")} {moment}";
                    pictures.Add(photographer.Take(i == 0 ? wait : every, caption));
                }
                foreach (var mistake in Proofreader.Read()) Console.WriteLine($"{name}, {language}: {mistake}");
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
            Begin(name, Languages[0]);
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

    string[] Languages => (options["language"] ?? "en_US").Split(',');

    void Begin(string name, string language)
    {
        var player = options["player"] ?? "player";
        SampleState.Begin(player, server.Clock, server.Network);
        SettingManager.Instance.Language = language;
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
