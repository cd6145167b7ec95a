using System.Runtime.InteropServices;
using Base;
using StbImageSharp;
using StbImageWriteSharp;

namespace Engine;

/// <summary>One dot of a picture, 8 bits a part, alpha not multiplied in.</summary>
public readonly record struct Pixel(byte R, byte G, byte B, byte A = 255)
{
    public static implicit operator Pixel(Colour c) => new(Byte(c.R), Byte(c.G), Byte(c.B), Byte(c.A));
    public static implicit operator Colour(Pixel p) => new(p.R / 255f, p.G / 255f, p.B / 255f, p.A / 255f);
    static byte Byte(float part) => (byte)MathF.Round(Math.Clamp(part, 0, 1) * 255);
}

/// <summary>
/// A picture in memory that can be drawn, read and changed; (0, 0) is its lower left dot. It needs no window: the graphics
/// card gets it when it is first drawn, and again after <see cref="Apply"/>. From then on a picture of the content is kept there
/// alone, unless somebody has changed it.
/// </summary>
public class Texture : ISurface, IResource<Texture>
{
    /// <summary>The longest side that a picture may have, and the most dots.</summary>
    public const int MaxSize = 8192, MaxPixels = 4096 * 4096;

    static readonly List<WeakReference<Texture>> live = [];

    internal int Version;
    internal TextureAtlas.Slot? Slot;
    Pixel[]? pixels;

    /// <summary>Where the dots can be read again; none for a picture that isn't like its file, or has none.</summary>
    string? file;

    public Texture(int width, int height, string name = "") : this(width, height, name, new Pixel[CheckSize(width, height, name)]) { }

    internal Texture(int width, int height, string name, Pixel[] pixels)
    {
        (Width, Height, Name, this.pixels) = (width, height, name, pixels);
        lock (live)
        {
            live.RemoveAll(t => !t.TryGetTarget(out _));
            live.Add(new(this));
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

    /// <summary>Whether dots are blended when the picture is drawn larger or smaller. To be set before it is drawn.</summary>
    public bool Smooth { get; set; } = true;

    /// <summary>Whether the picture goes on beyond its edges, rather than its edge.</summary>
    public bool Repeat { get; init; }

    /// <summary>Whether the four parts of a dot are numbers for a shader, rather than a colour and how clear it is.</summary>
    public bool HoldsShaderData { get; init; }

    /// <summary>A single white dot, which stands for every texture that is not set.</summary>
    public static Texture White { get; } = FromColour(Colour.White, "white");

    /// <summary>
    /// Stands for none where much of the screen gets one colour. Where the processor draws, looking up even a white dot takes longer than
    /// all the rest.
    /// </summary>
    internal static Texture Blank { get; } = new(1, 1, "blank", [Colour.White]) { Repeat = true };

    /// <summary>The names of all pictures in memory.</summary>
    public static List<string> LoadedNames()
    {
        lock (live) return [.. live.Select(t => t.TryGetTarget(out var texture) ? texture.Name : null).OfType<string>()];
    }

    public static Texture FromColour(Colour colour, string name = "")
    {
        var texture = new Texture(1, 1, name);
        texture.LoadedPixels[0] = colour;
        return texture;
    }

    /// <summary>Reads a PNG or JPEG file. A broken or absurdly large one is an error that tells its name.</summary>
    public static Texture Decode(ReadOnlySpan<byte> file, string name)
    {
        try
        {
            using var stream = new ClampedStream(file.ToArray());
            if (ImageInfo.FromStream(stream) is not { } info) throw new InvalidDataException($"{name} is no picture.");
            CheckSize(info.Width, info.Height, name);
            stream.Position = 0;
            var image = ImageResult.FromStream(stream, StbImageSharp.ColorComponents.RedGreenBlueAlpha);
            var texture = new Texture(image.Width, image.Height, name);
            CopyFlipped(MemoryMarshal.Cast<byte, Pixel>(image.Data), texture.LoadedPixels, image.Width);
            return texture;
        }
        catch (Exception error) when (error is not InvalidDataException)
        {
            throw new InvalidDataException($"The picture {name} can't be read: {error.Message}", error);
        }
    }

    /// <summary>
    /// Copies a picture with its last row first: here rows run from the bottom, in files and for the system from the top.
    /// </summary>
    internal static void CopyFlipped(ReadOnlySpan<Pixel> from, Span<Pixel> to, int width)
    {
        for (var start = 0; start < from.Length; start += width)
            from.Slice(start, width).CopyTo(to[(from.Length - start - width)..]);
    }

    /// <summary>All dots, row by row from the bottom. Changes show after <see cref="Apply"/>.</summary>
    public Span<Pixel> Pixels
    {
        get
        {
            var dots = LoadedPixels;
            file = null;
            return dots;
        }
    }

    /// <summary>The dots for those who only read them.</summary>
    internal Pixel[] LoadedPixels => pixels ??= Decode(File.ReadAllBytes(file!), Name).LoadedPixels;

    public Pixel this[int x, int y]
    {
        get => LoadedPixels[y * Width + x];
        set => Pixels[y * Width + x] = value;
    }

    /// <summary>The graphics card has the picture: what can be read again needn't stay here.</summary>
    internal void ReleasePixels()
    {
        if (file == null) return;
        pixels = null;
        // Beside the frames. What it took to read a large one would else stay for minutes.
        if (IsLarge) GC.Collect(2, GCCollectionMode.Forced, blocking: false);
    }

    bool IsLarge => Width * Height > 200_000;

    /// <summary>
    /// Makes room where large pictures of earlier windows are, and small ones on the graphics card. Those that are shown again are read
    /// again: for a moment at which nobody notices.
    /// </summary>
    public static void ReleaseLargeTextures()
    {
        lock (live)
            foreach (var reference in live)
            {
                if (!reference.TryGetTarget(out var texture) || texture.file == null || !texture.IsLarge) continue;
                texture.pixels = null;
                texture.ReleaseGpuCopy();
            }
        TextureAtlas.RequestReset();
    }

    /// <summary>Leaves the graphics card at once: the collector, which would see to it, comes by seldom.</summary>
    private protected void ReleaseGpuCopy()
    {
        ISurface surface = this;
        (surface.GpuCopy as GraphicsDevice.GpuResource)?.Release();
        surface.GpuCopy = null;
    }

    /// <summary>Reads the picture beside the frame, so that the one that shows it needn't.</summary>
    public void Preload()
    {
        if (((ISurface)this).GpuCopy == null) Task.Run(() => LoadedPixels);
    }

    /// <summary>Fills a rectangle; what lies outside the picture is left out.</summary>
    public void Fill(int x, int y, int width, int height, Colour colour)
    {
        var (left, right) = (Math.Clamp(x, 0, Width), Math.Clamp(x + width, 0, Width));
        for (var row = Math.Max(y, 0); row < Math.Min(y + height, Height); row++)
            Pixels.Slice(row * Width + left, Math.Max(right - left, 0)).Fill(colour);
    }

    /// <summary>Copies a block of dots, row by row from the bottom, to a place in this picture.</summary>
    public void Copy(ReadOnlySpan<Pixel> block, int blockWidth, int x, int y)
    {
        for (var row = 0; row < block.Length / blockWidth; row++)
            for (var column = 0; column < blockWidth; column++)
                if (Contains(x + column, y + row)) this[x + column, y + row] = block[row * blockWidth + column];
    }

    bool Contains(int x, int y) => x >= 0 && x < Width && y >= 0 && y < Height;

    /// <summary>Shows the changed dots from the next drawing on.</summary>
    public void Apply() => Version++;

    /// <summary>The picture in another size, its dots blended.</summary>
    public Texture CreateResized(int width, int height)
    {
        var result = new Texture(width, height, Name);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                result[x, y] = Sample((x + 0.5f) / width, (y + 0.5f) / height);
        return result;
    }

    /// <summary>The blended colour at a place from 0 to 1.</summary>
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

    /// <summary>How many dots a picture has, if it may have that size.</summary>
    private protected static int CheckSize(int width, int height, string name)
    {
        if (width is > 0 and <= MaxSize && height is > 0 and <= MaxSize && width * height <= MaxPixels) return width * height;
        throw new InvalidDataException($"The picture {name} has an impossible size: {width} x {height}.");
    }

    public override string ToString() => $"{Name} ({Width} x {Height})";

    /// <summary>A file whose end nobody passes: behind it the decoder would look for the next part for ever.</summary>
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
