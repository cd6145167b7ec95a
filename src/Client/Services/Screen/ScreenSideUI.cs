using System.Numerics;
using Engine;

namespace Client;

/// <summary>Points from the edge of the screen to an object outside of it.</summary>
[LateOrder(60)]
public class ScreenSideUI : Component, INeedsArea
{
    /// <summary>The indicator, which moves within this component's element.</summary>
    public SceneObject myUI;

    /// <summary>The part of the indicator that rotates towards the object.</summary>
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
        var offset = GetOffsetFromCentre(camera, myFollow.Position + myOffset);
        myUI.Active = MathF.Abs(offset.X) > 0.5f || MathF.Abs(offset.Y) > 0.5f;
        if (!myUI.Active) return;
        offset *= MathF.Min(GetScaleToEdge(offset.X), GetScaleToEdge(offset.Y));
        var size = Obj.Area!.Size;
        var limit = (size - myUI.Area!.Size) / 2;
        var position = Vector2.Clamp(offset * size, -limit, limit);
        myUI.LocalPosition = new(position, 0);
        myTip?.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(position.Y, position.X)));

        static float GetScaleToEdge(float distance) => MathF.Abs(distance) > 0.5f ? 0.5f / MathF.Abs(distance) : 1;
    }

    /// <summary>
    /// Returns where a point appears on the screen, relative to the centre; 0.5 is the edge. A point behind the camera is treated as if it
    /// were just in front of it.
    /// </summary>
    static Vector2 GetOffsetFromCentre(Camera camera, Vector3 point)
    {
        var local = camera.Obj.ToLocal(point);
        if (local.Z <= 0) point = camera.Obj.ToWorld(local with { Z = 0.1f });
        var viewportPoint = camera.ToViewport(point);
        return new(viewportPoint.X - 0.5f, viewportPoint.Y - 0.5f);
    }
}
