using System.Numerics;
using Base;

namespace Engine;

/// <summary>A line round letters.</summary>
/// <param name="Width">The whole stroke in the units of the letter size; half of it lies outside the letter.</param>
/// <param name="Offset">How far the outline is moved against the letters: a shadow or a lip.</param>
public readonly record struct TextOutline(float Width, Colour Colour, Vector2 Offset = default);

/// <summary>From where a sprite is filled.</summary>
public enum FillFrom
{
    Left, Right, Bottom, Top,
    /// <summary>Round the middle, beginning at the top.</summary>
    Clockwise, Anticlockwise,
}
