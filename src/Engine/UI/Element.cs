using Base;

namespace Engine;

/// <summary>A component that paints something in its object's rectangle.</summary>
public abstract class Element : Component, INeedsArea
{
    /// <summary>Is multiplied with what the element paints; of a text it is the colour of the letters.</summary>
    [Setting] public virtual Colour Colour { get; set; } = Colour.White;

    /// <summary>How it is painted; none for the usual way.</summary>
    public Material? Material;

    /// <summary>Whether pointers can hit the element. What lies behind a target doesn't feel them.</summary>
    public bool Target = true;

    /// <summary>Lies on a control that can't be used, and looks so.</summary>
    internal bool LooksDisabled;

    /// <summary>The object's rectangle in its own space.</summary>
    protected Rect Rect => Obj.Area!.Rect;

    /// <summary>Paints in the object's own space.</summary>
    protected internal abstract void Paint(Painter painter);

    /// <summary>Whether a point of the rectangle belongs to the element.</summary>
    protected internal virtual bool Covers(System.Numerics.Vector2 point) => true;
}
