using Base;

namespace Engine;

/// <summary>A component that paints something in its object's rectangle.</summary>
public abstract class Element : Component, INeedsArea
{
    /// <summary>A tint for everything that the element paints. For text, the colour of the characters.</summary>
    [Setting] public virtual Colour Colour { get; set; } = Colour.White;

    /// <summary>The material to paint with; null for the default.</summary>
    public Material? Material;

    /// <summary>Whether pointers can hit the element. Elements behind it then don't receive them.</summary>
    public bool Target = true;

    /// <summary>Whether the element is painted as disabled, because the control that it belongs to can't be used.</summary>
    internal bool LooksDisabled;

    /// <summary>The object's rectangle in its local space.</summary>
    protected Rect Rect => Obj.Area!.Rect;

    /// <summary>Paints the element in the object's local space.</summary>
    protected internal abstract void Paint(Painter painter);

    /// <summary>Whether a point of the rectangle belongs to the element.</summary>
    protected internal virtual bool Covers(System.Numerics.Vector2 point) => true;
}
