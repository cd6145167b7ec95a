namespace Engine;

/// <summary>A large picture that collects the distance fields of letters, one byte a dot, rows from the top.</summary>
sealed class GlyphPage : ISurface
{
    /// <summary>In dots, as flat.glsl has them, too. Latin letters fill a third of it.</summary>
    public const int Width = 2048, Height = 1024;

    static readonly List<GlyphPage> pages = [];

    readonly Skyline room = new(Width, Height);

    public readonly byte[] Dots = new byte[Width * Height];

    /// <summary>The rows that changed since the graphics card got the page.</summary>
    public (int From, int To) Changed = (0, Height);

    public object? Uploaded { get; set; }

    public static (GlyphPage Page, int X, int Y) Place(ReadOnlySpan<byte> field, int width, int height)
    {
        lock (pages)
        {
            int x, y;
            if (pages.Count == 0 || !pages[^1].room.TryPlace(width, height, out x, out y))
            {
                pages.Add(new());
                if (!pages[^1].room.TryPlace(width, height, out x, out y)) throw new ArgumentException("A letter is larger than a page.");
            }
            var page = pages[^1];
            for (var row = 0; row < height; row++)
                field.Slice(row * width, width).CopyTo(page.Dots.AsSpan((y + row) * Width + x));
            var (from, to) = page.Changed;
            page.Changed = from >= to ? (y, y + height) : (Math.Min(from, y), Math.Max(to, y + height));
            return (page, x, y);
        }
    }
}
