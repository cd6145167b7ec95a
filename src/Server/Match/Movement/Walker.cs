using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>The motion of one character: its trajectory, and how far the character has followed it.</summary>
sealed class Walker(CharacterEntity character)
{
    /// <summary>Time after which the client surely knows that the ground isn't slippery any more.</summary>
    const int GripDelayMilliseconds = 1000;

    MoveTrajectory trajectory;
    Vector3 coveredOffset;
    float elapsedSeconds;
    int minDeceleration = int.MaxValue;
    long slippedAt;

    public CharacterEntity Character => character;
    public MovementBudget Budget { get; } = new(character.Pos);

    /// <summary>Where the character would be if no others had been in its way. Its client may see the others elsewhere.</summary>
    public Vector3 UnblockedPos { get; set; } = character.Pos;

    /// <summary>Whether the player holds a direction, according to the last message, even if the character can't follow it now.</summary>
    public bool HasDirection { get; set; }

    /// <summary>When something other than running has last moved the character.</summary>
    public long RelocatedAt { get; private set; }

    public float Radius => character.CharacterInfo.BodyRange;

    /// <summary>Whether others have to go around the character. Knocked-out toys aren't in the way.</summary>
    public bool IsInTheWay => !character.IsRunning(MyActionType.Die);

    /// <summary>The highest speed that the character can have now, which may still be its speed before something slowed it down.</summary>
    public float MaxSpeed => MathF.Max(Formula.Int2Float(character.GetSpeed(rush: false)), Velocity.Length());

    /// <summary>
    /// Returns the lowest deceleration that the client may still use, because the character may have been on ice a moment ago.
    /// </summary>
    public int UpdateMinDeceleration(long now)
    {
        var current = character.GetProp(PropType.Deceleration);
        if (current <= minDeceleration || now - slippedAt > GripDelayMilliseconds) (minDeceleration, slippedAt) = (current, now);
        return minDeceleration;
    }

    /// <summary>Returns the sum of several velocities, limited to the highest possible speed. Directions are normalised or zero.</summary>
    public Vector3 ClampVelocity(params ReadOnlySpan<(Vector3 Dir, float Speed)> parts)
    {
        var maxSpeed = MaxSpeed;
        var velocity = Vector3.Zero;
        foreach (var (dir, speed) in parts) velocity += dir * Math.Clamp(speed, -maxSpeed, maxSpeed);
        var totalSpeed = velocity.Length();
        return totalSpeed > maxSpeed ? velocity * (maxSpeed / totalSpeed) : velocity;
    }

    /// <summary>The move or slide that is running; null while the character stands.</summary>
    public ActionEntity? Action { get; private set; }

    /// <summary>The path along which an action moves the character; null while the character moves on its own.</summary>
    public (ActionEntity Action, ForcedPath Path)? ForcedMove { get; set; }

    public Vector3 Velocity => Action == null ? Vector3.Zero : trajectory.VelocityAt(elapsedSeconds);
    public bool HasSlideEnded => Action is SlideActionEntity && trajectory.HasStoppedAt(elapsedSeconds);

    public void SetPos(Vector3 pos, long now)
    {
        character.Pos = UnblockedPos = pos;
        Budget.Reset(pos, now);
        RelocatedAt = now;
    }

    public void Begin(ActionEntity action, MoveTrajectory newTrajectory)
    {
        (Action, trajectory) = (action, newTrajectory);
        (coveredOffset, elapsedSeconds) = (Vector3.Zero, 0);
        // Clients put a robot at the start of each new move, so from here on they agree with the server again.
        if (character.IsAI) UnblockedPos = character.Pos;
    }

    public void End() => Action = null;

    /// <summary>Returns the displacement in the next seconds if the character continues like this.</summary>
    public Vector3 PredictDisplacement(float seconds) => trajectory.DisplacementAt(elapsedSeconds + seconds) - coveredOffset;

    /// <summary>Advances the motion by a number of seconds and returns the displacement.</summary>
    public Vector3 Advance(float seconds)
    {
        elapsedSeconds += seconds;
        var total = trajectory.DisplacementAt(elapsedSeconds);
        var offset = total - coveredOffset;
        coveredOffset = total;
        return offset;
    }

    /// <summary>Changes the record of the motion so that it starts from the current position.</summary>
    public void RefreshRecord()
    {
        switch (Action)
        {
            case SlideActionEntity slide:
                (slide.StartPos, slide.NSpd, slide.NDir) = (character.Pos, Velocity.Length(), Space.NormalizeOrZero(Velocity));
                break;
            case MoveActionEntity move:
                var start = MoveTrajectory.Redirect(Velocity, move.Dir, 0, 0, 0);
                (move.StartPos, move.StartSpd, move.NSpd, move.NDir) =
                    (character.Pos, start.StartSpeed, start.LateralSpeed, start.LateralDir);
                break;
        }
    }
}
