using System.Numerics;

namespace Engine;

/// <summary>Shows a part of something larger, which is dragged, thrown or turned with the wheel. It springs back at its ends.</summary>
public class ScrollView : Component, INeedsArea, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll, IMove
{
    Vector2 contentAtStart, lastPosition;
    bool dragging;

    /// <summary>What is moved.</summary>
    public SceneObject Content;

    public bool Horizontal, Vertical = true;

    /// <summary>Whether the content goes on moving when it is let go.</summary>
    public bool Inertia = true;

    /// <summary>The share of its speed that the content keeps after a second.</summary>
    public float SpeedKeptPerSecond = 0.06f;

    /// <summary>Seconds that the content takes to spring back; 0 stops it hard at its ends.</summary>
    public float Elasticity = 0.1f;

    /// <summary>Interface units for a notch of the wheel.</summary>
    public float WheelStep = 60;

    public Vector2 Velocity { get; set; }
    public bool IsDragging => dragging;

    /// <summary>Raised in each frame in which the content has moved.</summary>
    public event Action? Scrolled;

    /// <summary>How far the view has been moved, from 0 at the lower left to 1 at the upper right.</summary>
    public Vector2 Position
    {
        get
        {
            var (low, high) = Limits();
            var at = Content.Area!.AnchoredPosition;
            return new(Fraction(high.X - at.X, high.X - low.X), Fraction(high.Y - at.Y, high.Y - low.Y));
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
        dragging = true;
        contentAtStart = Content.Area!.AnchoredPosition;
    }

    public virtual void Dragged(PointerEvent pointer)
    {
        if (!dragging) return;
        var wanted = contentAtStart + FilterAxes(pointer.Position - pointer.PressPosition);
        var beyond = Overshoot(wanted);
        if (Elasticity <= 0) wanted -= beyond;
        else wanted -= new Vector2(Rubber(beyond.X, Obj.Area!.Width), Rubber(beyond.Y, Obj.Area.Height));
        MoveTo(wanted);

        // Beyond its end the content follows less and less.
        static float Rubber(float beyond, float size)
        {
            if (beyond == 0) return 0;
            var followed = (1 - 1 / (MathF.Abs(beyond) * 0.55f / MathF.Max(size, 1) + 1)) * size;
            return beyond - followed * MathF.Sign(beyond);
        }
    }

    public virtual void DragEnded(PointerEvent pointer) => dragging = false;

    void IScroll.Scrolled(PointerEvent pointer)
    {
        // A list that only lies flat follows the usual wheel, too.
        Step(Vertical ? FilterAxes(pointer.Scroll with { Y = -pointer.Scroll.Y }) : new(-pointer.Scroll.Y, 0));
    }

    /// <summary>The arrow keys go from control to control, seen or not yet. Where there is none they turn the content.</summary>
    public void Moved(Vector2 direction)
    {
        if (Focus.FindInDirection(direction, Content) is { } next)
        {
            Focus.Set(next);
            Show(next);
        }
        else Step(FilterAxes(-direction));
    }

    /// <summary>Moves the content just so far that an element in it can be seen, with its ring.</summary>
    void Show(SceneObject obj)
    {
        const float Ring = 8;
        var (view, shown) = (Obj.Area!.Rect, obj.Area!.Rect);
        var below = view.Min - Here(shown.Min) + new Vector2(Ring);
        var above = view.Max - Here(shown.Max) - new Vector2(Ring);
        var wanted = Content.Area!.AnchoredPosition + Vector2.Max(below, Vector2.Zero) + Vector2.Min(above, Vector2.Zero);
        Velocity = Vector2.Zero;
        MoveTo(wanted - Overshoot(wanted));

        Vector2 Here(Vector2 point)
        {
            var at = Obj.ToLocal(obj.ToWorld(new(point, 0)));
            return new(at.X, at.Y);
        }
    }

    void Step(Vector2 way)
    {
        var wanted = Content.Area!.AnchoredPosition + way * WheelStep;
        Velocity = Vector2.Zero;
        MoveTo(wanted - Overshoot(wanted));
    }

    protected internal override void WhenDisabled()
    {
        dragging = false;
        Velocity = Vector2.Zero;
    }

    protected internal override void LateFrame()
    {
        if (Content.Area is not { } area) return;
        var at = area.AnchoredPosition;
        var time = Time.UnscaledDelta;
        if (time <= 0) return;
        if (dragging)
        {
            Velocity = Vector2.Lerp(Velocity, (at - lastPosition) / time, MathF.Min(time * 10, 1));
            lastPosition = at;
            return;
        }
        var beyond = Overshoot(at);
        var next = at;
        if (beyond != Vector2.Zero)
        {
            var share = Elasticity > 0 ? 1 - MathF.Exp(-time / Elasticity * 1.5f) : 1;
            next -= beyond * share;
            if (Overshoot(next).Length() < 0.5f) next -= Overshoot(next);
            Velocity = Vector2.Zero;
        }
        else if (Inertia && Velocity.Length() > 1)
        {
            Velocity *= MathF.Pow(SpeedKeptPerSecond, time);
            next += Velocity * time;
        }
        if (next != at) MoveTo(next);
        lastPosition = next;
    }

    protected Vector2 FilterAxes(Vector2 way) => new(Horizontal ? way.X : 0, Vertical ? way.Y : 0);

    protected void MoveTo(Vector2 to)
    {
        var area = Content.Area!;
        to = area.AnchoredPosition + FilterAxes(to - area.AnchoredPosition);
        if (to == area.AnchoredPosition) return;
        area.AnchoredPosition = to;
        Scrolled?.Invoke();
    }

    /// <summary>Moves the content without scrolling it, for a view that changes what lies before it, under the finger too.</summary>
    protected void ShiftContent(Vector2 by)
    {
        Content.Area!.AnchoredPosition += by;
        contentAtStart += by;
        lastPosition += by;
    }

    Vector2 Overshoot(Vector2 at)
    {
        var (low, high) = Limits();
        return FilterAxes(at - Vector2.Clamp(at, low, high));
    }

    /// <summary>Where the content may be placed. Smaller content lies at the upper left.</summary>
    (Vector2 Low, Vector2 High) Limits()
    {
        var (view, content) = (Obj.Area!, Content.Area!);
        var parent = Content.Parent!.Area!;
        var stretched = (content.AnchorMax - content.AnchorMin) * parent.Size;
        var anchor = parent.Rect.Min + content.AnchorMin * parent.Size + stretched * content.Pivot;
        // Anchored so that the content's upper left corner lies in that of the view, or its lower right one in the view's.
        var start = new Vector2(view.Rect.X, view.Rect.Top) - new Vector2(content.Min.X, content.Max.Y) - anchor;
        var room = Vector2.Max(content.Size - view.Size, Vector2.Zero);
        return (new(start.X - room.X, start.Y), new(start.X, start.Y + room.Y));
    }
}
