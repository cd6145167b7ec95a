using System.Globalization;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Draws numbers into a texture, for materials that can't show text.</summary>
public sealed class NumberTexture : Component
{
    /// <summary>The digits, as tiles of equal size: column by column, and from bottom to top in each column.</summary>
    public Texture mySourceTex;

    /// <summary>The number of columns and rows of tiles.</summary>
    public Vector2 myTiles = Vector2.One;

    /// <summary>In pixels. Each digit is in the centre of its tile.</summary>
    public Vector2 myNumberSize, myTexSize = new(64, 32);

    Texture? myTexture;

    /// <summary>Draws a non-negative number in the centre. Final digits that don't fit are left out.</summary>
    /// <returns>The same texture every time.</returns>
    public Texture GetTexture(int value)
    {
        var texture = myTexture ??= new((int)myTexSize.X, (int)myTexSize.Y, Obj.Name);
        var (columns, rows) = ((int)myTiles.X, (int)myTiles.Y);
        var (width, height) = ((int)myNumberSize.X, (int)myNumberSize.Y);
        var (tileWidth, tileHeight) = (mySourceTex.Width / columns, mySourceTex.Height / rows);
        texture.Pixels.Clear();
        var digits = value.ToString(CultureInfo.InvariantCulture);
        var x = Math.Max(0, (texture.Width - digits.Length * width) / 2);
        var y = (texture.Height - height) / 2;
        foreach (var digit in digits)
        {
            if (x + width > texture.Width) break;
            var (column, row) = ((digit - '0') / rows, (digit - '0') % rows);
            var (left, bottom) = (column * tileWidth + (tileWidth - width) / 2, row * tileHeight + (tileHeight - height) / 2);
            for (var i = 0; i < height; i++)
                texture.Copy(mySourceTex.Pixels.Slice((bottom + i) * mySourceTex.Width + left, width), width, x, y + i);
            x += width;
        }
        texture.Apply();
        return texture;
    }
}
