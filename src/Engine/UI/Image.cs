using System.Numerics;

namespace Engine;

public enum ImageFill { None, Left, Right, Bottom, Top, Clockwise, Anticlockwise }

/// <summary>Shows a sprite. If it has borders, they keep their size. Without a sprite, the rectangle is filled with the colour.</summary>
public class Image : Element, ISized
{
    public Sprite? Sprite;

    /// <summary>Whether the sprite is repeated at its natural size.</summary>
    public bool Tiled;

    /// <summary>Whether the sprite keeps its proportions, which may leave part of the rectangle empty.</summary>
    public bool KeepAspect;

    /// <summary>The direction from which the sprite is revealed if <see cref="Amount"/> is less than 1.</summary>
    public ImageFill Fill;

    /// <summary>Visible fraction of the sprite, from 0 to 1.</summary>
    public float Amount = 1;

    public Vector2 PreferredSize => Sprite == null ? Vector2.Zero : Sprite.Size - Sprite.Overhang.Size;

    /// <summary>Resizes the element to the sprite's natural size.</summary>
    public void SetNativeSize()
    {
        if (Sprite == null) return;
        Obj.Area!.Width = PreferredSize.X;
        Obj.Area.Height = PreferredSize.Y;
    }

    protected internal override void Paint(Painter painter)
    {
        if (Sprite == null)
        {
            if (Colour.A > 0) painter.FillRect(GetFilledRect(), Colour);
            return;
        }
        var at = KeepAspect ? GetFittedRect(Sprite.Size) : Rect;
        if (Tiled) painter.DrawTiled(Sprite, at, Colour);
        else if (Fill == ImageFill.None || Amount >= 1) painter.DrawSprite(Sprite, at, Colour);
        else painter.DrawPartial(Sprite, at, Colour, (FillFrom)(Fill - 1), Amount);
    }

    Rect GetFilledRect()
    {
        var (rect, amount) = (Rect, Math.Clamp(Amount, 0, 1));
        return Fill switch
        {
            ImageFill.Left => rect with { Width = rect.Width * amount },
            ImageFill.Right => rect with { X = rect.Right - rect.Width * amount, Width = rect.Width * amount },
            ImageFill.Bottom => rect with { Height = rect.Height * amount },
            ImageFill.Top => rect with { Y = rect.Top - rect.Height * amount, Height = rect.Height * amount },
            _ => rect,
        };
    }

    Rect GetFittedRect(Vector2 size)
    {
        var rect = Rect;
        if (size.X <= 0 || size.Y <= 0) return rect;
        var scale = MathF.Min(rect.Width / size.X, rect.Height / size.Y);
        return new(rect.Centre.X - size.X * scale / 2, rect.Centre.Y - size.Y * scale / 2, size.X * scale, size.Y * scale);
    }
}
