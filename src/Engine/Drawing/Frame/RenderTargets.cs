using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// What can be drawn into: the window, and the pictures of cameras. For smooth edges each has a finer copy, which is drawn
/// instead and then brought over.
/// </summary>
/// <param name="inMemory">Whether the window's picture has a frame of its own: what is drawn to a hidden window may be lost.</param>
sealed class RenderTargets(GraphicsDevice device, bool inMemory)
{
    /// <summary>A frame with colour and depth, several parts to a dot.</summary>
    sealed class OffscreenTarget
    {
        readonly GraphicsDevice device;
        readonly GraphicsDevice.GpuResource framebuffer;
        readonly uint colour, depth;
        (int Width, int Height, int Samples) size;

        public OffscreenTarget(GraphicsDevice device)
        {
            var gl = device.Gl;
            var (frame, colour, depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer(), gl.GenRenderbuffer());
            (this.colour, this.depth) = (colour, depth);
            this.device = device;
            this.framebuffer = new(device, frame, () =>
            {
                gl.DeleteFramebuffer(frame);
                gl.DeleteRenderbuffer(colour);
                gl.DeleteRenderbuffer(depth);
            });
        }

        public uint Resize(int width, int height, int samples)
        {
            if (size == (width, height, samples)) return framebuffer.Handle;
            size = (width, height, samples);
            device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, framebuffer.Handle);
            Store(colour, InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
            Store(depth, InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);
            return framebuffer.Handle;

            void Store(uint buffer, InternalFormat format, FramebufferAttachment place)
            {
                device.Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
                device.Gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)width, (uint)height);
                device.Gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
            }
        }

        public void ResolveTo(uint other)
        {
            device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, framebuffer.Handle);
            device.Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, other);
            device.Gl.BlitFramebuffer(0, 0, size.Width, size.Height, 0, 0, size.Width, size.Height,
                ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        }

        public void Release() => framebuffer.Release();
    }

    /// <summary>The frame round a picture, with a depth of its own for hard edges.</summary>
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

    readonly OffscreenTarget? offscreen = inMemory ? new(device) : null;
    OffscreenTarget? screen;

    /// <summary>The number of the frame that holds the window's finished picture.</summary>
    public uint WindowFramebuffer(int width, int height) => offscreen?.Resize(width, height, 0) ?? 0;

    /// <summary>The number of the frame to draw the window's picture into.</summary>
    /// <param name="samples">Parts of a dot; 0 for hard edges.</param>
    public uint ScreenFramebuffer(int width, int height, int samples)
    {
        if (samples == 0) return WindowFramebuffer(width, height);
        screen ??= new(device);
        return screen.Resize(width, height, samples);
    }

    /// <summary>Brings what was drawn for the window to it.</summary>
    public void ResolveScreen(uint window) => screen!.ResolveTo(window);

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
        var (frame, depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer());
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0,
            TextureTarget.Texture2D, device.Handle(texture), 0);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.DepthComponent24, (uint)texture.Width, (uint)texture.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment,
            RenderbufferTarget.Renderbuffer, depth);
        return new()
        {
            Framebuffer = new(device, frame, () =>
            {
                gl.DeleteFramebuffer(frame);
                gl.DeleteRenderbuffer(depth);
            }),
        };
    }
}
