using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Rotates its object while it is visible.</summary>
public sealed class RotateAnimation : Component
{
    Renderer? renderer;

    /// <summary>Degrees per thirtieth of a second, about the object's own axes.</summary>
    public Vector3 mySpeeds = new(0, 100, 0);

    /// <summary>Set for elements of the interface, which always rotate.</summary>
    public bool myIsUI;

    protected override void WhenCreated() => renderer = Obj.Get<Renderer>();

    protected override void EachFrame()
    {
        if (myIsUI || renderer is { IsVisible: true }) Obj.LocalRotation *= Space.Rotation(mySpeeds * Time.FramesAt30Fps);
    }
}
