using Base;
using Common;

namespace Server;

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
