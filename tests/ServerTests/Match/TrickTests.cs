/*
 * Anna uses skills on or near Ben in the duel set up by the base class, and the tests compare
 * damage, distance, status, anger and energy with the expected values. Skills are either started
 * on the match's scheduler, which skips the button handling, or requested with button messages,
 * which also go through target choice and the beginners' locks. In both cases nothing has happened
 * until the world runs. Many checks compare the server's toy with its copy on a client.
 */
using System.Numerics;
using Common;

namespace ServerTests;

/// <summary>The trick and the dodge of each toy.</summary>
public class TrickTests : Duel
{
    // The number of hits, the distance between the toys afterwards, the resulting status, and the skill that hits if it isn't the trick.
    [Theory]
    [InlineData(11001, 1, 1, 3, null)] // Back in the Egg
    [InlineData(11001, 3, 0, 3, null)]
    [InlineData(11101, 3, 1, 0.6f, MyActionType.Flat)] // Belly Flop
    [InlineData(11201, 1, 1, 1, MyActionType.Stun)] // Butter Floor
    [InlineData(11201, 3, 0, 3, null)]
    [InlineData(11301, 3, 1, 1, MyActionType.Stun)] // Royal Tongue
    [InlineData(11401, 3, 1, 3, MyActionType.Stun)] // Big Stare
    [InlineData(11601, 0.9f, 2, 0.9f, null, 11603)] // Needle Pop
    [InlineData(11601, 3, 1, 3, null, 11603)]
    [InlineData(11701, 5, 5, 5, null)] // Tool Rain
    public void Tricks_have_the_configured_effects(
        int trick, float distance, int hits, float finalDistance, MyActionType? status, int? hitSkill = null)
    {
        FaceOff(distance);
        StartSkill(trick, Ben.Pos);
        // Watches while the trick plays out, because a short status could be over by the time of a
        // single check at the end.
        Assert.Equal(status, WatchForStatus(steps: 40, MyActionType.Stun, MyActionType.Flat));
        // Needle Pop does its damage through skill 11603: at a distance of 0.9 it hits twice, so
        // Ben loses twice the damage of 11603, and at 3 only once.
        Assert.Equal(hits * DamageOf(hitSkill ?? trick), LostHealth(Ben));
        Assert.Equal(finalDistance, Anna.DistanceTo(Ben), 0.1f);
        Assert.Equal(Ben.Hp, Toy(anna, ben).Hp);
        // StartSkill has filled the anger to 10000, so a value this low shows that the trick has
        // used it up. The small range leaves room for anger gained since then.
        Assert.InRange(Anna.Anger, 0, 200);
        Assert.Empty(world.Log);
    }

    [Theory]
    [InlineData(11002, 2.2f)]
    [InlineData(11102, 2.6f)]
    [InlineData(11202, 3)]
    [InlineData(11302, 2.2f)]
    [InlineData(11402, 2)]
    [InlineData(11502, 2.4f)]
    [InlineData(11602, 1.8f)]
    [InlineData(11702, 2.4f)]
    public void Dodges_reach_as_far_as_configured(int dodge, float distance)
    {
        Put(anna, middle);
        StartSkill(dodge);
        world.Run(1);
        Assert.Equal(distance, Vector3.Distance(middle, Anna.Pos), 0.05f);
        // The client moves its own puppet, so it has to arrive at the same place as the toy on the
        // server.
        Assert.Equal(distance, Vector3.Distance(middle, anna.OwnPuppet.Pos), 0.05f);
        Assert.InRange(Anna.GetEnegy(), 6000, 7500);
    }

    [Fact]
    public void Dodges_need_energy_and_tricks_need_anger()
    {
        List<int> answers = [];
        foreach (var skill in (int[])[11002, 11002, 11002, 11001])
        {
            match.Scheduler.Post(() => answers.Add(match.Skills.Start(Anna, skill, Quaternion.Identity, null)));
            // Lets each dodge finish before the next skill. The pause is too short to regain the
            // energy for a third dodge.
            world.Run(0.9);
        }
        // The trick fails for lack of anger because this test, unlike StartSkill, never fills it.
        Assert.Equal([0, 0, ErrCode.ENEGY_NOT_ENOUGH, ErrCode.ANGER_NOT_ENOUGH], answers);
    }

    [Fact]
    public void A_hungry_toy_heals_by_hitting_and_an_egg_absorbs_fifty_points()
    {
        FaceOff(0.9f);
        // The first toy is the one that is hurt. Anna has to lose health first, because healing
        // would not show on a toy with full health.
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 50));
        StartSkill(11501);
        world.Run(0.6);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.5);
        // Damage is 30 % higher than that of a fist, and 40 % of it heals the attacker.
        var bite = 1.3f * DamageOf(Anna.CharacterInfo.DefSkillId);
        Assert.Equal(bite, LostHealth(Ben), 1f);
        // Of the 50 points lost at the start, Anna gets back 40 % of the bite.
        Assert.Equal(50 - 0.4f * bite, LostHealth(Anna), 1f);

        match.Scheduler.Post(() => match.Statuses.Start(21020, Ben, Ben));
        var lostBefore = LostHealth(Ben);
        // The egg takes the first 30 points completely and has 20 left. Of the next 30 it takes
        // those 20, so 10 get through and the egg is gone.
        foreach (var (damage, expectedLoss) in new[] { (30, 0), (30, 10) })
        {
            match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, Anna, damage));
            world.Run(0.1);
            Assert.Equal(lostBefore + expectedLoss, LostHealth(Ben));
        }
        Assert.False(Ben.IsRunning(MyActionType.Shield));
        Assert.Equal((Ben.Hp, Anna.Hp), (Toy(anna, ben).Hp, Toy(ben, anna).Hp));
        Assert.Empty(world.Log);
    }

    /// <summary>The target is a nearby toy, preferably one in front. Without a target, the trick has its default distance.</summary>
    [Theory]
    [InlineData(0, 3)]
    [InlineData(0, -3)]
    [InlineData(-4.5f, 0)]
    [InlineData(0, 9)]
    public void A_trick_that_was_not_aimed_targets_a_nearby_enemy(float x, float z)
    {
        Put(anna, middle);
        Put(ben, middle + new Vector3(x, 0, z));
        Unlock();
        PressTrickButton();
        world.Run(1.2);
        var isNear = new Vector2(x, z).Length() < 6;
        Assert.Equal(isNear ? DamageOf(11101) : 0, LostHealth(Ben));
        // With Ben 9 units away, Anna jumps the default distance of 3 towards him, which leaves 6.
        // With a target in reach, she lands next to him, even if he stood behind her or to the
        // side.
        Assert.Equal(isNear ? 0.6f : 6, Anna.DistanceTo(Ben), 0.1f);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Beginners_cannot_use_tricks_or_dodges_whatever_their_client_sends()
    {
        var before = Anna.Pos;
        PressTrickButton();
        anna.Send(ReqType.GAME_BTN_SKILL_AIM_UP, new SkillBtnAimRequest { TargetPos = Anna.Pos + Vector3.UnitX });
        anna.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Index = 1, Rot = Quaternion.Identity });
        world.Run(1);
        // Full anger shows that no trick has started, and the unchanged position that no dodge
        // has. The same dodge request works after Unlock, so the locks were the reason.
        Assert.Equal((before, 10000), (Anna.Pos, Anna.Anger));
        Unlock();
        anna.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Index = 1, Rot = Quaternion.Identity });
        world.Run(1);
        Assert.NotEqual(before, Anna.Pos);
    }

    /// <summary>
    /// Lifts the beginners' locks on the trick and the dodge directly in the seat. They are in
    /// force until a test calls this.
    /// </summary>
    void Unlock()
    {
        var seat = match.Seats.FindPlayer(Anna)!.Info;
        seat.IsLimitUniqueSkill = seat.IsLimitRoll = false;
    }

    void PressTrickButton()
    {
        match.Scheduler.Post(() => Anna.SetAnger(10000));
        // The anger is set by a posted callback, so the world has to take a step before the button
        // message is sent. Otherwise the trick could be refused for lack of anger.
        world.Step();
        anna.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Index = 0, Rot = Quaternion.Identity });
    }

    [Fact]
    public void The_tongue_also_fetches_weapons()
    {
        Put(anna, middle);
        Spawn(301, middle + new Vector3(0, 0, 4));
        StartSkill(11301);
        world.Run(1.5);
        // Weapon holds the id of an entity, not its class. The lookup proves that it is the
        // spawned weapon, and Ben's client has to know the same id.
        Assert.Equal((301, Anna.Weapon), (match.Game.GetEntity(Anna.Weapon)!.Info.ClassId, Toy(ben, anna).Weapon));
        Assert.Empty(world.Log);
    }

    /// <summary>
    /// Only posts the start, so the caller has to run the world. The trick's anger is filled in the
    /// same callback, and the rotation is the identity, so Anna faces along Z.
    /// </summary>
    void StartSkill(int skill, Vector3? target = null) => match.Scheduler.Post(() =>
    {
        Anna.SetAnger(10000);
        Assert.Equal(0, match.Skills.Start(Anna, skill, Quaternion.Identity, target));
    });
}
