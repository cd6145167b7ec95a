using System.Numerics;
using Engine;

namespace Client;

/// <summary>Gives an element its size whenever it is shown. A size of 0 leaves that direction alone.</summary>
public sealed class FixedSize : Component, INeedsArea
{
    public Vector2 mySize;

    protected override void WhenEnabled()
    {
        if (mySize.X > 0) Obj.Area!.Width = mySize.X;
        if (mySize.Y > 0) Obj.Area!.Height = mySize.Y;
    }
}
