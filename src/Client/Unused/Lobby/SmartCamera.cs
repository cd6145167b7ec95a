using System.Numerics;
using Engine;

namespace Client;

/// <summary>Moves the main camera slowly in a random direction.</summary>
public sealed class SmartCamera : Component
{
    /// <summary>In units per thirtieth of a second.</summary>
    const float Speed = 0.04f;

    Vector3 dir;

    protected override void WhenEnabled()
    {
        var angle = Common.RandomUtils.Range(0, MathF.Tau);
        dir = new(MathF.Cos(angle), 0, MathF.Sin(angle));
    }

    protected override void EachFrame()
    {
        if (Camera.Main is { } camera) camera.Obj.Position += dir * Speed * Time.FramesAt30Fps;
    }
}
