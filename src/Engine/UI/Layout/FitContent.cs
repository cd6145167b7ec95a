using System.Numerics;

namespace Engine;

/// <summary>Makes an element as large as its content needs, such as text or a sprite.</summary>
public sealed class FitContent : Component, INeedsArea
{
    public bool Width = true, Height = true;

    /// <summary>Total margin on both sides, added to the size of the content.</summary>
    public Vector2 Extra;

    /// <summary>Minimum size of the element.</summary>
    public Vector2 Least;

    protected internal override void WhenEnabled() => Apply();
    protected internal override void LateFrame() => Apply();

    public void Apply()
    {
        foreach (var component in Obj.Components)
        {
            if (component is not ISized sized) continue;
            // If the text determines the element's width, it must not be wrapped at that width.
            var size = component is Text { Wrap: true } text && Width ? text.Measure(float.PositiveInfinity) : sized.PreferredSize;
            size = Vector2.Max(size + Extra, Least);
            Obj.Area!.Resize(new(Width ? size.X : Obj.Area.Width, Height ? size.Y : Obj.Area.Height));
            return;
        }
    }
}
