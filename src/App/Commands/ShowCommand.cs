using System.Text.Json.Nodes;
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
    readonly NearServer server;
    readonly Stage stage;
    int errors;

    ShowCommand(Options options)
    {
        (this.options, server) = (options, new(marks: options.Has("marks")));
        stage = new(server, isPlayed: options.Has("do") || !options.Has("picture"));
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
        var names = name.EndsWith('/') || name.EndsWith('*') ? Stage.Names(name.TrimEnd('*')) : [name];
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

    /// <summary>Takes one or many things, in one or many languages and with one or many changes, each at one or many moments.</summary>
    Texture TakeSheet(string[] names)
    {
        var (frames, every, began) = ((int)options.Number("frames", 1, least: 1, most: 100), options.Number("every", 0.1), options.Number("seconds", 1));
        var views = (from name in names from language in Languages from change in Changes select (name, language, change)).ToArray();
        // Several things have a row of moments each.
        using var photographer = new Photographer(options, stage.Step, views.Length * frames, views.Length > 1 && frames > 1 ? frames : 0) { Smooth = views.Length == 1 };
        var pictures = new List<Texture>();
        foreach (var (name, language, change) in views)
        {
            Begin(name, language, change);
            var wait = began;
            if (options["do"] is { } steps)
            {
                photographer.Play(began, steps);
                wait = 0;
            }
            for (var i = 0; i < frames; i++)
            {
                string[] caption = [names.Length > 1 ? name[(name.LastIndexOf('/') + 1)..] : "", Languages.Length > 1 ? language[..2] : "", Changes.Length > 1 ? $"{change.First().Value}" : ""];
                var moment = frames > 1 ? $"{wait + i * every:0.00}" : "";
                pictures.Add(photographer.Take(i == 0 ? wait : every, i == 0 ? string.Join(' ', [.. caption.Where(word => word != ""), moment]) : moment));
            }
            foreach (var mistake in Proofreader.Read()) Console.WriteLine($"{name}, {language}: {mistake}");
        }
        return photographer.Sheet(pictures);
    }

    /// <summary>Draws every scene, match and template into a folder, and names those that fail, show nothing or have texts that don't fit.</summary>
    int ShowAll(string folder)
    {
        using var photographer = new Photographer(options, stage.Step);
        var (drawn, bad) = (0, 0);
        var unseen = File.ReadAllLines(Path.Combine(ContentFolder.Path, "Samples", "unseen.txt"));
        foreach (var (name, language) in from name in Stage.Names() from language in Languages select (name, language))
        {
            var before = errors;
            Begin(name, language);
            var picture = photographer.Take(options.Number("seconds", 1));
            Save(picture, Path.Combine(folder, name.Replace('/', '-') + (Languages.Length > 1 ? "-" + language[..2] : "") + ".png"));
            drawn++;
            List<string> problems = [.. Proofreader.Read()];
            if (!picture.Pixels.ContainsAnyExcept(picture[0, 0]) && !unseen.Contains(name)) problems.Add("shows nothing");
            if (errors > before) problems.Add("has errors");
            if (problems.Count > 0) bad++;
            foreach (var problem in problems) Console.WriteLine($"{name}, {language}: {problem}");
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

    /// <summary>"Weapon=301,302;Press=Attack" makes two: with each weapon, the button is pressed.</summary>
    JsonObject[] Changes
    {
        get
        {
            var changes = (options["with"] ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(part => part.Split('=', ',')).ToArray();
            if (changes.Any(change => change.Length < 2)) throw new OptionException($"--with is written as Weapon=301,302 and not {options["with"]}.");
            return [.. Enumerable.Range(1, changes.Select(change => change.Length - 1).DefaultIfEmpty(1).Max()).Select(number =>
                new JsonObject(changes.Select(change => KeyValuePair.Create(change[0], Value(change[Math.Min(number, change.Length - 1)])))))];

            static JsonNode? Value(string word) => double.TryParse(word, out var number) ? number : word;
        }
    }

    void Begin(string name, string language, JsonObject? change = null)
    {
        var player = options["player"] ?? "player";
        SampleState.Begin(player, server.Clock, server.Network, options.Has("marks"));
        SettingManager.Instance.Language = language;
        if (player != "none") Connect(SampleState.Load(player));
        stage.Show(name, options["match"], change ?? []);
    }

    /// <summary>Lets the sample player into the server, where he finds his friends, talk and notices.</summary>
    void Connect(Player me)
    {
        var around = SampleNeighbours.Load();
        me.IsGM |= options.Has("marks");
        // Somebody who has just come knows nobody.
        var known = me.Name == "" ? [] : around.People;
        var (fans, followed) = (known.FindAll(other => other.Follows), known.FindAll(other => other.IsFollowed));
        (me.FansCount, me.FollowersCount, me.BothFollowCount) = (fans.Count, followed.Count, fans.Intersect(followed).Count());
        foreach (var other in around.People) server.Server.Add(other.Player, fans.Contains(other) ? [me.Id] : []);
        server.Server.Add(me, followed.Select(other => other.Player.Id));
        server.Server.Say(around.Talk, around.Notices);
        foreach (var picture in me.ImageURLDict.Values)
        {
            var (folder, side) = (picture!.ImageType == ImageType.Spray ? "Spray/200" : "PlayerIcon/pi", PictureFile.LongestSide(picture.ImageType));
            server.Server.Add(picture.FileName, Resources.Find<Texture>($"{folder}{picture.Index}")!.Resized(side, side).ToPng());
        }

        SampleState.Connect(server.Server.LetIn(me.Id));
        for (var frame = 0; ConnectManager.Instance.Status != ConnectStatus.Success; frame++)
        {
            if (frame > 100) throw new InvalidOperationException("The sample player doesn't reach the server.");
            stage.Step(1.0 / Time.FrameRate);
        }
    }
}
