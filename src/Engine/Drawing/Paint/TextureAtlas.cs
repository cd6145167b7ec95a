namespace Engine;

/// <summary>
/// A large picture on the graphics card that collects small ones, so that many interface elements are drawn in one go.
/// </summary>
sealed class TextureAtlas : ISurface
{
    /// <summary>In dots. A match fills almost three quarters of it.</summary>
    public const int Width = 2048, Height = 1536;

    /// <summary>How often a page is kept at half the size of the one before, for pictures that are drawn small.</summary>
    public const int MipLevels = 3;

    const int Margin = 1 << MipLevels, MaxTextureSize = 1024, MaxPages = 8;

    static readonly List<TextureAtlas> pages = [];
    static int generation = 1;
    static bool resetRequested;

    SkylinePacker packer = new(Width, Height);

    /// <summary>Where a picture lies on its page, in dots.</summary>
    public sealed record Slot(TextureAtlas Page, int X, int Y, int Generation, int Version);

    /// <summary>Pictures that the graphics card doesn't have yet.</summary>
    public readonly List<(Texture Texture, Slot Slot)> PendingUploads = [];

    public object? GpuCopy { get; set; }

    /// <summary>The place of a picture on a page; none for one that is drawn from a texture of its own.</summary>
    public static Slot? GetSlot(Texture texture)
    {
        if (texture.Slot is { } known && known.Generation == generation && known.Version == texture.Version) return known;
        if (!CanShare(texture)) return null;
        int width = RoundUp(texture.Width) + Margin, height = RoundUp(texture.Height) + Margin;
        int x, y;
        if (pages.Count == 0 || !pages[^1].packer.TryPlace(width, height, out x, out y))
        {
            pages.Add(new());
            pages[^1].packer.TryPlace(width, height, out x, out y);
        }
        var slot = new Slot(pages[^1], x + Margin / 2, y + Margin / 2, generation, texture.Version);
        pages[^1].PendingUploads.Add((texture, slot));
        return texture.Slot = slot;
    }

    /// <summary>What is large, changes while it is shown, repeats or shows its dots can't share a page.</summary>
    static bool CanShare(Texture texture)
    {
        if (texture.Width > MaxTextureSize || texture.Height > MaxTextureSize) return false;
        if (texture.Version > 0 || texture is RenderTexture) return false;
        return texture.Smooth && !texture.Repeat;
    }

    /// <summary>Lets the next <see cref="ResetIfNeeded"/> start afresh however few pictures have gathered.</summary>
    public static void RequestReset() => resetRequested = true;

    /// <summary>
    /// Between frames: starts afresh when too many pictures have gathered; those in use come back by themselves. Tells whether
    /// <see cref="RequestReset"/> was called.
    /// </summary>
    public static bool ResetIfNeeded()
    {
        var wasCalm = resetRequested;
        if (pages.Count > (resetRequested ? 0 : MaxPages))
        {
            // Pictures remember the page that they were on, so the others' room is given back by hand. The first is written over.
            foreach (var page in pages.Skip(1))
            {
                (page.GpuCopy as GraphicsDevice.GpuResource)?.Release();
                page.GpuCopy = null;
            }
            var first = pages[0];
            Reset();
            first.packer = new(Width, Height);
            first.PendingUploads.Clear();
            pages.Add(first);
        }
        resetRequested = false;
        return wasCalm;
    }

    /// <summary>Forgets all pages, for a graphics card that doesn't know them.</summary>
    public static void Reset()
    {
        pages.Clear();
        generation++;
    }

    static int RoundUp(int size) => (size + Margin - 1) / Margin * Margin;
}
