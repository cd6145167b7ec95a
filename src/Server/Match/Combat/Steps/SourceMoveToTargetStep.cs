using Base;
using Common;

namespace Server;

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
