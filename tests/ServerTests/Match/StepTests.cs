/*
 * Single skill steps are executed directly, without a skill from the game's data: a step is
 * wrapped in a made-up cast of Anna's and run on the match's scheduler. The world then runs on,
 * and the results are read from the match or from Anna's client.
 */
using System.Numerics;
using Common;
using Server;

namespace ServerTests;

/// <summary>Skill steps that no skill of the game uses, but that content authors may use.</summary>
public class StepTests : Duel
{
    /// <summary>Creates a skill that Anna uses. It has the class of a dart, because clients must know the class.</summary>
    SkillCast CreateCast(SkillTriggerInfo step)
    {
        var info = new SkillInfo { ClassId = 13061, SkillType = SkillType.Gun, AttackValue = 5, TriggerList = [step] };
        // Takes Anna's position at the moment of the call. Both tests call this inside the posted
        // callback, after she has been placed.
        var skill = new SkillEntity { Info = info, Pos = Anna.Pos, Rot = Quaternion.Identity, Speed = 1, Scale = 1 };
        return new(match, skill, Anna, Anna.PropDict);
    }

    /// <summary>
    /// The limit counts toys that are passed through, not toys that are hit: 0 stops at the first
    /// toy, 1 also reaches the second, and -1 hits both as well.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 2)]
    [InlineData(-1, 2)]
    public void A_piercing_projectile_slows_down_and_stops_after_the_maximum_number_of_toys(int maxPenetrations, int expectedHits)
    {
        FaceOff(1.5f);
        match.Scheduler.Post(() =>
        {
            var farToy = (CharacterEntity)EntityFactory.Create(match.Game, 110, middle + new Vector3(0, 0, 3.5f), Quaternion.Identity)!;
            // The step applies to toys that Anna can attack, so the far toy has to be on Ben's
            // side.
            farToy.Faction = Ben.Faction;
            match.Add(farToy);
            SkillStep.For(SkillTriggerType.HitTrackPenetrate)!.Execute(CreateCast(new HitInfoTrackPenetrate
            {
                StartPos = new(0, 0.5f, 0.5f), TargetPos = new(0, 0.5f, 5), Speed = 10,
                PenetrateSpeedRate = 0.2f, MaxPenetrateCount = maxPenetrations,
                ApplyType = SkillApplyType.CanAttack, PhyInfo = new PhyCircleInfo { Radius = 0.2f },
            }), 0);
        });
        int CountHitToys() => match.Game.GetEntities<CharacterEntity>().Count(toy => toy.Hp < CharacterEntity.FullHp);
        // At its full speed of 10, the projectile would cover 4 units in this time and reach both
        // toys. A single hit shows that the first toy has slowed it down.
        world.Run(0.4);
        Assert.Equal(1, CountHitToys());
        world.Run(1);
        Assert.Equal(expectedHits, CountHitToys());
    }

    [Fact]
    public void A_skill_can_create_an_entity_at_a_given_position()
    {
        Put(anna, middle);
        var box = new StInfoCreateEntity { EntityClassId = 310, OverrideLocation = true, OverridePos = new(0, 0, 2) };
        match.Scheduler.Post(() => SkillStep.For(SkillTriggerType.CreateEntity)!.Execute(CreateCast(box), 0));
        world.Run(0.3);
        var boxes = anna.Game.EntityDict.Values.Where(entity => entity.Info.ClassId == 310);
        // The given position is relative to the caster: Anna stands in the middle without
        // rotation, so (0, 0, 2) ends up 2 units along Z. Looking in her client's game shows that
        // the box was also announced.
        Assert.Contains(boxes, entity => Vector3.Distance(entity.Pos, middle + 2 * Vector3.UnitZ) < 0.01f);
    }
}
