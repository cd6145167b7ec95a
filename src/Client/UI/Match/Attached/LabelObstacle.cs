using Engine;

namespace Client;

/// <summary>
/// Is read before anything that hangs over toys: names and bubbles that would lie behind it stay below it, as long as it is seen.
/// </summary>
public sealed class LabelObstacle : Component
{
    const float Gap = 4;

    static readonly List<LabelObstacle> visible = [];

    protected override void WhenEnabled() => visible.Add(this);
    protected override void WhenDisabled() => visible.Remove(this);

    /// <summary>How far something must go down to be clear of all that is read first.</summary>
    public static float Drop(float left, float right, float bottom, float top)
    {
        var drop = 0f;
        foreach (var sign in visible)
        {
            var (place, area) = (sign.Obj.Position, sign.Obj.Area!);
            var isBehind = right > place.X + area.Min.X && left < place.X + area.Max.X && bottom < place.Y + area.Max.Y;
            if (isBehind) drop = MathF.Max(drop, top + Gap - place.Y - area.Min.Y);
        }
        return drop;
    }
}
