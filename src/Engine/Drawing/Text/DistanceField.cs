namespace Engine;

/// <summary>
/// Turns a glyph's picture into distances to its edge, from which one small picture gives sharp letters of every size and
/// outlines of every width.
/// </summary>
static class DistanceField
{
    /// <summary>How far outside the letter distances are kept, in dots.</summary>
    public const int Outside = 12;

    /// <summary>How far inside.</summary>
    public const int Inside = 4;

    /// <summary>The value at the edge of a letter, from 0 to 1; higher values lie inside.</summary>
    public const float Edge = (float)Outside / (Outside + Inside);

    const float Far = 1e10f;

    /// <param name="coverage">How much of each dot the glyph covers. The margins must be empty.</param>
    /// <param name="field">Gets a distance for each dot: 0 far outside, 255 deep inside.</param>
    public static void Make(ReadOnlySpan<byte> coverage, int width, int height, Span<byte> field)
    {
        // Squared distances to the nearest dot of the letter and to the nearest dot outside it. A half covered dot tells
        // how far the edge lies from its middle, which makes the result finer than the dots.
        var outer = new float[width * height];
        var inner = new float[width * height];
        for (var i = 0; i < coverage.Length; i++)
        {
            var share = coverage[i] / 255f;
            var d = 0.5f - share;
            outer[i] = share >= 1 ? 0 : share <= 0 ? Far : MathF.Max(d, 0) * MathF.Max(d, 0);
            inner[i] = share <= 0 ? 0 : share >= 1 ? Far : MathF.Max(-d, 0) * MathF.Max(-d, 0);
        }
        Spread(outer, width, height);
        Spread(inner, width, height);
        for (var i = 0; i < field.Length; i++)
        {
            var distance = MathF.Sqrt(outer[i]) - MathF.Sqrt(inner[i]);
            field[i] = (byte)Math.Clamp(255 * (Edge - distance / (Outside + Inside)) + 0.5f, 0, 255);
        }
    }

    static void Spread(float[] grid, int width, int height)
    {
        var longest = Math.Max(width, height);
        var line = new float[longest];
        var at = new int[longest];
        var from = new float[longest + 1];
        for (var x = 0; x < width; x++) Line(grid, x, width, height, line, at, from);
        for (var y = 0; y < height; y++) Line(grid, y * width, 1, width, line, at, from);
    }

    /// <summary>The lower envelope of the parabolas that stand on each dot of a line.</summary>
    static void Line(float[] grid, int start, int step, int length, float[] line, int[] at, float[] from)
    {
        for (var i = 0; i < length; i++) line[i] = grid[start + i * step];
        var k = 0;
        at[0] = 0;
        from[0] = -Far;
        from[1] = Far;
        for (var i = 1; i < length; i++)
        {
            float cut;
            while (true)
            {
                var j = at[k];
                cut = (line[i] - line[j] + (float)(i * i - j * j)) / (2 * (i - j));
                if (cut > from[k] || k == 0) break;
                k--;
            }
            if (cut > from[k]) k++;
            at[k] = i;
            from[k] = k == 0 ? -Far : cut;
            from[k + 1] = Far;
        }
        k = 0;
        for (var i = 0; i < length; i++)
        {
            while (from[k + 1] < i) k++;
            var away = i - at[k];
            grid[start + i * step] = line[at[k]] + away * away;
        }
    }
}
