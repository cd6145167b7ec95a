using System.Numerics;
using Engine;

namespace Client;

/// <summary>Enlarges a background image if it wouldn't cover the whole window.</summary>
public sealed class ScreenCoverFitter : ScreenFitter, INeedsArea
{
    /// <summary>Whether the image rotates, as rays do, and has to cover the window at any angle.</summary>
    public bool myTurns;

    Vector2 originalSize;

    protected override void Fit()
    {
        var area = Obj.Area!;
        if (originalSize == default) originalSize = area.SizeDelta;
        var requiredSize = 2 * Vector2.Abs(area.AnchoredPosition) + Screen.Size;
        if (myTurns) requiredSize = new(requiredSize.Length());
        area.SizeDelta = originalSize * MathF.Max(1, MathF.Max(requiredSize.X / originalSize.X, requiredSize.Y / originalSize.Y));
    }
}
