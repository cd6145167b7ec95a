using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>The motion of one character: the course that it is on and how far it has followed it.</summary>
sealed class Walker(CharacterEntity character)
{
    /// <summary>Milliseconds after which his client knows for sure that the ground is firm again.</summary>
    const int GripDelayMilliseconds = 1000;

    MoveTrajectory course;
    Vector3 covered;
    float time;
    int minDeceleration = int.MaxValue;
    long slippedAt;

    public CharacterEntity Character => character;
    public MovementBudget Budget { get; } = new(character.Pos);

    /// <summary>Where it would be if nobody had stood in its way. The player's client may have seen them elsewhere.</summary>
    public Vector3 Unhindered { get; set; } = character.Pos;

    /// <summary>Whether his player holds a direction, as far as one has heard, whether or not he can follow it now.</summary>
    public bool HasDirection { get; set; }

    /// <summary>When something else than his feet has brought him somewhere last.</summary>
    public long PutAt { get; private set; }

    public float Radius => character.CharacterInfo.BodyRange;

    /// <summary>Whether others have to go round him. Of who is knocked out nothing is left.</summary>
    public bool IsInTheWay => !character.IsRunning(MyActionType.Die);

    /// <summary>The most that it can do now. It may still be as fast as it was before something slowed it down.</summary>
    public float MaxSpeed => MathF.Max(Formula.Int2Float(character.GetSpeed(rush: false)), Velocity.Length());

    /// <summary>The least deceleration that his client may reckon with: he may have been on ice a moment ago.</summary>
    public int MinDeceleration(long now)
    {
        var own = character.GetProp(PropType.Deceleration);
        if (own <= minDeceleration || now - slippedAt > GripDelayMilliseconds) (minDeceleration, slippedAt) = (own, now);
        return minDeceleration;
    }

    /// <summary>A velocity as far as it can have that. Its parts are directions of length 1 or 0 and their speeds.</summary>
    public Vector3 ClampVelocity(params ReadOnlySpan<(Vector3 Dir, float Speed)> parts)
    {
        var fastest = MaxSpeed;
        var velocity = Vector3.Zero;
        foreach (var (dir, speed) in parts) velocity += dir * Math.Clamp(speed, -fastest, fastest);
        var all = velocity.Length();
        return all > fastest ? velocity * (fastest / all) : velocity;
    }

    /// <summary>The move or slide that it carries out; none while it stands.</summary>
    public ActionEntity? Action { get; private set; }

    /// <summary>The way on which something leads it; none while it goes by itself.</summary>
    public (ActionEntity Action, ForcedPath Way)? ForcedMove { get; set; }

    public Vector3 Velocity => Action == null ? Vector3.Zero : course.VelocityAt(time);
    public bool IsOver => Action is SlideActionEntity && course.IsOverAt(time);

    public void SetPos(Vector3 place, long now)
    {
        character.Pos = Unhindered = place;
        Budget.Reset(place, now);
        PutAt = now;
    }

    public void Begin(ActionEntity action, MoveTrajectory newCourse)
    {
        (Action, course) = (action, newCourse);
        (covered, time) = (Vector3.Zero, 0);
        // Each record of a robot's motion tells clients where it is.
        if (character.IsAI) Unhindered = character.Pos;
    }

    public void End() => Action = null;

    /// <summary>How far it will come in some seconds if it goes on like this.</summary>
    public Vector3 PredictDisplacement(float seconds) => course.DisplacementAt(time + seconds) - covered;

    /// <summary>The way to go in the next moment.</summary>
    public Vector3 Advance(float seconds)
    {
        time += seconds;
        var all = course.DisplacementAt(time);
        var way = all - covered;
        covered = all;
        return way;
    }

    /// <summary>Makes the record of the motion say how it goes on from here.</summary>
    public void RefreshRecord()
    {
        switch (Action)
        {
            case SlideActionEntity slide:
                (slide.StartPos, slide.NSpd, slide.NDir) = (character.Pos, Velocity.Length(), Space.Normal(Velocity));
                break;
            case MoveActionEntity move:
                var now = MoveTrajectory.Redirect(Velocity, move.Dir, 0, 0, 0);
                (move.StartPos, move.StartSpd, move.NSpd, move.NDir) = (character.Pos, now.StartSpeed, now.AsideSpeed, now.AsideDir);
                break;
        }
    }
}
