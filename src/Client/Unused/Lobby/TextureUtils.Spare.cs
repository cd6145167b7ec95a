using Engine;

namespace Client;

public static partial class TextureUtils
{
    /// <summary>Fills the part of a rectangle that lies within the texture. Both corners are included.</summary>
    public static void DrawRect(Texture texture, int minx, int miny, int maxx, int maxy, Pixel colour)
    {
        for (var y = Math.Max(miny, 0); y <= Math.Min(maxy, texture.Height - 1); y++)
            for (var x = Math.Max(minx, 0); x <= Math.Min(maxx, texture.Width - 1); x++)
                texture[x, y] = colour;
    }

    /// <summary>
    /// Draws the edges of a rectangle, one pixel wide. The upper right pixel is <paramref name="width"/> and <paramref name="height"/>
    /// pixels away from the lower left one.
    /// </summary>
    public static void DrawRectBorder(Texture texture, int minx, int miny, int width, int height, Pixel colour)
    {
        var (maxx, maxy) = (minx + width, miny + height);
        DrawRect(texture, minx, miny, maxx, miny, colour);
        DrawRect(texture, minx, maxy, maxx, maxy, colour);
        DrawRect(texture, minx, miny, minx, maxy, colour);
        DrawRect(texture, maxx, miny, maxx, maxy, colour);
    }
}
