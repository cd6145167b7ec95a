using System.Numerics;

namespace Engine;

/// <summary>
/// Turns a letter into distances to its edge, from which one small picture gives sharp letters of every size and outlines of
/// every width.
/// </summary>
static class DistanceField
{
    /// <summary>How far outside the letter distances are kept, in dots.</summary>
    public const int OutsidePixels = 12;

    /// <summary>How far inside.</summary>
    public const int InsidePixels = 4;

    /// <summary>The value at the edge of a letter, from 0 to 1; higher values lie inside.</summary>
    public const float Edge = (float)OutsidePixels / (OutsidePixels + InsidePixels);

    const float MaxSegmentPixels = 4;

    /// <summary>0, 1, 2 and so on, as many as are reckoned with at once.</summary>
    static readonly Vector<float> laneIndices = Vector.CreateSequence(0f, 1f);

    /// <param name="coverage">How much of each dot the letter covers, rows from the top. The margins must be empty.</param>
    /// <param name="edges">The lines round the letter, in dots from the upper left.</param>
    /// <param name="field">Gets a distance for each dot: 0 far outside, 255 deep inside.</param>
    /// <param name="finer">How many dots of this picture stand for one of the usual size.</param>
    public static void Create(
        ReadOnlySpan<byte> coverage, int width, int height, IEnumerable<(Vector2 From, Vector2 To)> edges, Span<byte> field, int finer = 1)
    {
        float reach = OutsidePixels * finer + 1, range = (OutsidePixels + InsidePixels) * finer;
        var stride = width + Vector<float>.Count;
        var squares = new float[stride * height];
        Array.Fill(squares, reach * reach);
        foreach (var (from, to) in edges)
        {
            var pieces = (int)MathF.Ceiling(Vector2.Distance(from, to) / (MaxSegmentPixels * finer));
            for (var i = 0; i < pieces; i++)
            {
                var (a, b) = (Vector2.Lerp(from, to, (float)i / pieces), Vector2.Lerp(from, to, (i + 1f) / pieces));
                // Where strokes of a letter overlap, the lines within it are no edges.
                if (!IsInsideGlyph(coverage, width, (a + b) / 2)) AddSegment(squares, stride, width, height, a, b, reach);
            }
        }
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var distance = MathF.Sqrt(squares[y * stride + x]);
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

    /// <summary>Notes the distance to a line at every dot that lies near it.</summary>
    static void AddSegment(float[] squares, int stride, int width, int height, Vector2 a, Vector2 b, float reach)
    {
        var (min, max) = (Vector2.Min(a, b) - new Vector2(reach), Vector2.Max(a, b) + new Vector2(reach));
        var way = b - a;
        var along = way / MathF.Max(way.LengthSquared(), 1e-6f);
        int left = Math.Max((int)min.X, 0), right = Math.Min((int)max.X + 1, width), bottom = Math.Min((int)max.Y + 1, height);
        for (var y = Math.Max((int)min.Y, 0); y < bottom; y++)
        {
            var fromY = y + 0.5f - a.Y;
            for (var x = left; x < right; x += Vector<float>.Count)
            {
                var fromX = laneIndices + new Vector<float>(x + 0.5f - a.X);
                var share = fromX * along.X + new Vector<float>(fromY * along.Y);
                share = Vector.Min(Vector.Max(share, Vector<float>.Zero), Vector<float>.One);
                var (offX, offY) = (fromX - share * way.X, new Vector<float>(fromY) - share * way.Y);
                var at = y * stride + x;
                Vector.Min(offX * offX + offY * offY, new Vector<float>(squares, at)).CopyTo(squares, at);
            }
        }
    }
}
