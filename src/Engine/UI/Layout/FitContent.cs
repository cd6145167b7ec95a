using System.Numerics;

namespace Engine;

/// <summary>Keeps an element as large as its own content asks for: a text, a sprite.</summary>
public sealed class FitContent : Component, INeedsArea
{
    public bool Width = true, Height = true;

    /// <summary>Is added on all sides together.</summary>
    public Vector2 Extra;

    /// <summary>The element is never smaller.</summary>
    public Vector2 Least;

    protected internal override void WhenEnabled() => Apply();
    protected internal override void LateFrame() => Apply();

    public void Apply()
    {
        foreach (var component in Obj.Components)
        {
            if (component is not ISized sized) continue;
            // A text that makes the element as wide as itself wraps nowhere.
            var size = component is Text { Wrap: true } text && Width ? text.Measure(float.PositiveInfinity) : sized.PreferredSize;
            size = Vector2.Max(size + Extra, Least);
            Obj.Area!.Resize(new(Width ? size.X : Obj.Area.Width, Height ? size.Y : Obj.Area.Height));
            return;
        }
    }
}
