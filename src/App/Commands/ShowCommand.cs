using System.Text.Json.Nodes;
using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>
/// Shows one template by itself: in a picture, to a script, or in a window to try it. A practice server is behind it, where the sample
/// player has friends and things.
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
        if (options["picture"] is not { } picture) return Play(name);
        if (name == "all") return ShowAll(picture);
        var names = name.EndsWith('/') || name.EndsWith('*') ? TemplatePreview.Names(name.TrimEnd('*')) : [name];
        if (names.Length == 0) throw new OptionException($"There is nothing in {name}.");
        Save(CaptureSheet(names), picture);
        return errorCount == 0 ? 0 : 1;
    }

    int Play(string name)
    {
        var script = options["script"];
        if (script == null && !GameWindow.IsDisplayAvailable())
            throw new OptionException("There is no screen here. With --picture FILE.png a picture is drawn.");
        using var host = new WindowHost(options, script) { BeforeFrame = server.Turn };
        Begin(name, Languages[0]);
        if (script == null) host.Run();
        while (host.IsOpen) host.Step(1.0 / Time.TargetFrameRate);
        return Math.Max(host.Close(), Math.Min(errorCount, 1));
    }

    // ---- pictures

    /// <summary>Takes one or many things, in one or many languages and with one or many changes, each at one or many moments.</summary>
    Texture CaptureSheet(string[] names)
    {
        var frames = (int)options.GetNumber("frames", 1, least: 1, most: 100);
        var views = (from name in names from language in Languages from change in Changes select (name, language, change)).ToArray();
        // Several things have a row of moments each.
        var columns = views.Length > 1 && frames > 1 ? frames : 0;
        using var photographer = new ScreenshotRenderer(options, preview.Step, views.Length * frames, columns) { Antialias = views.Length == 1 };
        var pictures = new List<Texture>();
        foreach (var (name, language, change) in views)
        {
            List<string> caption = [];
            if (names.Length > 1) caption.Add(Path.GetFileName(name));
            if (Languages.Length > 1) caption.Add(language[..2]);
            if (Changes.Length > 1) caption.Add($"{change.First().Value}");
            Begin(name, language, change);
            pictures.AddRange(CaptureFrames(photographer, frames, caption));
            foreach (var mistake in TextOverflowCheck.Run()) Console.WriteLine($"{name}, {language}: {mistake}");
        }
        return photographer.CreateSheet(pictures);
    }

    /// <summary>
    /// Takes what is shown, once or again and again. The first picture bears the caption, all of several bear their time.
    /// </summary>
    List<Texture> CaptureFrames(ScreenshotRenderer photographer, int frames, List<string> caption)
    {
        var every = options.GetNumber("every", 0.1);
        var wait = options.GetNumber("seconds", 1);
        if (options["do"] is { } steps)
        {
            photographer.Play(wait, steps);
            wait = 0;
        }
        var pictures = new List<Texture>();
        for (var i = 0; i < frames; i++)
        {
            var moment = frames > 1 ? $"{wait + i * every:0.00}" : "";
            if (i == 0) pictures.Add(photographer.Capture(wait, string.Join(' ', [.. caption, moment])));
            else pictures.Add(photographer.Capture(every, moment));
        }
        return pictures;
    }

    /// <summary>
    /// Draws every scene, match and template into a folder, and names those that fail, show nothing or have texts that don't fit.
    /// </summary>
    int ShowAll(string folder)
    {
        using var photographer = new ScreenshotRenderer(options, preview.Step);
        var drawn = 0;
        var bad = 0;
        var unseen = File.ReadAllLines(Path.Combine(ContentFolder.Path, "Samples", "unseen.txt"));
        foreach (var (name, language) in from name in TemplatePreview.Names() from language in Languages select (name, language))
        {
            var before = errorCount;
            Begin(name, language);
            var picture = photographer.Capture(options.GetNumber("seconds", 1));
            var file = name.Replace('/', '-') + (Languages.Length > 1 ? $"-{language[..2]}" : "");
            Save(picture, Path.Combine(folder, $"{file}.png"));
            drawn++;
            List<string> problems = [.. TextOverflowCheck.Run()];
            if (!picture.Pixels.ContainsAnyExcept(picture[0, 0]) && !unseen.Contains(name)) problems.Add("shows nothing");
            if (errorCount > before) problems.Add("has errors");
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
            // A name, and its values one after the other.
            var members = options.GetList("with", ';').Select(part => part.Split('=', ',')).ToArray();
            if (members.Any(member => member.Length < 2))
                throw new OptionException($"--with is written as Weapon=301,302 and not {options["with"]}.");
            var most = members.Select(member => member.Length - 1).DefaultIfEmpty(1).Max();
            return [.. Enumerable.Range(1, most).Select(number => new JsonObject(members.Select(member => ValueOf(member, number))))];
        }
    }

    /// <summary>Of one with fewer values the last holds on.</summary>
    static KeyValuePair<string, JsonNode?> ValueOf(string[] member, int number)
    {
        var word = member[Math.Min(number, member.Length - 1)];
        return new(member[0], double.TryParse(word, out var value) ? value : word);
    }

    void Begin(string name, string language, JsonObject? change = null)
    {
        var player = options["player"] ?? "player";
        SampleState.Begin(player, server.Clock, server.Network, options.Has("marks"));
        var languages = LanguageManager.Instance.GetLanguageList();
        if (!languages.Contains(language)) throw new OptionException($"There is no language {language}, only {string.Join(", ", languages)}.");
        SettingManager.Instance.Language = language;
        // The server lets nobody in again and again without a pause.
        server.Clock.Turn(1);
        if (player != "none") Connect(SampleState.Load(player));
        preview.Show(name, options["match"], change ?? []);
    }

    /// <summary>Lets the sample player into the server, where he finds his friends, talk and notices.</summary>
    void Connect(Player me)
    {
        var around = SampleNeighbours.Load();
        me.IsGM |= options.Has("marks");
        // Somebody who has just come knows nobody.
        var known = me.Name == "" ? [] : around.People;
        var fans = known.FindAll(other => other.Follows);
        var followed = known.FindAll(other => other.IsFollowed);
        me.FansCount = fans.Count;
        me.FollowersCount = followed.Count;
        me.BothFollowCount = fans.Intersect(followed).Count();
        foreach (var other in around.People) server.Server.Add(other.Player, fans.Contains(other) ? [me.Id] : []);
        server.Server.Add(me, followed.Select(other => other.Player.Id));
        server.Server.ImportMessages(around.Talk, around.Notices);
        foreach (var picture in me.ImageURLDict.Values)
        {
            var folder = picture!.ImageType == ImageType.Spray ? "Spray/200" : "PlayerIcon/pi";
            var side = PictureFile.LongestSide(picture.ImageType);
            server.Server.Add(picture.FileName, Resources.Find<Texture>($"{folder}{picture.Index}")!.CreateResized(side, side).ToPng());
        }

        SampleState.Connect(server.Server.LoginWithoutPassword(me.Id));
        for (var frame = 0; ConnectManager.Instance.Status != ConnectStatus.Success; frame++)
        {
            if (frame > 100) throw new InvalidOperationException("The sample player doesn't reach the server.");
            preview.Step(1.0 / Time.TargetFrameRate);
        }
    }
}
