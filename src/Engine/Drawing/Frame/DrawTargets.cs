using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// What can be drawn into: the window, and the pictures of cameras. For smooth edges each has a finer copy, which is drawn
/// instead and then brought over.
/// </summary>
/// <param name="inMemory">Whether the window's picture has a frame of its own: what is drawn to a hidden window may be lost.</param>
sealed class DrawTargets(GraphicsDevice device, bool inMemory)
{
    /// <summary>A frame with colour and depth, several parts to a dot.</summary>
    sealed class FineTarget
    {
        readonly GraphicsDevice device;
        readonly GraphicsDevice.Uploaded frame;
        readonly uint colour, depth;
        (int Width, int Height, int Samples) size;

        public FineTarget(GraphicsDevice device)
        {
            var gl = device.Gl;
            var (frame, colour, depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer(), gl.GenRenderbuffer());
            (this.colour, this.depth) = (colour, depth);
            this.device = device;
            this.frame = new(device, frame, () =>
            {
                gl.DeleteFramebuffer(frame);
                gl.DeleteRenderbuffer(colour);
                gl.DeleteRenderbuffer(depth);
            });
        }

        public uint Fit(int width, int height, int samples)
        {
            if (size == (width, height, samples)) return frame.Handle;
            size = (width, height, samples);
            device.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame.Handle);
            Store(colour, InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
            Store(depth, InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);
            return frame.Handle;

            void Store(uint buffer, InternalFormat format, FramebufferAttachment place)
            {
                device.Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
                device.Gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)width, (uint)height);
                device.Gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
            }
        }

        public void BringTo(uint other)
        {
            device.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, frame.Handle);
            device.Gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, other);
            device.Gl.BlitFramebuffer(0, 0, size.Width, size.Height, 0, 0, size.Width, size.Height,
                ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        }

        public void Remove() => frame.Remove();
    }

    /// <summary>The frame round a picture, with a depth of its own for hard edges.</summary>
    sealed class PictureTarget : IDisposable
    {
        public required GraphicsDevice.Uploaded Frame;
        public FineTarget? Fine;

        public void Dispose()
        {
            Frame.Remove();
            Fine?.Remove();
        }
    }

    readonly FineTarget? memory = inMemory ? new(device) : null;
    FineTarget? screen;

    /// <summary>The number of the frame that holds the window's finished picture.</summary>
    public uint Window(int width, int height) => memory?.Fit(width, height, 0) ?? 0;

    /// <summary>The number of the frame to draw the window's picture into.</summary>
    /// <param name="samples">Parts of a dot; 0 for hard edges.</param>
    public uint Screen(int width, int height, int samples)
    {
        if (samples == 0) return Window(width, height);
        screen ??= new(device);
        return screen.Fit(width, height, samples);
    }

    /// <summary>Brings what was drawn for the window to it.</summary>
    public void FinishScreen(uint window) => screen!.BringTo(window);

    public uint Picture(RenderTexture texture, int samples)
    {
        if (texture.Target is not PictureTarget target || target.Frame.Device != device)
        {
            target = Make(texture);
            texture.Target = target;
        }
        if (samples == 0) return target.Frame.Handle;
        target.Fine ??= new(device);
        return target.Fine.Fit(texture.Width, texture.Height, samples);
    }

    public void FinishPicture(RenderTexture texture)
    {
        if (texture.Target is PictureTarget target) target.Fine?.BringTo(target.Frame.Handle);
    }

    PictureTarget Make(RenderTexture texture)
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
            Frame = new(device, frame, () =>
            {
                gl.DeleteFramebuffer(frame);
                gl.DeleteRenderbuffer(depth);
            }),
        };
    }
}
