using System.Text.Json.Nodes;
using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>
/// The "show" command, which shows a single template: in an image, to a script, or in a window to try it out. It runs a practice server on
/// which the sample player has friends and possessions.
/// </summary>
sealed class ShowCommand : IDisposable
{
    readonly Options options;
    readonly InProcessServer server;
    readonly TemplatePreview preview;
    int errorCount;

    ShowCommand(Options options)
    {
        this.options = options;
        server = new(marks: options.Has("marks"));
        preview = new(server, isPlayed: options.Has("do") || !options.Has("picture"));
        Loop.Log.MessageLogged += CountError;
    }

    public static int Run(Options options)
    {
        using var command = new ShowCommand(options);
        return command.Show(options.GetArgument(1, "the name of a template"));
    }

    public void Dispose()
    {
        Loop.Log.MessageLogged -= CountError;
        server.Dispose();
    }

    void CountError(LogLevel level, string message)
    {
        if (level == LogLevel.Error) errorCount++;
    }

    int Show(string name)
    {
        if (options["picture"] is not { } imageFile) return Play(name);
        if (name == "all") return ShowAll(imageFile);
        var names = name.EndsWith('/') || name.EndsWith('*') ? TemplatePreview.GetNames(name.TrimEnd('*')) : [name];
        if (names.Length == 0) throw new OptionException($"Nothing matches {name}.");
        Save(CaptureSheet(names), imageFile);
        return errorCount == 0 ? 0 : 1;
    }

    int Play(string name)
    {
        var script = options["script"];
        if (script == null && !GameWindow.IsDisplayAvailable())
            throw new OptionException("There is no display. Add --picture FILE.png to save a screenshot instead.");
        using var host = new WindowHost(options, script) { BeforeFrame = server.Advance };
        Begin(name, Languages[0]);
        if (script == null) host.Run();
        while (host.IsOpen) host.Step(1.0 / Time.TargetFrameRate);
        return Math.Max(host.Close(), Math.Min(errorCount, 1));
    }

    // ---- images

    /// <summary>Captures each template in each language and with each change, at one or more points in time, on one sheet.</summary>
    Texture CaptureSheet(string[] names)
    {
        var frames = (int)options.GetNumber("frames", 1, min: 1, max: 100);
        var views = (from name in names from language in Languages from change in Changes select (name, language, change)).ToArray();
        // If there are several views with several frames, each view gets its own row.
        var columns = views.Length > 1 && frames > 1 ? frames : 0;
        using var renderer = new ScreenshotRenderer(options, preview.Step, views.Length * frames, columns)
        {
            Antialias = views.Length == 1
        };
        var images = new List<Texture>();
        foreach (var (name, language, change) in views)
        {
            List<string> caption = [];
            if (names.Length > 1) caption.Add(Path.GetFileName(name));
            if (Languages.Length > 1) caption.Add(language[..2]);
            if (Changes.Length > 1) caption.Add($"{change.First().Value}");
            Begin(name, language, change);
            images.AddRange(CaptureFrames(renderer, frames, caption));
            foreach (var problem in TextOverflowCheck.Run()) Console.WriteLine($"{name}, {language}: {problem}");
        }
        return renderer.CreateSheet(images);
    }

    /// <summary>
    /// Takes one or more screenshots of the current scene. The first has the caption; if there are several, each has its time.
    /// </summary>
    List<Texture> CaptureFrames(ScreenshotRenderer renderer, int frames, List<string> caption)
    {
        var every = options.GetNumber("every", 0.1);
        var wait = options.GetNumber("seconds", 1);
        if (options["do"] is { } steps)
        {
            renderer.Play(wait, steps);
            wait = 0;
        }
        var images = new List<Texture>();
        for (var i = 0; i < frames; i++)
        {
            var time = frames > 1 ? $"{wait + i * every:0.00}" : "";
            if (i == 0) images.Add(renderer.Capture(wait, string.Join(' ', [.. caption, time])));
            else images.Add(renderer.Capture(every, time));
        }
        return images;
    }

    /// <summary>
    /// Saves images of all scenes, matches and templates to a folder, and reports those that have errors, show nothing or contain text that
    /// doesn't fit.
    /// </summary>
    int ShowAll(string folder)
    {
        using var renderer = new ScreenshotRenderer(options, preview.Step);
        var total = 0;
        var failed = 0;
        var expectedEmpty = File.ReadAllLines(Path.Combine(ContentFolder.Path, "Samples", "unseen.txt"));
        foreach (var (name, language) in from name in TemplatePreview.GetNames() from language in Languages select (name, language))
        {
            var errorsBefore = errorCount;
            Begin(name, language);
            var image = renderer.Capture(options.GetNumber("seconds", 1));
            var file = name.Replace('/', '-') + (Languages.Length > 1 ? $"-{language[..2]}" : "");
            Save(image, Path.Combine(folder, $"{file}.png"));
            total++;
            List<string> problems = [.. TextOverflowCheck.Run()];
            if (!image.Pixels.ContainsAnyExcept(image[0, 0]) && !expectedEmpty.Contains(name)) problems.Add("shows nothing");
            if (errorCount > errorsBefore) problems.Add("has errors");
            if (problems.Count > 0) failed++;
            foreach (var problem in problems) Console.WriteLine($"{name}, {language}: {problem}");
        }
        Console.WriteLine($"{total} pictures, {failed} problems");
        return failed == 0 ? 0 : 1;
    }

    static void Save(Texture image, string file)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, image.ToPng());
    }

    // ---- the game and its server

    string[] Languages => (options["language"] ?? "en_US").Split(',');

    /// <summary>
    /// The changes given by "--with". For example, "Weapon=301,302;Press=Attack" makes two, one for each weapon, and both press the button.
    /// </summary>
    JsonObject[] Changes
    {
        get
        {
            // Each entry is the name of a member, followed by its values.
            var members = options.GetList("with", ';').Select(part => part.Split('=', ',')).ToArray();
            if (members.Any(member => member.Length < 2))
                throw new OptionException($"--with needs changes such as Weapon=301,302, not {options["with"]}.");
            var count = members.Select(member => member.Length - 1).DefaultIfEmpty(1).Max();
            return [.. Enumerable.Range(1, count).Select(number => new JsonObject(members.Select(member => GetValue(member, number))))];
        }
    }

    /// <summary>
    /// Returns a member's value in one of the changes. If it has fewer values than other members, the last one is repeated.
    /// </summary>
    static KeyValuePair<string, JsonNode?> GetValue(string[] member, int index)
    {
        var text = member[Math.Min(index, member.Length - 1)];
        return new(member[0], double.TryParse(text, out var value) ? value : text);
    }

    void Begin(string name, string language, JsonObject? change = null)
    {
        var player = options["player"] ?? "player";
        SampleState.Begin(player, server.Clock, server.Network, options.Has("marks"));
        var languages = LanguageManager.Instance.GetLanguageList();
        if (!languages.Contains(language))
            throw new OptionException($"There is no language {language}, only {string.Join(", ", languages)}.");
        SettingManager.Instance.Language = language;
        // The server limits how often a player can connect, so let some time pass.
        server.Clock.Advance(1);
        if (player != "none") Connect(SampleState.Load(player));
        preview.Show(name, options["match"], change ?? []);
    }

    /// <summary>Connects the sample player to the server, after adding the player's friends, chat messages and notices to it.</summary>
    void Connect(Player me)
    {
        var neighbours = SampleNeighbours.Load();
        me.IsGM |= options.Has("marks");
        // A player without a name is new and doesn't know anybody yet.
        var acquaintances = me.Name == "" ? [] : neighbours.People;
        var fans = acquaintances.FindAll(other => other.Follows);
        var followed = acquaintances.FindAll(other => other.IsFollowed);
        me.FansCount = fans.Count;
        me.FollowersCount = followed.Count;
        me.BothFollowCount = fans.Intersect(followed).Count();
        foreach (var other in neighbours.People) server.Server.Add(other.Player, fans.Contains(other) ? [me.Id] : []);
        server.Server.Add(me, followed.Select(other => other.Player.Id));
        server.Server.ImportMessages(neighbours.Talk, neighbours.Notices);
        foreach (var image in me.ImageURLDict.Values)
        {
            var folder = image!.ImageType == ImageType.Spray ? "Spray/200" : "PlayerIcon/pi";
            var size = PictureFile.GetMaxSide(image.ImageType);
            server.Server.Add(image.FileName, Resources.Find<Texture>($"{folder}{image.Index}")!.CreateResized(size, size).ToPng());
        }

        SampleState.Connect(server.Server.LoginWithoutPassword(me.Id));
        for (var frame = 0; ConnectManager.Instance.Status != ConnectStatus.Success; frame++)
        {
            if (frame > 100) throw new InvalidOperationException("The sample player couldn't connect to the server in time.");
            preview.Step(1.0 / Time.TargetFrameRate);
        }
    }
}
