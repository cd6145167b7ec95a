using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A rectangle, given by its lower left corner and its size, with y up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height) : IParsable<Rect>
{
    /// <summary>The unit square, from 0 to 1 on both axes.</summary>
    public static readonly Rect Unit = new(0, 0, 1, 1);

    public static Rect FromMinMax(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);

    public bool Contains(Vector2 point) => point.X >= X && point.Y >= Y && point.X < Right && point.Y < Top;
    public bool Overlaps(Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    /// <summary>Returns the rectangle with its edges moved outwards.</summary>
    public Rect Grow(in EdgeWidths by) => new(X - by.Left, Y - by.Bottom, Width + by.Left + by.Right, Height + by.Top + by.Bottom);

    /// <summary>Reads x, y, width and height, separated by spaces.</summary>
    public static Rect Parse(string s, IFormatProvider? provider = null) =>
        TryParse(s, provider, out var rect) ? rect
            : throw new FormatException($"\"{s}\" is not a rectangle: write x, y, width and height.");

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out Rect result)
    {
        result = default;
        var parts = (s ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[4];
        if (parts.Length != 4) return false;
        for (var i = 0; i < 4; i++)
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i])) return false;
        result = new(numbers[0], numbers[1], numbers[2], numbers[3]);
        return true;
    }
}
