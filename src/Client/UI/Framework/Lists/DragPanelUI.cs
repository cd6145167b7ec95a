using System.Collections;
using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A drawer: flicked far enough, its content travels to one end by itself.</summary>
public sealed class DragPanelUI : ScrollView
{
    /// <summary>How far the pointer has to go for a flick.</summary>
    public float myDragThreshold;

    Routine? myMove;

    /// <summary>Tells at the end of each drag how fast the content was.</summary>
    public event Action<Vector2>? DragEvent;

    /// <summary>Raised when the content has arrived by itself. A move that is taken over by another doesn't tell.</summary>
    public event Action? MoveEndEvent;

    public override void DragEnded(PointerEvent pointer)
    {
        base.DragEnded(pointer);
        var velocity = Velocity;
        if (Vector2.Distance(pointer.PressPosition, pointer.Position) > myDragThreshold) MovePanel(velocity);
        DragEvent?.Invoke(velocity);
    }

    /// <summary>Sends the content to the end that lies in the direction of a speed.</summary>
    public void MovePanel(Vector2 velocity)
    {
        myMove?.Stop();
        // From here on the move alone decides where the content goes.
        Velocity = Vector2.Zero;
        myMove = Run(Move(velocity));
    }

    IEnumerator Move(Vector2 velocity)
    {
        var way = new Vector2(MathF.Sign(velocity.X), MathF.Sign(velocity.Y));
        while (true)
        {
            var (from, end) = (Content.LocalPosition, way * (Content.Area!.Size - Obj.Area!.Size) / 2);
            var next = new Vector2(
                way.X == 0 ? 0 : DampedSpring.Step(from.X, end.X, ref velocity.X, Elasticity, Time.Delta),
                way.Y == 0 ? 0 : DampedSpring.Step(from.Y, end.Y, ref velocity.Y, Elasticity, Time.Delta));
            if (way == Vector2.Zero || Time.Delta > 0 && velocity.LengthSquared() <= 1) break;
            Content.Area.AnchoredPosition = next;
            yield return null;
        }
        MoveEndEvent?.Invoke();
    }
}
