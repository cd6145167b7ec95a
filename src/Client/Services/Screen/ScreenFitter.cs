using Engine;

namespace Client;

/// <summary>Fits something to the shape of the screen, again whenever the window gets another.</summary>
public abstract class ScreenFitter : Component
{
    /// <summary>How much wider than high the screen is: 1.78 at 16:9.</summary>
    protected static float AspectRatio => (float)Screen.PixelWidth / Screen.PixelHeight;

    /// <summary>Whether the screen is as high as a tablet's, for which some things look different.</summary>
    protected static bool IsTablet => 1 / AspectRatio >= 0.66f;

    protected abstract void Fit();

    protected override void WhenCreated()
    {
        this.Listen(typeof(Screen), nameof(Screen.Resized), Fit);
        Fit();
    }

    /// <summary>Where a ratio lies between two others, from 0 to 1.</summary>
    protected static float InverseLerp(float ratio, float least, float most) => Math.Clamp((ratio - least) / (most - least), 0, 1);
}
