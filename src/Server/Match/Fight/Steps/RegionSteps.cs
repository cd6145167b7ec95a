using Base;
using Common;

namespace Server;

/// <summary>Hits all in a shape again and again.</summary>
sealed class HitPeriodStep : SkillStep
{
    public override void Do(Cast cast, int index)
    {
        var (step, next) = ((HitInfoPeriod)cast.Info.TriggerList[index]!, cast.Match.Agenda.Now);
        cast.Match.Casts.Last(new Repeated(cast, index, () =>
        {
            if (cast.Match.Agenda.Now < next) return;
            next += Deeds.Milliseconds(step.Interval);
            cast.Match.Hits.StrikeAround(cast, index, cast.From);
        }));
    }
}

/// <summary>Counts down to another skill.</summary>
sealed class CountDownStep : SkillStep
{
    public override void Do(Cast cast, int index)
    {
        var step = (StInfoCountDown)cast.Info.TriggerList[index]!;
        cast.Hold();
        cast.Match.Agenda.In(step.CountDown, "a countdown", () =>
        {
            if (step.CountDownEndSkill > 0 && cast.IsDue(step))
                cast.Match.Casts.Burst(step.CountDownEndSkill, cast.From, cast.Skill.Rot, cast.Source, cast);
            cast.Release();
        });
    }
}

/// <summary>Lets a thing appear, which stays: where the skill's helper is, if it has one, else where the skill starts from.</summary>
sealed class CreateEntityStep : SkillStep
{
    public override void Do(Cast cast, int index)
    {
        var match = cast.Match;
        var step = (StInfoCreateEntity)cast.Info.TriggerList[index]!;
        var helper = step.RelativeEntity == "assistant" ? match.Game.GetEntity(cast.Skill.AssistantId) : null;
        var (place, look) = (helper?.Pos ?? cast.From, helper?.Rot ?? cast.Skill.Rot);
        if (step.OverrideLocation) (place, look) = (place + Space.Rotate(look, step.OverridePos), look * Space.Rotation(step.OverrideRot));
        if (Scenery.Make(match.Game, step.EntityClassId, match.Terrain.Firm(place), look) is { } entity) match.Add(entity);
    }
}

/// <summary>Leaves a region behind, which does something to those in it as long as its own skill runs.</summary>
sealed class CreateMatterRegionStep : SkillStep
{
    public override void Do(Cast cast, int index)
    {
        var match = cast.Match;
        var step = (StInfoCreateMatterRegion)cast.Info.TriggerList[index]!;
        var place = cast.Skill.Pos with { Y = match.Game.Info.GroundHeight };
        if (Scenery.Make(match.Game, step.EntityClassId, place, cast.Skill.Rot) is not MatterRegionEntity region) return;
        match.Add(region);
        if (match.Casts.Burst(region.MatterRegionInfo.SkillId, region.Pos, region.Rot, cast.Source) is not { } skill) return;
        match.Actions.Start(region, new MatterRegionSkillActionEntity { SkillId = skill.Skill.Id });
        skill.Over += () => match.Remove(region);
    }
}
