using System.Numerics;
using Common;

namespace NetTests;

/// <summary>What each toy can do that no other can.</summary>
public class TrickTests : Duel
{
    // What the content says: damage in points, how far away somebody is then, and what has come over him.
    [Theory]
    [InlineData(11001, 1, 18, 3, null)] // Back in the Egg
    [InlineData(11001, 3, 0, 3, null)]
    [InlineData(11101, 3, 30, 0.6f, MyActionType.Flat)] // Belly Flop
    [InlineData(11201, 1, 18, 1, MyActionType.Stun)] // Butter Floor
    [InlineData(11201, 3, 0, 3, null)]
    [InlineData(11301, 3, 28, 1, MyActionType.Stun)] // Royal Tongue
    [InlineData(11401, 3, 10, 3, MyActionType.Stun)] // Big Stare
    [InlineData(11601, 0.9f, 36, 0.9f, null)] // Needle Pop
    [InlineData(11601, 3, 18, 3, null)]
    [InlineData(11701, 5, 35, 5, null)] // Tool Rain
    public void A_trick_does_what_its_files_say(int trick, float distance, int damage, float apart, MyActionType? status)
    {
        Face(distance);
        Perform(trick, Ben.Pos);
        Assert.Equal(status, Suffers(steps: 40, MyActionType.Stun, MyActionType.Flat));
        Assert.Equal(damage, Lost(Ben));
        Assert.Equal(apart, Anna.DistanceTo(Ben), 0.1f);
        Assert.Equal(Ben.Hp, Toy(anna, ben).Hp);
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
    public void A_dodge_leads_as_far_as_its_files_say(int dodge, float distance)
    {
        Put(anna, middle);
        Perform(dodge);
        world.Run(1);
        Assert.Equal(distance, Vector3.Distance(middle, Anna.Pos), 0.05f);
        Assert.Equal(distance, Vector3.Distance(middle, anna.Own.Pos), 0.05f);
        Assert.InRange(Anna.GetEnegy(), 6000, 7500);
    }

    [Fact]
    public void Nobody_dodges_without_energy_or_does_his_trick_without_anger()
    {
        List<int> answers = [];
        foreach (var skill in (int[])[11002, 11002, 11002, 11001])
        {
            match.Scheduler.Post(() => answers.Add(match.Skills.Start(Anna, skill, Quaternion.Identity, null)));
            world.Run(0.9);
        }
        Assert.Equal([0, 0, ErrCode.ENEGY_NOT_ENOUGH, ErrCode.ANGER_NOT_ENOUGH], answers);
    }

    [Fact]
    public void Who_is_hungry_lives_on_what_he_hits_and_an_egg_bears_fifty()
    {
        Face(0.9f);
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Anna, Ben, 50));
        Perform(11501);
        world.Run(0.6);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.5);
        // 30 % more than a fist, and 40 % of that back.
        Assert.Equal((10, 46), (Lost(Ben), Lost(Anna)));

        match.Scheduler.Post(() => match.Statuses.Start(21020, Ben, Ben));
        foreach (var (blow, left) in new[] { (30, 10), (30, 20) })
        {
            match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, Anna, blow));
            world.Run(0.1);
            Assert.Equal(left, Lost(Ben));
        }
        Assert.False(Ben.IsRunning(MyActionType.Shield));
        Assert.Equal((Ben.Hp, Anna.Hp), (Toy(anna, ben).Hp, Toy(ben, anna).Hp));
        Assert.Empty(world.Log);
    }

    /// <summary>Somebody near, and rather ahead than behind; at nobody as far as the trick itself says.</summary>
    [Theory]
    [InlineData(0, 3)]
    [InlineData(0, -3)]
    [InlineData(-4.5f, 0)]
    [InlineData(0, 9)]
    public void A_trick_that_was_not_aimed_lands_on_whom_the_player_means(float x, float z)
    {
        Put(anna, middle);
        Put(ben, middle + new Vector3(x, 0, z));
        Unlock();
        Trick();
        world.Run(1.2);
        var isNear = new Vector2(x, z).Length() < 6;
        Assert.Equal(isNear ? 30 : 0, Lost(Ben));
        Assert.Equal(isNear ? 0.6f : 6, Anna.DistanceTo(Ben), 0.1f);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_beginner_has_neither_trick_nor_dodge_whatever_he_sends()
    {
        var before = Anna.Pos;
        Trick();
        anna.Send(ReqType.GAME_BTN_SKILL_AIM_UP, new SkillBtnAimRequest { TargetPos = Anna.Pos + Vector3.UnitX });
        anna.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Index = 1, Rot = Quaternion.Identity });
        world.Run(1);
        Assert.Equal((before, 10000), (Anna.Pos, Anna.Anger));
        Unlock();
        anna.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Index = 1, Rot = Quaternion.Identity });
        world.Run(1);
        Assert.NotEqual(before, Anna.Pos);
    }

    void Unlock()
    {
        var seat = match.Seats.FindPlayer(Anna)!.Info;
        seat.IsLimitUniqueSkill = seat.IsLimitRoll = false;
    }

    void Trick()
    {
        match.Scheduler.Post(() => Anna.SetAnger(10000));
        world.Step();
        anna.Send(ReqType.GAME_BTN_SKILL_UP, new SkillBtnRequest { Index = 0, Rot = Quaternion.Identity });
    }

    [Fact]
    public void The_tongue_also_fetches_a_weapon()
    {
        Put(anna, middle);
        Lay(301, middle + new Vector3(0, 0, 4));
        Perform(11301);
        world.Run(1.5);
        Assert.Equal((301, Anna.Weapon), (match.Game.GetEntity(Anna.Weapon)!.Info.ClassId, Toy(ben, anna).Weapon));
        Assert.Empty(world.Log);
    }

    void Perform(int skill, Vector3? target = null) => match.Scheduler.Post(() =>
    {
        Anna.SetAnger(10000);
        Assert.Equal(0, match.Skills.Start(Anna, skill, Quaternion.Identity, target));
    });
}
