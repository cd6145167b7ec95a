using System.Numerics;
using Base;

namespace Engine;

/// <summary>
/// The root of UI elements. It fills the screen, and its centre is the origin of the elements' world space. Later siblings are
/// painted on top of earlier ones, and children on top of their parents.
/// </summary>
public sealed class Canvas : Component, INeedsArea, ICanvas
{
    /// <summary>High enough to be painted, too low to change a pixel.</summary>
    const float InvisibleOpacity = 0.0015f;

    static readonly List<Canvas> enabledCanvases = [];

    /// <summary>What is painted of an object that isn't visible yet.</summary>
    enum PrewarmMode { None, All, TextOnly }

    readonly List<SceneObject> objectsToPrewarm = [];

    /// <summary>Canvases with a higher order cover those with a lower one.</summary>
    public int Order;

    /// <summary>The camera on whose image the elements are painted; null to paint them on the screen, on top of all cameras.</summary>
    public Camera? Camera;

    int ICanvas.Order => Order;
    Camera? ICanvas.Camera => Camera.OrNull();

    void ICanvas.Paint(Painter painter)
    {
        Paint(painter, Obj, 1, null, Size / 2);
        foreach (var obj in objectsToPrewarm)
            if (obj.IsAlive()) Paint(painter, obj, InvisibleOpacity, null, Size / 2, PrewarmMode.All);
        objectsToPrewarm.Clear();
    }

    /// <summary>
    /// Paints an inactive object invisibly in the next frame, so that its images and glyphs are loaded by the time it is shown. If objects
    /// within it are inactive themselves, only their text is painted, because many of their images may never be needed.
    /// </summary>
    public void Prewarm(SceneObject obj) => objectsToPrewarm.Add(obj);

    /// <summary>Size of the screen in interface units, or of the texture that the camera draws to in pixels.</summary>
    public Vector2 Size => Camera?.Target is { } target ? new(target.Width, target.Height) : Screen.Size;

    /// <summary>All enabled canvases, from bottom to top. The canvases of cameras lie below the ones on the screen.</summary>
    public static IReadOnlyList<Canvas> All =>
        enabledCanvases.StableSortBy(static canvas => canvas.Order)
            .StableSortBy(static canvas => canvas.Camera.OrNull()?.Depth ?? float.MaxValue);

    protected internal override void WhenEnabled()
    {
        enabledCanvases.Add(this);
        RenderLoop.Add(this);
        Screen.Resized += Fit;
        Fit();
    }

    protected internal override void WhenDisabled()
    {
        enabledCanvases.Remove(this);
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

    /// <summary>Converts a point on the screen to the elements' world space.</summary>
    public static Vector3 ToWorld(Vector2 screen) => new(screen - Screen.Size / 2, 0);

    /// <summary>Converts a point in the elements' world space to the screen, in interface units from the lower left.</summary>
    public static Vector2 ToScreen(Vector3 world) => new Vector2(world.X, world.Y) + Screen.Size / 2;

    static void Paint(
        Painter painter, SceneObject obj, float opacity, Material? material, Vector2 centre, PrewarmMode prewarm = PrewarmMode.None)
    {
        if (!obj.Active && prewarm == PrewarmMode.None) return;
        if (prewarm == PrewarmMode.None) ApplyGroups(obj, ref opacity, ref material);
        if (opacity <= 0.001f) return;

        var matrix = obj.Matrix;
        matrix.M41 += centre.X;
        matrix.M42 += centre.Y;
        painter.Transform = matrix;
        PaintElements(painter, obj, opacity, material, onlyText: prewarm == PrewarmMode.TextOnly);
        var mask = GetMask(obj);
        if (mask is { Shape: { } shape }) painter.PushMask(shape, obj.Area!.Rect);
        else if (mask != null) painter.PushClip(obj.Area!.Rect);
        foreach (var child in obj.Children)
            Paint(painter, child, opacity, material, centre, prewarm == PrewarmMode.All && !child.Active ? PrewarmMode.TextOnly : prewarm);
        if (mask != null) painter.PopClip();
    }

    static void ApplyGroups(SceneObject obj, ref float opacity, ref Material? material)
    {
        foreach (var component in obj.Components)
        {
            if (component is not Group { Enabled: true } group) continue;
            opacity *= group.Opacity;
            material = group.Material ?? material;
        }
    }

    static Mask? GetMask(SceneObject obj)
    {
        Mask? mask = null;
        foreach (var component in obj.Components)
            if (component is Mask { Enabled: true } found) mask = found;
        return mask;
    }

    static void PaintElements(Painter painter, SceneObject obj, float opacity, Material? material, bool onlyText)
    {
        foreach (var component in obj.Components)
        {
            if (component is not Element { Enabled: true } element || onlyText && element is not Text) continue;
            painter.Tint = Colour.White.WithAlpha(element is { LooksDisabled: true } and not Text ? opacity / 2 : opacity);
            painter.Material = element.Material ?? material;
            try { element.Paint(painter); }
            catch (Exception error)
            {
                element.Enabled = false;
                ComponentLifecycle.LogFailure(element, nameof(Element.Paint), error);
            }
        }
    }

    /// <summary>Returns the topmost element under a point on the screen that pointers can hit, or null.</summary>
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
        var isTarget = false;
        var point = obj.ToLocal(world);
        var isInside = obj.Area is { } area && area.Contains(new(point.X, point.Y));
        foreach (var component in obj.Components)
        {
            if (!component.Enabled) continue;
            if (component is Group { Target: false } || component is Mask && !isInside) return null;
            if (component is Element { Target: true } element && isInside && element.Covers(new(point.X, point.Y))) isTarget = true;
        }
        for (var i = obj.Children.Count - 1; i >= 0; i--)
            if (Hit(obj.Children[i], world) is { } hit) return hit;
        return isTarget ? obj : null;
    }
}
