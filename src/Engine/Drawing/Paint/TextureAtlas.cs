namespace Engine;

/// <summary>A large texture on the GPU that holds many small ones, so that many UI elements are drawn with one call.</summary>
sealed class TextureAtlas : ISurface
{
    /// <summary>In pixels. Large enough for all small images of a busy scene.</summary>
    public const int Width = 2048, Height = 1536;

    /// <summary>
    /// How many smaller copies of the atlas exist, each half the size of the previous one, for textures that are drawn small.
    /// </summary>
    public const int MipLevels = 3;

    const int Margin = 1 << MipLevels, MaxTextureSize = 1024, MaxPages = 8;

    static readonly List<TextureAtlas> pages = [];
    static int generation = 1;
    static bool resetRequested;

    SkylinePacker packer = new(Width, Height);

    /// <summary>The position of a texture in its atlas, in pixels.</summary>
    public sealed record Slot(TextureAtlas Page, int X, int Y, int Generation, int Version);

    /// <summary>Textures that haven't been uploaded to the GPU yet.</summary>
    public readonly List<(Texture Texture, Slot Slot)> PendingUploads = [];

    public object? GpuCopy { get; set; }

    /// <summary>Returns the slot of a texture, or null if the texture is drawn on its own.</summary>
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

    /// <summary>
    /// Whether a texture can share an atlas. It can't if it is large, repeats, isn't smoothed, or changes while it is shown.
    /// </summary>
    static bool CanShare(Texture texture)
    {
        if (texture.Width > MaxTextureSize || texture.Height > MaxTextureSize) return false;
        if (texture.Version > 0 || texture is RenderTexture) return false;
        return texture.Smooth && !texture.Repeat;
    }

    /// <summary>Makes the next <see cref="ResetIfNeeded"/> empty all atlases, even if there are only a few.</summary>
    public static void RequestReset() => resetRequested = true;

    /// <summary>
    /// Empties all atlases if there are too many of them; called between frames. Textures that are still in use are added again
    /// automatically. Returns whether <see cref="RequestReset"/> was called.
    /// </summary>
    public static bool ResetIfNeeded()
    {
        var wasRequested = resetRequested;
        if (pages.Count > (resetRequested ? 0 : MaxPages))
        {
            // Textures keep references to their old atlas, so its GPU memory must be released here. The first atlas is reused.
            foreach (var atlas in pages.Skip(1))
            {
                (atlas.GpuCopy as GraphicsDevice.GpuResource)?.Release();
                atlas.GpuCopy = null;
            }
            var first = pages[0];
            Reset();
            first.packer = new(Width, Height);
            first.PendingUploads.Clear();
            pages.Add(first);
        }
        resetRequested = false;
        return wasRequested;
    }

    /// <summary>Forgets all atlases. A new graphics device starts without any.</summary>
    public static void Reset()
    {
        pages.Clear();
        generation++;
    }

    static int RoundUp(int size) => (size + Margin - 1) / Margin * Margin;
}
