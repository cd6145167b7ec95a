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
    internal sealed class GpuResource(GraphicsDevice device, uint handle, Action remove)
    {
        public readonly GraphicsDevice Device = device;
        public readonly uint Handle = handle;
        public int Version;

        ~GpuResource() => Device.pendingDeletes.Enqueue(remove);

        /// <summary>For a large one that nobody will draw again: the collector comes by seldom.</summary>
        public void Release()
        {
            GC.SuppressFinalize(this);
            Device.pendingDeletes.Enqueue(remove);
        }
    }

    readonly ConcurrentQueue<Action> pendingDeletes = new();

    /// <summary>Removes what belongs to nothing any more; between frames. Tells whether there is time for more.</summary>
    public bool DeleteUnused()
    {
        var isCalm = TextureAtlas.ResetIfNeeded();
        while (pendingDeletes.TryDequeue(out var remove)) remove();
        return isCalm;
    }

    public void DeleteTexture(uint texture)
    {
        if (IsSoftware) DrawWithoutTextures();
        Gl.DeleteTexture(texture);
        // The number may be given out again, for another picture.
        Array.Clear(boundTextures);
    }

    /// <summary>
    /// Draws nothing, with a program that reads no picture. The one that stands in for a graphics card keeps a picture for ever that is
    /// deleted while the last drawing still reads it.
    /// </summary>
    void DrawWithoutTextures()
    {
        var program = GetProgram("blob", ShaderFeatures.None);
        program.Use();
        Gl.Uniform4(program.At, Vector4.Zero);
        DrawQuad();
    }

    /// <summary>The texture's number, after uploading it when it is new or changed.</summary>
    public uint Handle(ISurface surface)
    {
        var known = surface.GpuCopy as GpuResource;
        if (known?.Device != this) known = null;
        return surface switch
        {
            GlyphAtlas page => Upload(page, known),
            TextureAtlas page => Upload(page, known),
            Texture texture => Upload(texture, known),
            _ => throw new ArgumentException($"{surface} is no picture."),
        };
    }

    uint Upload(Texture texture, GpuResource? known)
    {
        if (known != null && known.Version == texture.Version) return known.Handle;
        var levels = texture.Smooth && texture is not RenderTexture ? TextureAtlas.MipLevels : 0;
        if (known == null) ((ISurface)texture).GpuCopy = known = WrapTexture(CreateTexture(texture.Smooth, texture.Repeat, levels));
        known.Version = texture.Version;
        BindForUpload(known.Handle);
        if (texture is RenderTexture)
        {
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height,
                0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            return known.Handle;
        }
        WriteMipLevels(texture, levels, (level, dots, width, height) =>
        {
            fixed (Pixel* p = dots)
                Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)width, (uint)height,
                    0, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        });
        return known.Handle;
    }

    uint Upload(TextureAtlas page, GpuResource? known)
    {
        if (known == null)
        {
            page.GpuCopy = known = WrapTexture(CreateTexture(smooth: true, repeat: false, TextureAtlas.MipLevels));
            for (var level = 0; level <= TextureAtlas.MipLevels; level++)
                Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8,
                    (uint)TextureAtlas.Width >> level, (uint)TextureAtlas.Height >> level,
                    0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        }
        if (page.PendingUploads.Count == 0) return known.Handle;
        BindForUpload(known.Handle);
        foreach (var (texture, slot) in page.PendingUploads)
        {
            // A margin that repeats the edge keeps neighbours out, at half sizes too.
            const int margin = 1 << TextureAtlas.MipLevels >> 1;
            WriteMipLevels(texture, TextureAtlas.MipLevels, (level, dots, width, height) =>
            {
                fixed (Pixel* p = dots)
                    Gl.TexSubImage2D(TextureTarget.Texture2D, level, slot.X - margin >> level, slot.Y - margin >> level,
                        (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
            }, margin);
        }
        page.PendingUploads.Clear();
        return known.Handle;
    }

    uint Upload(GlyphAtlas page, GpuResource? known)
    {
        if (known == null)
        {
            page.GpuCopy = known = WrapTexture(CreateTexture(smooth: true, repeat: false));
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.R8, GlyphAtlas.Width, GlyphAtlas.Height,
                0, PixelFormat.Red, PixelType.UnsignedByte, null);
            page.ChangedRows = (0, GlyphAtlas.Height);
        }
        var (from, to) = page.ChangedRows;
        if (from >= to) return known.Handle;
        BindForUpload(known.Handle);
        fixed (byte* p = &page.Pixels[from * GlyphAtlas.Width])
            Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, from, GlyphAtlas.Width, (uint)(to - from),
                PixelFormat.Red, PixelType.UnsignedByte, p);
        page.ChangedRows = (0, 0);
        return known.Handle;
    }

    GpuResource WrapTexture(uint texture) => new(this, texture, () => DeleteTexture(texture));

    uint CreateTexture(bool smooth, bool repeat, int halvings = 0)
    {
        var texture = Gl.GenTexture();
        BindForUpload(texture);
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
    public uint CreateTargetTexture(int width, int height, InternalFormat format)
    {
        var texture = CreateTexture(smooth: true, repeat: false);
        Gl.TexImage2D(TextureTarget.Texture2D, 0, format, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        return texture;
    }

    /// <summary>Makes a texture the one that is written to, on a unit of its own, so that no other binding changes.</summary>
    void BindForUpload(uint texture)
    {
        const int unit = 15;
        Bind(unit, texture);
        ActivateUnit(unit);
    }

    /// <summary>Room to work in. Large pictures are few: theirs isn't kept.</summary>
    static readonly ArrayPool<Pixel> pixelPool = ArrayPool<Pixel>.Create(maxArrayLength: 1 << 18, maxArraysPerBucket: 1);

    delegate void WriteMipLevel(int level, Span<Pixel> dots, int width, int height);

    /// <summary>Hands over the picture with alpha multiplied in, then at half its size, and so on.</summary>
    static void WriteMipLevels(Texture texture, int halvings, WriteMipLevel write, int margin = 0)
    {
        int width = texture.Width + 2 * margin, height = texture.Height + 2 * margin;
        if (margin > 0)
        {
            // So that every half size ends on whole dots.
            width = width + 2 * margin - 1 & ~(2 * margin - 1);
            height = height + 2 * margin - 1 & ~(2 * margin - 1);
        }
        var dots = pixelPool.Rent(width * height);
        var source = texture.LoadedPixels.AsSpan();
        for (var y = 0; y < height; y++)
        {
            var row = source.Slice(Math.Clamp(y - margin, 0, texture.Height - 1) * texture.Width, texture.Width);
            for (var x = 0; x < width; x++)
            {
                var p = row[Math.Clamp(x - margin, 0, texture.Width - 1)];
                dots[y * width + x] = p.A == 255 || texture.HoldsShaderData ? p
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
        pixelPool.Return(dots);
        texture.ReleasePixels();
    }

    // ---- meshes

    /// <summary>Makes a mesh the one whose corners are drawn, uploading it when it is new or changed.</summary>
    public void Bind(Mesh mesh)
    {
        if (mesh.GpuCopy is MeshBuffers known && known.Owner.Device == this) Gl.BindVertexArray(known.Owner.Handle);
        else mesh.GpuCopy = known = CreateMeshBuffers(mesh);
        if (known.Owner.Version == mesh.Version) return;
        known.Owner.Version = mesh.Version;
        Gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices, BufferUsageARB.DynamicDraw);
        if (known.VertexVersion == mesh.VertexVersion) return;
        known.VertexVersion = mesh.VertexVersion;
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, known.Corners);
        Gl.BufferData<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices, BufferUsageARB.DynamicDraw);
    }

    /// <summary>Puts triangles of a mesh into another order.</summary>
    public void UpdateIndices(Mesh mesh, int first, ReadOnlySpan<int> indices)
    {
        Bind(mesh);
        Gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, first * sizeof(int), indices);
    }

    sealed record MeshBuffers(GpuResource Owner, uint Corners)
    {
        public int VertexVersion;
    }

    MeshBuffers CreateMeshBuffers(Mesh mesh)
    {
        var array = Gl.GenVertexArray();
        Gl.BindVertexArray(array);
        var corners = CreateBuffer<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices);
        SetVertexAttribute<MeshVertex>(0, 3, 0);
        SetVertexAttribute<MeshVertex>(1, 3, 12);
        SetVertexAttribute<MeshVertex>(2, 4, 24);
        SetVertexAttribute<MeshVertex>(3, 2, 40);
        var skin = 0u;
        if (mesh.Skin != null)
        {
            skin = CreateBuffer<BoneWeights>(BufferTargetARB.ArrayBuffer, mesh.Skin);
            SetVertexAttribute<BoneWeights>(4, 4, 0);
        }
        var indices = CreateBuffer<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices);
        return new(new(this, array, () =>
        {
            Gl.DeleteVertexArray(array);
            foreach (var buffer in (ReadOnlySpan<uint>)[corners, skin, indices]) Gl.DeleteBuffer(buffer);
        }) { Version = mesh.Version }, corners) { VertexVersion = mesh.VertexVersion };
    }

    uint CreateBuffer<T>(BufferTargetARB target, ReadOnlySpan<T> data) where T : unmanaged
    {
        var buffer = Gl.GenBuffer();
        Gl.BindBuffer(target, buffer);
        Gl.BufferData(target, data, BufferUsageARB.StaticDraw);
        return buffer;
    }

    public void SetVertexAttribute<T>(uint index, int parts, int offset, uint divisor = 0, bool bytes = false) where T : unmanaged
    {
        Gl.EnableVertexAttribArray(index);
        var type = bytes ? VertexAttribPointerType.UnsignedByte : VertexAttribPointerType.Float;
        Gl.VertexAttribPointer(index, parts, type, bytes, (uint)sizeof(T), (void*)offset);
        if (divisor > 0) Gl.VertexAttribDivisor(index, divisor);
    }
}
