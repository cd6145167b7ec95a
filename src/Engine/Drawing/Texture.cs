using System.Runtime.InteropServices;
using Base;
using StbImageSharp;
using StbImageWriteSharp;

namespace Engine;

/// <summary>A pixel of an image, with 8 bits per channel and without premultiplied alpha.</summary>
public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    public static implicit operator Pixel(Colour c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));
    public static implicit operator Colour(Pixel p) => new(p.R / 255f, p.G / 255f, p.B / 255f, p.A / 255f);
    static byte Byte(float channel) => (byte)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}

/// <summary>
/// An image in memory that can be drawn, read and changed; (0, 0) is its lower left pixel. It works without a window: it is
/// uploaded to the GPU when it is first drawn, and again after <see cref="Apply"/>. From then on, images of the content are
/// kept only on the GPU, unless they were changed.
/// </summary>
public class Texture : ISurface, IResource<Texture>
{
    /// <summary>Limits for the length of a side and for the total number of pixels.</summary>
    public const int MaxSize = 8192, MaxPixels = 4096 * 4096;

    static readonly List<WeakReference<Texture>> liveTextures = [];

    internal int Version;
    internal TextureAtlas.Slot? Slot;
    Pixel[]? pixels;

    /// <summary>The file from which the pixels can be read again; null if there is none, or if the pixels have been changed.</summary>
    string? file;

    public Texture(int width, int height, string name = "") : this(width, height, name, new Pixel[CheckSize(width, height, name)]) { }

    internal Texture(int width, int height, string name, Pixel[] pixels)
    {
        (Width, Height, Name, this.pixels) = (width, height, name, pixels);
        lock (liveTextures)
        {
            liveTextures.RemoveAll(t => !t.TryGetTarget(out _));
            liveTextures.Add(new(this));
        }
    }

    static string IResource<Texture>.Folder => "Image";

    static Texture? IResource<Texture>.Load(string path)
    {
        if (Resources.Files.Find(path) is not { } file) return null;
        var isTarget = file.EndsWith(RenderTexture.Extension, StringComparison.Ordinal);
        return isTarget ? Resources.Find<RenderTexture>(path) : FromFile(file, path);
    }

    static Texture FromFile(string file, string path)
    {
        var texture = Decode(File.ReadAllBytes(file), path);
        texture.file = file;
        return texture;
    }

    object? ISurface.GpuCopy { get; set; }

    public string Name { get; set; }
    public int Width { get; }
    public int Height { get; }

    /// <summary>Whether pixels are blended when the texture is drawn larger or smaller. Must be set before it is first drawn.</summary>
    public bool Smooth { get; set; } = true;

    /// <summary>Whether the whole image repeats beyond its edges, instead of only the pixels at the edge.</summary>
    public bool Repeat { get; init; }

    /// <summary>Whether the four channels are numbers for a shader instead of a colour and its opacity.</summary>
    public bool HoldsShaderData { get; init; }

    /// <summary>A single white pixel, used for every texture that isn't set.</summary>
    public static Texture White { get; } = FromColour(Colour.White, "white");

    /// <summary>
    /// The texture for large areas of a single colour, which are drawn without reading it. With software rendering, reading even a
    /// white pixel takes longer than everything else.
    /// </summary>
    internal static Texture Blank { get; } = new(1, 1, "blank", [Colour.White]) { Repeat = true };

    /// <summary>Returns the names of all textures in memory.</summary>
    public static List<string> GetLoadedNames()
    {
        lock (liveTextures) return [.. liveTextures.Select(t => t.TryGetTarget(out var texture) ? texture.Name : null).OfType<string>()];
    }

    public static Texture FromColour(Colour colour, string name = "")
    {
        var texture = new Texture(1, 1, name);
        texture.LoadedPixels[0] = colour;
        return texture;
    }

    /// <summary>Reads a PNG or JPEG file. Throws an exception with the file's name if it is corrupt or too large.</summary>
    public static Texture Decode(ReadOnlySpan<byte> file, string name)
    {
        try
        {
            using var stream = new ClampedStream(file.ToArray());
            if (ImageInfo.FromStream(stream) is not { } info) throw new InvalidDataException($"{name} is not an image.");
            CheckSize(info.Width, info.Height, name);
            stream.Position = 0;
            var image = ImageResult.FromStream(stream, StbImageSharp.ColorComponents.RedGreenBlueAlpha);
            var texture = new Texture(image.Width, image.Height, name);
            CopyFlipped(MemoryMarshal.Cast<byte, Pixel>(image.Data), texture.LoadedPixels, image.Width);
            return texture;
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"The image {name} can't be read: {error.Message}", error);
        }
    }

    /// <summary>
    /// Copies an image with its rows in reverse order. Textures store them from the bottom, files and the system from the top.
    /// </summary>
    internal static void CopyFlipped(ReadOnlySpan<Pixel> from, Span<Pixel> to, int width)
    {
        for (var start = 0; start < from.Length; start += width)
            from.Slice(start, width).CopyTo(to[(from.Length - start - width)..]);
    }

    /// <summary>All pixels, row by row from the bottom. Changes are visible after <see cref="Apply"/>.</summary>
    public Span<Pixel> Pixels
    {
        get
        {
            var loaded = LoadedPixels;
            file = null;
            return loaded;
        }
    }

    /// <summary>
    /// The pixels, for code that only reads them. Unlike <see cref="Pixels"/>, this property doesn't mark them as changed.
    /// </summary>
    internal Pixel[] LoadedPixels => pixels ??= Decode(File.ReadAllBytes(file!), Name).LoadedPixels;

    public Pixel this[int x, int y]
    {
        get => LoadedPixels[y * Width + x];
        set => Pixels[y * Width + x] = value;
    }

    /// <summary>Frees the pixels after the image was uploaded to the GPU, if they can be read again.</summary>
    internal void ReleasePixels()
    {
        if (file == null) return;
        pixels = null;
        // Collect garbage in the background. Otherwise the memory used for reading a large image would stay allocated for minutes.
        if (IsLarge) GC.Collect(2, GCCollectionMode.Forced, blocking: false);
    }

    bool IsLarge => Width * Height > 200_000;

    /// <summary>
    /// Frees large textures, such as the ones of earlier windows, and the GPU atlases of small ones. They are read again when they are next
    /// shown, so call this only when nobody notices a delay.
    /// </summary>
    public static void ReleaseLargeTextures()
    {
        lock (liveTextures)
            foreach (var reference in liveTextures)
            {
                if (!reference.TryGetTarget(out var texture) || texture.file == null || !texture.IsLarge) continue;
                texture.pixels = null;
                texture.ReleaseGpuCopy();
            }
        TextureAtlas.RequestReset();
    }

    /// <summary>Releases the copy on the GPU immediately. The garbage collector would also do it, but runs rarely.</summary>
    private protected void ReleaseGpuCopy()
    {
        ISurface surface = this;
        (surface.GpuCopy as GraphicsDevice.GpuResource)?.Release();
        surface.GpuCopy = null;
    }

    /// <summary>Reads the image in the background, so that the frame that shows it isn't delayed.</summary>
    public void Preload()
    {
        if (((ISurface)this).GpuCopy == null) Task.Run(() => LoadedPixels);
    }

    /// <summary>Fills a rectangle, as far as it lies within the image.</summary>
    public void Fill(int x, int y, int width, int height, Colour colour)
    {
        var (left, right) = (Math.Clamp(x, 0, Width), Math.Clamp(x + width, 0, Width));
        for (var row = Math.Max(y, 0); row < Math.Min(y + height, Height); row++)
            Pixels.Slice(row * Width + left, Math.Max(right - left, 0)).Fill(colour);
    }

    /// <summary>Copies a block of pixels, row by row from the bottom, to a position in this image.</summary>
    public void Copy(ReadOnlySpan<Pixel> block, int blockWidth, int x, int y)
    {
        for (var row = 0; row < block.Length / blockWidth; row++)
            for (var column = 0; column < blockWidth; column++)
                if (Contains(x + column, y + row)) this[x + column, y + row] = block[row * blockWidth + column];
    }

    bool Contains(int x, int y) => x >= 0 && x < Width && y >= 0 && y < Height;

    /// <summary>Makes changed pixels visible from the next draw call on.</summary>
    public void Apply() => Version++;

    /// <summary>Returns a resized copy with interpolated pixels.</summary>
    public Texture CreateResized(int width, int height)
    {
        var result = new Texture(width, height, Name);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                result[x, y] = Sample((x + 0.5f) / width, (y + 0.5f) / height);
        return result;
    }

    /// <summary>Returns the interpolated colour at a position from 0 to 1 on each axis.</summary>
    public Colour Sample(float u, float v)
    {
        float x = Math.Clamp(u * Width - 0.5f, 0, Width - 1), y = Math.Clamp(v * Height - 0.5f, 0, Height - 1);
        int x0 = (int)x, y0 = (int)y, x1 = Math.Min(x0 + 1, Width - 1), y1 = Math.Min(y0 + 1, Height - 1);
        var low = Colour.Lerp(this[x0, y0], this[x1, y0], x - x0);
        var high = Colour.Lerp(this[x0, y1], this[x1, y1], x - x0);
        return Colour.Lerp(low, high, y - y0);
    }

    const StbImageWriteSharp.ColorComponents WrittenComponents = StbImageWriteSharp.ColorComponents.RedGreenBlueAlpha;

    public byte[] ToPng() => Encode((writer, data, stream) => writer.WritePng(data, Width, Height, WrittenComponents, stream));

    public byte[] ToJpeg(int quality = 85) =>
        Encode((writer, data, stream) => writer.WriteJpg(data, Width, Height, WrittenComponents, stream, quality));

    byte[] Encode(Action<ImageWriter, byte[], Stream> write)
    {
        var data = new byte[Width * Height * 4];
        CopyFlipped(LoadedPixels, MemoryMarshal.Cast<byte, Pixel>(data.AsSpan()), Width);
        using var stream = new MemoryStream();
        write(new ImageWriter(), data, stream);
        return stream.ToArray();
    }

    /// <summary>Returns the number of pixels for a size, or throws an exception if the size isn't allowed.</summary>
    private protected static int CheckSize(int width, int height, string name)
    {
        if (width is > 0 and <= MaxSize && height is > 0 and <= MaxSize && width * height <= MaxPixels) return width * height;
        throw new InvalidDataException($"The image {name} has an invalid size: {width} x {height}.");
    }

    public override string ToString() => $"{Name} ({Width} x {Height})";

    /// <summary>A stream that can't move beyond its end, because the decoder would then search for the next part for ever.</summary>
    sealed class ClampedStream(byte[] file) : MemoryStream(file)
    {
        public override long Seek(long offset, SeekOrigin from)
        {
            var start = from switch { SeekOrigin.Begin => 0, SeekOrigin.Current => Position, _ => Length };
            Position = Math.Clamp(start + offset, 0, Length);
            return Position;
        }
    }
}
