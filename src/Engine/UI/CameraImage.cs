namespace Engine;

/// <summary>Shows what a camera sees, so that things of the world can lie between interface elements.</summary>
public sealed class CameraImage : RawImage
{
    public Camera Camera;

    /// <summary>Dots of the picture for each dot of the screen.</summary>
    public float ResolutionScale = 1;

    /// <summary>Before anything is drawn: without a picture to fill, the camera would fill the screen.</summary>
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
