namespace Engine;

/// <summary>Shows which part of a list is seen, and moves it. It hides while everything is seen.</summary>
public sealed class ScrollBar : Component, INeedsArea, IPointerDown, IDrag
{
    const float MinThumbLength = 30;

    public ScrollView View;

    /// <summary>Fills the seen part of the bar.</summary>
    public SceneObject Thumb;

    /// <summary>Whether the bar lies across, rather than standing upright.</summary>
    public bool IsHorizontal;

    float grabOffset;

    protected internal override void LateFrame()
    {
        var (length, seen, at) = Measure();
        Thumb.Active = seen < 0.999f;
        if (!Thumb.Active) return;
        var size = ThumbLength(length, seen);
        var start = at * (length - size) / MathF.Max(length, 1);
        var (min, max) = (start, start + size / MathF.Max(length, 1));
        var area = Thumb.Area!;
        area.AnchorMin = IsHorizontal ? new(min, 0) : new(0, min);
        area.AnchorMax = IsHorizontal ? new(max, 1) : new(1, max);
        (area.SizeDelta, area.AnchoredPosition) = (default, default);
    }

    /// <summary>The bar's length, the share that is seen, and how far the view has been moved.</summary>
    (float Length, float Seen, float At) Measure()
    {
        var (bar, view, content) = (Obj.Area!.Size, View.Obj.Area!.Size, View.Content.Area!.Size);
        if (IsHorizontal) return (bar.X, view.X / MathF.Max(content.X, 1), Math.Clamp(View.Position.X, 0, 1));
        return (bar.Y, view.Y / MathF.Max(content.Y, 1), Math.Clamp(View.Position.Y, 0, 1));
    }

    static float ThumbLength(float length, float seen) => MathF.Max(seen * length, MinThumbLength);

    float PositionAlongBar(PointerEvent pointer)
    {
        var point = Obj.ToLocal(Canvas.ToWorld(pointer.Position));
        return IsHorizontal ? point.X - Obj.Area!.Min.X : point.Y - Obj.Area!.Min.Y;
    }

    public void PointerPressed(PointerEvent pointer)
    {
        var (length, seen, at) = Measure();
        var size = ThumbLength(length, seen);
        grabOffset = PositionAlongBar(pointer) - at * (length - size);
        if (grabOffset >= 0 && grabOffset <= size) return;
        // Beside the thumb: it comes to the pointer.
        grabOffset = size / 2;
        Dragged(pointer);
    }

    public void Dragged(PointerEvent pointer)
    {
        var (length, seen, _) = Measure();
        var room = length - ThumbLength(length, seen);
        if (room <= 0) return;
        var share = Math.Clamp((PositionAlongBar(pointer) - grabOffset) / room, 0, 1);
        View.Position = IsHorizontal ? View.Position with { X = share } : View.Position with { Y = share };
    }
}
