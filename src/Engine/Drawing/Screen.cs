using System.Numerics;

namespace Engine;

/// <summary>
/// The image that the player sees. It is measured in interface units: at least 1280 wide and 720 high, and more in one
/// direction if the window has a different aspect ratio.
/// </summary>
public static class Screen
{
    public const float MinWidth = 1280, MinHeight = 720;

    public static int PixelWidth { get; private set; } = 1280;
    public static int PixelHeight { get; private set; } = 720;

    /// <summary>Pixels per interface unit.</summary>
    public static float Scale => MathF.Min(PixelWidth / MinWidth, PixelHeight / MinHeight);

    public static float Width => PixelWidth / Scale;
    public static float Height => PixelHeight / Scale;
    public static Vector2 Size => new(Width, Height);

    /// <summary>Raised when the size has changed.</summary>
    public static event Action? Resized;

    /// <summary>Sets the size of the image. Called by the window, and by tests.</summary>
    public static void Resize(int pixelWidth, int pixelHeight)
    {
        if (pixelWidth <= 0 || pixelHeight <= 0 || (pixelWidth, pixelHeight) == (PixelWidth, PixelHeight)) return;
        (PixelWidth, PixelHeight) = (pixelWidth, pixelHeight);
        Loop.Raise(Resized, nameof(Resized), static handler => handler());
    }

    /// <summary>Converts pixels from the upper left, as windows report them, to interface units from the lower left.</summary>
    public static Vector2 FromPixels(float x, float y) => new(x / Scale, (PixelHeight - y) / Scale);

    /// <summary>Converts interface units to pixels from the upper left.</summary>
    public static Vector2 ToPixels(Vector2 point) => new(point.X * Scale, PixelHeight - point.Y * Scale);
}
