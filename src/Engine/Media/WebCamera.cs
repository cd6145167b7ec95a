using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A camera that takes pictures of the player. It must be disposed, otherwise its light stays on.</summary>
public interface IWebCamera : IDisposable
{
    /// <summary>The latest image; null before the first one.</summary>
    Texture? LatestFrame { get; }

    /// <summary>Whether the player allows the game to use the camera; null until they have answered.</summary>
    bool? IsAllowed { get; }

    /// <summary>Reads the newest image. Returns whether there was one.</summary>
    bool TryReadFrame();
}

/// <summary>The computer's camera.</summary>
public sealed unsafe class WebCamera : IWebCamera
{
    /// <summary>Red, green, blue and alpha, one byte each.</summary>
    const SDL_PixelFormat Format = SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888;

    SDL_Camera* camera;

    WebCamera(SDL_Camera* camera) => this.camera = camera;

    public Texture? LatestFrame { get; private set; }

    public bool? IsAllowed => camera == null ? false : SDL_GetCameraPermissionState(camera) switch
    {
        SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_APPROVED => true,
        SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_DENIED => false,
        _ => null,
    };

    /// <summary>Opens the first camera and asks the player for permission. Returns null if there is no camera.</summary>
    public static WebCamera? Open(int width = 640, int height = 480, int rate = 30)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA)) return null;
        using var all = SDL_GetCameras();
        var requested = new SDL_CameraSpec
        {
            format = Format, width = width, height = height, framerate_numerator = rate, framerate_denominator = 1,
        };
        var camera = all is { Count: > 0 } ? SDL_OpenCamera(all[0], &requested) : null;
        if (camera != null) return new WebCamera(camera);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
        return null;
    }

    public bool TryReadFrame()
    {
        if (camera == null) return false;
        ulong when;
        var frame = SDL_AcquireCameraFrame(camera, &when);
        if (frame == null) return false;
        var image = SDL_ConvertSurface(frame, Format);
        SDL_ReleaseCameraFrame(camera, frame);
        if (image == null) return false;
        if ((LatestFrame?.Width, LatestFrame?.Height) != (image->w, image->h)) LatestFrame = new Texture(image->w, image->h, "camera");
        for (var row = 0; row < image->h; row++)
        {
            var pixels = new ReadOnlySpan<Pixel>((byte*)image->pixels + row * image->pitch, image->w);
            pixels.CopyTo(LatestFrame!.Pixels[((image->h - 1 - row) * image->w)..]);
        }
        LatestFrame!.Apply();
        SDL_DestroySurface(image);
        return true;
    }

    public void Dispose()
    {
        if (camera == null) return;
        SDL_CloseCamera(camera);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
        camera = null;
    }
}
