using System.Numerics;
using Engine;

namespace Client;

/// <summary>Keeps elements out of the notch of those screens that have one.</summary>
public sealed class IphoneXBounds : ScreenFitter
{
    /// <summary>The part of the screen without the notch, in dots.</summary>
    public float xIpx = 75, yIpx, wIpx = 2286, hIpx = 1125;

    /// <summary>What is kept within it; by default the object itself.</summary>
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
