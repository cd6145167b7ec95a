using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>Sets up what a single template needs to be seen: a canvas for elements, a camera and the sun for objects.</summary>
/// <param name="isPlayed">Whether somebody plays: then a match takes its course.</param>
sealed class TemplatePreview(InProcessServer server, bool isPlayed)
{
    /// <summary>The names of all scenes, sample matches and templates that have something to show by themselves.</summary>
    /// <param name="folder">How the names begin; "" for all.</param>
    public static string[] Names(string folder = "")
    {
        ComponentCatalogue.Add(typeof(GameApp).Assembly);
        var scenes = TemplateCheck.Names("Scene").Where(name => name is not ("Boot" or "Splash"));
        return
        [
            .. scenes.Concat(SampleMatch.Names).Where(IsIn),
            .. TemplateCheck.Names("Prefabs").Where(IsIn).Where(name => Templates.Find(name) is { } template && HasVisibleContent(template)),
        ];

        bool IsIn(string name) => name.StartsWith(folder, StringComparison.Ordinal);
    }

    static bool HasVisibleContent(SceneObject template)
    {
        if (template.Get<TriggerInfo>() != null || template.FindInChildren<Renderer>() != null) return true;
        return template.FindInChildren<Element>() is not (null or NoDrawingRayCast);
    }

    static IEnumerable<string> MapNames => ContentFiles.Shipped.List("Bundles/Config/Map").Where(name => name != "legend");

    /// <summary>Takes server and game on by one frame.</summary>
    public void Step(double seconds)
    {
        server.Turn(seconds);
        Loop.Step(seconds);
    }

    /// <param name="match">The sample match that the player is in; none for the usual one, where a match must be.</param>
    /// <param name="changes">What is otherwise with the first toy of the match.</param>
    public void Show(string name, string? match, JsonObject changes)
    {
        if (MapNames.Contains(name))
        {
            ShowMap(name);
            return;
        }
        if (SampleMatch.Names.Contains(name))
        {
            if (match != null && match != name) throw new OptionException($"{name} is a sample match itself, so leave out --match {match}.");
            match = name;
        }
        else if (FindMode(name) != null) match ??= "brawl";
        if (match != null) Enter(match, name, changes);
        else if (TemplateCheck.Names("Scene").Contains(name)) Load(name);
        if (Scenes.Current == name || match == name) return;

        var template = Find(name) ?? throw new OptionException($"There is no scene, match, window or template {name}.{Hint(name)}");
        if (template.Get<TriggerInfo>() != null) ShowEffect(template, name);
        else if (template.Get<PopupWindow>() != null)
        {
            // Windows lie over what the player sees when he opens them.
            if (Scenes.Current == "" && MeManager.MainPlayer != null) Load("Lobby");
            WindowOpeners.Open(Path.GetFileName(name));
        }
        else if (template.Get<UIModel>() is { } model) ShowModel(model.myClassId);
        else if (template.Area != null) ShowElement(template);
        else ShowObject(template);
    }

    /// <summary>The mode whose matches a scene shows.</summary>
    static GameInfo? FindMode(string scene) => GameManager.Instance.GameInfoDict.Values.FirstOrDefault(mode => mode.SceneName == scene);

    /// <summary>Windows stand in a folder of their own and are known by their names alone.</summary>
    static SceneObject? Find(string name)
    {
        var window = Resources.Files.Find($"Bundles/Prefabs/{name}") == null ? Templates.Find($"NewUI/{name}") : null;
        return window ?? Templates.Find(name);
    }

    /// <summary>Lays a map on the drawing board. Its changed grid is told for the file.</summary>
    static void ShowMap(string name)
    {
        var painter = Templates.Copy("Scene/MapPaint", place: board => board.Get<MapPainter>()!.myMapName = name)!.Get<MapPainter>()!;
        painter.OnTextExported += Console.WriteLine;
    }

    void Enter(string match, string name, JsonObject changes)
    {
        if (!SampleMatch.Names.Contains(match))
            throw new OptionException($"There is no sample match {match}.{Spelling.Hint(match, SampleMatch.Names)}");
        var sample = SampleMatch.Load(match);
        // The sample belongs to one mode; in the scene of another its toys stand in that one's match.
        if (sample.Scene != name && FindMode(name) is { } other) sample.Mode = other.ClassId;
        try
        {
            sample.ApplyChanges(changes);
            if (isPlayed || sample.NeedsServer) ServerSampleMatch.Enter(sample, server.Server, () => Step(1.0 / Time.TargetFrameRate));
            else
            {
                sample.Enter();
                Load(sample.Scene);
            }
        }
        catch (Exception mistake) when (mistake is JsonException or InvalidDataException)
        {
            throw new OptionException($"{match}: {mistake.Message}");
        }
    }

    static void Load(string scene)
    {
        if (scene == MySceneManager.Instance.myGameCompleteScene) SampleMatch.End();
        Scenes.Load(scene);
        Loop.Step(0);
    }

    /// <summary>Whoever forgets the folder of a template, or mistypes it, is told what he probably meant.</summary>
    static string Hint(string name)
    {
        string[] names = [.. TemplateCheck.Names("Scene"), .. SampleMatch.Names, .. MapNames, .. TemplateCheck.Names("Prefabs")];
        var elsewhere = names.Where(other => other.EndsWith($"/{name}", StringComparison.OrdinalIgnoreCase)).ToArray();
        if (elsewhere.Length > 0) return $" Did you mean {string.Join(" or ", elsewhere)}?";
        return Spelling.Hint(name, names.Concat(names.Select(other => Path.GetFileName(other))));
    }

    /// <summary>Effects are for somebody: the own toy of the match, aimed at by another.</summary>
    void ShowEffect(SceneObject template, string name)
    {
        if (Scenes.Current == "") Enter("effect", "Match", []);
        for (var i = 0; i < 3; i++) Loop.Step(1.0 / Time.TargetFrameRate);
        EffectSample.Play(template, Path.GetFileName(name));
    }

    /// <summary>Shows a toy or weapon as windows do.</summary>
    static void ShowModel(int classId)
    {
        new SceneObject("Models").Add<UIModelManager>();
        if (UIModelManager.Instance!.InstantiateModel(classId) is not { } model) return;
        var stage = ShowElement(Templates.Find("UI/Stage")!);
        model.Attach(stage.Find("Stage/Place")!);
        stage.FindInChildren<ModelViewer>()!.Init(model.Obj);
    }

    static SceneObject ShowElement(SceneObject template)
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var ground = new SceneObject("Ground", canvas);
        // In a match it lies over that.
        if (Scenes.Current == "") ground.Add<Image>().Colour = Colour.Parse("#8FB6D9");
        else ground.Add<NoDrawingRayCast>().Target = false;
        ground.Area!.Stretch();
        var shown = template.Copy(canvas);
        Fill(shown, ground);
        return shown;
    }

    /// <summary>Gives a part of something larger what it would get there, so that there is something to see.</summary>
    static void Fill(SceneObject part, SceneObject ground)
    {
        if (part.Get<Group>() is { } group) group.Opacity = 1;
        const int rank = 7;
        foreach (var badge in part.FindAllInChildren<RankSetter>()) badge.SetRank(rank);
        foreach (var stars in part.FindAllInChildren<RankStar>()) stars.Init(rank, PlayerRankManager.Instance.RankScoreList[rank - 2] + 4);
        foreach (var picture in part.FindAllInChildren<RemoteIcon>()) picture.Init(MeManager.MainPlayer?.Icon ?? "PlayerIcon/pi0");
        var image = MeManager.MainPlayer?.ImageURLDict.Values.FirstOrDefault();
        if (image != null) part.Get<RemoteImageItem>()?.Init(image);
        part.Get<AwardPanel>()?.Init(
            new() { [PlayerItemType.Exp] = 640, [PlayerItemType.Money] = 170, [PlayerItemType.Medal] = 3 },
            new() { [MoneyReason.Win] = 120, [MoneyReason.Mvp] = 50 });
        foreach (var picture in part.FindAllInChildren<GameImage>()) picture.Init(GameManager.Instance.GameInfoList[^1]);
        if (part.Get<FocusMask>() is { } mask) mask.Hole = new SceneObject("Hole", ground).Add<Image>().Obj;
        FillTexts(part);
    }

    static void FillTexts(SceneObject part)
    {
        const string words = "Words";
        if (part.Get<RobotTalkText>() is { } line)
        {
            if (line.myContent == "") line.myContent = words;
            line.Init();
            line.Talk();
            return;
        }
        foreach (var text in part.FindAllInChildren<Text>())
            if (text.Content == "" && text.Obj.FindInParents<InputField>() == null) text.Content = words;
    }

    static void ShowObject(SceneObject template)
    {
        var shown = template.Copy();
        Loop.Step(1.0 / Time.TargetFrameRate);
        if (Camera.Main != null) return;
        var (min, max) = BoundsOf(shown);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = 26;
        // From the front and a little from above. Toys and weapons look along z, but things of a map towards those who watch the match.
        var yaw = shown.Get<MyGameObject>() is not (null or MyCharacter or Weapon) ? 25 : 205;
        var rotation = Space.Rotation(18, yaw, 0);
        var size = MathF.Max((max - min).Length(), 0.2f);
        camera.Far = MathF.Max(camera.Far, size * 3);
        camera.Obj.Rotation = rotation;
        // The sun stands behind whoever looks.
        if (Scenes.Find<WorldLight>() == null) new SceneObject("Light") { LocalAngles = new(0, yaw, 0) }.Add<WorldLight>();
        camera.Obj.Position = (min + max) / 2 - Space.ToDirection(rotation) * size * 2.2f;
    }

    static (Vector3 Min, Vector3 Max) BoundsOf(SceneObject shown)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var renderer in shown.FindAllInChildren<Renderer>())
            (min, max) = (Vector3.Min(min, renderer.WorldBounds.Min), Vector3.Max(max, renderer.WorldBounds.Max));
        return min.X > max.X ? (-Vector3.One, Vector3.One) : (min, max);
    }
}
