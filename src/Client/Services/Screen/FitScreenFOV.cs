using Engine;

namespace Client;

/// <summary>Lets the camera see more on narrow screens, so that as much fits in from left to right.</summary>
public sealed class FitScreenFOV : ScreenFitter
{
    public float myBaseRatio = 1.7778f, myBaseFOV = 5;

    protected override void Fit() => Obj.Get<Camera>()!.FieldOfView = MathF.Max(1, myBaseRatio / AspectRatio) * myBaseFOV;
}
