using System.Numerics;

namespace Client;

/// <summary>Interpolates the position of a scene object, such as a camera, between the narrowest and the widest screen.</summary>
public sealed class FitScreenSize : ScreenFitter
{
    public float myMinRatio = 1.3333f, myMaxRatio = 1.7778f;
    public Vector3 myMinRatioCameraPos = new(-0.032f, 1.36f, 3.65f), myMaxRatioCameraPos = new(-0.032f, 1.07f, 2.569f);

    protected override void Fit() =>
        Obj.Position = Vector3.Lerp(myMinRatioCameraPos, myMaxRatioCameraPos, InverseLerp(AspectRatio, myMinRatio, myMaxRatio));
}
