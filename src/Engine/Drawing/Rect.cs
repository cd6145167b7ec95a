using System.Numerics;

namespace Engine;

/// <summary>A rectangle from its lower left corner, y up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    /// <summary>The whole of something that is measured from 0 to 1.</summary>
    public static readonly Rect Unit = new(0, 0, 1, 1);

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(X + Width, Y + Height);
    public Vector2 Size => new(Width, Height);
    public Vector2 Centre => new(X + Width / 2, Y + Height / 2);

    public bool Contains(Vector2 point) => point.X >= X && point.Y >= Y && point.X < Right && point.Y < Top;
    public bool Overlaps(in Rect other) => X < other.Right && other.X < Right && Y < other.Top && other.Y < Top;

    /// <summary>The rectangle with its edges moved outwards.</summary>
    public Rect Grow(in Edges by) => new(X - by.Left, Y - by.Bottom, Width + by.Left + by.Right, Height + by.Top + by.Bottom);
}

/// <summary>Widths at the four edges of a rectangle.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public static Edges operator *(Edges e, float by) => new(e.Left * by, e.Top * by, e.Right * by, e.Bottom * by);
}
