using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL_GLAttr;
using static SDL.SDL3;
using Flags = SDL.SDL_WindowFlags;

namespace Engine;

/// <summary>
/// The window that the game is drawn in. Without a display the same images are drawn into memory. While the window is open, each frame of
/// the <see cref="Loop"/> is drawn; <see cref="Present"/> shows it.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    /// <summary>Whether <see cref="IsDisplayAvailable"/> has connected to the display and no window has been opened since.</summary>
    static bool isConnected;

    readonly SDL_GLContextState* context;
    readonly FrameRenderer renderer;

    /// <param name="width">
    /// In pixels. If the system scales its interface, the window is enlarged to match, as far as the display has room.
    /// </param>
    /// <param name="hidden">Whether to draw into memory even if there is a display.</param>
    public GameWindow(string title, int width = 1280, int height = 720, bool hidden = false)
    {
        if (!isConnected) Connect(hidden);
        isConnected = false;
        IsOnScreen = !hidden && HasDisplayDriver;
        RequestOpenGl();
        var visibility = IsOnScreen ? Flags.SDL_WINDOW_RESIZABLE | Flags.SDL_WINDOW_HIGH_PIXEL_DENSITY : Flags.SDL_WINDOW_HIDDEN;
        if (IsOnScreen) (width, height) = ScaleForDisplay(width, height);
        // Make a hidden window as small as possible, because its images are drawn into memory.
        Handle = SDL_CreateWindow(title, IsOnScreen ? width : 1, IsOnScreen ? height : 1, Flags.SDL_WINDOW_OPENGL | visibility);
        if (Handle == null) throw CreateError("The window can't be opened");
        if (IsOnScreen) KeepOnScreen();
        context = SDL_GL_CreateContext(Handle);
        if (context == null) throw CreateError("OpenGL 3.3 can't be used");
        SDL_GL_SetSwapInterval(IsOnScreen ? 1 : 0);
        var device = new GraphicsDevice(name => SDL_GL_GetProcAddress(name));
        // Without a graphics driver, Windows provides its own, older version of OpenGL.
        if (device.Version < new Version(3, 3)) throw CreateError($"OpenGL {device.Version} is too old");
        renderer = new(device, inMemory: !IsOnScreen);
        Device.GraphicsName = device.Name;
        Device.GraphicsMemoryMegabytes = device.MemoryMegabytes;
        Device.OpenGlVersion = device.Version.Major * 10 + device.Version.Minor;
        Screen.Resize(width, height);
        UpdateSize();
        RenderLoop.ActiveRenderer = renderer;
        RenderLoop.Attach();
    }

    void Connect(bool hidden)
    {
        // Only Linux can draw without any window. Other systems use a hidden one.
        if (hidden && OperatingSystem.IsLinux()) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        if (InitVideo()) return;
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        if (!InitVideo()) throw CreateError("No window can be opened");
    }

    static bool InitVideo()
    {
        DriverMemory.ConfigureAllocator();
        DriverThreads.ReserveGameCore();
        SystemLocale.EnsureUtf8();
        // Show text that is still being composed in the game's text field, not in a box of the system.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    static void RequestOpenGl()
    {
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        if (OperatingSystem.IsMacOS())
            SDL_GL_SetAttribute(SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);
        SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    }

    static bool HasDisplayDriver => SDL_GetCurrentVideoDriver() is not ("offscreen" or "dummy");

    /// <summary>Whether this machine has a display for a window. If so, stays connected to it for the next window.</summary>
    public static bool IsDisplayAvailable()
    {
        // Wayland needs its runtime folder. Without one, use X11, because trying Wayland would print errors in the player's terminal.
        var hasWayland = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") != null;
        if (OperatingSystem.IsLinux() && !hasWayland) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        // An X server may stop or restart when its last program disconnects, and then the window would never appear.
        isConnected = InitVideo() && HasDisplayDriver;
        if (!isConnected) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        return isConnected;
    }

    static (int Width, int Height) ScaleForDisplay(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        SDL_Rect usable;
        if (!SDL_GetDisplayUsableBounds(display, &usable)) return (width, height);
        // Leave some room for the title bar.
        var maxScale = 0.95f * MathF.Min((float)usable.w / width, (float)usable.h / height);
        var scale = MathF.Max(1, MathF.Min(SDL_GetDisplayContentScale(display), maxScale));
        return ((int)(width * scale), (int)(height * scale));
    }

    /// <summary>
    /// Shrinks a window that is too large for the display. Not every system does so automatically, and on a small display the title bar
    /// and half of the buttons would be out of reach.
    /// </summary>
    void KeepOnScreen()
    {
        SDL_Rect usable;
        int width, height, top, left, bottom, right;
        SDL_SyncWindow(Handle);
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(Handle), &usable)) return;
        if (!SDL_GetWindowSize(Handle, &width, &height) || !SDL_GetWindowBordersSize(Handle, &top, &left, &bottom, &right)) return;
        var (maxWidth, maxHeight) = (usable.w - left - right, usable.h - top - bottom);
        var scale = MathF.Min((float)maxWidth / width, (float)maxHeight / height);
        if (scale >= 1) return;
        (width, height) = ((int)(width * scale), (int)(height * scale));
        SDL_SetWindowSize(Handle, width, height);
        SDL_SetWindowPosition(Handle, usable.x + left + (maxWidth - width) / 2, usable.y + top + (maxHeight - height) / 2);
        SDL_SyncWindow(Handle);
    }

    /// <summary>The window's SDL handle, for code that reads its events.</summary>
    public SDL_Window* Handle { get; }

    /// <summary>Pixels per unit of the system's window coordinates.</summary>
    internal float PixelDensity => MathF.Max(SDL_GetWindowPixelDensity(Handle), 0.01f);

    /// <summary>Converts window coordinates, which start at the upper left, to interface units from the lower left.</summary>
    internal Vector2 ToInterfaceUnits(float x, float y) => Screen.FromPixels(x * PixelDensity, y * PixelDensity);

    /// <summary>Whether the window is shown on a display.</summary>
    public bool IsOnScreen { get; }

    public bool IsMinimised => (SDL_GetWindowFlags(Handle) & Flags.SDL_WINDOW_MINIMIZED) != 0;

    /// <summary>Samples per pixel for antialiasing; 0 for none. The default depends on the graphics device.</summary>
    public int Samples { get => renderer.Samples; set => renderer.Samples = value; }

    /// <summary>Whether objects have outlines. They are turned off automatically if software rendering takes too long.</summary>
    public bool OutlinesEnabled { get => renderer.OutlinesEnabled; set => renderer.OutlinesEnabled = value; }

    /// <summary>Whether frames are drawn. Scripts turn this off, because most of their frames are never looked at.</summary>
    public bool IsRendering { get => RenderLoop.ActiveRenderer == renderer; set => RenderLoop.ActiveRenderer = value ? renderer : null; }

    /// <summary>The number of draw calls and triangles in the last frame.</summary>
    public (int DrawCalls, int Triangles) DrawStats => (renderer.Device.DrawCalls, renderer.Device.Triangles);

    /// <summary>Sets the icon in the title bar and in the system's lists of windows.</summary>
    public void SetIcon(Texture icon)
    {
        var (width, height) = (icon.Width, icon.Height);
        var rows = new Pixel[width * height];
        Texture.CopyFlipped(icon.Pixels, rows, width);
        fixed (Pixel* pixels = rows)
        {
            var surface = SDL_CreateSurfaceFrom(width, height, SDL_PIXELFORMAT_RGBA32, (nint)pixels, width * sizeof(Pixel));
            SDL_SetWindowIcon(Handle, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>
    /// Sets the size of the <see cref="Screen"/> to the window's current size. The images of a
    /// hidden window keep the requested size, even if it is larger than the display.
    /// </summary>
    public void UpdateSize()
    {
        int width, height;
        if (IsOnScreen && SDL_GetWindowSizeInPixels(Handle, &width, &height)) Screen.Resize(width, height);
    }

    /// <summary>Shows the frame that was drawn.</summary>
    public void Present()
    {
        if (!IsRendering) return;
        SDL_GL_SwapWindow(Handle);
        renderer.MeasureFrameTime();
    }

    /// <summary>
    /// Waits until the frame is drawn. With software rendering, <see cref="Present"/> waits as well, but not for a hidden window.
    /// </summary>
    public void WaitUntilDrawn() => renderer.Device.Gl.Finish();

    /// <summary>Returns the frame that was drawn last. Must be called before the frame is shown.</summary>
    public Texture TakeScreenshot()
    {
        var (width, height) = (Screen.PixelWidth, Screen.PixelHeight);
        var image = new Texture(width, height, "picture");
        var gl = renderer.Device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, renderer.WindowFramebuffer);
        gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, MemoryMarshal.AsBytes(image.Pixels));
        foreach (ref var pixel in image.Pixels) pixel = pixel with { A = 255 };
        return image;
    }

    public void Dispose()
    {
        if (RenderLoop.ActiveRenderer == renderer) RenderLoop.ActiveRenderer = null;
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(Handle);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    WindowException CreateError(string problem)
    {
        var error = new WindowException($"{problem}: {SDL_GetError()}");
        SDL_DestroyWindow(Handle);
        return error;
    }
}

/// <summary>Thrown when the game can't open a window or draw in it.</summary>
public sealed class WindowException(string message) : Exception(message);
