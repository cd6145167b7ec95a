namespace Engine;

/// <summary>Shows the view of a camera, so that objects of the world can appear between UI elements.</summary>
public sealed class CameraImage : RawImage
{
    public Camera Camera;

    /// <summary>Pixels of the texture per pixel of the screen.</summary>
    public float ResolutionScale = 1;

    /// <summary>Sets the target before the first frame is drawn. Without one, the camera would draw to the screen.</summary>
    protected internal override void WhenCreated() => Fit();

    protected internal override void LateFrame() => Fit();

    protected internal override void WhenDestroyed()
    {
        if (Camera.IsAlive()) Camera.Target = null;
        (Texture as RenderTexture)?.Release();
    }

    void Fit()
    {
        var size = Obj.Area!.Size * Screen.Scale * ResolutionScale;
        var (width, height) = ((int)MathF.Max(MathF.Ceiling(size.X), 1), (int)MathF.Max(MathF.Ceiling(size.Y), 1));
        if ((Texture?.Width, Texture?.Height) == (width, height)) return;
        (Texture as RenderTexture)?.Release();
        Texture = Camera.Target = new RenderTexture(width, height, Obj.Name);
    }
}
