using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL_GLAttr;
using static SDL.SDL3;
using Flags = SDL.SDL_WindowFlags;

namespace Engine;

/// <summary>
/// The window that the game is drawn in. Without a screen the same pictures are drawn into memory. While it is open, each frame
/// of the <see cref="Loop"/> is drawn; <see cref="Present"/> shows it.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    readonly SDL_GLContextState* context;
    readonly FrameRenderer drawer;

    /// <param name="width">In dots, but larger where the system shows everything larger, as long as there is room.</param>
    /// <param name="hidden">Draws into memory even where there is a screen.</param>
    public GameWindow(string title, int width = 1280, int height = 720, bool hidden = false)
    {
        DriverMemory.ConfigureAllocator();
        DriverThreads.ReserveGameCore();
        SystemLocale.EnsureUtf8();
        InitVideo(hidden);
        IsOnScreen = !hidden && HasDisplayDriver;
        RequestOpenGl();
        var kind = IsOnScreen ? Flags.SDL_WINDOW_RESIZABLE | Flags.SDL_WINDOW_HIGH_PIXEL_DENSITY : Flags.SDL_WINDOW_HIDDEN;
        if (IsOnScreen) (width, height) = ScaleForDisplay(width, height);
        // One that is hidden needs no room of its own: its pictures are drawn into memory.
        Handle = SDL_CreateWindow(title, IsOnScreen ? width : 1, IsOnScreen ? height : 1, Flags.SDL_WINDOW_OPENGL | kind);
        if (Handle == null) throw CreateError("The window can't be opened");
        if (IsOnScreen) KeepOnScreen();
        context = SDL_GL_CreateContext(Handle);
        if (context == null) throw CreateError("OpenGL 3.3 can't be used");
        SDL_GL_SetSwapInterval(IsOnScreen ? 1 : 0);
        var device = new GraphicsDevice(name => SDL_GL_GetProcAddress(name));
        // Windows has an old one of its own, for want of a driver.
        if (device.Version < new Version(3, 3)) throw CreateError($"OpenGL {device.Version} is too old");
        drawer = new(device, inMemory: !IsOnScreen);
        Device.GraphicsName = device.Name;
        Device.GraphicsMemoryMegabytes = device.MemoryMegabytes;
        Device.OpenGlVersion = device.Version.Major * 10 + device.Version.Minor;
        Screen.Resize(width, height);
        UpdateSize();
        RenderLoop.ActiveRenderer = drawer;
        RenderLoop.Attach();
    }

    void InitVideo(bool hidden)
    {
        // Only Linux draws without any window. Elsewhere there is one that nobody sees.
        if (hidden && OperatingSystem.IsLinux()) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        // Letters that are still being composed come to the line that is written, and not to a box of the system's.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) return;
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw CreateError("No window can be opened");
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

    /// <summary>Whether this machine has a screen for a window.</summary>
    public static bool IsDisplayAvailable()
    {
        // Without its folder Wayland can't run. Asked all the same, it would complain in the player's terminal.
        var hasWayland = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") != null;
        if (OperatingSystem.IsLinux() && !hasWayland) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);
        var found = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO) && HasDisplayDriver;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
        return found;
    }

    static (int Width, int Height) ScaleForDisplay(int width, int height)
    {
        var screen = SDL_GetPrimaryDisplay();
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(screen, &room)) return (width, height);
        // The title bar needs some room, too.
        var most = 0.95f * MathF.Min((float)room.w / width, (float)room.h / height);
        var scale = MathF.Max(1, MathF.Min(SDL_GetDisplayContentScale(screen), most));
        return ((int)(width * scale), (int)(height * scale));
    }

    /// <summary>Not every system does so by itself: on a small screen the title bar and half of the buttons would be out of reach.</summary>
    void KeepOnScreen()
    {
        SDL_Rect room;
        int width, height, top, left, bottom, right;
        SDL_SyncWindow(Handle);
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(Handle), &room)) return;
        if (!SDL_GetWindowSize(Handle, &width, &height) || !SDL_GetWindowBordersSize(Handle, &top, &left, &bottom, &right)) return;
        var (mostWidth, mostHeight) = (room.w - left - right, room.h - top - bottom);
        var scale = MathF.Min((float)mostWidth / width, (float)mostHeight / height);
        if (scale >= 1) return;
        (width, height) = ((int)(width * scale), (int)(height * scale));
        SDL_SetWindowSize(Handle, width, height);
        SDL_SetWindowPosition(Handle, room.x + left + (mostWidth - width) / 2, room.y + top + (mostHeight - height) / 2);
        SDL_SyncWindow(Handle);
    }

    /// <summary>For those who read the window's events.</summary>
    public SDL_Window* Handle { get; }

    /// <summary>How many dots are one length of the system's.</summary>
    internal float PixelDensity => MathF.Max(SDL_GetWindowPixelDensity(Handle), 0.01f);

    /// <summary>From the system's lengths, counted from the upper left, to interface units from the lower left.</summary>
    internal Vector2 ToInterfaceUnits(float x, float y) => Screen.FromPixels(x * PixelDensity, y * PixelDensity);

    /// <summary>Whether a person can see it.</summary>
    public bool IsOnScreen { get; }

    /// <summary>Whether the player has put it away, so that nobody sees what is drawn.</summary>
    public bool IsMinimised => (SDL_GetWindowFlags(Handle) & Flags.SDL_WINDOW_MINIMIZED) != 0;

    /// <summary>How many parts of a dot are drawn and blended; 0 for hard edges. The window chooses by its graphics card.</summary>
    public int Samples { get => drawer.Samples; set => drawer.Samples = value; }

    /// <summary>Whether toys have their ink line. Without a graphics card they lose it when frames take too long.</summary>
    public bool OutlinesEnabled { get => drawer.OutlinesEnabled; set => drawer.OutlinesEnabled = value; }

    /// <summary>Whether frames are drawn. Nobody looks at most of those that a script plays.</summary>
    public bool IsRendering { get => RenderLoop.ActiveRenderer == drawer; set => RenderLoop.ActiveRenderer = value ? drawer : null; }

    /// <summary>What the last frame took: draw calls and triangles.</summary>
    public (int DrawCalls, int Triangles) DrawStats => (drawer.Device.DrawCalls, drawer.Device.Triangles);

    /// <summary>Shows a picture in the title and wherever the system lists its windows.</summary>
    public void SetIcon(Texture picture)
    {
        var (width, height) = (picture.Width, picture.Height);
        var rows = new Pixel[width * height];
        Texture.CopyFlipped(picture.Pixels, rows, width);
        fixed (Pixel* dots = rows)
        {
            var surface = SDL_CreateSurfaceFrom(width, height, SDL_PIXELFORMAT_RGBA32, (nint)dots, width * sizeof(Pixel));
            SDL_SetWindowIcon(Handle, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>
    /// Follows the window's size; after its events were read. A hidden one has pictures of the size that was asked for, however large it
    /// could be.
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
        drawer.MeasureFrameTime();
    }

    /// <summary>
    /// Waits until the frame is drawn. Where the processor draws, a window on a screen does so whenever it shows one, a hidden one doesn't.
    /// </summary>
    public void WaitUntilDrawn() => drawer.Device.Gl.Finish();

    /// <summary>The frame that was drawn last, before it is shown.</summary>
    public Texture TakeScreenshot()
    {
        var (width, height) = (Screen.PixelWidth, Screen.PixelHeight);
        var picture = new Texture(width, height, "picture");
        var gl = drawer.Device.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, drawer.WindowFramebuffer);
        gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, MemoryMarshal.AsBytes(picture.Pixels));
        foreach (ref var dot in picture.Pixels) dot = dot with { A = 255 };
        return picture;
    }

    public void Dispose()
    {
        if (RenderLoop.ActiveRenderer == drawer) RenderLoop.ActiveRenderer = null;
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(Handle);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    WindowException CreateError(string what)
    {
        var error = new WindowException($"{what}: {SDL_GetError()}");
        SDL_DestroyWindow(Handle);
        return error;
    }
}

/// <summary>The system has no window to draw in.</summary>
public sealed class WindowException(string message) : Exception(message);
