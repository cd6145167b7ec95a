namespace Engine;

/// <summary>A large image that holds the distance fields of glyphs, with one byte per pixel and rows from the top.</summary>
sealed class GlyphAtlas : ISurface
{
    /// <summary>In pixels. flat.glsl contains the same numbers. Latin letters fill a third of an atlas.</summary>
    public const int Width = 2048, Height = 1024;

    static readonly List<GlyphAtlas> pages = [];

    readonly SkylinePacker packer = new(Width, Height);

    public readonly byte[] Pixels = new byte[Width * Height];

    /// <summary>The rows that have changed since the last upload to the GPU.</summary>
    public (int From, int To) ChangedRows = (0, Height);

    public object? GpuCopy { get; set; }

    public static (GlyphAtlas Page, int X, int Y) Place(ReadOnlySpan<byte> field, int width, int height)
    {
        lock (pages)
        {
            int x, y;
            if (pages.Count == 0 || !pages[^1].packer.TryPlace(width, height, out x, out y))
            {
                pages.Add(new());
                if (!pages[^1].packer.TryPlace(width, height, out x, out y))
                    throw new ArgumentException("A glyph is larger than an atlas.");
            }
            var atlas = pages[^1];
            for (var row = 0; row < height; row++)
                field.Slice(row * width, width).CopyTo(atlas.Pixels.AsSpan((y + row) * Width + x));
            var (from, to) = atlas.ChangedRows;
            atlas.ChangedRows = from >= to ? (y, y + height) : (Math.Min(from, y), Math.Max(to, y + height));
            return (atlas, x, y);
        }
    }
}
