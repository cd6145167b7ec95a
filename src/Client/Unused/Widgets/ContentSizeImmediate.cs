using System.Numerics;
using Engine;

namespace Client;

/// <summary>Computes an element's size from its content without waiting until the element is drawn.</summary>
public sealed class ContentSizeImmediate : Component, INeedsArea
{
    /// <param name="axis">0 for the width, 1 for the height.</param>
    public float HandleSelfFittingAlongAxis(int axis) => GetPreferredSize()[axis];

    public Vector2 GetPreferredSize()
    {
        Layout.ArrangeBelow(Obj);
        return Obj.Area!.Size;
    }
}
