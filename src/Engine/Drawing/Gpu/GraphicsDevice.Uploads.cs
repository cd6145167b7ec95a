using System.Buffers;
using System.Collections.Concurrent;
using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

// Textures and meshes on the GPU. They are deleted after their owners in memory have been garbage-collected.
unsafe partial class GraphicsDevice
{
    /// <summary>An object on the GPU. It is deleted after the owner of this instance has been garbage-collected.</summary>
    /// <param name="remove">Deletes the object. Runs on the main thread, between frames.</param>
    internal sealed class GpuResource(GraphicsDevice device, uint handle, Action remove)
    {
        public readonly GraphicsDevice Device = device;
        public readonly uint Handle = handle;
        public int Version;

        ~GpuResource() => Device.pendingDeletes.Enqueue(remove);

        /// <summary>
        /// Deletes the object without waiting for the garbage collector, which runs rarely. For large objects that aren't needed any more.
        /// </summary>
        public void Release()
        {
            GC.SuppressFinalize(this);
            Device.pendingDeletes.Enqueue(remove);
        }
    }

    readonly ConcurrentQueue<Action> pendingDeletes = new();

    /// <summary>
    /// Deletes unused GPU objects. Called between frames. Returns whether a full clean-up
    /// was requested, in which case the caller can take more time for it.
    /// </summary>
    public bool DeleteUnused()
    {
        var isFullCleanUp = TextureAtlas.ResetIfNeeded();
        while (pendingDeletes.TryDequeue(out var remove)) remove();
        return isFullCleanUp;
    }

    public void DeleteTexture(uint texture)
    {
        if (IsSoftware) DrawWithoutTextures();
        Gl.DeleteTexture(texture);
        // The driver may reuse the handle for another texture, so forget all bindings.
        Array.Clear(boundTextures);
    }

    /// <summary>
    /// Draws nothing, with a program that reads no texture. If the last draw call still read
    /// the texture to be deleted, a software renderer would never free it.
    /// </summary>
    void DrawWithoutTextures()
    {
        var program = GetProgram("blob", ShaderFeatures.None);
        program.Use();
        Gl.Uniform4(program.At, Vector4.Zero);
        DrawQuad();
    }

    /// <summary>Returns the texture's handle, after uploading the texture if it is new or has changed.</summary>
    public uint GetHandle(ISurface surface)
    {
        var copy = surface.GpuCopy as GpuResource;
        if (copy?.Device != this) copy = null;
        return surface switch
        {
            GlyphAtlas atlas => Upload(atlas, copy),
            TextureAtlas atlas => Upload(atlas, copy),
            Texture texture => Upload(texture, copy),
            _ => throw new ArgumentException($"{surface} is not a texture."),
        };
    }

    uint Upload(Texture texture, GpuResource? copy)
    {
        if (copy != null && copy.Version == texture.Version) return copy.Handle;
        var levels = texture.Smooth && texture is not RenderTexture ? TextureAtlas.MipLevels : 0;
        if (copy == null) ((ISurface)texture).GpuCopy = copy = WrapTexture(CreateTexture(texture.Smooth, texture.Repeat, levels));
        copy.Version = texture.Version;
        BindForUpload(copy.Handle);
        if (texture is RenderTexture)
        {
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height,
                0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            return copy.Handle;
        }
        WriteMipLevels(texture, levels, (level, pixels, width, height) =>
        {
            fixed (Pixel* p = pixels)
                Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8, (uint)width, (uint)height,
                    0, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        });
        return copy.Handle;
    }

    uint Upload(TextureAtlas atlas, GpuResource? copy)
    {
        if (copy == null)
        {
            atlas.GpuCopy = copy = WrapTexture(CreateTexture(smooth: true, repeat: false, TextureAtlas.MipLevels));
            for (var level = 0; level <= TextureAtlas.MipLevels; level++)
                Gl.TexImage2D(TextureTarget.Texture2D, level, InternalFormat.Rgba8,
                    (uint)TextureAtlas.Width >> level, (uint)TextureAtlas.Height >> level,
                    0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        }
        if (atlas.PendingUploads.Count == 0) return copy.Handle;
        BindForUpload(copy.Handle);
        foreach (var (texture, slot) in atlas.PendingUploads)
        {
            // A margin that repeats the edge keeps neighbouring textures from bleeding in, even at the smallest mip level.
            const int margin = 1 << TextureAtlas.MipLevels >> 1;
            WriteMipLevels(texture, TextureAtlas.MipLevels, (level, pixels, width, height) =>
            {
                fixed (Pixel* p = pixels)
                    Gl.TexSubImage2D(TextureTarget.Texture2D, level, slot.X - margin >> level, slot.Y - margin >> level,
                        (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
            }, margin);
        }
        atlas.PendingUploads.Clear();
        return copy.Handle;
    }

    uint Upload(GlyphAtlas atlas, GpuResource? copy)
    {
        if (copy == null)
        {
            atlas.GpuCopy = copy = WrapTexture(CreateTexture(smooth: true, repeat: false));
            Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.R8, GlyphAtlas.Width, GlyphAtlas.Height,
                0, PixelFormat.Red, PixelType.UnsignedByte, null);
            atlas.ChangedRows = (0, GlyphAtlas.Height);
        }
        var (from, to) = atlas.ChangedRows;
        if (from >= to) return copy.Handle;
        BindForUpload(copy.Handle);
        fixed (byte* p = &atlas.Pixels[from * GlyphAtlas.Width])
            Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, from, GlyphAtlas.Width, (uint)(to - from),
                PixelFormat.Red, PixelType.UnsignedByte, p);
        atlas.ChangedRows = (0, 0);
        return copy.Handle;
    }

    GpuResource WrapTexture(uint texture) => new(this, texture, () => DeleteTexture(texture));

    uint CreateTexture(bool smooth, bool repeat, int mipLevels = 0)
    {
        var texture = Gl.GenTexture();
        BindForUpload(texture);
        var wrap = (int)(repeat ? GLEnum.Repeat : GLEnum.ClampToEdge);
        var magFilter = smooth ? GLEnum.Linear : GLEnum.Nearest;
        var minFilter = smooth && mipLevels > 0 ? GLEnum.LinearMipmapNearest : magFilter;
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)magFilter);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)minFilter);
        Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, mipLevels);
        return texture;
    }

    /// <summary>Creates a texture to draw into, which has no pixels in memory.</summary>
    public uint CreateTargetTexture(int width, int height, InternalFormat format)
    {
        var texture = CreateTexture(smooth: true, repeat: false);
        Gl.TexImage2D(TextureTarget.Texture2D, 0, format, (uint)width, (uint)height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        return texture;
    }

    /// <summary>Binds a texture for writing. Uses a separate texture unit, so that no other binding changes.</summary>
    void BindForUpload(uint texture)
    {
        const int unit = 15;
        Bind(unit, texture);
        ActivateUnit(unit);
    }

    /// <summary>Buffers for preparing uploads. Large ones aren't kept, because they are rarely needed.</summary>
    static readonly ArrayPool<Pixel> pixelPool = ArrayPool<Pixel>.Create(maxArrayLength: 1 << 18, maxArraysPerBucket: 1);

    delegate void WriteMipLevel(int level, Span<Pixel> pixels, int width, int height);

    /// <summary>
    /// Passes the image to <paramref name="write"/> with premultiplied alpha, then at half its size, and so on for each mip level.
    /// </summary>
    static void WriteMipLevels(Texture texture, int mipLevels, WriteMipLevel write, int margin = 0)
    {
        int width = texture.Width + 2 * margin, height = texture.Height + 2 * margin;
        if (margin > 0)
        {
            // Round up, so that each mip level consists of whole pixels.
            width = width + 2 * margin - 1 & ~(2 * margin - 1);
            height = height + 2 * margin - 1 & ~(2 * margin - 1);
        }
        var pixels = pixelPool.Rent(width * height);
        var source = texture.LoadedPixels.AsSpan();
        for (var y = 0; y < height; y++)
        {
            var row = source.Slice(Math.Clamp(y - margin, 0, texture.Height - 1) * texture.Width, texture.Width);
            for (var x = 0; x < width; x++)
            {
                var p = row[Math.Clamp(x - margin, 0, texture.Width - 1)];
                pixels[y * width + x] = p.A == 255 || texture.HoldsShaderData ? p
                    : new((byte)(p.R * p.A / 255), (byte)(p.G * p.A / 255), (byte)(p.B * p.A / 255), p.A);
            }
        }
        for (var level = 0; ; level++)
        {
            write(level, pixels, width, height);
            if (level == mipLevels) break;
            int w = Math.Max(width / 2, 1), h = Math.Max(height / 2, 1);
            for (var y = 0; y < h; y++)
                for (var x = 0; x < w; x++)
                {
                    int x0 = x * 2, x1 = Math.Min(x0 + 1, width - 1), y0 = y * 2 * width, y1 = Math.Min(y * 2 + 1, height - 1) * width;
                    Pixel a = pixels[y0 + x0], b = pixels[y0 + x1], c = pixels[y1 + x0], d = pixels[y1 + x1];
                    pixels[y * w + x] = new((byte)(a.R + b.R + c.R + d.R + 2 >> 2), (byte)(a.G + b.G + c.G + d.G + 2 >> 2),
                        (byte)(a.B + b.B + c.B + d.B + 2 >> 2), (byte)(a.A + b.A + c.A + d.A + 2 >> 2));
                }
            (width, height) = (w, h);
        }
        pixelPool.Return(pixels);
        texture.ReleasePixels();
    }

    // ---- meshes

    /// <summary>Binds a mesh for drawing, after uploading it if it is new or has changed.</summary>
    /// <param name="keepSortedIndices">Whether to draw the indices that <see cref="UpdateIndices"/> has set, instead of the mesh's own.</param>
    public void Bind(Mesh mesh, bool keepSortedIndices = false)
    {
        if (mesh.GpuCopy is MeshBuffers known && known.Owner.Device == this) Gl.BindVertexArray(known.Owner.Handle);
        else mesh.GpuCopy = known = CreateMeshBuffers(mesh);
        if (known.Owner.Version == mesh.Version && (keepSortedIndices || !known.HasSortedIndices)) return;
        known.Owner.Version = mesh.Version;
        known.HasSortedIndices = false;
        Gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices, BufferUsageARB.DynamicDraw);
        if (known.VertexVersion == mesh.VertexVersion) return;
        known.VertexVersion = mesh.VertexVersion;
        Gl.BindBuffer(BufferTargetARB.ArrayBuffer, known.Vertices);
        Gl.BufferData<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices, BufferUsageARB.DynamicDraw);
    }

    /// <summary>Replaces some of a mesh's indices on the GPU, to draw its triangles in another order.</summary>
    public void UpdateIndices(Mesh mesh, int first, ReadOnlySpan<int> indices)
    {
        Bind(mesh, keepSortedIndices: true);
        Gl.BufferSubData(BufferTargetARB.ElementArrayBuffer, first * sizeof(int), indices);
        ((MeshBuffers)mesh.GpuCopy!).HasSortedIndices = true;
    }

    sealed record MeshBuffers(GpuResource Owner, uint Vertices)
    {
        public int VertexVersion;

        /// <summary>Whether the indices on the GPU differ from the mesh's own.</summary>
        public bool HasSortedIndices;
    }

    MeshBuffers CreateMeshBuffers(Mesh mesh)
    {
        var vertexArray = Gl.GenVertexArray();
        Gl.BindVertexArray(vertexArray);
        var vertexBuffer = CreateBuffer<MeshVertex>(BufferTargetARB.ArrayBuffer, mesh.Vertices);
        SetVertexAttribute<MeshVertex>(0, 3, 0);
        SetVertexAttribute<MeshVertex>(1, 3, 12);
        SetVertexAttribute<MeshVertex>(2, 4, 24);
        SetVertexAttribute<MeshVertex>(3, 2, 40);
        var skinBuffer = 0u;
        if (mesh.Skin != null)
        {
            skinBuffer = CreateBuffer<BoneWeights>(BufferTargetARB.ArrayBuffer, mesh.Skin);
            SetVertexAttribute<BoneWeights>(4, 4, 0);
        }
        var indexBuffer = CreateBuffer<int>(BufferTargetARB.ElementArrayBuffer, mesh.Indices);
        return new(new(this, vertexArray, () =>
        {
            Gl.DeleteVertexArray(vertexArray);
            foreach (var buffer in (ReadOnlySpan<uint>)[vertexBuffer, skinBuffer, indexBuffer]) Gl.DeleteBuffer(buffer);
        }) { Version = mesh.Version }, vertexBuffer) { VertexVersion = mesh.VertexVersion };
    }

    uint CreateBuffer<T>(BufferTargetARB target, ReadOnlySpan<T> data) where T : unmanaged
    {
        var buffer = Gl.GenBuffer();
        Gl.BindBuffer(target, buffer);
        Gl.BufferData(target, data, BufferUsageARB.StaticDraw);
        return buffer;
    }

    public void SetVertexAttribute<T>(uint index, int components, int offset, uint divisor = 0, bool bytes = false) where T : unmanaged
    {
        Gl.EnableVertexAttribArray(index);
        var type = bytes ? VertexAttribPointerType.UnsignedByte : VertexAttribPointerType.Float;
        Gl.VertexAttribPointer(index, components, type, bytes, (uint)sizeof(T), (void*)offset);
        if (divisor > 0) Gl.VertexAttribDivisor(index, divisor);
    }
}
