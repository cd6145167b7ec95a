using Base;
using Common;

namespace Server;

/// <summary>Hits all in a shape again and again.</summary>
sealed class HitPeriodStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var (step, next) = ((HitInfoPeriod)cast.Info.TriggerList[index]!, cast.Match.Scheduler.Now);
        cast.Match.Skills.Run(new RepeatedEffect(cast, index, () =>
        {
            if (cast.Match.Scheduler.Now < next) return;
            next += ActionRunner.ToMilliseconds(step.Interval);
            cast.Match.Damage.ApplyAreaHit(cast, index, cast.Origin);
        }));
    }
}

/// <summary>Counts down to another skill.</summary>
sealed class CountDownStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var step = (StInfoCountDown)cast.Info.TriggerList[index]!;
        cast.Retain();
        cast.Match.Scheduler.After(step.CountDown, "a countdown", () =>
        {
            if (step.CountDownEndSkill > 0 && cast.ShouldRun(step))
                cast.Match.Skills.Spawn(step.CountDownEndSkill, cast.Origin, cast.Skill.Rot, cast.Source, cast);
            cast.Release();
        });
    }
}

/// <summary>Lets a thing appear, which stays: where the skill's helper is, if it has one, else where the skill starts from.</summary>
sealed class CreateEntityStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var match = cast.Match;
        var step = (StInfoCreateEntity)cast.Info.TriggerList[index]!;
        var helper = step.RelativeEntity == "assistant" ? match.Game.GetEntity(cast.Skill.AssistantId) : null;
        var (place, look) = (helper?.Pos ?? cast.Origin, helper?.Rot ?? cast.Skill.Rot);
        if (step.OverrideLocation) (place, look) = (place + Space.Rotate(look, step.OverridePos), look * Space.Rotation(step.OverrideRot));
        if (EntityFactory.Create(match.Game, step.EntityClassId, match.Terrain.NearestGround(place), look) is { } entity) match.Add(entity);
    }
}

/// <summary>Leaves a region behind, which does something to those in it as long as its own skill runs.</summary>
sealed class CreateMatterRegionStep : SkillStep
{
    public override void Do(SkillCast cast, int index)
    {
        var match = cast.Match;
        var step = (StInfoCreateMatterRegion)cast.Info.TriggerList[index]!;
        var place = cast.Skill.Pos with { Y = match.Game.Info.GroundHeight };
        if (EntityFactory.Create(match.Game, step.EntityClassId, place, cast.Skill.Rot) is not MatterRegionEntity region) return;
        match.Add(region);
        if (match.Skills.Spawn(region.MatterRegionInfo.SkillId, region.Pos, region.Rot, cast.Source) is not { } skill) return;
        match.Actions.Start(region, new MatterRegionSkillActionEntity { SkillId = skill.Skill.Id });
        skill.Ended += () => match.Remove(region);
    }
}
