namespace Engine;

/// <summary>Shows a texture or a part of it: photos, maps, the view of a camera.</summary>
public class RawImage : Element
{
    public Texture? Texture;

    /// <summary>The visible part, from 0 to 1 on each axis. Beyond that, the texture repeats if it can.</summary>
    public Rect Part = Rect.Unit;

    protected internal override void Paint(Painter painter)
    {
        if (Texture != null) painter.DrawImage(Texture, Rect, Colour, Part);
    }
}
