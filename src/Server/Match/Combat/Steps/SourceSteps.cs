using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Puts a status on the caster himself.</summary>
sealed class SourceActionStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (StInfoSourceAction)cast.Info.TriggerList[index]!;
        if (cast.Caster is not { } caster) return;
        var status = cast.Match.Statuses.Start(step.ActionId, caster, caster, cast.Props);
        if (status == null || !step.EndActionWhileEnd) return;
        // Without a length it lasts as long as what the caster does.
        if (step.Duration <= 0 && cast.ActionEnd == null) cast.Ended += End;
        else cast.Match.Scheduler.After(step.Duration / cast.Skill.Speed, "the end of a status", End);

        void End() => cast.Match.Actions.Stop(caster, status);
    }
}

/// <summary>Moves the caster over the floor, as far as it lets him.</summary>
sealed class SourceMoveStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (StInfoSourceMove)cast.Info.TriggerList[index]!;
        var seconds = MathF.Max(step.MinTime, step.Duration) / cast.Skill.Speed;
        var distance = CombatStats.GetMoveDistance(step, cast.Props);
        var dir = Space.Normal(Space.Rotate(cast.Skill.Rot, step.Dir == Vector3.Zero ? Space.Forward : step.Dir));
        Leap(cast, MyActionType.SkillMove, seconds, overFloor: true, from => cast.Match.Movement.Sweep(cast.Caster!, from, dir, distance));
    }

    /// <summary>Begins where the caster sees himself. The end travels in the record.</summary>
    public static void Leap(SkillCast cast, MyActionType type, float seconds, bool overFloor, Func<Vector3, Vector3> end)
    {
        if (cast.Caster is not { } caster || !MatchActions.CanStart(caster, type)) return;
        var movement = cast.Match.Movement;
        movement.Halt(caster);
        var (from, to) = (caster.Pos, movement.FindFreePos(caster, end(caster.Pos)));
        var leap = new SkillMoveActionEntity { ActionType = type, Local = false, NavMove = overFloor, Pos = to, Time = seconds };
        if (cast.Match.Actions.Start(caster, leap)) movement.MoveAlong(caster, leap, new ForcedPath(from, to, seconds));
    }
}

/// <summary>Lets the caster leap over all that lies between him and the place that he has aimed at, or that the skill names.</summary>
sealed class SourceMoveToTargetStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (StInfoSourceMoveToTarget)cast.Info.TriggerList[index]!;
        SourceMoveStep.Leap(cast, step.ActionType, step.Time / cast.Skill.Speed, step.NavMove, from =>
        {
            var named = from + Space.Rotate(cast.Skill.Rot, cast.Info.TargetPos);
            var target = cast.Info.NeedAim ? cast.Skill.TargetPos with { Y = from.Y } : named;
            if (!step.NavMove) return target;
            var way = target - from;
            return cast.Match.Movement.Sweep(cast.Caster!, from, Space.Normal(way), way.Length());
        });
    }
}

/// <summary>Casts other skills, which nobody carries out: several at once in a fan, and again after a while.</summary>
sealed class SubSkillStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (StInfoSubSkill)cast.Info.TriggerList[index]!;
        for (var round = 0; round < step.CastCount; round++)
        {
            cast.Retain();
            cast.Match.Scheduler.After(round * step.CastInterval / cast.Skill.Speed, $"skill {step.SkillId}", () =>
            {
                try { if (cast.ShouldRun(step)) Fan(cast, step); }
                finally { cast.Release(); }
            });
        }
    }

    static void Fan(SkillCast cast, StInfoSubSkill step)
    {
        // A whole circle has no last one beside the first.
        var gaps = step.Range >= 360 ? step.Count : Math.Max(1, step.Count - 1);
        for (var i = 0; i < step.Count; i++)
        {
            var turn = step.Count == 1 ? 0 : step.Range * i / gaps - step.Range / 2;
            cast.Match.Skills.Spawn(step.SkillId, cast.Place(step.Pos), cast.Skill.Rot * Space.Rotation(0, turn, 0), cast.Source, cast);
        }
    }
}
