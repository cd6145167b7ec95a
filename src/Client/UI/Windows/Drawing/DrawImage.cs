using Common;
using Engine;

namespace Client;

/// <summary>A drawing and its editing operations.</summary>
public sealed class DrawImage
{
    /// <param name="source">The initial content, or null for an empty drawing.</param>
    public DrawImage(int size, Texture? source = null)
    {
        Texture = new(size, size, "Drawing") { Smooth = false };
        EditableArea = new(0, 0, size, size);
        source?.Pixels.CopyTo(Texture.Pixels);
        myHistory = new(Texture);
    }

    public Texture Texture { get; }
    public DrawHistroy myHistory { get; }
    public int Size => Texture.Width;

    /// <summary>The part of the drawing that the pen can change, in pixels.</summary>
    public Rect EditableArea { get; set; }

    /// <summary>Whether a texture has a size that can be edited.</summary>
    public static bool CheckSize(Texture? texture) =>
        texture != null && texture.Width == texture.Height && Const.SUPPORT_RESULUTION.Contains(texture.Width);

    /// <summary>Draws a line from the pen's last position. Both ends may lie outside <see cref="EditableArea"/>.</summary>
    public void DoPaint(Pixel colour, (int X, int Y) at, (int X, int Y) last)
    {
        TextureUtils.DrawLine(Texture, last.X, last.Y, at.X, at.Y, colour, EditableArea);
        Texture.Apply();
    }

    /// <summary>Flood-fills the area of equal colour around a pixel. Diagonal neighbours don't count as connected.</summary>
    public void Fill(Pixel colour, (int X, int Y) at)
    {
        var oldColour = Texture[at.X, at.Y];
        if (TextureUtils.IsEqual(oldColour, colour)) return;
        var pending = new Stack<(int X, int Y)>([at]);
        while (pending.TryPop(out var pixel))
        {
            var isInside = pixel.X >= 0 && pixel.X < Size && pixel.Y >= 0 && pixel.Y < Size;
            if (!isInside || !TextureUtils.IsEqual(Texture[pixel.X, pixel.Y], oldColour)) continue;
            Texture[pixel.X, pixel.Y] = colour;
            pending.Push((pixel.X, pixel.Y + 1));
            pending.Push((pixel.X, pixel.Y - 1));
            pending.Push((pixel.X - 1, pixel.Y));
            pending.Push((pixel.X + 1, pixel.Y));
        }
        Texture.Apply();
    }

    public void Clear()
    {
        Texture.Pixels.Clear();
        Texture.Apply();
    }

    public void Move(int right, int up)
    {
        TextureUtils.Move(Texture, right, up);
        Texture.Apply();
    }

    public void ReplaceColor(Pixel source, Pixel target)
    {
        TextureUtils.ReplaceColor(Texture, source, target);
        Texture.Apply();
    }
}
