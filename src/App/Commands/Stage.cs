using System.Numerics;
using Client;
using Engine;

namespace App;

/// <summary>Sets up what a single template needs to be seen: a canvas for elements, a camera and the sun for objects.</summary>
static class Stage
{
    /// <summary>The names of all scenes and templates that have something to show by themselves.</summary>
    public static IEnumerable<string> Names() =>
        TemplateCheck.Names("Scene").Where(name => name is not ("Boot" or "Splash"))
            .Concat(TemplateCheck.Names("Prefabs").Where(name => Templates.Find(name) is { } template
                && (template.GetBelow<Element>() is { } and not NoDrawingRayCast || template.GetBelow<Renderer>() != null)));

    public static void Show(string name)
    {
        if (Resources.Files.Find($"Bundles/Scene/{name}") != null)
        {
            Scenes.Load(name);
            Loop.Step(0);
            return;
        }
        // Windows stand in a folder of their own and are known by their names alone.
        var template = (Resources.Files.Find($"Bundles/Prefabs/{name}") == null ? Templates.Find("NewUI/" + name) : null) ?? Templates.Find(name)
            ?? throw new OptionException($"There is no scene, window or template {name}.");
        if (template.Get<PopupWindow>() != null) WindowOpeners.OpenAsUsual(name[(name.LastIndexOf('/') + 1)..]);
        else if (template.Area != null) ShowElement(template);
        else ShowObject(template);
    }

    /// <summary>Whether what is on the stage must be seen; single elements may need words or a picture first.</summary>
    public static bool MustBeSeen => Scenes.Current != "" || WindowManager.Instance!.HasWindowPopup() || Scenes.Find<Renderer>() != null;

    static void ShowElement(SceneObject template)
    {
        var canvas = new SceneObject("Canvas");
        canvas.Add<Canvas>();
        var ground = new SceneObject("Ground", canvas).Add<Image>();
        ground.Colour = Base.Colour.Parse("#8FB6D9");
        ground.Obj.Area!.Stretch();
        template.Copy(canvas);
    }

    static void ShowObject(SceneObject template)
    {
        var shown = template.Copy();
        Loop.Step(1.0 / Time.FrameRate);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var renderer in shown.GetAllBelow<Renderer>())
            (min, max) = (Vector3.Min(min, renderer.WorldBounds.Min), Vector3.Max(max, renderer.WorldBounds.Max));
        if (min.X > max.X) (min, max) = (-Vector3.One, Vector3.One);

        if (Camera.Main != null) return;
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.FieldOfView = 26;
        // From the front, for things look along z, and a little from above.
        var rotation = Base.Space.Rotation(18, 205, 0);
        var size = MathF.Max((max - min).Length(), 0.2f);
        camera.Far = MathF.Max(camera.Far, size * 3);
        camera.Obj.Rotation = rotation;
        // The sun stands behind whoever looks.
        if (Scenes.Find<WorldLight>() == null) new SceneObject("Light") { LocalAngles = new(0, 205, 0) }.Add<WorldLight>();
        camera.Obj.Position = (min + max) / 2 - Base.Space.Rotate(rotation, Base.Space.Forward) * size * 2.4f;
    }
}
