using Base;
using Engine;

namespace Client;

/// <summary>Pixel and colour operations. Changes to a texture only become visible after <see cref="Texture.Apply"/>.</summary>
public static partial class TextureUtils
{
    /// <summary>Whether two colours look the same. Each channel may differ by one step.</summary>
    public static bool IsEqual(Pixel a, Pixel b) =>
        Math.Abs(a.R - b.R) <= 1 && Math.Abs(a.G - b.G) <= 1 && Math.Abs(a.B - b.B) <= 1 && Math.Abs(a.A - b.A) <= 1;

    /// <summary>Draws a line between two pixels, both included, clipped to an area.</summary>
    public static void DrawLine(Texture texture, int x0, int y0, int x1, int y1, Pixel colour, Rect within)
    {
        var steep = Math.Abs(y1 - y0) > Math.Abs(x1 - x0);
        if (steep) (x0, y0, x1, y1) = (y0, x0, y1, x1);
        if (x1 < x0) (x0, y0, x1, y1) = (x1, y1, x0, y0);
        var (length, rise) = (x1 - x0, Math.Abs(y1 - y0));
        var step = y0 < y1 ? 1 : -1;
        var error = length / 2;
        for (var (x, y) = (x0, y0); x <= x1; x++)
        {
            var (column, row) = steep ? (y, x) : (x, y);
            if (within.Contains(new(column, row))) texture[column, row] = colour;
            error -= rise;
            if (error >= 0) continue;
            y += step;
            error += length;
        }
    }

    /// <summary>Shifts the whole texture. Pixels that leave it at one edge re-enter at the opposite edge.</summary>
    public static void Move(Texture texture, int right, int up)
    {
        var original = texture.Pixels.ToArray();
        var (width, height) = (texture.Width, texture.Height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                texture[(x + right + width) % width, (y + up + height) % height] = original[y * width + x];
    }

    public static void ReplaceColor(Texture texture, Pixel source, Pixel target)
    {
        foreach (ref var pixel in texture.Pixels)
            if (IsEqual(pixel, source)) pixel = target;
    }

    /// <summary>Converts a colour for a saved palette: red is in the highest byte, and the lowest byte is unused.</summary>
    public static int Color2Int(Colour colour) => ToByte(colour.R) << 24 | ToByte(colour.G) << 16 | ToByte(colour.B) << 8;

    public static Colour Int2Color(int colour) => new((colour >> 24 & 255) / 255f, (colour >> 16 & 255) / 255f, (colour >> 8 & 255) / 255f);

    static int ToByte(float channel) => (int)(Math.Clamp(channel, 0, 1) * 255);

    /// <param name="h">The hue in degrees.</param>
    public static Colour Convert2RGB(int h, float s, float v)
    {
        if (h < 0) return Colour.White;
        var sector = h / 60 % 6;
        var fraction = h / 60f - h / 60;
        var (low, falling, rising) = (v * (1 - s), v * (1 - fraction * s), v * (1 - (1 - fraction) * s));
        return sector switch
        {
            0 => new(v, rising, low),
            1 => new(falling, v, low),
            2 => new(low, v, rising),
            3 => new(low, falling, v),
            4 => new(rising, low, v),
            _ => new(v, low, falling),
        };
    }

    public static (int H, float S, float V) Convert2HSV(Colour colour)
    {
        var (r, g, b) = (colour.R, colour.G, colour.B);
        var (max, min) = (MathF.Max(r, MathF.Max(g, b)), MathF.Min(r, MathF.Min(g, b)));
        var range = max - min;
        return ((int)Hue(), max == 0 ? 0 : range / max, max);

        float Hue()
        {
            if (range == 0) return 0;
            if (max == r) return 60 * (g - b) / range + (g < b ? 360 : 0);
            if (max == g) return 60 * (b - r) / range + 120;
            return 60 * (r - g) / range + 240;
        }
    }
}
