using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Covers its rectangle but for the place of another element, which stays bright and can be pressed. Unless it is a target, everything else
/// can be, too.
/// </summary>
public sealed class FocusMask : Element
{
    /// <summary>Free room round the hole.</summary>
    public float Margin = 8;

    /// <summary>Rounds the corners of the hole.</summary>
    public Sprite? Edge;

    /// <summary>What stays bright, with all that it shows now.</summary>
    public SceneObject? Hole
    {
        get;
        set
        {
            field = value;
            if (value?.Area is { } area) Measure(value, area);
        }
    }

    /// <summary>The corners of the hole, in the space of what it shows.</summary>
    Vector2 low, high;

    /// <summary>Makes the hole as large as an element together with all that it shows.</summary>
    void Measure(SceneObject element, Area area)
    {
        (low, high) = (area.Min, area.Max);
        foreach (var part in element.FindAllInChildren<Element>())
        {
            if (part is NoDrawingRayCast || part.Obj.Area is not { } shown) continue;
            foreach (var corner in (ReadOnlySpan<Vector2>)[shown.Min, shown.Max])
            {
                var place = element.ToLocal(part.Obj.ToWorld(new(corner, 0)));
                var point = new Vector2(place.X, place.Y);
                (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
            }
        }
    }

    protected override void Paint(Painter painter)
    {
        var (whole, hole) = (Rect, HoleRect());
        painter.FillRect(new(whole.X, hole.Top, whole.Width, whole.Top - hole.Top), Colour);
        painter.FillRect(new(whole.X, whole.Y, whole.Width, hole.Y - whole.Y), Colour);
        painter.FillRect(new(whole.X, hole.Y, hole.X - whole.X, hole.Height), Colour);
        painter.FillRect(new(hole.Right, hole.Y, whole.Right - hole.Right, hole.Height), Colour);
        if (Edge != null) painter.DrawSprite(Edge, hole, Colour);
    }

    protected override bool Covers(Vector2 point) => !HoleRect().Contains(point);

    Rect HoleRect()
    {
        var whole = Rect;
        if (!Hole.IsAlive()) return new(whole.X, whole.Y, 0, 0);
        var from = Vector2.Clamp(Here(low) - new Vector2(Margin), whole.Min, whole.Max);
        var to = Vector2.Clamp(Here(high) + new Vector2(Margin), from, whole.Max);
        return new(from.X, from.Y, to.X - from.X, to.Y - from.Y);

        Vector2 Here(Vector2 point)
        {
            var at = Obj.ToLocal(Hole!.ToWorld(new(point, 0)));
            return new(at.X, at.Y);
        }
    }
}
