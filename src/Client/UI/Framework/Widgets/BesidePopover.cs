using Base;
using Engine;

namespace Client;

/// <summary>Moves an element to the right while an open <see cref="Popover"/> on its left would overlap it.</summary>
public sealed class BesidePopover : Component
{
    const float SlideSeconds = 0.1f;

    float velocity;

    protected override void EachFrame()
    {
        var (panel, area) = (Popover.Open?.Obj, Obj.Area!);
        var left = Obj.Position.X - area.Offset.X + area.Min.X;
        var overlap = panel != null && panel.Position.X + panel.Area!.Min.X < left ? panel.Position.X + panel.Area.Max.X - left : 0;
        area.Offset = new(DampedSpring.Step(area.Offset.X, MathF.Max(0, overlap), ref velocity, SlideSeconds, Time.Delta), 0);
    }
}
