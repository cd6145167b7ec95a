using System.IO.MemoryMappedFiles;
using System.Numerics;
using System.Text;
using static StbTrueTypeSharp.StbTrueType;

namespace Engine;

/// <summary>A font file. Lengths are fractions of the text size (the em), with y up from the baseline.</summary>
sealed unsafe class FontFile
{
    readonly stbtt_fontinfo info = new();
    readonly float emScale;

    /// <summary>
    /// Maps the file into memory instead of reading it, because Chinese fonts are large and a game shows few of their characters. Only the
    /// parts that are used take up memory. The file stays mapped until the program ends.
    /// </summary>
    public FontFile(string file)
    {
        Name = Path.GetFileName(file);
        using var stream = File.OpenRead(file);
        Span<byte> signature = stackalloc byte[4];
        stream.ReadAtLeast(signature, signature.Length, throwOnEndOfStream: false);
        if (BitConverter.ToUInt32(signature) is not (0x00000100 or 0x4F54544F or 0x65757274))
            throw new InvalidDataException($"{Name} is not a font file.");

        const MemoryMappedFileAccess reads = MemoryMappedFileAccess.Read;
        using var map = MemoryMappedFile.CreateFromFile(stream, null, 0, reads, HandleInheritability.None, leaveOpen: true);
        byte* data = null;
        map.CreateViewAccessor(0, 0, reads).SafeMemoryMappedViewHandle.AcquirePointer(ref data);
        if (stbtt_InitFont(info, data, 0) == 0) throw new InvalidDataException($"The font {Name} can't be read.");
        emScale = stbtt_ScaleForMappingEmToPixels(info, 1);
        int ascent, descent, gap;
        stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        (Ascent, Descent, Gap) = (ascent * emScale, -descent * emScale, gap * emScale);
    }

    public string Name { get; }
    public float Ascent { get; }
    public float Descent { get; }
    public float Gap { get; }

    /// <summary>Returns the index of a character's glyph, or 0 if the file doesn't have it.</summary>
    public int FindGlyph(Rune rune) => stbtt_FindGlyphIndex(info, rune.Value);

    public float Advance(int glyph)
    {
        int advance, bearing;
        stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        return advance * emScale;
    }

    /// <summary>Returns the distance that is added between two glyphs; usually 0 or negative.</summary>
    public float Kerning(int left, int right) => stbtt_GetGlyphKernAdvance(info, left, right) * emScale;

    /// <summary>Draws a glyph into an array with an empty margin. Returns null if the glyph is empty or too large.</summary>
    /// <param name="left">The left edge of the image, in pixels to the right of the pen.</param>
    /// <param name="top">The upper edge of the image, in pixels above the baseline.</param>
    public byte[]? Rasterise(int glyph, int size, int margin, out int width, out int height, out int left, out int top)
    {
        var scale = emScale * size;
        int x0, y0, x1, y1;
        stbtt_GetGlyphBitmapBox(info, glyph, scale, scale, &x0, &y0, &x1, &y1);
        (width, height) = (x1 - x0 + 2 * margin, y1 - y0 + 2 * margin);
        (left, top) = (x0 - margin, -y0 + margin);
        if (x1 <= x0 || y1 <= y0 || width > 1024 || height > 1024) return null;
        var image = new byte[width * height];
        fixed (byte* p = image)
            stbtt_MakeGlyphBitmap(info, p + margin * width + margin, x1 - x0, y1 - y0, width, scale, scale, glyph);
        return image;
    }

    /// <summary>
    /// Returns the lines around a glyph in the image that <see cref="Rasterise"/> creates. Curves are split into short lines.
    /// </summary>
    public List<(Vector2 From, Vector2 To)> GetOutline(int glyph, int size, int left, int top)
    {
        var edges = new List<(Vector2, Vector2)>();
        stbtt_vertex* vertices;
        var count = stbtt_GetGlyphShape(info, glyph, &vertices);
        var scale = emScale * size;
        var pen = Vector2.Zero;
        for (var i = 0; i < count; i++)
        {
            var vertex = vertices[i];
            Vector2 end = At(vertex.x, vertex.y), c1 = At(vertex.cx, vertex.cy), c2 = At(vertex.cx1, vertex.cy1);
            switch (vertex.type)
            {
                case STBTT_vline: edges.Add((pen, end)); break;
                // Convert the quadratic curve to a cubic one, whose control points lie two
                // thirds of the way to the quadratic control point.
                case STBTT_vcurve: AddCurve(edges, pen, Vector2.Lerp(pen, c1, 2 / 3f), Vector2.Lerp(end, c1, 2 / 3f), end); break;
                case STBTT_vcubic: AddCurve(edges, pen, c1, c2, end); break;
            }
            pen = end;
        }
        stbtt_FreeShape(info, vertices);
        return edges;

        Vector2 At(short x, short y) => new(x * scale - left, top - y * scale);
    }

    static void AddCurve(List<(Vector2, Vector2)> edges, Vector2 start, Vector2 c1, Vector2 c2, Vector2 end)
    {
        var length = Vector2.Distance(start, c1) + Vector2.Distance(c1, c2) + Vector2.Distance(c2, end);
        var steps = Math.Clamp((int)(length / 1.3f), 2, 64);
        var from = start;
        for (var step = 1; step <= steps; step++)
        {
            var (t, u) = ((float)step / steps, 1 - (float)step / steps);
            var to = start * (u * u * u) + c1 * (3 * u * u * t) + c2 * (3 * u * t * t) + end * (t * t * t);
            edges.Add((from, to));
            from = to;
        }
    }
}
