using System.Numerics;

namespace Client;

/// <summary>Interpolates an element's position between the narrowest and the widest screen, separately for x and y.</summary>
public sealed class FitScreenPosition : ScreenFitter
{
    public Vector2 myMinRatio = new(1.3333f), myMaxRatio = new(2.1653f), myMinRatioPos, myMaxRatioPos;

    protected override void Fit() => Obj.Area!.AnchoredPosition = new(
        float.Lerp(myMinRatioPos.X, myMaxRatioPos.X, InverseLerp(AspectRatio, myMinRatio.X, myMaxRatio.X)),
        float.Lerp(myMinRatioPos.Y, myMaxRatioPos.Y, InverseLerp(AspectRatio, myMinRatio.Y, myMaxRatio.Y)));
}
