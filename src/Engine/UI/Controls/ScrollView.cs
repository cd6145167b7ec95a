using System.Numerics;

namespace Engine;

/// <summary>
/// Shows a part of larger content, which can be dragged, flicked or scrolled with the wheel. It springs back at its ends.
/// </summary>
public class ScrollView : Component, INeedsArea, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll, IMove
{
    Vector2 dragStartPosition, lastPosition;
    bool isDragging;

    /// <summary>The object that is scrolled.</summary>
    public SceneObject Content;

    public bool Horizontal, Vertical = true;

    /// <summary>Whether the content keeps moving after it is released.</summary>
    public bool Inertia = true;

    /// <summary>Fraction of its speed that the content keeps after one second.</summary>
    public float SpeedKeptPerSecond = 0.06f;

    /// <summary>Seconds that the content takes to spring back. At 0 it can't be dragged beyond its ends.</summary>
    public float Elasticity = 0.1f;

    /// <summary>Interface units per notch of the wheel.</summary>
    public float WheelStep = 60;

    public Vector2 Velocity { get; set; }
    public bool IsDragging => isDragging;

    /// <summary>Raised whenever the content has been scrolled.</summary>
    public event Action? Scrolled;

    /// <summary>Scroll position, from 0 at the lower left to 1 at the upper right.</summary>
    public Vector2 Position
    {
        get
        {
            var (low, high) = Limits();
            var position = Content.Area!.AnchoredPosition;
            return new(Fraction(high.X - position.X, high.X - low.X), Fraction(high.Y - position.Y, high.Y - low.Y));
            static float Fraction(float part, float whole) => whole > 0.01f ? part / whole : 1;
        }
        set
        {
            var (low, high) = Limits();
            Velocity = Vector2.Zero;
            MoveTo(high - value * (high - low));
        }
    }

    public virtual void DragPossible(PointerEvent pointer) => Velocity = Vector2.Zero;

    public virtual void DragStarted(PointerEvent pointer)
    {
        isDragging = true;
        dragStartPosition = Content.Area!.AnchoredPosition;
    }

    public virtual void Dragged(PointerEvent pointer)
    {
        if (!isDragging) return;
        var newPosition = dragStartPosition + FilterAxes(pointer.Position - pointer.PressPosition);
        var overshoot = Overshoot(newPosition);
        if (Elasticity <= 0) newPosition -= overshoot;
        else newPosition -= new Vector2(RubberBand(overshoot.X, Obj.Area!.Width), RubberBand(overshoot.Y, Obj.Area.Height));
        MoveTo(newPosition);

        // Beyond its end, the content follows the pointer less and less.
        static float RubberBand(float overshoot, float size)
        {
            if (overshoot == 0) return 0;
            var followed = (1 - 1 / (MathF.Abs(overshoot) * 0.55f / MathF.Max(size, 1) + 1)) * size;
            return overshoot - followed * MathF.Sign(overshoot);
        }
    }

    public virtual void DragEnded(PointerEvent pointer) => isDragging = false;

    void IScroll.Scrolled(PointerEvent pointer)
    {
        // Let the normal, vertical wheel also scroll a list that only scrolls horizontally.
        Step(Vertical ? FilterAxes(pointer.Scroll with { Y = -pointer.Scroll.Y }) : new(-pointer.Scroll.Y, 0));
    }

    /// <summary>Moves the focus to the next control in a direction, visible or not. If there is none, the content is scrolled.</summary>
    public void Moved(Vector2 direction)
    {
        if (Focus.FindInDirection(direction, Content) is { } next)
        {
            Focus.Set(next);
            Show(next);
        }
        else Step(FilterAxes(-direction));
    }

    /// <summary>Scrolls just far enough to make an element and its ring visible.</summary>
    void Show(SceneObject obj)
    {
        const float Ring = 8;
        var (view, shown) = (Obj.Area!.Rect, obj.Area!.Rect);
        var below = view.Min - ToViewSpace(shown.Min) + new Vector2(Ring);
        var above = view.Max - ToViewSpace(shown.Max) - new Vector2(Ring);
        var newPosition = Content.Area!.AnchoredPosition + Vector2.Max(below, Vector2.Zero) + Vector2.Min(above, Vector2.Zero);
        Velocity = Vector2.Zero;
        MoveTo(newPosition - Overshoot(newPosition));

        Vector2 ToViewSpace(Vector2 point)
        {
            var at = Obj.ToLocal(obj.ToWorld(new(point, 0)));
            return new(at.X, at.Y);
        }
    }

    void Step(Vector2 direction)
    {
        var newPosition = Content.Area!.AnchoredPosition + direction * WheelStep;
        Velocity = Vector2.Zero;
        MoveTo(newPosition - Overshoot(newPosition));
    }

    protected internal override void WhenDisabled()
    {
        isDragging = false;
        Velocity = Vector2.Zero;
    }

    protected internal override void LateFrame()
    {
        if (Content.Area is not { } area) return;
        var position = area.AnchoredPosition;
        var delta = Time.UnscaledDelta;
        if (delta <= 0) return;
        if (isDragging)
        {
            Velocity = Vector2.Lerp(Velocity, (position - lastPosition) / delta, MathF.Min(delta * 10, 1));
            lastPosition = position;
            return;
        }
        var overshoot = Overshoot(position);
        var next = position;
        if (overshoot != Vector2.Zero)
        {
            var fraction = Elasticity > 0 ? 1 - MathF.Exp(-delta / Elasticity * 1.5f) : 1;
            next -= overshoot * fraction;
            if (Overshoot(next).Length() < 0.5f) next -= Overshoot(next);
            Velocity = Vector2.Zero;
        }
        else if (Inertia && Velocity.Length() > 1)
        {
            Velocity *= MathF.Pow(SpeedKeptPerSecond, delta);
            next += Velocity * delta;
        }
        if (next != position) MoveTo(next);
        lastPosition = next;
    }

    protected Vector2 FilterAxes(Vector2 vector) => new(Horizontal ? vector.X : 0, Vertical ? vector.Y : 0);

    protected void MoveTo(Vector2 to)
    {
        var area = Content.Area!;
        to = area.AnchoredPosition + FilterAxes(to - area.AnchoredPosition);
        if (to == area.AnchoredPosition) return;
        area.AnchoredPosition = to;
        Scrolled?.Invoke();
    }

    /// <summary>
    /// Moves the content without raising <see cref="Scrolled"/>, for views that add or remove parts of it. Works during a drag, too.
    /// </summary>
    protected void ShiftContent(Vector2 offset)
    {
        Content.Area!.AnchoredPosition += offset;
        dragStartPosition += offset;
        lastPosition += offset;
    }

    Vector2 Overshoot(Vector2 at)
    {
        var (low, high) = Limits();
        return FilterAxes(at - Vector2.Clamp(at, low, high));
    }

    /// <summary>Returns the range of positions for the content. Content smaller than the view stays at the upper left.</summary>
    (Vector2 Low, Vector2 High) Limits()
    {
        var (view, content) = (Obj.Area!, Content.Area!);
        var parent = Content.Parent!.Area!;
        var stretched = (content.AnchorMax - content.AnchorMin) * parent.Size;
        var anchor = parent.Rect.Min + content.AnchorMin * parent.Size + stretched * content.Pivot;
        // At this position the upper left corners of content and view coincide.
        var start = new Vector2(view.Rect.X, view.Rect.Top) - new Vector2(content.Min.X, content.Max.Y) - anchor;
        var room = Vector2.Max(content.Size - view.Size, Vector2.Zero);
        return (new(start.X - room.X, start.Y), new(start.X, start.Y + room.Y));
    }
}
