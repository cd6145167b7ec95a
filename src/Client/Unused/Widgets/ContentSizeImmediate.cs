using System.Numerics;
using Engine;

namespace Client;

/// <summary>Computes the size of an element that follows its content, without waiting until it is drawn.</summary>
public sealed class ContentSizeImmediate : Component, INeedsArea
{
    public Vector2 GetPreferredSize()
    {
        Layout.ArrangeBelow(Obj);
        return Obj.Area!.Size;
    }
}
