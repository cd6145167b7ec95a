using Common;
using Engine;

namespace Client;

/// <summary>A drawing and what can be done to it.</summary>
public sealed class DrawImage
{
    /// <param name="from">What the drawing begins with; none for clean paper.</param>
    public DrawImage(int size, Texture? from = null)
    {
        Texture = new(size, size, "Drawing") { Smooth = false };
        Open = new(0, 0, size, size);
        from?.Pixels.CopyTo(Texture.Pixels);
        myHistory = new(Texture);
    }

    public Texture Texture { get; }
    public DrawHistroy myHistory { get; }
    public int Size => Texture.Width;

    /// <summary>The part that a pen can reach, in dots.</summary>
    public Rect Open { get; set; }

    /// <summary>Whether a picture can be drawn on.</summary>
    public static bool CheckSize(Texture? texture) =>
        texture != null && texture.Width == texture.Height && Const.SUPPORT_RESULUTION.Contains(texture.Width);

    /// <summary>Draws on from where the pen was. Both ends may lie outside of the part that is open.</summary>
    public void DoPaint(Pixel colour, (int X, int Y) at, (int X, int Y) last)
    {
        TextureUtils.DrawLine(Texture, last.X, last.Y, at.X, at.Y, colour, Open);
        Texture.Apply();
    }

    /// <summary>Paints a dot and all of its colour that hang together with it, edge to edge.</summary>
    public void Fill(Pixel colour, (int X, int Y) at)
    {
        var covered = Texture[at.X, at.Y];
        if (TextureUtils.IsEqual(covered, colour)) return;
        var open = new Stack<(int X, int Y)>([at]);
        while (open.TryPop(out var dot))
        {
            var isOnPaper = dot.X >= 0 && dot.X < Size && dot.Y >= 0 && dot.Y < Size;
            if (!isOnPaper || !TextureUtils.IsEqual(Texture[dot.X, dot.Y], covered)) continue;
            Texture[dot.X, dot.Y] = colour;
            open.Push((dot.X, dot.Y + 1));
            open.Push((dot.X, dot.Y - 1));
            open.Push((dot.X - 1, dot.Y));
            open.Push((dot.X + 1, dot.Y));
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
