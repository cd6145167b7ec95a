using System.Numerics;
using Engine;

namespace Client;

/// <summary>Sets the size of an element whenever it is shown. A width or height of 0 is ignored.</summary>
public sealed class FixedSize : Component, INeedsArea
{
    public Vector2 mySize;

    protected override void WhenEnabled()
    {
        if (mySize.X > 0) Obj.Area!.Width = mySize.X;
        if (mySize.Y > 0) Obj.Area!.Height = mySize.Y;
    }
}
