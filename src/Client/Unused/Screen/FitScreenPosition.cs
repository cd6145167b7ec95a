using System.Numerics;

namespace Client;

/// <summary>
/// Moves an element between its positions on the narrowest and on the widest screen, horizontally and vertically independent of each other.
/// </summary>
public sealed class FitScreenPosition : ScreenFitter
{
    public Vector2 myMinRatio = new(1.3333f), myMaxRatio = new(2.1653f), myMinRatioPos, myMaxRatioPos;

    protected override void Fit() => Obj.Area!.AnchoredPosition = new(
        float.Lerp(myMinRatioPos.X, myMaxRatioPos.X, InverseLerp(AspectRatio, myMinRatio.X, myMaxRatio.X)),
        float.Lerp(myMinRatioPos.Y, myMaxRatioPos.Y, InverseLerp(AspectRatio, myMinRatio.Y, myMaxRatio.Y)));
}
