using System.Numerics;
using Engine;

namespace Client;

/// <summary>Keeps an element out of the screen's notch.</summary>
public sealed class IphoneXBounds : ScreenFitter
{
    /// <summary>The area of the screen without the notch, in pixels.</summary>
    public float xIpx = 75, yIpx, wIpx = 2286, hIpx = 1125;

    /// <summary>The element to keep within that area; by default the object itself.</summary>
    public SceneObject? panel;

    public Rect GetSafeArea() => new(xIpx, yIpx, wIpx, hIpx);

    protected override void Fit()
    {
        if (DeviceManager.Instance is not { IsIphoneX: true }) return;
        var screen = new Vector2(Screen.PixelWidth, Screen.PixelHeight);
        var area = (panel ?? Obj).Area!;
        (area.AnchorMin, area.AnchorMax) = (new Vector2(xIpx, yIpx) / screen, new Vector2(xIpx + wIpx, yIpx + hIpx) / screen);
    }
}
