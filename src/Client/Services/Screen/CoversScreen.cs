using System.Numerics;
using Engine;

namespace Client;

/// <summary>Enlarges a picture behind everything where it wouldn't reach all corners of the window.</summary>
public sealed class CoversScreen : ScreenFitter, INeedsArea
{
    /// <summary>Whether it turns, as rays do.</summary>
    public bool myTurns;

    Vector2 made;

    protected override void Fit()
    {
        var area = Obj.Area!;
        if (made == default) made = area.SizeDelta;
        var wanted = 2 * Vector2.Abs(area.AnchoredPosition) + Screen.Size;
        if (myTurns) wanted = new(wanted.Length());
        area.SizeDelta = made * MathF.Max(1, MathF.Max(wanted.X / made.X, wanted.Y / made.Y));
    }
}
