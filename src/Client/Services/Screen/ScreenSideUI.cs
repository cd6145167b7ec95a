using System.Numerics;
using Engine;

namespace Client;

/// <summary>Points from the edge of the screen to a thing that lies outside it.</summary>
[LateOrder(60)]
public sealed class ScreenSideUI : Component, INeedsArea
{
    /// <summary>What points. It moves within this component's element.</summary>
    public SceneObject myUI;

    /// <summary>Turns round it, towards the thing.</summary>
    public SceneObject? myTip;

    public SceneObject? myFollow;
    public Vector3 myOffset;

    protected override void LateFrame()
    {
        if (!myFollow.IsAlive() || Camera.Main is not { } camera)
        {
            myUI.Active = false;
            return;
        }
        var from = FromCentre(camera, myFollow.Position + myOffset);
        myUI.Active = MathF.Abs(from.X) > 0.5f || MathF.Abs(from.Y) > 0.5f;
        if (!myUI.Active) return;
        from *= MathF.Min(ToEdge(from.X), ToEdge(from.Y));
        var size = Obj.Area!.Size;
        var free = (size - myUI.Area!.Size) / 2;
        var place = Vector2.Clamp(from * size, -free, free);
        myUI.LocalPosition = new(place, 0);
        myTip?.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(place.Y, place.X)));

        static float ToEdge(float way) => MathF.Abs(way) > 0.5f ? 0.5f / MathF.Abs(way) : 1;
    }

    /// <summary>
    /// Where a point lies in the picture, seen from its middle: at the edges 0.5. What is behind the camera is taken as just before it.
    /// </summary>
    static Vector2 FromCentre(Camera camera, Vector3 point)
    {
        var local = camera.Obj.ToLocal(point);
        if (local.Z <= 0) point = camera.Obj.ToWorld(local with { Z = 0.1f });
        var seen = camera.ToViewport(point);
        return new(seen.X - 0.5f, seen.Y - 0.5f);
    }
}
