using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Mask that covers its rectangle except for a hole around another element, which stays bright and clickable. If the mask isn't a target
/// for pointers, everything else stays clickable as well.
/// </summary>
public sealed class FocusMask : Element
{
    /// <summary>Space between the element and the edge of the hole.</summary>
    public float Margin = 8;

    /// <summary>Sprite that rounds the corners of the hole.</summary>
    public Sprite? Edge;

    /// <summary>
    /// The element that stays bright. The hole is measured when this is set, and includes the element's visible descendants.
    /// </summary>
    public SceneObject? Hole
    {
        get;
        set
        {
            field = value;
            if (value?.Area is { } area) Measure(value, area);
        }
    }

    /// <summary>The corners of the hole without its margin, in the space of the element.</summary>
    Vector2 holeMin, holeMax;

    /// <summary>Fits the hole to an element and its visible descendants.</summary>
    void Measure(SceneObject element, Area area)
    {
        (holeMin, holeMax) = (area.Min, area.Max);
        foreach (var part in element.FindAllInChildren<Element>())
        {
            if (part is NoDrawingRayCast || part.Obj.Area is not { } partArea) continue;
            foreach (var corner in (ReadOnlySpan<Vector2>)[partArea.Min, partArea.Max])
            {
                var local = element.ToLocal(part.Obj.ToWorld(new(corner, 0)));
                var point = new Vector2(local.X, local.Y);
                (holeMin, holeMax) = (Vector2.Min(holeMin, point), Vector2.Max(holeMax, point));
            }
        }
    }

    protected override void Paint(Painter painter)
    {
        var (bounds, hole) = (Rect, HoleRect());
        painter.FillRect(new(bounds.X, hole.Top, bounds.Width, bounds.Top - hole.Top), Colour);
        painter.FillRect(new(bounds.X, bounds.Y, bounds.Width, hole.Y - bounds.Y), Colour);
        painter.FillRect(new(bounds.X, hole.Y, hole.X - bounds.X, hole.Height), Colour);
        painter.FillRect(new(hole.Right, hole.Y, bounds.Right - hole.Right, hole.Height), Colour);
        if (Edge != null) painter.DrawSprite(Edge, hole, Colour);
    }

    protected override bool Covers(Vector2 point) => !HoleRect().Contains(point);

    Rect HoleRect()
    {
        var bounds = Rect;
        if (!Hole.IsAlive()) return new(bounds.X, bounds.Y, 0, 0);
        var from = Vector2.Clamp(ToMaskSpace(holeMin) - new Vector2(Margin), bounds.Min, bounds.Max);
        var to = Vector2.Clamp(ToMaskSpace(holeMax) + new Vector2(Margin), from, bounds.Max);
        return new(from.X, from.Y, to.X - from.X, to.Y - from.Y);

        Vector2 ToMaskSpace(Vector2 point)
        {
            var local = Obj.ToLocal(Hole!.ToWorld(new(point, 0)));
            return new(local.X, local.Y);
        }
    }
}
