using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// The root of interface elements. It fills the screen; its middle is the origin of the elements' world. Later siblings are
/// painted above earlier ones, and what an object holds above the object itself.
/// </summary>
public sealed class Canvas : Component, INeedsArea, ICanvas
{
    /// <summary>Enough to be painted, too little to change a dot.</summary>
    const float InvisibleOpacity = 0.0015f;

    static readonly List<Canvas> all = [];

    /// <summary>What is painted of something that nobody sees yet.</summary>
    enum PrewarmMode { None, All, TextOnly }

    readonly List<SceneObject> prewarmed = [];

    /// <summary>Canvases with higher numbers lie above those with lower ones.</summary>
    public int Order;

    /// <summary>The camera whose picture the elements lie on; none for the whole screen, above all cameras.</summary>
    public Camera? Camera;

    int ICanvas.Order => Order;
    Camera? ICanvas.Camera => Camera.OrNull();

    void ICanvas.Paint(Painter painter)
    {
        Paint(painter, Obj, 1, Size / 2);
        foreach (var obj in prewarmed)
            if (obj.IsAlive()) Paint(painter, obj, InvisibleOpacity, Size / 2, PrewarmMode.All);
        prewarmed.Clear();
    }

    /// <summary>
    /// Paints something that is switched off in the next frame, so that nobody sees it. When it is needed, its pictures and letters are
    /// at hand; of what is switched off within it only the letters, for many of its pictures may never be needed.
    /// </summary>
    public void Prewarm(SceneObject obj) => prewarmed.Add(obj);

    /// <summary>The screen's size in interface units; on a camera that draws into a picture, the picture's in its dots.</summary>
    public Vector2 Size => Camera?.Target is { } picture ? new(picture.Width, picture.Height) : Screen.Size;

    /// <summary>All canvases in play, from the lowest to the highest: those of cameras lie below those of the screen.</summary>
    public static IReadOnlyList<Canvas> All =>
        all.StableSortBy(static canvas => canvas.Order).StableSortBy(static canvas => canvas.Camera.OrNull()?.Depth ?? float.MaxValue);

    protected internal override void WhenEnabled()
    {
        all.Add(this);
        RenderLoop.Add(this);
        Screen.Resized += Fit;
        Fit();
    }

    protected internal override void WhenDisabled()
    {
        all.Remove(this);
        RenderLoop.Remove(this);
        Screen.Resized -= Fit;
    }

    void Fit()
    {
        var area = Obj.Area!;
        area.AnchorMin = area.AnchorMax = area.Pivot = new(0.5f);
        area.SizeDelta = Size;
        area.AnchoredPosition = Vector2.Zero;
    }

    /// <summary>Where a point of the screen lies in the world of the elements.</summary>
    public static Vector3 ToWorld(Vector2 screen) => new(screen - Screen.Size / 2, 0);

    /// <summary>Where a point of the elements' world lies on the screen, in interface units from the lower left.</summary>
    public static Vector2 ToScreen(Vector3 world) => new Vector2(world.X, world.Y) + Screen.Size / 2;

    static void Paint(Painter painter, SceneObject obj, float opacity, Vector2 middle, PrewarmMode ahead = PrewarmMode.None)
    {
        if (!obj.Active && ahead == PrewarmMode.None) return;
        if (ahead == PrewarmMode.None) opacity *= OpacityOf(obj);
        if (opacity <= 0.001f) return;

        var place = obj.Matrix;
        place.M41 += middle.X;
        place.M42 += middle.Y;
        painter.Place = place;
        PaintElements(painter, obj, opacity, onlyLetters: ahead == PrewarmMode.TextOnly);
        var mask = MaskOf(obj);
        if (mask is { Shape: { } shape }) painter.PushMask(shape, obj.Area!.Rect);
        else if (mask != null) painter.PushClip(obj.Area!.Rect);
        foreach (var child in obj.Children)
            Paint(painter, child, opacity, middle, ahead == PrewarmMode.All && !child.Active ? PrewarmMode.TextOnly : ahead);
        if (mask != null) painter.PopClip();
    }

    static float OpacityOf(SceneObject obj)
    {
        var opacity = 1f;
        foreach (var component in obj.Components)
            if (component is Group { Enabled: true } group) opacity *= group.Opacity;
        return opacity;
    }

    static Mask? MaskOf(SceneObject obj)
    {
        Mask? mask = null;
        foreach (var component in obj.Components)
            if (component is Mask { Enabled: true } own) mask = own;
        return mask;
    }

    static void PaintElements(Painter painter, SceneObject obj, float opacity, bool onlyLetters)
    {
        foreach (var component in obj.Components)
        {
            if (component is not Element { Enabled: true } element || onlyLetters && element is not Text) continue;
            painter.Tint = Colour.White.WithAlpha(element is { LooksDisabled: true } and not Text ? opacity / 2 : opacity);
            painter.Material = element.Material;
            try { element.Paint(painter); }
            catch (Exception error)
            {
                element.Enabled = false;
                ComponentLifecycle.LogFailure(element, nameof(Element.Paint), error);
            }
        }
    }

    /// <summary>The topmost element under a point of the screen that pointers can hit.</summary>
    public static SceneObject? Hit(Vector2 screen)
    {
        var world = ToWorld(screen);
        var canvases = All;
        for (var i = canvases.Count - 1; i >= 0; i--)
            if (canvases[i].Camera?.Target == null && Hit(canvases[i].Obj, world) is { } hit) return hit;
        return null;
    }

    static SceneObject? Hit(SceneObject obj, Vector3 world)
    {
        if (!obj.Active || obj.IsPendingDestroy) return null;
        var target = false;
        var point = obj.ToLocal(world);
        var inside = obj.Area is { } area && area.Contains(new(point.X, point.Y));
        foreach (var component in obj.Components)
        {
            if (!component.Enabled) continue;
            if (component is Group { Target: false } || component is Mask && !inside) return null;
            if (component is Element { Target: true } element && inside && element.Covers(new(point.X, point.Y))) target = true;
        }
        for (var i = obj.Children.Count - 1; i >= 0; i--)
            if (Hit(obj.Children[i], world) is { } hit) return hit;
        return target ? obj : null;
    }
}
