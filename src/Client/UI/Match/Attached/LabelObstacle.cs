using Engine;

namespace Client;

/// <summary>
/// An interface element, such as the score, that names and bubbles over toys must not run behind. While it is visible, they stay below it.
/// </summary>
public sealed class LabelObstacle : Component
{
    const float Gap = 4;

    static readonly List<LabelObstacle> visible = [];

    protected override void WhenEnabled() => visible.Add(this);
    protected override void WhenDisabled() => visible.Remove(this);

    /// <summary>Returns how far an element must move down to be clear of all visible obstacles.</summary>
    public static float Drop(float left, float right, float bottom, float top)
    {
        var drop = 0f;
        foreach (var obstacle in visible)
        {
            var (position, area) = (obstacle.Obj.Position, obstacle.Obj.Area!);
            var isBehind = right > position.X + area.Min.X && left < position.X + area.Max.X && bottom < position.Y + area.Max.Y;
            if (isBehind) drop = MathF.Max(drop, top + Gap - position.Y - area.Min.Y);
        }
        return drop;
    }
}
