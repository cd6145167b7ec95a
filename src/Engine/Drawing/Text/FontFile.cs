using System.IO.MemoryMappedFiles;
using System.Numerics;
using System.Text;
using static StbTrueTypeSharp.StbTrueType;

namespace Engine;

/// <summary>One font file. Lengths are shares of the letter size (the em), y up from the baseline.</summary>
sealed unsafe class FontFile
{
    readonly stbtt_fontinfo info = new();
    readonly float emScale;

    /// <summary>
    /// Chinese fonts are large, and a game shows few of their letters. So the file is mapped: only what is drawn of it takes memory. It stays
    /// so until the program ends.
    /// </summary>
    public FontFile(string file)
    {
        Name = Path.GetFileName(file);
        using var stream = File.OpenRead(file);
        Span<byte> kind = stackalloc byte[4];
        stream.ReadAtLeast(kind, kind.Length, throwOnEndOfStream: false);
        if (BitConverter.ToUInt32(kind) is not (0x00000100 or 0x4F54544F or 0x65757274))
            throw new InvalidDataException($"{Name} is no font file.");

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

    /// <summary>The number of the glyph for a letter; 0 when the file has none.</summary>
    public int FindGlyph(Rune letter) => stbtt_FindGlyphIndex(info, letter.Value);

    public float Advance(int glyph)
    {
        int advance, bearing;
        stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        return advance * emScale;
    }

    /// <summary>How much closer two letters stand than their widths tell.</summary>
    public float Kerning(int left, int right) => stbtt_GetGlyphKernAdvance(info, left, right) * emScale;

    /// <summary>Draws a glyph at a size into an array with an empty margin; none for an empty glyph.</summary>
    /// <param name="left">Where the picture begins, in dots right of the pen.</param>
    /// <param name="top">Where its upper edge lies, in dots above the baseline.</param>
    public byte[]? Rasterise(int glyph, int size, int margin, out int width, out int height, out int left, out int top)
    {
        var scale = emScale * size;
        int x0, y0, x1, y1;
        stbtt_GetGlyphBitmapBox(info, glyph, scale, scale, &x0, &y0, &x1, &y1);
        (width, height) = (x1 - x0 + 2 * margin, y1 - y0 + 2 * margin);
        (left, top) = (x0 - margin, -y0 + margin);
        if (x1 <= x0 || y1 <= y0 || width > 1024 || height > 1024) return null;
        var picture = new byte[width * height];
        fixed (byte* p = picture)
            stbtt_MakeGlyphBitmap(info, p + margin * width + margin, x1 - x0, y1 - y0, width, scale, scale, glyph);
        return picture;
    }

    /// <summary>The lines round a glyph in the picture that <see cref="Rasterise"/> makes; curves become short lines.</summary>
    public List<(Vector2 From, Vector2 To)> GetOutline(int glyph, int size, int left, int top)
    {
        var edges = new List<(Vector2, Vector2)>();
        stbtt_vertex* corners;
        var count = stbtt_GetGlyphShape(info, glyph, &corners);
        var scale = emScale * size;
        var pen = Vector2.Zero;
        for (var i = 0; i < count; i++)
        {
            var corner = corners[i];
            Vector2 end = At(corner.x, corner.y), c1 = At(corner.cx, corner.cy), c2 = At(corner.cx1, corner.cy1);
            switch (corner.type)
            {
                case STBTT_vline: edges.Add((pen, end)); break;
                // A curve with one control point is one with two, each a third of the way from it.
                case STBTT_vcurve: AddCurve(edges, pen, Vector2.Lerp(pen, c1, 2 / 3f), Vector2.Lerp(end, c1, 2 / 3f), end); break;
                case STBTT_vcubic: AddCurve(edges, pen, c1, c2, end); break;
            }
            pen = end;
        }
        stbtt_FreeShape(info, corners);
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
