using System.Numerics;
using Engine;

namespace Client;

// waits for ContentSizeImmediate: FitSize makes an element as large as a content and some more (myContentSize, myExtend, myMinSize), a frame after it is shown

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
