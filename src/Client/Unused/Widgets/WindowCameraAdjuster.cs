using Engine;

namespace Client;

/// <summary>Keeps the camera for a window's 3D content directly in front of the camera that draws the window's elements.</summary>
public sealed class WindowCameraAdjuster : Component
{
    public Camera myCamera;

    protected override void WhenStarted() =>
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), HandleWindowChanged);

    void HandleWindowChanged()
    {
        if (Obj.FindInParents<Canvas>() is not { Camera: { } canvasCamera } || myCamera.Depth == canvasCamera.Depth + 1) return;
        myCamera.Depth = canvasCamera.Depth + 1;
        Loop.Log.Info($"Adjust Camera Depth:{myCamera.Depth}");
    }
}
