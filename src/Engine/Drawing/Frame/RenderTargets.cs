using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// The framebuffers of the window and of the textures that cameras draw into. With antialiasing, each has a multisampled copy, which is
/// drawn into first and then resolved.
/// </summary>
/// <param name="inMemory">
/// Whether to draw the window's image into a separate framebuffer, because drawing into a hidden window may be lost.
/// </param>
sealed class RenderTargets(GraphicsDevice device, bool inMemory)
{
    /// <summary>A framebuffer with colour and depth, which can be multisampled for antialiasing.</summary>
    sealed class OffscreenTarget
    {
        readonly GraphicsDevice device;
        readonly GraphicsDevice.GpuResource framebuffer;
        readonly uint colour, depth;
        (int Width, int Height, int Samples) size;

        public OffscreenTarget(GraphicsDevice device)
        {
            var gl = device.Gl;
            var (handle, colour, depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer(), gl.GenRenderbuffer());
            (this.colour, this.depth) = (colour, depth);
            this.device = device;
            this.framebuffer = new(device, handle, () =>
            {
                gl.DeleteFramebuffer(handle);
                gl.DeleteRenderbuffer(colour);
                gl.DeleteRenderbuffer(depth);
            });
        }

        public uint Resize(int width, int height, int samples)
        {
            if (size == (width, height, samples)) return framebuffer.Handle;
            size = (width, height, samples);
            device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer.Handle);
            Allocate(colour, InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
            Allocate(depth, InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);
            return framebuffer.Handle;

            void Allocate(uint buffer, InternalFormat format, FramebufferAttachment attachment)
            {
                device.Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
                device.Gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)width, (uint)height);
                device.Gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, buffer);
            }
        }

        public void ResolveTo(uint target)
        {
            device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer.Handle);
            device.Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target);
            device.Gl.BlitFramebuffer(0, 0, size.Width, size.Height, 0, 0, size.Width, size.Height,
                ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        }

        public void Release() => framebuffer.Release();
    }

    /// <summary>The framebuffer of a texture, with its own depth buffer for drawing without antialiasing.</summary>
    sealed class RenderTextureTarget : IDisposable
    {
        public required GraphicsDevice.GpuResource Framebuffer;
        public OffscreenTarget? Multisampled;

        public void Dispose()
        {
            Framebuffer.Release();
            Multisampled?.Release();
        }
    }

    readonly OffscreenTarget? windowTarget = inMemory ? new(device) : null;
    OffscreenTarget? multisampledScreen;

    /// <summary>Returns the framebuffer that holds the window's finished image.</summary>
    public uint WindowFramebuffer(int width, int height) => windowTarget?.Resize(width, height, 0) ?? 0;

    /// <summary>Returns the framebuffer into which the window's image is drawn.</summary>
    /// <param name="samples">Samples per pixel; 0 for no antialiasing.</param>
    public uint ScreenFramebuffer(int width, int height, int samples)
    {
        if (samples == 0) return WindowFramebuffer(width, height);
        multisampledScreen ??= new(device);
        return multisampledScreen.Resize(width, height, samples);
    }

    /// <summary>Resolves the multisampled image into the window's framebuffer.</summary>
    public void ResolveScreen(uint window) => multisampledScreen!.ResolveTo(window);

    public uint TextureFramebuffer(RenderTexture texture, int samples)
    {
        if (texture.Framebuffer is not RenderTextureTarget target || target.Framebuffer.Device != device)
        {
            target = CreateTarget(texture);
            texture.Framebuffer = target;
        }
        if (samples == 0) return target.Framebuffer.Handle;
        target.Multisampled ??= new(device);
        return target.Multisampled.Resize(texture.Width, texture.Height, samples);
    }

    public void ResolveTexture(RenderTexture texture)
    {
        if (texture.Framebuffer is RenderTextureTarget target) target.Multisampled?.ResolveTo(target.Framebuffer.Handle);
    }

    RenderTextureTarget CreateTarget(RenderTexture texture)
    {
        var gl = device.Gl;
        var (framebuffer, depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer());
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D, device.GetHandle(texture), 0);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.DepthComponent24, (uint)texture.Width, (uint)texture.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment,
            RenderbufferTarget.Renderbuffer, depth);
        return new()
        {
            Framebuffer = new(device, framebuffer, () =>
            {
                gl.DeleteFramebuffer(framebuffer);
                gl.DeleteRenderbuffer(depth);
            }),
        };
    }
}
