using System.Numerics;
using Base;

namespace Engine;

/// <summary>An outline around text.</summary>
/// <param name="Width">The width of the whole stroke, in the units of the text size. Half of it lies outside the glyphs.</param>
/// <param name="Offset">How far the outline is shifted from the text, for a shadow or a thicker lower edge.</param>
public readonly record struct TextOutline(float Width, Colour Colour, Vector2 Offset = default);

/// <summary>Where the filled part of a sprite begins.</summary>
public enum FillFrom
{
    Left, Right, Bottom, Top,
    /// <summary>Around the centre, starting at the top.</summary>
    Clockwise, Anticlockwise,
}
