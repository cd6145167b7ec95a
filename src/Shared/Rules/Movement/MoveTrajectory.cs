using System.Numerics;
using Base;

namespace Common;

/// <summary>
/// The course of a move or a slide. Client and server compute it alike from the numbers that travel in the move's record, so that
/// what is predicted and what is confirmed agree. Speeds in units a second, times in seconds since the start.
/// </summary>
/// <param name="Dir">The direction of the move; zero for a slide.</param>
/// <param name="Speed">The speed that the move heads for.</param>
/// <param name="StartSpeed">The speed along the direction at the start; may be negative.</param>
/// <param name="Acceleration">0 reaches the speed at once.</param>
/// <param name="AsideDir">The direction of the old motion that is not along the new one.</param>
/// <param name="Deceleration">How quickly the old motion dies out; 0 drops it at once.</param>
public readonly record struct MoveTrajectory(
    Vector3 Dir, float Speed, float StartSpeed, float Acceleration, Vector3 AsideDir, float AsideSpeed, float Deceleration)
{
    /// <summary>The course that a move's record tells.</summary>
    public static MoveTrajectory FromAction(MoveActionEntity move) => new(Space.Normal(move.Dir), Formula.Int2Float(move.Speed), move.StartSpd,
        Formula.Int2Float(move.Acc), move.NDir, move.NSpd, Formula.Int2Float(move.Dec));

    /// <summary>A motion that only dies out.</summary>
    public static MoveTrajectory Slide(Vector3 velocity, float deceleration)
    {
        var speed = velocity.Length();
        return new(Vector3.Zero, 0, 0, 0, speed > 0.00001f ? velocity / speed : Vector3.Zero, speed, deceleration);
    }

    /// <summary>
    /// Turns a motion under way into a new direction: what it has of the new direction goes on, the rest dies out aside.
    /// </summary>
    public static MoveTrajectory Redirect(Vector3 velocity, Vector3 dir, float speed, float acceleration, float deceleration)
    {
        var along = Vector3.Dot(velocity, dir);
        var aside = velocity - dir * along;
        var asideSpeed = aside.Length();
        return new(dir, speed, along, acceleration, asideSpeed > 0.00001f ? aside / asideSpeed : Vector3.Zero, asideSpeed, deceleration);
    }

    public Vector3 VelocityAt(float time)
    {
        var along = Acceleration > 0 ? MathF.Min(Speed, StartSpeed + Acceleration * time) : Speed;
        var aside = Deceleration > 0 ? MathF.Max(0, AsideSpeed - Deceleration * time) : 0;
        return Dir * along + AsideDir * aside;
    }

    /// <summary>How far the motion has led since its start.</summary>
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
        var aside = 0f;
        if (Deceleration > 0)
        {
            var moving = MathF.Min(time, AsideSpeed / Deceleration);
            aside = AsideSpeed * moving - Deceleration * moving * moving / 2;
        }
        return Dir * along + AsideDir * aside;
    }

    /// <summary>Whether nothing moves any more; only slides come to that.</summary>
    public bool IsOverAt(float time) => Speed <= 0 && (Deceleration <= 0 || AsideSpeed / Deceleration <= time);
}
