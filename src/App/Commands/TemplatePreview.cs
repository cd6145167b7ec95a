using System.Numerics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>
/// Sets up what a template needs to be visible by itself: a canvas for UI elements, a camera and sunlight for 3D objects.
/// </summary>
/// <param name="isPlayed">Whether there will be input. Matches then run on the server, so that they react to it.</param>
sealed class TemplatePreview(InProcessServer server, bool isPlayed)
{
    /// <summary>Returns the names of all scenes, sample matches and templates that show something by themselves.</summary>
    /// <param name="folder">The beginning of the names, or "" for all.</param>
    public static string[] GetNames(string folder = "")
    {
        ComponentCatalogue.Add(typeof(GameApp).Assembly);
        var scenes = TemplateCheck.GetNames("Scene").Where(name => name is not ("Boot" or "Splash"));
        return
        [
            .. scenes.Concat(SampleMatch.Names).Where(HasPrefix),
            .. TemplateCheck.GetNames("Prefabs").Where(HasPrefix)
                .Where(name => Templates.Find(name) is { } template && HasVisibleContent(template)),
        ];

        bool HasPrefix(string name) => name.StartsWith(folder, StringComparison.Ordinal);
    }

    static bool HasVisibleContent(SceneObject template)
    {
        if (template.Get<TriggerInfo>() != null || template.FindInChildren<Renderer>() != null) return true;
        return template.FindInChildren<Element>() is not (null or NoDrawingRayCast);
    }

    static IEnumerable<string> MapNames => ContentFiles.Shipped.List("Bundles/Config/Map").Where(name => name != "legend");

    /// <summary>Advances the server and the game by one frame.</summary>
    public void Step(double seconds)
    {
        server.Advance(seconds);
        Loop.Step(seconds);
    }

    /// <param name="match">The sample match that the player is in. If null, a default one is used where a match is needed.</param>
    /// <param name="changes">Changes to the first toy of the match.</param>
    public void Show(string name, string? match, JsonObject changes)
    {
        if (MapNames.Contains(name))
        {
            ShowMap(name);
            return;
        }
        if (SampleMatch.Names.Contains(name))
        {
            if (match != null && match != name)
                throw new OptionException($"{name} is a sample match itself, so leave out --match {match}.");
            match = name;
        }
        else if (FindMode(name) != null) match ??= "brawl";
        if (match != null) Enter(match, name, changes);
        else if (TemplateCheck.GetNames("Scene").Contains(name)) Load(name);
        if (Scenes.Current == name || match == name) return;

        var template = Find(name) ?? throw new OptionException($"There is no scene, match, window or template {name}.{Hint(name)}");
        if (template.Get<TriggerInfo>() != null) ShowEffect(template, name);
        else if (template.Get<PopupWindow>() != null)
        {
            // Windows are shown on top of the lobby, as when the player opens them.
            if (Scenes.Current == "" && MeManager.MainPlayer != null) Load("Lobby");
            WindowOpeners.Open(Path.GetFileName(name));
        }
        else if (template.Get<UIModel>() is { } model) ShowModel(model.myClassId);
        else if (template.Area != null) ShowElement(template);
        else ShowObject(template);
    }

    /// <summary>Returns the mode whose matches take place in a scene, or null if there is none.</summary>
    static GameInfo? FindMode(string scene) => GameManager.Instance.GameInfoDict.Values.FirstOrDefault(mode => mode.SceneName == scene);

    /// <summary>Finds a template. Windows are in a folder of their own, which can be left out of the name.</summary>
    static SceneObject? Find(string name)
    {
        var window = Resources.Files.Find($"Bundles/Prefabs/{name}") == null ? Templates.Find($"NewUI/{name}") : null;
        return window ?? Templates.Find(name);
    }

    /// <summary>Opens a map in the map editor. Each change of its grid is printed, so that it can be copied into the map's file.</summary>
    static void ShowMap(string name)
    {
        var painter = Templates.Copy("Scene/MapPaint", prepare: board => board.Get<MapPainter>()!.myMapName = name)!.Get<MapPainter>()!;
        painter.OnTextExported += Console.WriteLine;
    }

    void Enter(string match, string name, JsonObject changes)
    {
        if (!SampleMatch.Names.Contains(match))
            throw new OptionException($"There is no sample match {match}.{Spelling.Hint(match, SampleMatch.Names)}");
        var sample = SampleMatch.Load(match);
        // A sample match belongs to one mode. To show another mode's scene, put the toys into a match of that mode.
        if (sample.Scene != name && FindMode(name) is { } sceneMode) sample.Mode = sceneMode.ClassId;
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
        catch (Exception error) when (error is JsonException or InvalidDataException)
        {
            throw new OptionException($"{match}: {error.Message}");
        }
    }

    static void Load(string scene)
    {
        if (scene == MySceneManager.Instance.myGameCompleteScene) SampleMatch.SetSampleResult();
        Scenes.Load(scene);
        Loop.Step(0);
    }

    /// <summary>Suggests names if the folder of a template is missing or its name is misspelt.</summary>
    static string Hint(string name)
    {
        string[] names = [.. TemplateCheck.GetNames("Scene"), .. SampleMatch.Names, .. MapNames, .. TemplateCheck.GetNames("Prefabs")];
        var inOtherFolders = names.Where(other => other.EndsWith($"/{name}", StringComparison.OrdinalIgnoreCase)).ToArray();
        if (inOtherFolders.Length > 0) return $" Did you mean {string.Join(" or ", inOtherFolders)}?";
        return Spelling.Hint(name, names.Concat(names.Select(other => Path.GetFileName(other))));
    }

    /// <summary>
    /// Shows an effect in a match, because effects need a target and a source: the player's toy, and an opponent who aims at it.
    /// </summary>
    void ShowEffect(SceneObject template, string name)
    {
        if (Scenes.Current == "") Enter("effect", "Match", []);
        for (var i = 0; i < 3; i++) Loop.Step(1.0 / Time.TargetFrameRate);
        EffectSample.Play(template, Path.GetFileName(name));
    }

    /// <summary>Shows the model of a toy or weapon on a stage, as windows do.</summary>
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
        var background = new SceneObject("Ground", canvas);
        // Keep the background transparent if there is a match behind it.
        if (Scenes.Current == "") background.Add<Image>().Colour = Colour.Parse("#8FB6D9");
        else background.Add<NoDrawingRayCast>().Target = false;
        background.Area!.Stretch();
        var element = template.Copy(canvas);
        Fill(element, background);
        return element;
    }

    /// <summary>Fills an element with sample data that its parent would normally provide, so that there is something to see.</summary>
    static void Fill(SceneObject element, SceneObject background)
    {
        if (element.Get<Group>() is { } group) group.Opacity = 1;
        const int rank = 7;
        foreach (var badge in element.FindAllInChildren<RankSetter>()) badge.SetRank(rank);
        foreach (var stars in element.FindAllInChildren<RankStar>())
            stars.Init(rank, PlayerRankManager.Instance.RankScoreList[rank - 2] + 4);
        foreach (var picture in element.FindAllInChildren<RemoteIcon>()) picture.Init(MeManager.MainPlayer?.Icon ?? "PlayerIcon/pi0");
        var image = MeManager.MainPlayer?.ImageURLDict.Values.FirstOrDefault();
        if (image != null) element.Get<RemoteImageItem>()?.Init(image);
        element.Get<AwardPanel>()?.Init(
            new() { [PlayerItemType.Exp] = 640, [PlayerItemType.Money] = 170, [PlayerItemType.Medal] = 3 },
            new() { [MoneyReason.Win] = 120, [MoneyReason.Mvp] = 50 });
        foreach (var picture in element.FindAllInChildren<GameImage>()) picture.Init(GameManager.Instance.GameInfoList[^1]);
        if (element.Get<FocusMask>() is { } mask) mask.Hole = new SceneObject("Hole", background).Add<Image>().Obj;
        FillTexts(element);
    }

    static void FillTexts(SceneObject element)
    {
        const string placeholder = "Words";
        if (element.Get<RobotTalkText>() is { } line)
        {
            if (line.myContent == "") line.myContent = placeholder;
            line.Init();
            line.Talk();
            return;
        }
        foreach (var text in element.FindAllInChildren<Text>())
            if (text.Content == "" && text.Obj.FindInParents<InputField>() == null) text.Content = placeholder;
    }

    static void ShowObject(SceneObject template)
    {
        var obj = template.Copy();
        Loop.Step(1.0 / Time.TargetFrameRate);
        if (Camera.Main != null) return;
        var (min, max) = GetBounds(obj);
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = 26;
        // Look from the front and slightly from above. Toys and weapons face along the z axis, but objects on a map face the match camera.
        var yaw = obj.Get<MyGameObject>() is not (null or MyCharacter or Weapon) ? 25 : 205;
        var rotation = Space.Rotation(18, yaw, 0);
        var size = MathF.Max((max - min).Length(), 0.2f);
        camera.Far = MathF.Max(camera.Far, size * 3);
        camera.Obj.Rotation = rotation;
        // The sun shines from behind the camera.
        if (Scenes.Find<WorldLight>() == null) new SceneObject("Light") { LocalAngles = new(0, yaw, 0) }.Add<WorldLight>();
        camera.Obj.Position = (min + max) / 2 - Space.ToDirection(rotation) * size * 2.2f;
    }

    static (Vector3 Min, Vector3 Max) GetBounds(SceneObject obj)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var renderer in obj.FindAllInChildren<Renderer>())
            (min, max) = (Vector3.Min(min, renderer.WorldBounds.Min), Vector3.Max(max, renderer.WorldBounds.Max));
        return min.X > max.X ? (-Vector3.One, Vector3.One) : (min, max);
    }
}
