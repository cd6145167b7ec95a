using System.Numerics;
using Engine;

namespace Client;

/// <summary>Computes an element's size from its content without waiting until the element is drawn.</summary>
public sealed class ContentSizeImmediate : Component, INeedsArea
{
    public Vector2 GetPreferredSize()
    {
        Layout.ArrangeBelow(Obj);
        return Obj.Area!.Size;
    }
}
