using System.Numerics;
using Engine;

namespace Client;

/// <summary>Makes a tall object of the map translucent while it hides the face of the toy that the camera follows.</summary>
[LateOrder(60)]
public sealed class SeeThrough : Component
{
    /// <summary>Lower objects never hide a toy's face.</summary>
    public const float MinHeight = 1.2f;

    const float MinOpacity = 0.3f, FadeSeconds = 0.2f;

    const float FaceHeight = 0.75f, FaceMargin = 0.3f;

    RendererFader fader;
    Bounds bounds;

    protected override void WhenStarted()
    {
        var renderers = Obj.FindAllInChildren<MeshRenderer>();
        fader = new(renderers, new(0.5f, 0.5f, 0.5f, 0.5f));
        bounds = renderers.Aggregate(Bounds.None, (all, renderer) => all.With(renderer.WorldBounds));
    }

    protected override void LateFrame() => fader.Step(IsInTheWay() ? MinOpacity : 1, Time.Delta / FadeSeconds);

    /// <summary>Checks how closely the line from the camera to the face passes the centre of the object.</summary>
    bool IsInTheWay()
    {
        if (FollowCameraController.Instance is not { FollowObj: { } toy } camera) return false;
        var eye = camera.Obj.Position;
        var face = toy.Position + new Vector3(0, FaceHeight * toy.WorldScale.Y, 0);
        var toFace = face - eye;
        var middle = bounds.Centre;
        var fraction = (toFace.X * (middle.X - eye.X) + toFace.Z * (middle.Z - eye.Z)) / (toFace.X * toFace.X + toFace.Z * toFace.Z);
        var closestPoint = eye + toFace * fraction;
        var distance = Vector2.Distance(new(closestPoint.X, closestPoint.Z), new(middle.X, middle.Z));
        return fraction < 1 && closestPoint.Y < bounds.Max.Y + FaceMargin && distance < bounds.Size.X / 2 + FaceMargin;
    }
}
