using System.Numerics;
using Engine;

namespace Client;

/// <summary>Tells how large an element is that follows its content, at once rather than when it is drawn.</summary>
public sealed class ContentSizeImmediate : Component, INeedsArea
{
    public Vector2 GetPreferredSize()
    {
        Layout.ArrangeBelow(Obj);
        return Obj.Area!.Size;
    }
}
