namespace Engine;

/// <summary>Draws each frame: all cameras in their order, each with the canvases above it.</summary>
public static class RenderLoop
{
    static readonly List<ICanvas> canvases = [];
    static readonly List<CameraView> views = [];
    static bool attached;

    /// <summary>What draws; none as long as there is no window. Then cameras only find out what they would see.</summary>
    internal static FrameRenderer? ActiveRenderer { get; set; }

    public static void Add(ICanvas canvas)
    {
        Attach();
        canvases.Add(canvas);
    }

    public static void Remove(ICanvas canvas) => canvases.Remove(canvas);

    internal static void Attach()
    {
        if (attached) return;
        attached = true;
        Loop.Drawing += Draw;
    }

    static void Draw()
    {
        var cameras = Camera.All;
        while (views.Count < cameras.Count) views.Add(new());
        if (views.Count > cameras.Count) views.RemoveRange(cameras.Count, views.Count - cameras.Count);
        for (var i = 0; i < cameras.Count; i++) views[i].Build(cameras[i]);
        Renderer.NotifyVisibility();
        if (ActiveRenderer is not { } drawer) return;

        canvases.StableSortBy(static canvas => canvas.Order);
        drawer.Begin(views);
        for (var i = 0; i < cameras.Count; i++)
        {
            drawer.Draw(views[i]);
            PaintCanvases(drawer, cameras[i]);
            drawer.FinishCamera(cameras[i]);
        }
        PaintCanvases(drawer, null);
        drawer.End();
    }

    static void PaintCanvases(FrameRenderer drawer, Camera? camera)
    {
        foreach (var canvas in canvases)
            if (canvas.Camera == camera) drawer.Paint(canvas);
    }
}
