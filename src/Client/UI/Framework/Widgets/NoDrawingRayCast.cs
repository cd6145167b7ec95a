using Engine;

namespace Client;

/// <summary>Paints nothing and catches pointers: makes a free area clickable, or keeps presses from what lies behind.</summary>
public sealed class NoDrawingRayCast : Element
{
    protected override void Paint(Painter painter) { }
}
