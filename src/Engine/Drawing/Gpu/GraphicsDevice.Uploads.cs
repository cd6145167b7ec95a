using System.Buffers;
using System.Collections.Concurrent;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

// Pictures and meshes on the graphics card. What nobody in memory refers to any more is removed there as well.
unsafe partial class GraphicsDevice
{
    /// <summary>Something on the graphics card; it is removed after the thing in memory that holds this has gone.</summary>
    /// <param name="remove">Runs on the main thread, between frames.</param>
    internal sealed class Uploaded(GraphicsDevice device, uint handle, Action remove)
    {
        public readonly GraphicsDevice Device = device;
        public readonly uint Handle = handle;
        public int Version;

        ~Uploaded() => Device.gone.Enqueue(remove);

        /// <summary>For a large one that nobody will draw again: the collector comes by seldom.</summary>
        public void Remove()
        {
            GC.SuppressFinalize(this);
            Device.gone.Enqueue(remove);
        }
    }

    readonly ConcurrentQueue<Action> gone = new();

    /// <summary>Removes what belongs to nothing any more; between frames. Tells whether there is time for more.</summary>
    public bool Tidy()
    {
        var isCalm = ImagePage.Tidy();
        while (gone.TryDequeue(out var remove)) remove();
        return isCalm;
    }

    public void DeleteTexture(uint texture)
    {
        if (IsSoftware) ReadNothing();
        Gl.DeleteTexture(texture);
        // The number may be given out again, for another picture.
        Array.Clear(bound);
    }

    /// <summary>
    /// Draws nothing, with a program that reads no picture. The one that stands in for a graphics card keeps a picture for ever that is
    /// deleted while the last drawing still reads it.
    /// </summary>
    void ReadNothing()
    {
        var program = Program("blob", ProgramUse.None);
        program.Use();
        Gl.Uniform4(program.At, Vector4.Zero);
        DrawSquare();
    }

    /// <summary>The texture's number, after uploading it when it is new or changed.</summary>
    public uint Handle(ISurface surface)
    {
        var known = surface.Uploaded as Uploaded;
        if (known?.Device != this) known = null;
        return surface switch
        {
            GlyphPage page => Upload(page, known),
            ImagePage page => Upload(page, known),
            Texture texture => Upload(texture, known),
            _ => throw new ArgumentException($"{surface} is no picture."),
        };
    }

    uint Upload(Texture texture, Uploaded? known)
    {
        if (known != null && known.Version == texture.Version) return known.Handle;
        var levels = texture.Smooth && texture is not RenderTexture ? ImagePage.Halvings : 0;
        if (known == null) ((ISurface)texture).Uploaded = known = Owned(NewTexture(texture.Smooth, texture.Repeat, levels));
        known.Version = texture.Version;
        Edit(known.Handle);
        if (texture is RenderTexture)
        {
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height,
                0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            return known.Handle;
        }
        WriteLevels(texture, levels, (level, dots, width, height) =>
        {
            fixed (Pixel* p = dots)
                Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)width, (uint)height,
                    0, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        });
        return known.Handle;
    }

    uint Upload(ImagePage page, Uploaded? known)
    {
        if (known == null)
        {
            page.Uploaded = known = Owned(NewTexture(smooth: true, repeat: false, ImagePage.Halvings));
            for (var level = 0; level <= ImagePage.Halvings; level++)
                Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8,
                    (uint)ImagePage.Width >> level, (uint)ImagePage.Height >> level,
                    0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        }
        if (page.Waiting.Count == 0) return known.Handle;
        Edit(known.Handle);
        foreach (var (texture, slot) in page.Waiting)
        {
            // A margin that repeats the edge keeps neighbours out, at half sizes too.
            const int margin = 1 << ImagePage.Halvings >> 1;
            WriteLevels(texture, ImagePage.Halvings, (level, dots, width, height) =>
            {
                fixed (Pixel* p = dots)
                    Gl.TexSubImage2D(TextureTarget.Texture2D, level, slot.X - margin >> level, slot.Y - margin >> level,
                        (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
            }, margin);
        }
        page.Waiting.Clear();
        return known.Handle;
    }

    uint Upload(GlyphPage page, Uploaded? known)
    {
        if (known == null)
        {
            page.Uploaded = known = Owned(NewTexture(smooth: true, repeat: false));
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.R8, GlyphPage.Width, GlyphPage.Height,
                0, PixelFormat.Red, PixelType.UnsignedByte, null);
            page.Changed = (0, GlyphPage.Height);
        }
        var (from, to) = page.Changed;
        if (from >= to) return known.Handle;
        Edit(known.Handle);
        fixed (byte* p = &page.Dots[from * GlyphPage.Width])
            Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, from, GlyphPage.Width, (uint)(to - from),
                PixelFormat.Red, PixelType.UnsignedByte, p);
        page.Changed = (0, 0);
        return known.Handle;
    }

    Uploaded Owned(uint texture) => new(this, texture, () => DeleteTexture(texture));

    uint NewTexture(bool smooth, bool repeat, int halvings = 0)
    {
        var texture = Gl.GenTexture();
        Edit(texture);
        var wrap = (int)(repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);
        var larger = smooth ? GLEnum.Linear : GLEnum.Nearest;
        var smaller = smooth && halvings > 0 ? GLEnum.LinearMipmapNearest : larger;
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)larger);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)smaller);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, halvings);
        return texture;
    }

    /// <summary>A texture to draw into, without a picture in memory.</summary>
    public uint NewTarget(int width, int height, InternalFormat format)
    {
        var texture = NewTexture(smooth: true, repeat: false);
        Gl.TexImage2D(TextureTarget.Texture2D, 0, format, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        return texture;
    }

    /// <summary>Makes a texture the one that is written to, on a unit of its own, so that no other binding changes.</summary>
    void Edit(uint texture)
    {
        const int unit = 15;
        Bind(unit, texture);
        Activate(unit);
    }

    /// <summary>Room to work in. Large pictures are few: theirs isn't kept.</summary>
    static readonly ArrayPool<Pixel> workplaces = ArrayPool<Pixel>.Create(maxArrayLength: 1 << 18, maxArraysPerBucket: 1);

    delegate void WriteLevel(int level, Span<Pixel> dots, int width, int height);

    /// <summary>Hands over the picture with alpha multiplied in, then at half its size, and so on.</summary>
    static void WriteLevels(Texture texture, int halvings, WriteLevel write, int margin = 0)
    {
        int width = texture.Width + 2 * margin, height = texture.Height + 2 * margin;
        if (margin > 0)
        {
            // So that every half size ends on whole dots.
            width = width + 2 * margin - 1 & ~(2 * margin - 1);
            height = height + 2 * margin - 1 & ~(2 * margin - 1);
        }
        var dots = workplaces.Rent(width * height);
        var source = texture.Dots.AsSpan();
        for (var y = 0; y < height; y++)
        {
            var row = source.Slice(Math.Clamp(y - margin, 0, texture.Height - 1) * texture.Width, texture.Width);
            for (var x = 0; x < width; x++)
            {
                var p = row[Math.Clamp(x - margin, 0, texture.Width - 1)];
                dots[y * width + x] = p.A == 255 || texture.HoldsNumbers ? p
                    : new((byte)(p.R * p.A / 255), (byte)(p.G * p.A / 255), (byte)(p.B * p.A / 255), p.A);
            }
        }
        for (var level = 0; ; level++)
        {
            write(level, dots, width, height);
            if (level == halvings) break;
            int w = Math.Max(width / 2, 1), h = Math.Max(height / 2, 1);
            for (var y = 0; y < h; y++)
                for (var x = 0; x < w; x++)
                {
                    int x0 = x * 2, x1 = Math.Min(x0 + 1, width - 1), y0 = y * 2 * width, y1 = Math.Min(y * 2 + 1, height - 1) * width;
                    Pixel a = dots[y0 + x0], b = dots[y0 + x1], c = dots[y1 + x0], d = dots[y1 + x1];
                    dots[y * w + x] = new((byte)(a.R + b.R + c.R + d.R + 2 >> 2), (byte)(a.G + b.G + c.G + d.G + 2 >> 2),
                        (byte)(a.B + b.B + c.B + d.B + 2 >> 2), (byte)(a.A + b.A + c.A + d.A + 2 >> 2));
                }
            (width, height) = (w, h);
        }
        workplaces.Return(dots);
        texture.LetGo();
    }

    // ---- meshes

    /// <summary>Makes a mesh the one whose corners are drawn, uploading it when it is new or changed.</summary>
    public void Bind(Mesh mesh)
    {
        if (mesh.Uploaded is MeshBuffers known && known.Owner.Device == this) Gl.BindVertexArray(known.Owner.Handle);
        else mesh.Uploaded = known = MakeBuffers(mesh);
        if (known.Owner.Version == mesh.Version) return;
        known.Owner.Version = mesh.Version;
        Gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices, BufferUsageARB.DynamicDraw);
        if (known.VersionOfCorners == mesh.VersionOfCorners) return;
        known.VersionOfCorners = mesh.VersionOfCorners;
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, known.Corners);
        Gl.BufferData<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices, BufferUsageARB.DynamicDraw);
    }

    /// <summary>Puts triangles of a mesh into another order.</summary>
    public void SetOrder(Mesh mesh, int first, ReadOnlySpan<int> indices)
    {
        Bind(mesh);
        Gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, first * sizeof(int), indices);
    }

    sealed record MeshBuffers(Uploaded Owner, uint Corners)
    {
        public int VersionOfCorners;
    }

    MeshBuffers MakeBuffers(Mesh mesh)
    {
        var array = Gl.GenVertexArray();
        Gl.BindVertexArray(array);
        var corners = Buffer<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices);
        Attribute<MeshVertex>(0, 3, 0);
        Attribute<MeshVertex>(1, 3, 12);
        Attribute<MeshVertex>(2, 4, 24);
        Attribute<MeshVertex>(3, 2, 40);
        var skin = 0u;
        if (mesh.Skin != null)
        {
            skin = Buffer<MeshSkin>(BufferTargetARB.ArrayBuffer, mesh.Skin);
            Attribute<MeshSkin>(4, 4, 0);
        }
        var indices = Buffer<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices);
        return new(new(this, array, () =>
        {
            Gl.DeleteVertexArray(array);
            foreach (var buffer in (ReadOnlySpan<uint>)[corners, skin, indices]) Gl.DeleteBuffer(buffer);
        }) { Version = mesh.Version }, corners) { VersionOfCorners = mesh.VersionOfCorners };
    }

    uint Buffer<T>(BufferTargetARB target, ReadOnlySpan<T> data) where T : unmanaged
    {
        var buffer = Gl.GenBuffer();
        Gl.BindBuffer(target, buffer);
        Gl.BufferData(target, data, BufferUsageARB.StaticDraw);
        return buffer;
    }

    public void Attribute<T>(uint index, int parts, int offset, uint divisor = 0, bool bytes = false) where T : unmanaged
    {
        Gl.EnableVertexAttribArray(index);
        var type = bytes ? VertexAttribPointerType.UnsignedByte : VertexAttribPointerType.Float;
        Gl.VertexAttribPointer(index, parts, type, bytes, (uint)sizeof(T), (void*)offset);
        if (divisor > 0) Gl.VertexAttribDivisor(index, divisor);
    }
}
