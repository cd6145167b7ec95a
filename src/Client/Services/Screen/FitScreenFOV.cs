using Engine;

namespace Client;

/// <summary>Widens the camera's field of view on narrow screens, so that the visible width stays the same.</summary>
public sealed class FitScreenFOV : ScreenFitter
{
    public float myBaseRatio = 1.7778f, myBaseFOV = 5;

    protected override void Fit() => Obj.Get<Camera>()!.FieldOfView = MathF.Max(1, myBaseRatio / AspectRatio) * myBaseFOV;
}
