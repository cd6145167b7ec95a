using Engine;

namespace Client;

/// <summary>Base class for components that adapt to the shape of the screen, and again whenever the window is resized.</summary>
public abstract class ScreenFitter : Component
{
    /// <summary>The width of the screen divided by its height, such as 1.78 for 16:9.</summary>
    protected static float AspectRatio => (float)Screen.PixelWidth / Screen.PixelHeight;

    /// <summary>Whether the screen is shaped like a tablet's, for which some layouts differ.</summary>
    protected static bool IsTablet => 1 / AspectRatio >= 0.66f;

    protected abstract void Fit();

    protected override void WhenCreated()
    {
        this.Listen(typeof(Screen), nameof(Screen.Resized), Fit);
        Fit();
    }

    /// <summary>Returns the position of a ratio between two others, from 0 to 1.</summary>
    protected static float InverseLerp(float ratio, float min, float max) => Math.Clamp((ratio - min) / (max - min), 0, 1);
}
