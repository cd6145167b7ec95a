using Engine;

namespace Client;

public static partial class TextureUtils
{
    /// <summary>Fills a rectangle, both corners included, as far as it lies within the picture.</summary>
    public static void DrawRect(Texture texture, int minx, int miny, int maxx, int maxy, Pixel colour)
    {
        for (var y = Math.Max(miny, 0); y <= Math.Min(maxy, texture.Height - 1); y++)
            for (var x = Math.Max(minx, 0); x <= Math.Min(maxx, texture.Width - 1); x++)
                texture[x, y] = colour;
    }

    /// <summary>Draws the edges of a rectangle, a dot wide, from its lower left dot to the one that lies so far from it.</summary>
    public static void DrawRectBorder(Texture texture, int minx, int miny, int width, int height, Pixel colour)
    {
        var (maxx, maxy) = (minx + width, miny + height);
        DrawRect(texture, minx, miny, maxx, miny, colour);
        DrawRect(texture, minx, maxy, maxx, maxy, colour);
        DrawRect(texture, minx, miny, minx, maxy, colour);
        DrawRect(texture, maxx, miny, maxx, maxy, colour);
    }
}
