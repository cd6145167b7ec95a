namespace Engine;

/// <summary>Shows a texture, or a part of it: photos, maps, what a camera sees.</summary>
public class RawImage : Element
{
    public Texture? Texture;

    /// <summary>The part that is shown, from 0 to 1 each way; beyond that the texture repeats if it can.</summary>
    public Rect Part = Rect.Unit;

    protected internal override void Paint(Painter painter)
    {
        if (Texture != null) painter.DrawImage(Texture, Rect, Colour, Part);
    }
}
