using System.Numerics;

namespace Engine;

/// <summary>Widths at the four edges of a rectangle.</summary>
public readonly record struct EdgeWidths(float Left, float Top, float Right, float Bottom)
{
    /// <summary>The sums of opposite widths: left and right, top and bottom.</summary>
    public Vector2 Size => new(Left + Right, Top + Bottom);

    /// <summary>
    /// Returns the factor by which all widths must shrink so that opposite ones fit into a rectangle; 1 if they fit already.
    /// </summary>
    public float ScaleToFit(in Rect rect)
    {
        var scale = rect.Size / Vector2.Max(Size, new(1e-6f));
        return MathF.Min(1, MathF.Min(scale.X, scale.Y));
    }

    public static EdgeWidths operator *(EdgeWidths e, float by) => new(e.Left * by, e.Top * by, e.Right * by, e.Bottom * by);
}
