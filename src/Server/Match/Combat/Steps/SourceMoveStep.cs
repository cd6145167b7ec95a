using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Moves the caster over the floor until something is in the way.</summary>
sealed class SourceMoveStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (StInfoSourceMove)cast.Info.TriggerList[index]!;
        var seconds = MathF.Max(step.MinTime, step.Duration) / cast.Skill.Speed;
        var distance = CombatStats.GetMoveDistance(step, cast.Props);
        var dir = Space.NormalizeOrZero(Space.Rotate(cast.Skill.Rot, step.Dir == Vector3.Zero ? Space.Forward : step.Dir));
        Leap(cast, MyActionType.SkillMove, seconds, overFloor: true, from => cast.Match.Movement.Sweep(cast.Caster!, from, dir, distance));
    }

    /// <summary>Moves the caster in a straight line from where its player sees it. The end position is sent with the action.</summary>
    public static void Leap(SkillCast cast, MyActionType type, float seconds, bool overFloor, Func<Vector3, Vector3> findEnd)
    {
        if (cast.Caster is not { } caster || !MatchActions.CanStart(caster, type)) return;
        var movement = cast.Match.Movement;
        movement.Halt(caster);
        var (from, to) = (caster.Pos, movement.FindFreePos(caster, findEnd(caster.Pos)));
        var leap = new SkillMoveActionEntity { ActionType = type, Local = false, NavMove = overFloor, Pos = to, Time = seconds };
        if (cast.Match.Actions.Start(caster, leap)) movement.MoveAlong(caster, leap, new ForcedPath(from, to, seconds));
    }
}
