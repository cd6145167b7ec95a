using Base;
using Engine;

namespace Client;

/// <summary>Makes an object rotate and bob up and down. Objects at different positions don't move in step.</summary>
public sealed class Bobbing : Component
{
    public float myHeight = 0.05f, mySpeed = 2.6f, myTurn = 50;

    System.Numerics.Vector3 restPosition;
    float timeOffset;

    protected override void WhenStarted()
    {
        restPosition = Obj.LocalPosition;
        timeOffset = Obj.Position.X * 1.7f + Obj.Position.Z * 2.3f;
    }

    protected override void EachFrame()
    {
        var time = Time.Seconds + timeOffset;
        Obj.LocalPosition = restPosition with { Y = restPosition.Y + myHeight * (1 + (float)Math.Sin(time * mySpeed)) };
        Obj.LocalRotation = Space.Rotation(0, (float)(time * myTurn % 360), 0);
    }
}
