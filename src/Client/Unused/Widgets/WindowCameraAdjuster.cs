using Engine;

namespace Client;

/// <summary>Keeps the camera of a window's own world just above the camera that its elements lie on.</summary>
public sealed class WindowCameraAdjuster : Component
{
    public Camera myCamera;

    protected override void WhenStarted() =>
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), HandleWindowChanged);

    void HandleWindowChanged()
    {
        if (Obj.FindInParents<Canvas>() is not { Camera: { } drawing } || myCamera.Depth == drawing.Depth + 1) return;
        myCamera.Depth = drawing.Depth + 1;
        Loop.Log.Info($"Adjust Camera Depth:{myCamera.Depth}");
    }
}
