/*
 * Paints four boxes round a hole and takes no pointer inside it. Painting and hit test both use
 * HoleRect, so what looks open is also what can be pressed.
 */
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Covers its rectangle but for the place of another element, which stays bright and can be pressed.</summary>
public sealed class FocusMask : Element
{
    /// <summary>Free room round the hole.</summary>
    public float Margin = 8;

    public SceneObject? Hole { get; set; }

    protected override void Paint(Painter painter)
    {
        var (whole, hole) = (Rect, HoleRect());
        // Y grows upwards. The upper and lower boxes take the full width, the side ones only the
        // hole's height, so none overlap.
        painter.Box(new(whole.X, hole.Top, whole.Width, whole.Top - hole.Top), Colour);
        painter.Box(new(whole.X, whole.Y, whole.Width, hole.Y - whole.Y), Colour);
        painter.Box(new(whole.X, hole.Y, hole.X - whole.X, hole.Height), Colour);
        painter.Box(new(hole.Right, hole.Y, whole.Right - hole.Right, hole.Height), Colour);
    }

    protected override bool Covers(Vector2 point) => !HoleRect().Contains(point);

    Rect HoleRect()
    {
        var whole = Rect;
        // An empty hole in the lower left corner lets the first box cover everything.
        if (Hole.OrNone()?.Area is not { } area) return new(whole.X, whole.Y, 0, 0);
        var low = Here(area.Min) - new Vector2(Margin);
        var high = Here(area.Max) + new Vector2(Margin);
        low = Vector2.Clamp(low, whole.Min, whole.Max);
        // Kept inside the mask, lest a box get a negative size: from 0 to 100, an element from 90
        // to 120 gives a hole from 82 to 100.
        return new(low.X, low.Y, Math.Clamp(high.X, low.X, whole.Right) - low.X, Math.Clamp(high.Y, low.Y, whole.Top) - low.Y);

        Vector2 Here(Vector2 point)
        {
            var at = Obj.ToLocal(Hole!.ToWorld(new(point, 0)));
            return new(at.X, at.Y);
        }
    }
}
