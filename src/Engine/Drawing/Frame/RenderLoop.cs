namespace Engine;

/// <summary>The render loop, which draws all cameras in their order, each followed by its canvases.</summary>
public static class RenderLoop
{
    static readonly List<ICanvas> canvases = [];
    static readonly List<CameraView> views = [];
    static bool isAttached;

    /// <summary>
    /// The renderer in use; null while there is no window or its rendering is turned off. Cameras then only compute visibility.
    /// </summary>
    internal static FrameRenderer? ActiveRenderer { get; set; }

    public static void Add(ICanvas canvas)
    {
        Attach();
        canvases.Add(canvas);
    }

    public static void Remove(ICanvas canvas) => canvases.Remove(canvas);

    internal static void Attach()
    {
        if (isAttached) return;
        isAttached = true;
        Loop.Drawing += Draw;
    }

    static void Draw()
    {
        var cameras = Camera.All;
        while (views.Count < cameras.Count) views.Add(new());
        if (views.Count > cameras.Count) views.RemoveRange(cameras.Count, views.Count - cameras.Count);
        for (var i = 0; i < cameras.Count; i++) views[i].Build(cameras[i]);
        Renderer.NotifyVisibility();
        if (ActiveRenderer is not { } renderer) return;

        canvases.StableSortBy(static canvas => canvas.Order);
        renderer.Begin(views);
        for (var i = 0; i < cameras.Count; i++)
        {
            renderer.Draw(views[i]);
            PaintCanvases(renderer, cameras[i]);
            renderer.FinishCamera(cameras[i]);
        }
        PaintCanvases(renderer, null);
        renderer.End();
    }

    static void PaintCanvases(FrameRenderer renderer, Camera? camera)
    {
        foreach (var canvas in canvases)
            if (canvas.Camera == camera) renderer.Paint(canvas);
    }
}
