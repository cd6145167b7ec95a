namespace Engine;

/// <summary>Keeps an element as large as its own content asks for: a text, a sprite.</summary>
public sealed class FitContent : Component, INeedsArea
{
    public bool Width = true, Height = true;

    /// <summary>Is added on all sides together.</summary>
    public System.Numerics.Vector2 Extra;

    protected internal override void WhenEnabled() => Apply();
    protected internal override void LateFrame() => Apply();

    public void Apply()
    {
        foreach (var component in Obj.Components)
        {
            if (component is not ISized sized) continue;
            var size = (component is Text { Wrap: true } text && Width ? text.Measure(float.PositiveInfinity) : sized.PreferredSize) + Extra;
            if (Width && MathF.Abs(Obj.Area!.Width - size.X) > 0.01f) Obj.Area.Width = size.X;
            if (Height && MathF.Abs(Obj.Area!.Height - size.Y) > 0.01f) Obj.Area.Height = size.Y;
            return;
        }
    }
}
