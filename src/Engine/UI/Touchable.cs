namespace Engine;

/// <summary>Paints nothing and catches pointers: a free area that can be pressed.</summary>
public sealed class Touchable : Element
{
    protected internal override void Paint(Painter painter) { }
}
