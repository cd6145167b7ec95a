using System.Numerics;
using Base;

namespace Common;

/// <summary>
/// The trajectory of a move or a slide. Client and server calculate it from the same numbers in the move's record, so that the client's
/// prediction agrees with the server. Speeds are in units per second, times in seconds since the start.
/// </summary>
/// <param name="Dir">The direction of the move; zero for a slide.</param>
/// <param name="Speed">The target speed of the move.</param>
/// <param name="StartSpeed">The speed along the direction at the start; may be negative.</param>
/// <param name="Acceleration">0 reaches the target speed immediately.</param>
/// <param name="LateralDir">The direction of the old velocity's component that is perpendicular to the new direction.</param>
/// <param name="Deceleration">How quickly that component slows down; 0 drops it immediately.</param>
public readonly record struct MoveTrajectory(
    Vector3 Dir, float Speed, float StartSpeed, float Acceleration, Vector3 LateralDir, float LateralSpeed, float Deceleration)
{
    /// <summary>Returns the trajectory that a move's record describes.</summary>
    public static MoveTrajectory FromAction(MoveActionEntity move) => new(
        Space.NormalizeOrZero(move.Dir), Formula.Int2Float(move.Speed), move.StartSpd,
        Formula.Int2Float(move.Acc), move.NDir, move.NSpd, Formula.Int2Float(move.Dec));

    /// <summary>Returns a motion that only slows down.</summary>
    public static MoveTrajectory Slide(Vector3 velocity, float deceleration)
    {
        var speed = velocity.Length();
        return new(Vector3.Zero, 0, 0, 0, speed > 0.00001f ? velocity / speed : Vector3.Zero, speed, deceleration);
    }

    /// <summary>
    /// Changes the direction of a motion. Velocity along the new direction is kept, and velocity perpendicular to it slows down.
    /// </summary>
    public static MoveTrajectory Redirect(Vector3 velocity, Vector3 dir, float speed, float acceleration, float deceleration)
    {
        var along = Vector3.Dot(velocity, dir);
        var lateral = velocity - dir * along;
        var lateralSpeed = lateral.Length();
        return new(
            dir, speed, along, acceleration, lateralSpeed > 0.00001f ? lateral / lateralSpeed : Vector3.Zero, lateralSpeed, deceleration);
    }

    public Vector3 VelocityAt(float time)
    {
        var along = Acceleration > 0 ? MathF.Min(Speed, StartSpeed + Acceleration * time) : Speed;
        var lateral = Deceleration > 0 ? MathF.Max(0, LateralSpeed - Deceleration * time) : 0;
        return Dir * along + LateralDir * lateral;
    }

    public Vector3 DisplacementAt(float time)
    {
        var along = Speed * time;
        if (Acceleration > 0)
        {
            var change = Speed > StartSpeed ? Acceleration : -Acceleration;
            var reached = (Speed - StartSpeed) / change;
            along = time <= reached
                ? StartSpeed * time + change * time * time / 2
                : reached * (Speed + StartSpeed) / 2 + Speed * (time - reached);
        }
        var lateral = 0f;
        if (Deceleration > 0)
        {
            var moving = MathF.Min(time, LateralSpeed / Deceleration);
            lateral = LateralSpeed * moving - Deceleration * moving * moving / 2;
        }
        return Dir * along + LateralDir * lateral;
    }

    /// <summary>Whether the motion has stopped. Only slides ever do.</summary>
    public bool HasStoppedAt(float time) => Speed <= 0 && (Deceleration <= 0 || LateralSpeed / Deceleration <= time);
}
