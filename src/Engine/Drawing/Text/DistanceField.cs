using System.Numerics;

namespace Engine;

/// <summary>
/// Distance fields of glyphs: images in which each pixel holds the distance to the glyph's edge. One small image is enough for
/// sharp text of most sizes, with outlines of different widths.
/// </summary>
static class DistanceField
{
    /// <summary>Width of the band outside a glyph in which distances are stored, in pixels.</summary>
    public const int OutsidePixels = 12;

    /// <summary>Width of the band inside a glyph in which distances are stored, in pixels.</summary>
    public const int InsidePixels = 4;

    /// <summary>The value at the edge of a glyph, from 0 to 1. Higher values lie inside.</summary>
    public const float Edge = (float)OutsidePixels / (OutsidePixels + InsidePixels);

    const float MaxSegmentPixels = 4;

    /// <summary>0, 1, 2 and so on, one number for each SIMD lane.</summary>
    static readonly Vector<float> laneIndices = Vector.CreateSequence(0f, 1f);

    /// <param name="coverage">How much of each pixel the glyph covers, with rows from the top. The margins must be empty.</param>
    /// <param name="edges">The lines around the glyph, in pixels from the upper left.</param>
    /// <param name="field">Receives a distance for each pixel: 0 far outside, 255 deep inside.</param>
    /// <param name="scale">The size of this image relative to the normal one.</param>
    public static void Create(
        ReadOnlySpan<byte> coverage, int width, int height, IEnumerable<(Vector2 From, Vector2 To)> edges, Span<byte> field, int scale = 1)
    {
        float reach = OutsidePixels * scale + 1, range = (OutsidePixels + InsidePixels) * scale;
        var stride = width + Vector<float>.Count;
        var squaredDistances = new float[stride * height];
        Array.Fill(squaredDistances, reach * reach);
        foreach (var (from, to) in edges)
        {
            var segments = (int)MathF.Ceiling(Vector2.Distance(from, to) / (MaxSegmentPixels * scale));
            for (var i = 0; i < segments; i++)
            {
                var (a, b) = (Vector2.Lerp(from, to, (float)i / segments), Vector2.Lerp(from, to, (i + 1f) / segments));
                // Where strokes of a glyph overlap, the lines inside it aren't edges.
                if (!IsInsideGlyph(coverage, width, (a + b) / 2)) AddSegment(squaredDistances, stride, width, height, a, b, reach);
            }
        }
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var distance = MathF.Sqrt(squaredDistances[y * stride + x]);
                if (coverage[y * width + x] >= 128) distance = -distance;
                field[y * width + x] = (byte)Math.Clamp(255 * (Edge - distance / range) + 0.5f, 0, 255);
            }
    }

    static bool IsInsideGlyph(ReadOnlySpan<byte> coverage, int width, Vector2 point)
    {
        var at = (int)point.Y * width + (int)point.X;
        foreach (var step in (ReadOnlySpan<int>)[0, -1, 1, -width, width])
            if (coverage[at + step] != 255) return false;
        return true;
    }

    /// <summary>Updates the squared distances of all pixels that are near a line.</summary>
    static void AddSegment(float[] squaredDistances, int stride, int width, int height, Vector2 a, Vector2 b, float reach)
    {
        var (min, max) = (Vector2.Min(a, b) - new Vector2(reach), Vector2.Max(a, b) + new Vector2(reach));
        var direction = b - a;
        var along = direction / MathF.Max(direction.LengthSquared(), 1e-6f);
        int left = Math.Max((int)min.X, 0), right = Math.Min((int)max.X + 1, width), bottom = Math.Min((int)max.Y + 1, height);
        for (var y = Math.Max((int)min.Y, 0); y < bottom; y++)
        {
            var fromY = y + 0.5f - a.Y;
            for (var x = left; x < right; x += Vector<float>.Count)
            {
                var fromX = laneIndices + new Vector<float>(x + 0.5f - a.X);
                var fraction = fromX * along.X + new Vector<float>(fromY * along.Y);
                fraction = Vector.Min(Vector.Max(fraction, Vector<float>.Zero), Vector<float>.One);
                var (offX, offY) = (fromX - fraction * direction.X, new Vector<float>(fromY) - fraction * direction.Y);
                var at = y * stride + x;
                Vector.Min(offX * offX + offY * offY, new Vector<float>(squaredDistances, at)).CopyTo(squaredDistances, at);
            }
        }
    }
}
