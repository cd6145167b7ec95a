using System.Numerics;
using Base;
using Common;

namespace TestHelpers;

/// <summary>
/// A character as a client moves it: the player's own toy immediately by input, all others by messages from the server.
/// </summary>
sealed class Puppet(CharacterEntity character, CollisionMap ground, bool isMine)
{
    const float CorrectionSpeed = 0.5f, MinCorrection = 0.1f, TeleportDistance = 1;

    MoveTrajectory trajectory;
    Vector3 travelled, correction;

    /// <summary>Where the character would be if no others had been in its way.</summary>
    Vector3 unblockedPos;

    float time;
    bool isMoving;
    (ActionEntity Action, Vector3 From, Vector3 To, float Time)? forcedPath;

    public Vector3 Pos { get; private set; } = character.Pos;
    public bool IsMoving => isMoving || forcedPath != null || correction != Vector3.Zero;

    /// <summary>Whether a push, throw or leap moves the character, so that its player can't walk.</summary>
    public bool IsForced => forcedPath != null;

    /// <summary>Distances between the positions from the server and the ones shown, in cells.</summary>
    public List<float> Corrections { get; } = [];

    Vector3 Velocity => isMoving ? trajectory.VelocityAt(time) : Vector3.Zero;
    int Acceleration => character.GetProp(PropType.Acceleration);
    int Deceleration => character.GetProp(PropType.Deceleration);

    public MoveRequest Walk(Vector3 dir)
    {
        var speed = Formula.Int2Float(character.GetSpeed(false));
        StartTrajectory(MoveTrajectory.Redirect(Velocity, dir, speed, Formula.Int2Float(Acceleration), Formula.Int2Float(Deceleration)));
        return new MoveRequest
        {
            StartPos = Pos, Dir = dir * 10000, Acc = Acceleration, StartSpd = trajectory.StartSpeed,
            Dec = Deceleration, NSpd = trajectory.LateralSpeed, NDir = trajectory.LateralDir,
        };
    }

    public StopRequest Stop()
    {
        StartTrajectory(MoveTrajectory.Slide(Velocity, Formula.Int2Float(Deceleration)));
        return new StopRequest { Pos = Pos, Dec = Deceleration, NVec = trajectory.LateralDir * trajectory.LateralSpeed };
    }

    public void StartAction(ActionEntity action)
    {
        switch (action)
        {
            case KnockBackActionEntity push: StartForcedPath(push, push.Pos + push.Dir * push.Length); break;
            case LinearFlyActionEntity fly: StartForcedPath(fly, fly.Pos + Space.ToDirection(fly.Rot) * fly.Length); break;
            case SkillMoveActionEntity leap: StartForcedPath(leap, leap.Pos); break;
            case TransferActionEntity transfer: SetPos(transfer.Pos); break;
            case MoveActionEntity move when !(isMine && move.UserMove):
                StartTrajectory(MoveTrajectory.FromAction(move));
                CorrectTowards(move.StartPos);
                break;
            case SlideActionEntity slide when !(isMine && slide.UserMove):
                StartTrajectory(MoveTrajectory.Slide(slide.NDir * slide.NSpd, Formula.Int2Float(slide.Dec)));
                CorrectTowards(slide.StartPos);
                break;
        }
    }

    public void CorrectPos(Vector3 pos)
    {
        Corrections.Add(Vector3.Distance(pos, Pos));
        SetPos(pos);
    }

    /// <summary>Moves the character without recording a correction, because nobody could see it move.</summary>
    public void SetPos(Vector3 pos) => (Pos, correction, forcedPath) = (pos, Vector3.Zero, null);

    public void StopMoving() => isMoving = false;

    /// <summary>
    /// Ends an action: the character moves to the server's position, unless its own player has stopped it and is ahead of the server.
    /// </summary>
    public void EndAction(ActionEndInfo endInfo)
    {
        if (forcedPath?.Action.Cookie == endInfo.Cookie) forcedPath = null;
        if (endInfo is PosActionEndInfo posEnd) CorrectPos(posEnd.Pos);
        if (endInfo is not MoveActionEndInfo moveEnd || isMine && moveEnd.UserStop) return;
        isMoving = false;
        CorrectTowards(moveEnd.Pos);
    }

    /// <summary>Moves the character to the end of its forced path once the action is over.</summary>
    public void FinishForcedPath()
    {
        if (forcedPath is not { } forced || character.ActionHandler!.Actions.Contains(forced.Action)) return;
        (Pos, forcedPath) = (forced.To, null);
    }

    void StartForcedPath(ActionEntity action, Vector3 to)
    {
        isMoving = false;
        correction = Vector3.Zero;
        forcedPath = (action, Pos, to, 0);
    }

    public void Update(float seconds, ReadOnlySpan<Vector3> bodies)
    {
        if (forcedPath is { } forced)
        {
            var elapsed = forced.Time + seconds;
            forcedPath = forced with { Time = elapsed };
            var duration = forced.Action.GetDuration(character);
            Pos = Vector3.Lerp(forced.From, forced.To, duration <= 0 ? 1 : MathF.Min(1, elapsed / duration));
            return;
        }
        if (!isMoving && correction == Vector3.Zero) return;
        var correctionStep = Space.NormalizeOrZero(correction) * MathF.Min(correction.Length(), CorrectionSpeed * seconds);
        correction -= correctionStep;
        if (!isMoving)
        {
            Pos += correctionStep;
            return;
        }
        time += seconds;
        var displacement = trajectory.DisplacementAt(time);
        var radius = character.CharacterInfo.BodyRange;
        Pos = ground.Move(Pos, displacement - travelled + correctionStep, radius, 0, bodies);
        unblockedPos = ground.Move(unblockedPos, displacement - travelled, radius, 0);
        travelled = displacement;
        if (!trajectory.HasStoppedAt(time)) return;
        isMoving = false;
        if (!isMine) correction = unblockedPos - Pos;
    }

    void StartTrajectory(MoveTrajectory next) => (trajectory, travelled, time, isMoving) = (next, Vector3.Zero, 0, true);

    void CorrectTowards(Vector3 serverPos)
    {
        unblockedPos = serverPos;
        var error = serverPos - Pos;
        Corrections.Add(error.Length());
        if (error.Length() > TeleportDistance) (Pos, correction) = (serverPos, Vector3.Zero);
        else correction = error.Length() > MinCorrection ? error : Vector3.Zero;
    }
}
