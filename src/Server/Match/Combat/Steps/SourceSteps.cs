using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Gives the caster a status.</summary>
sealed class SourceActionStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (StInfoSourceAction)cast.Info.TriggerList[index]!;
        if (cast.Caster is not { } caster) return;
        var status = cast.Match.Statuses.Start(step.ActionId, caster, caster, cast.Props);
        if (status == null || !step.EndActionWhileEnd) return;
        // Without a duration, the status lasts until the skill has ended.
        if (step.Duration <= 0 && cast.ActionEndTime == null) cast.Ended += End;
        else cast.Match.Scheduler.After(step.Duration / cast.Skill.Speed, "end of a status", End);

        void End() => cast.Match.Actions.Stop(caster, status);
    }
}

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

/// <summary>
/// Makes the caster leap over all obstacles to the target position, or to the position configured for the skill. With <c>NavMove</c>, the
/// caster stays on the floor and stops at obstacles.
/// </summary>
sealed class SourceMoveToTargetStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (StInfoSourceMoveToTarget)cast.Info.TriggerList[index]!;
        SourceMoveStep.Leap(cast, step.ActionType, step.Time / cast.Skill.Speed, step.NavMove, from =>
        {
            var configured = from + Space.Rotate(cast.Skill.Rot, cast.Info.TargetPos);
            var target = cast.Info.NeedAim ? cast.Skill.TargetPos with { Y = from.Y } : configured;
            if (!step.NavMove) return target;
            var offset = target - from;
            return cast.Match.Movement.Sweep(cast.Caster!, from, Space.NormalizeOrZero(offset), offset.Length());
        });
    }
}

/// <summary>Starts another skill several times: in a fan of directions, and repeatedly at intervals.</summary>
sealed class SubSkillStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (StInfoSubSkill)cast.Info.TriggerList[index]!;
        for (var round = 0; round < step.CastCount; round++)
        {
            cast.Retain();
            cast.Match.Scheduler.After(round * step.CastInterval / cast.Skill.Speed, $"skill {step.SkillId}", () =>
            {
                try { if (cast.ShouldRun(step)) SpawnFan(cast, step); }
                finally { cast.Release(); }
            });
        }
    }

    static void SpawnFan(SkillCast cast, StInfoSubSkill step)
    {
        // In a full circle, the last direction must not coincide with the first.
        var gaps = step.Range >= 360 ? step.Count : Math.Max(1, step.Count - 1);
        for (var i = 0; i < step.Count; i++)
        {
            var turn = step.Count == 1 ? 0 : step.Range * i / gaps - step.Range / 2;
            cast.Match.Skills.Spawn(step.SkillId, cast.ToWorld(step.Pos), cast.Skill.Rot * Space.Rotation(0, turn, 0), cast.Source, cast);
        }
    }
}
