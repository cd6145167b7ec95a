using System.Numerics;
using Base;
using Common;

namespace NetTests;

/// <summary>A character as a client moves it: by the records and, its own, at once by the player's input.</summary>
sealed class Puppet(CharacterEntity character, WalkGround ground, bool isMine)
{
    const float FixSpeed = 0.5f, SmoothFix = 0.1f, AtOnce = 1;

    MoveCourse course;
    Vector3 covered, fix;
    float time;
    bool isMoving;

    public Vector3 Pos { get; private set; } = character.Pos;
    public bool IsMoving => isMoving;

    /// <summary>How far the server has moved it away from where it was shown.</summary>
    public List<float> Corrections { get; } = [];

    Vector3 Velocity => isMoving ? course.VelocityAt(time) : Vector3.Zero;
    int Acceleration => character.GetProp(PropType.Acceleration);
    int Deceleration => character.GetProp(PropType.Deceleration);

    public MoveRequest Walk(Vector3 dir)
    {
        Begin(MoveCourse.Turned(Velocity, dir, Formula.Int2Float(character.GetSpeed(false)), Formula.Int2Float(Acceleration), Formula.Int2Float(Deceleration)));
        return new MoveRequest
        {
            StartPos = Pos, Dir = dir * 10000, Acc = Acceleration, StartSpd = course.StartSpeed, Dec = Deceleration, NSpd = course.AsideSpeed, NDir = course.AsideDir,
        };
    }

    public StopRequest Stop()
    {
        Begin(MoveCourse.Slide(Velocity, Formula.Int2Float(Deceleration)));
        return new StopRequest { Pos = Pos, Dec = Deceleration, NVec = course.AsideDir * course.AsideSpeed };
    }

    public void Follow(ActionEntity action)
    {
        switch (action)
        {
            case MoveActionEntity move when !(isMine && move.UserMove):
                Begin(MoveCourse.Of(move));
                Fix(move.StartPos);
                break;
            case SlideActionEntity slide when !(isMine && slide.UserMove):
                Begin(MoveCourse.Slide(slide.NDir * slide.NSpd, Formula.Int2Float(slide.Dec)));
                Fix(slide.StartPos);
                break;
        }
    }

    public void Put(Vector3 place)
    {
        Corrections.Add(Vector3.Distance(place, Pos));
        Pos = place;
    }

    public void End() => isMoving = false;

    public void Frame(float seconds, ReadOnlySpan<Vector3> bodies)
    {
        if (!isMoving) return;
        var back = Space.Normal(fix) * MathF.Min(fix.Length(), FixSpeed * seconds);
        fix -= back;
        time += seconds;
        var all = course.DisplacementAt(time);
        Pos = ground.Move(Pos, all - covered + back, character.CharacterInfo.BodyRange, 0, bodies);
        covered = all;
        if (course.IsOverAt(time)) isMoving = false;
    }

    void Begin(MoveCourse next) => (course, covered, time, isMoving) = (next, Vector3.Zero, 0, true);

    void Fix(Vector3 start)
    {
        var error = start - Pos;
        Corrections.Add(error.Length());
        if (error.Length() > AtOnce) (Pos, fix) = (start, Vector3.Zero);
        else if (error.Length() > SmoothFix) fix = error;
    }
}
