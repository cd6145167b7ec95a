namespace Engine;

/// <summary>Shows and changes which part of a scroll view is visible. The thumb is hidden while everything is visible.</summary>
public sealed class ScrollBar : Component, INeedsArea, IPointerDown, IDrag
{
    const float MinThumbLength = 30;

    public ScrollView View;

    /// <summary>Marks the visible part on the bar.</summary>
    public SceneObject Thumb;

    public bool IsHorizontal;

    float grabOffset;

    protected internal override void LateFrame()
    {
        var (length, visible, position) = Measure();
        Thumb.Active = visible < 0.999f;
        if (!Thumb.Active) return;
        var size = ThumbLength(length, visible);
        var start = position * (length - size) / MathF.Max(length, 1);
        var (min, max) = (start, start + size / MathF.Max(length, 1));
        var area = Thumb.Area!;
        area.AnchorMin = IsHorizontal ? new(min, 0) : new(0, min);
        area.AnchorMax = IsHorizontal ? new(max, 1) : new(1, max);
        (area.SizeDelta, area.AnchoredPosition) = (default, default);
    }

    /// <summary>Returns the bar's length, the visible fraction of the content and the scroll position, from 0 to 1.</summary>
    (float Length, float Seen, float At) Measure()
    {
        var (bar, view, content) = (Obj.Area!.Size, View.Obj.Area!.Size, View.Content.Area!.Size);
        if (IsHorizontal) return (bar.X, view.X / MathF.Max(content.X, 1), Math.Clamp(View.Position.X, 0, 1));
        return (bar.Y, view.Y / MathF.Max(content.Y, 1), Math.Clamp(View.Position.Y, 0, 1));
    }

    static float ThumbLength(float length, float visible) => MathF.Max(visible * length, MinThumbLength);

    float PositionAlongBar(PointerEvent pointer)
    {
        var point = Obj.ToLocal(Canvas.ToWorld(pointer.Position));
        return IsHorizontal ? point.X - Obj.Area!.Min.X : point.Y - Obj.Area!.Min.Y;
    }

    public void PointerPressed(PointerEvent pointer)
    {
        var (length, visible, position) = Measure();
        var size = ThumbLength(length, visible);
        grabOffset = PositionAlongBar(pointer) - position * (length - size);
        if (grabOffset >= 0 && grabOffset <= size) return;
        // If the press was beside the thumb, move the thumb to the pointer.
        grabOffset = size / 2;
        Dragged(pointer);
    }

    public void Dragged(PointerEvent pointer)
    {
        var (length, visible, _) = Measure();
        var room = length - ThumbLength(length, visible);
        if (room <= 0) return;
        var fraction = Math.Clamp((PositionAlongBar(pointer) - grabOffset) / room, 0, 1);
        View.Position = IsHorizontal ? View.Position with { X = fraction } : View.Position with { Y = fraction };
    }
}
