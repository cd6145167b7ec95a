using Base;
using Common;

namespace Server;

/// <summary>Hits everything in a shape at regular intervals.</summary>
sealed class HitPeriodStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var (step, nextHitTime) = ((HitInfoPeriod)cast.Info.TriggerList[index]!, cast.Match.Scheduler.Now);
        cast.Match.Skills.Run(new RepeatedEffect(cast, index, () =>
        {
            if (cast.Match.Scheduler.Now < nextHitTime) return;
            nextHitTime += ActionRunner.ToMilliseconds(step.Interval);
            cast.Match.Damage.ApplyAreaHit(cast, index, cast.Origin);
        }));
    }
}

/// <summary>Starts another skill after a countdown.</summary>
sealed class CountDownStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var step = (StInfoCountDown)cast.Info.TriggerList[index]!;
        cast.Retain();
        cast.Match.Scheduler.After(step.CountDown, "end of a countdown", () =>
        {
            if (step.CountDownEndSkill > 0 && cast.ShouldRun(step))
                cast.Match.Skills.Spawn(step.CountDownEndSkill, cast.Origin, cast.Skill.Rot, cast.Source, cast);
            cast.Release();
        });
    }
}

/// <summary>
/// Creates an entity that stays in the match: next to the skill's assistant entity if configured so, otherwise at the origin of the skill.
/// </summary>
sealed class CreateEntityStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var match = cast.Match;
        var step = (StInfoCreateEntity)cast.Info.TriggerList[index]!;
        var assistant = step.RelativeEntity == "assistant" ? match.Game.GetEntity(cast.Skill.AssistantId) : null;
        var (pos, rot) = (assistant?.Pos ?? cast.Origin, assistant?.Rot ?? cast.Skill.Rot);
        if (step.OverrideLocation) (pos, rot) = (pos + Space.Rotate(rot, step.OverridePos), rot * Space.Rotation(step.OverrideRot));
        if (EntityFactory.Create(match.Game, step.EntityClassId, match.Terrain.FindNearestGround(pos), rot) is { } entity)
            match.Add(entity);
    }
}

/// <summary>Creates a region that affects everybody in it until its own skill ends.</summary>
sealed class CreateMatterRegionStep : SkillStep
{
    public override void Execute(SkillCast cast, int index)
    {
        var match = cast.Match;
        var step = (StInfoCreateMatterRegion)cast.Info.TriggerList[index]!;
        var pos = cast.Skill.Pos with { Y = match.Game.Info.GroundHeight };
        if (EntityFactory.Create(match.Game, step.EntityClassId, pos, cast.Skill.Rot) is not MatterRegionEntity region) return;
        match.Add(region);
        if (match.Skills.Spawn(region.MatterRegionInfo.SkillId, region.Pos, region.Rot, cast.Source) is not { } skill) return;
        match.Actions.Start(region, new MatterRegionSkillActionEntity { SkillId = skill.Skill.Id });
        skill.Ended += () => match.Remove(region);
    }
}
