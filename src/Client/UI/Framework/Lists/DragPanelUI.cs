using System.Collections;
using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Drawer whose content slides to one end when it has been dragged far enough.</summary>
public sealed class DragPanelUI : ScrollView
{
    /// <summary>Minimum length of a drag that makes the content slide, in interface units.</summary>
    public float myDragThreshold;

    Routine? myMove;

    /// <summary>Raised at the end of each drag, with the velocity of the content.</summary>
    public event Action<Vector2>? DragEvent;

    /// <summary>Raised when the content has stopped sliding, but not when another slide replaces the current one.</summary>
    public event Action? MoveEndEvent;

    public override void DragEnded(PointerEvent pointer)
    {
        base.DragEnded(pointer);
        var velocity = Velocity;
        if (Vector2.Distance(pointer.PressPosition, pointer.Position) > myDragThreshold) MovePanel(velocity);
        DragEvent?.Invoke(velocity);
    }

    /// <summary>Slides the content to the end that lies in the direction of the velocity.</summary>
    public void MovePanel(Vector2 velocity)
    {
        myMove?.Stop();
        // Stop the inertia of the scroll view, because only the routine may move the content now.
        Velocity = Vector2.Zero;
        myMove = Run(Move(velocity));
    }

    IEnumerator Move(Vector2 velocity)
    {
        var direction = new Vector2(MathF.Sign(velocity.X), MathF.Sign(velocity.Y));
        while (true)
        {
            var (from, end) = (Content.LocalPosition, direction * (Content.Area!.Size - Obj.Area!.Size) / 2);
            var next = new Vector2(
                direction.X == 0 ? 0 : DampedSpring.Step(from.X, end.X, ref velocity.X, Elasticity, Time.Delta),
                direction.Y == 0 ? 0 : DampedSpring.Step(from.Y, end.Y, ref velocity.Y, Elasticity, Time.Delta));
            if (direction == Vector2.Zero || Time.Delta > 0 && velocity.LengthSquared() <= 1) break;
            Content.Area.AnchoredPosition = next;
            yield return null;
        }
        MoveEndEvent?.Invoke();
    }
}
