using Engine;

namespace Client;

/// <summary>
/// A UI element, such as the score, that must not cover names and bubbles over toys. They stay below it while it is visible.
/// </summary>
public sealed class LabelObstacle : Component
{
    /// <summary>Whether names and health bars behind the element fade out instead of moving below it.</summary>
    public bool myFadesLabels;

    const float Gap = 4;

    static readonly List<LabelObstacle> visibleObstacles = [];

    protected override void WhenEnabled() => visibleObstacles.Add(this);
    protected override void WhenDisabled() => visibleObstacles.Remove(this);

    /// <summary>Returns how far an element must move down to be clear of all visible obstacles.</summary>
    public static float GetDrop(float left, float right, float bottom, float top)
    {
        var drop = 0f;
        foreach (var obstacle in visibleObstacles)
        {
            if (obstacle.myFadesLabels) continue;
            var (position, area) = (obstacle.Obj.Position, obstacle.Obj.Area!);
            var isBehind = right > position.X + area.Min.X && left < position.X + area.Max.X && bottom < position.Y + area.Max.Y;
            if (isBehind) drop = MathF.Max(drop, top + Gap - position.Y - area.Min.Y);
        }
        return drop;
    }

    /// <summary>Whether a name or health bar in this area has to fade out.</summary>
    public static bool Fades(Rect label)
    {
        foreach (var obstacle in visibleObstacles)
        {
            if (!obstacle.myFadesLabels) continue;
            var (position, area) = (obstacle.Obj.Position, obstacle.Obj.Area!);
            if (label.Right > position.X + area.Min.X && label.X < position.X + area.Max.X
                && label.Top > position.Y + area.Min.Y && label.Y < position.Y + area.Max.Y) return true;
        }
        return false;
    }
}
