using Engine;

namespace Client;

/// <summary>Invisible element that catches pointers, to make an empty area clickable or to shield what lies behind it.</summary>
public sealed class NoDrawingRayCast : Element
{
    protected override void Paint(Painter painter) { }
}
