namespace Engine;

/// <summary>Draws what cameras see and canvases paint with the graphics card.</summary>
sealed class FrameDrawer
{
    public void Begin() { }
    public void Draw(CameraView view) { }
    public void Paint(ICanvas canvas) { }
    public void End() { }
}
