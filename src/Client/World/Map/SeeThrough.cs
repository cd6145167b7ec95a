using System.Numerics;
using Engine;

namespace Client;

/// <summary>Something tall on the map. While it hides the face of the toy that the camera follows, one sees through it.</summary>
[LateOrder(60)]
public sealed class SeeThrough : Component
{
    /// <summary>What is lower hides nobody's face.</summary>
    public const float MinHeight = 1.2f;

    /// <summary>How much is left of it, and the seconds until then.</summary>
    const float MinOpacity = 0.3f, FadeTime = 0.2f;

    /// <summary>How high a toy's face is, and how much of it has to be free on each side.</summary>
    const float FaceHeight = 0.75f, Free = 0.3f;

    RendererFader fader;
    Bounds bounds;

    protected override void WhenStarted()
    {
        var renderers = Obj.FindAllInChildren<MeshRenderer>();
        fader = new(renderers, new(0.5f, 0.5f, 0.5f, 0.5f));
        bounds = renderers.Aggregate(Bounds.None, (all, renderer) => all.With(renderer.WorldBounds));
    }

    protected override void LateFrame() => fader.Step(IsInTheWay() ? MinOpacity : 1, Time.Delta / FadeTime);

    /// <summary>Asks where the line from the eye to the face passes the middle of the thing.</summary>
    bool IsInTheWay()
    {
        if (FollowCameraController.Instance is not { FollowObj: { } toy } camera) return false;
        var eye = camera.Obj.Position;
        var face = toy.Position + new Vector3(0, FaceHeight * toy.WorldScale.Y, 0);
        var way = face - eye;
        var middle = bounds.Centre;
        var share = (way.X * (middle.X - eye.X) + way.Z * (middle.Z - eye.Z)) / (way.X * way.X + way.Z * way.Z);
        var passes = eye + way * share;
        var aside = Vector2.Distance(new(passes.X, passes.Z), new(middle.X, middle.Z));
        return share < 1 && passes.Y < bounds.Max.Y + Free && aside < bounds.Size.X / 2 + Free;
    }
}
