/*
 * Works out where a client would show a character between two records of the server. Walk and Stop
 * start the player's own movement at once and return the request for the server, while Follow, Put
 * and End take in what the server says. Frame then advances the position by a slice of time. A
 * forced way goes before everything else; without one, the current course and a leftover
 * correction are added together. The sizes of the server's corrections are collected for the tests
 * to judge.
 */
using System.Numerics;
using Base;
using Common;

namespace NetTests;

/// <summary>A character as a client moves it: by the records and, its own, at once by the player's input.</summary>
sealed class Puppet(CharacterEntity character, CollisionMap ground, bool isMine)
{
    /// <summary>
    /// An error up to 0.1 is ignored, one up to 1 is worked off at 0.5 a second, and a larger one
    /// is jumped. So 0.05 changes nothing, 0.4 takes 0.8 seconds, and 1.5 is made good at once.
    /// </summary>
    const float FixSpeed = 0.5f, SmoothFix = 0.1f, AtOnce = 1;

    MoveTrajectory course;
    /// <summary>
    /// The part of the course's displacement that earlier frames have used up, and the part of a
    /// correction that is still to be shown.
    /// </summary>
    Vector3 covered, fix;
    float time;
    bool isMoving;
    (ActionEntity Action, Vector3 From, Vector3 To, float Time)? way;

    public Vector3 Pos { get; private set; } = character.Pos;
    public bool IsMoving => isMoving || way != null || fix != Vector3.Zero;

    /// <summary>Pushed, thrown or in a leap: then no player can walk.</summary>
    public bool IsLed => way != null;

    /// <summary>How far the server has moved it away from where it was shown.</summary>
    public List<float> Corrections { get; } = [];

    Vector3 Velocity => isMoving ? course.VelocityAt(time) : Vector3.Zero;
    int Acceleration => character.GetProp(PropType.Acceleration);
    int Deceleration => character.GetProp(PropType.Deceleration);

    /// <summary>
    /// The velocity is read before Begin replaces course and time, so a turn carries on from the
    /// present speed. The request is filled from the new course afterwards.
    /// </summary>
    public MoveRequest Walk(Vector3 dir)
    {
        var speed = Formula.Int2Float(character.GetSpeed(false));
        Begin(MoveTrajectory.Redirect(Velocity, dir, speed, Formula.Int2Float(Acceleration), Formula.Int2Float(Deceleration)));
        return new MoveRequest
        {
            StartPos = Pos, Dir = dir * 10000, Acc = Acceleration, StartSpd = course.StartSpeed,
            Dec = Deceleration, NSpd = course.AsideSpeed, NDir = course.AsideDir,
        };
    }

    public StopRequest Stop()
    {
        Begin(MoveTrajectory.Slide(Velocity, Formula.Int2Float(Deceleration)));
        return new StopRequest { Pos = Pos, Dec = Deceleration, NVec = course.AsideDir * course.AsideSpeed };
    }

    public void Follow(ActionEntity action)
    {
        switch (action)
        {
            case KnockBackActionEntity push: Lead(push, push.Pos + push.Dir * push.Length); break;
            case LinearFlyActionEntity fly: Lead(fly, fly.Pos + Space.ToDirection(fly.Rot) * fly.Length); break;
            case SkillMoveActionEntity leap: Lead(leap, leap.Pos); break;
            case TransferActionEntity transfer: Return(transfer.Pos); break;
            // The player's own moves are already running since Walk or Stop, and following their
            // records would start them a second time. Moves he didn't make himself are followed
            // for him too.
            case MoveActionEntity move when !(isMine && move.UserMove):
                Begin(MoveTrajectory.FromAction(move));
                Fix(move.StartPos);
                break;
            case SlideActionEntity slide when !(isMine && slide.UserMove):
                Begin(MoveTrajectory.Slide(slide.NDir * slide.NSpd, Formula.Int2Float(slide.Dec)));
                Fix(slide.StartPos);
                break;
        }
    }

    public void Put(Vector3 place)
    {
        Corrections.Add(Vector3.Distance(place, Pos));
        Return(place);
    }

    /// <summary>It was away, and nobody has seen how it got there.</summary>
    public void Return(Vector3 place) => (Pos, fix, way) = (place, Vector3.Zero, null);

    public void End() => isMoving = false;

    /// <summary>Something has ended an action: he stands where the server says, as far as he isn't ahead by his own will.</summary>
    public void End(ActionEndInfo how)
    {
        if (way?.Action.Cookie == how.Cookie) way = null;
        if (how is PosActionEndInfo place) Put(place.Pos);
        // Other kinds of end don't touch the course, nor does the player's own stop, which Stop
        // has already begun to show.
        if (how is not MoveActionEndInfo end || isMine && end.UserStop) return;
        isMoving = false;
        Fix(end.Pos);
    }

    /// <summary>A forced way that has lasted its time has led to its end.</summary>
    public void CatchUp()
    {
        // As long as the handler still lists the action, Frame goes on leading; only when it is
        // gone does the position jump to the end.
        if (way is not { } forced || character.ActionHandler!.Actions.Contains(forced.Action)) return;
        (Pos, way) = (forced.To, null);
    }

    void Lead(ActionEntity action, Vector3 to)
    {
        isMoving = false;
        fix = Vector3.Zero;
        // It starts from the place shown, not from the record's, so nothing jumps at the
        // beginning.
        way = (action, Pos, to, 0);
    }

    public void Frame(float seconds, ReadOnlySpan<Vector3> bodies)
    {
        if (way is { } forced)
        {
            var elapsed = forced.Time + seconds;
            way = forced with { Time = elapsed };
            var length = forced.Action.GetDuration(character);
            // An action without a duration arrives in its first frame, and a longer frame can't
            // overshoot the end.
            Pos = Vector3.Lerp(forced.From, forced.To, length <= 0 ? 1 : MathF.Min(1, elapsed / length));
            return;
        }
        if (!isMoving && fix == Vector3.Zero) return;
        var back = Space.Normal(fix) * MathF.Min(fix.Length(), FixSpeed * seconds);
        fix -= back;
        if (!isMoving)
        {
            Pos += back;
            return;
        }
        time += seconds;
        var all = course.DisplacementAt(time);
        // The course gives its whole displacement since the start, so the part already covered is
        // taken off. If 0.5 was covered and 0.6 is due, this frame moves 0.1 plus the correction.
        Pos = ground.Move(Pos, all - covered + back, character.CharacterInfo.BodyRange, 0, bodies);
        // The full displacement counts as covered even where the ground held him back, or he would
        // make up the blocked stretch later.
        covered = all;
        if (course.IsOverAt(time)) isMoving = false;
    }

    void Begin(MoveTrajectory next) => (course, covered, time, isMoving) = (next, Vector3.Zero, 0, true);

    void Fix(Vector3 start)
    {
        var error = start - Pos;
        // Recorded before the size is judged, so errors too small to be shown are in the list as
        // well.
        Corrections.Add(error.Length());
        if (error.Length() > AtOnce) (Pos, fix) = (start, Vector3.Zero);
        else fix = error.Length() > SmoothFix ? error : Vector3.Zero;
    }
}
