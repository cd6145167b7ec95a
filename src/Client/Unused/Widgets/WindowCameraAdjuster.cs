using Engine;

namespace Client;

/// <summary>Makes the camera for a window's 3D content draw directly after the camera for the window's elements.</summary>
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
