using System.Globalization;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Paints numbers into a picture, for materials that can't show letters.</summary>
public sealed class NumberTexture : Component
{
    /// <summary>The digits: tiles of one size, column by column, each from the bottom up.</summary>
    public Texture mySourceTex;

    /// <summary>How many columns and rows of tiles there are.</summary>
    public Vector2 myTiles = Vector2.One;

    /// <summary>The size of a digit in the middle of its tile, and that of the picture, in dots.</summary>
    public Vector2 myNumberSize, myTexSize = new(64, 32);

    Texture? myTexture;

    /// <summary>Shows a number from 0 on, in the middle. Digits without room are left out at its end.</summary>
    /// <returns>Always the same picture.</returns>
    public Texture GetTexture(int value)
    {
        var picture = myTexture ??= new((int)myTexSize.X, (int)myTexSize.Y, Obj.Name);
        var (columns, rows) = ((int)myTiles.X, (int)myTiles.Y);
        var (width, height) = ((int)myNumberSize.X, (int)myNumberSize.Y);
        var (tileWidth, tileHeight) = (mySourceTex.Width / columns, mySourceTex.Height / rows);
        picture.Pixels.Clear();
        var digits = value.ToString(CultureInfo.InvariantCulture);
        var x = Math.Max(0, (picture.Width - digits.Length * width) / 2);
        var y = (picture.Height - height) / 2;
        foreach (var letter in digits)
        {
            if (x + width > picture.Width) break;
            var (column, row) = ((letter - '0') / rows, (letter - '0') % rows);
            var (left, bottom) = (column * tileWidth + (tileWidth - width) / 2, row * tileHeight + (tileHeight - height) / 2);
            for (var i = 0; i < height; i++)
                picture.Copy(mySourceTex.Pixels.Slice((bottom + i) * mySourceTex.Width + left, width), width, x, y + i);
            x += width;
        }
        picture.Apply();
        return picture;
    }
}
