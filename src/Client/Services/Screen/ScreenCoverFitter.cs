using System.Numerics;
using Engine;

namespace Client;

/// <summary>Enlarges a picture behind everything where it wouldn't reach all corners of the window.</summary>
public sealed class ScreenCoverFitter : ScreenFitter, INeedsArea
{
    /// <summary>Whether it turns, as rays do.</summary>
    public bool myTurns;

    Vector2 originalSize;

    protected override void Fit()
    {
        var area = Obj.Area!;
        if (originalSize == default) originalSize = area.SizeDelta;
        var wanted = 2 * Vector2.Abs(area.AnchoredPosition) + Screen.Size;
        if (myTurns) wanted = new(wanted.Length());
        area.SizeDelta = originalSize * MathF.Max(1, MathF.Max(wanted.X / originalSize.X, wanted.Y / originalSize.Y));
    }
}
