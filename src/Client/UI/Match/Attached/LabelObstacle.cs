using Engine;

namespace Client;

/// <summary>
/// A UI element, such as the score, that must not cover names and bubbles over toys. While it is visible, they move below it or fade out.
/// </summary>
public sealed class LabelObstacle : Component
{
    /// <summary>Whether names and health bars behind the element fade out. Otherwise they move below it.</summary>
    public bool myFadesLabels;

    const float Gap = 4;

    static readonly List<LabelObstacle> visibleObstacles = [];

    protected override void WhenEnabled() => visibleObstacles.Add(this);
    protected override void WhenDisabled() => visibleObstacles.Remove(this);

    Rect Bounds
    {
        get
        {
            var (position, area) = (Obj.Position, Obj.Area!.Rect);
            return area with { X = position.X + area.X, Y = position.Y + area.Y };
        }
    }

    /// <summary>Returns how far an element must move down to be clear of all visible obstacles.</summary>
    public static float GetDrop(float left, float right, float bottom, float top)
    {
        var drop = 0f;
        foreach (var obstacle in visibleObstacles)
        {
            if (obstacle.myFadesLabels) continue;
            var bounds = obstacle.Bounds;
            var isBehind = right > bounds.X && left < bounds.Right && bottom < bounds.Top;
            if (isBehind) drop = MathF.Max(drop, top + Gap - bounds.Y);
        }
        return drop;
    }

    /// <summary>Whether a name or health bar in this area has to fade out.</summary>
    public static bool Fades(Rect label)
    {
        foreach (var obstacle in visibleObstacles)
            if (obstacle.myFadesLabels && obstacle.Bounds.Overlaps(label)) return true;
        return false;
    }
}
