using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>What can be drawn into: the window, a finer copy of it whose dots are blended, and pictures.</summary>
sealed class DrawTargets(GraphicsDevice device)
{
    /// <summary>A frame with colour and depth.</summary>
    sealed class Target { public uint Frame, Colour, Depth; public int Width, Height, Samples; }

    readonly Target screen = new();
    readonly ConditionalWeakTable<RenderTexture, GraphicsDevice.Uploaded> pictures = [];

    /// <summary>Begins a frame on the window, or on a target of the same size with blended edges.</summary>
    public uint Screen(int width, int height, int samples)
    {
        if (samples == 0) return 0;
        if ((screen.Width, screen.Height, screen.Samples) == (width, height, samples)) return screen.Frame;
        var gl = device.Gl;
        if (screen.Frame == 0) (screen.Frame, screen.Colour, screen.Depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer(), gl.GenRenderbuffer());
        (screen.Width, screen.Height, screen.Samples) = (width, height, samples);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, screen.Frame);
        Store(screen.Colour, InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
        Store(screen.Depth, InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);
        return screen.Frame;

        void Store(uint buffer, InternalFormat format, FramebufferAttachment place)
        {
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)samples, format, (uint)width, (uint)height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        }
    }

    /// <summary>Brings the blended picture to the window.</summary>
    public void Resolve()
    {
        var gl = device.Gl;
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, screen.Frame);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, 0);
        gl.BlitFramebuffer(0, 0, screen.Width, screen.Height, 0, 0, screen.Width, screen.Height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    public uint Picture(RenderTexture texture)
    {
        if (pictures.TryGetValue(texture, out var known)) return known.Handle;
        var gl = device.Gl;
        var (frame, depth) = (gl.GenFramebuffer(), gl.GenRenderbuffer());
        pictures.Add(texture, new(device, frame, () =>
        {
            gl.DeleteFramebuffer(frame);
            gl.DeleteRenderbuffer(depth);
        }));
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frame);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, device.Handle(texture), 0);
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, depth);
        gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, InternalFormat.DepthComponent24, (uint)texture.Width, (uint)texture.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, RenderbufferTarget.Renderbuffer, depth);
        return frame;
    }
}
