using System.Numerics;
using Common;
using Server;

namespace NetTests;

/// <summary>Steps of skills that no skill of the game has. Authors may use them.</summary>
public class StepTests : Duel
{
    /// <summary>A skill that Anna uses, with the class of a dart, which clients know.</summary>
    SkillCast Cast(SkillTriggerInfo step)
    {
        var info = new SkillInfo { ClassId = 13061, SkillType = SkillType.Gun, AttackValue = 5, TriggerList = [step] };
        var skill = new SkillEntity { Info = info, Pos = Anna.Pos, Rot = Quaternion.Identity, Speed = 1, Scale = 1 };
        return new(match, skill, Anna, Anna.PropDict);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    [InlineData(-1, 2)]
    public void What_flies_through_toys_gets_slower_and_some_stop_it(int most, int hit)
    {
        Face(1.5f);
        match.Scheduler.Post(() =>
        {
            var far = (CharacterEntity)EntityFactory.Create(match.Game, 110, middle + new Vector3(0, 0, 3.5f), Quaternion.Identity)!;
            far.Faction = Ben.Faction;
            match.Add(far);
            SkillStep.For(SkillTriggerType.HitTrackPenetrate)!.Do(Cast(new HitInfoTrackPenetrate
            {
                StartPos = new(0, 0.5f, 0.5f), TargetPos = new(0, 0.5f, 5), Speed = 10,
                PenetrateSpeedRate = 0.2f, MaxPenetrateCount = most,
                ApplyType = SkillApplyType.CanAttack, PhyInfo = new PhyCircleInfo { Radius = 0.2f },
            }), 0);
        });
        int Hit() => match.Game.GetEntities<CharacterEntity>().Count(toy => toy.Hp < CharacterEntity.FullHp);
        world.Run(0.4);
        Assert.Equal(1, Hit());
        world.Run(1);
        Assert.Equal(hit, Hit());
    }

    [Fact]
    public void A_skill_can_leave_a_thing_where_it_says()
    {
        Put(anna, middle);
        var box = new StInfoCreateEntity { EntityClassId = 310, OverrideLocation = true, OverridePos = new(0, 0, 2) };
        match.Scheduler.Post(() => SkillStep.For(SkillTriggerType.CreateEntity)!.Do(Cast(box), 0));
        world.Run(0.3);
        var boxes = anna.Game.EntityDict.Values.Where(thing => thing.Info.ClassId == 310);
        Assert.Contains(boxes, thing => Vector3.Distance(thing.Pos, middle + 2 * Vector3.UnitZ) < 0.01f);
    }
}
