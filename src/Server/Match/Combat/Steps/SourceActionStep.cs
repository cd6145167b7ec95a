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
