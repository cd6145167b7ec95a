using System.Numerics;

namespace Engine;

/// <summary>
/// The part of the window that shows the game. One interface unit is as many dots as fit 1280 x 720 units into the window, so
/// the screen is never smaller than that.
/// </summary>
public static class Screen
{
    public const float LeastWidth = 1280, LeastHeight = 720;

    public static int PixelWidth { get; private set; } = 1280;
    public static int PixelHeight { get; private set; } = 720;

    /// <summary>Dots a unit.</summary>
    public static float Scale { get; private set; } = 1;

    /// <summary>The size in interface units.</summary>
    public static Vector2 Size { get; private set; } = new(LeastWidth, LeastHeight);

    /// <summary>Raised after the window was resized.</summary>
    public static event Action? Resized;

    public static void SetPixels(int width, int height)
    {
        if (width <= 0 || height <= 0 || (width, height) == (PixelWidth, PixelHeight)) return;
        (PixelWidth, PixelHeight) = (width, height);
        Scale = MathF.Min(width / LeastWidth, height / LeastHeight);
        Size = new Vector2(width, height) / Scale;
        Resized?.Invoke();
    }

    /// <summary>From dots counted from the upper left, as windows tell them, to interface units.</summary>
    public static Vector2 FromPixels(float x, float y) => new(x / Scale, (PixelHeight - y) / Scale);

    /// <summary>From interface units to dots counted from the upper left.</summary>
    public static Vector2 ToPixels(Vector2 point) => new(point.X * Scale, PixelHeight - point.Y * Scale);
}
