using System.Numerics;
using Base;
using Common;
using Server;

namespace NetTests;

/// <summary>Two toys, one blow: what it does, how often it comes and whom it meets.</summary>
public class DuelTests : Duel
{
    // What the content says: fists, swings and throws with their damage in points, their push in cells and what they leave.
    [Theory]
    [InlineData(0, 1, false, 8, 0, null)]
    [InlineData(0, 1.7f, false, 0, 0, null)]
    [InlineData(301, 1.2f, false, 15, 0.8f, MyActionType.Stun)]
    [InlineData(302, 1.6f, false, 23, 0, MyActionType.Flat)]
    [InlineData(304, 1, false, 9, 0.3f, null)]
    [InlineData(301, 5, true, 24, 1, MyActionType.Stun)]
    [InlineData(302, 5, true, 26, 1, MyActionType.Stun)]
    [InlineData(308, 4, true, 34, 2.5f, null)]
    public void A_blow_does_what_its_files_say(int weapon, float distance, bool isThrown, int damage, float push, MyActionType? status)
    {
        Face(distance);
        if (weapon > 0) Arm(weapon);
        var before = Ben.Pos;
        // A fist strikes as soon as the button is down.
        var strike = weapon > 0 ? ReqType.GAME_BTN_ATTACK_UP : ReqType.GAME_BTN_ATTACK_DOWN;
        Press(isThrown ? ReqType.GAME_BTN_THROW_UP : strike);
        Assert.Equal(status, Suffers(steps: 45, MyActionType.Stun, MyActionType.Flat));
        Assert.Equal(damage, Lost(Ben));
        Assert.Equal(push, Vector3.Distance(before, Ben.Pos), 0.05f);
        Assert.Equal(Ben.Hp, Toy(anna, ben).Hp);
        Assert.Empty(world.Log);
    }

    /// <summary>Empty hands dive for a weapon, past somebody if need be.</summary>
    [Theory]
    [InlineData(0.9f)]
    [InlineData(1.3f)]
    [InlineData(1.8f)]
    public void Nobody_dives_into_somebody_else(float distance)
    {
        Face(distance);
        Tidy();
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1.5);
        Assert.InRange(Anna.DistanceTo(Ben), Bodies(Anna, Ben), 3);
        Assert.Empty(world.Log);
    }

    /// <summary>How far from each other two toys at least stand.</summary>
    static float Bodies(CharacterEntity one, CharacterEntity other) =>
        one.CharacterInfo.BodyRange + other.CharacterInfo.BodyRange - 0.01f;

    [Fact]
    public void Who_is_pushed_thrown_or_put_down_comes_to_rest_beside_others()
    {
        const int Push = 21012, Stars = 21004;
        var other = match.Game.GetEntities<CharacterEntity>().First(toy => toy.IsRobot);
        Face(1);
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(other, middle + new Vector3(0, 0, 2.5f));
            match.Statuses.Start(Push, Ben, Anna, dir: Vector3.UnitZ);
        });
        world.Run(1);
        AssertApart();
        Assert.InRange(Ben.Pos.Z, 1.5f, 4);

        Tidy();
        foreach (var isThrown in new[] { false, true })
        {
            Put(ben, middle + new Vector3(0, 0, 0.7f));
            Put(anna, middle);
            match.Scheduler.Post(() => match.Statuses.Start(Stars, Ben, null));
            world.Run(0.1);
            Press(ReqType.GAME_BTN_THROW_UP);
            world.Run(0.5);
            Assert.True(Ben.IsRunning(MyActionType.Catched));
            if (isThrown) Press(ReqType.GAME_BTN_THROW_UP);
            else match.Scheduler.Post(() => match.Actions.StopAll(Ben, MyActionType.Catched));
            world.Run(3);
            AssertApart();
        }
        Assert.Empty(world.Log);

        void AssertApart()
        {
            foreach (var toy in new[] { Anna, other }) Assert.InRange(toy.DistanceTo(Ben), Bodies(toy, Ben), 9);
            Assert.InRange(Vector3.Distance(ben.Own.Pos, Ben.Pos), 0, 0.05f);
        }
    }

    /// <summary>It learns at the end of the match, and only so much in each.</summary>
    [Fact]
    public void A_weapon_learns_from_those_whom_it_has_knocked_out()
    {
        Arm(301);
        for (var i = 0; i < 6; i++)
        {
            Face(1.2f);
            world.Run(2.5);
            Sweep();
            match.Scheduler.Post(() => Ben.Hp = 100);
            Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(1.5);
            Assert.Equal(0, Ben.Hp);
            world.Run(5);
        }
        for (var i = 0; i < 37 && !anna.Player.Pushed.Any(push => push.Type == MsgType.PLAYER_GAME_DATA_UPDATE); i++) world.Run(10);
        var learnt = Assert.Single(anna.Player.Pushed, push => push.Type == MsgType.PLAYER_WEAPON_EXP_UPDATE);
        Assert.Equal([new(301, 4)], ((IntDictMsg)learnt.Data!).Dict);
        Assert.Equal(4, world.NewPlayer("anna").LogIn().Player!.GetWeaponExp(301));
        Assert.Empty(world.Log);
    }

    /// <summary>Mashing gives no more than waiting: a swing, its rest, the next swing.</summary>
    [Theory]
    [InlineData(0, 0.7f, false)]
    [InlineData(0, 0.7f, true)]
    [InlineData(301, 1.1f, false)]
    [InlineData(301, 1.1f, true)]
    [InlineData(302, 1.75f, true)]
    public void Swings_keep_their_rhythm(int weapon, float rhythm, bool walks)
    {
        Put(anna, middle);
        if (weapon > 0) Arm(weapon);
        anna.Pushed.Clear();
        for (var i = 0; i < 100; i++)
        {
            if (i % 10 == 0) Tidy();
            if (walks) anna.Walk(i % 20 < 10 ? Vector3.UnitX : -Vector3.UnitX);
            Press(i % 2 == 0 ? ReqType.GAME_BTN_ATTACK_DOWN : ReqType.GAME_BTN_ATTACK_UP);
            world.Run(0.1);
        }
        Assert.InRange(anna.Pushed.Count(push => push.Data is SkillActionMsg), 10 / rhythm - 1.5f, 10 / rhythm + 1);
    }

    /// <summary>Whoever sees his fist meet somebody has hit him, whatever the network does.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(33)]
    [InlineData(67)]
    public void What_is_seen_counts(int delay)
    {
        world.Network.SetConditions(delay);
        var random = new Random(3);
        var (verdicts, wrong) = (0, 0);
        var fist = (HitInfoPhy)SkillInfo.Find(Anna.CharacterInfo.DefSkillId)!.TriggerList[0]!;
        Put(ben, middle);
        Put(anna, middle + Vector3.UnitX);
        for (var i = 0; i < 150; i++)
        {
            Tidy();
            // She runs about beside him and strikes where she looks.
            var aim = middle + new Vector3(random.NextSingle() * 3 - 1.5f, 0, random.NextSingle() * 3 - 1.5f);
            anna.Walk(Space.Normal(aim - anna.Own.Pos));
            anna.Pushed.Clear();
            Press(ReqType.GAME_BTN_ATTACK_DOWN);
            SkillActionMsg? swing = null;
            for (var step = 0; step < 12 && swing == null; step++)
            {
                world.Step();
                swing = anna.Told<SkillActionMsg>().FirstOrDefault(skill => skill.EntityId == anna.Me!.Id);
            }
            if (swing == null) continue;
            world.Run(fist.StartTime);
            // A hair's breadth nobody sees.
            var (isSeen, isNearlySeen) = (Touches(0.25f), Touches(0.35f));
            world.Run(0.3);
            var isHit = anna.Told<HitMsg>().Any(hit => hit.SkillId == swing.Skill!.Id && hit.TargetId == ben.Me!.Id);
            if (isNearlySeen || isHit) verdicts++;
            if (isHit ? !isNearlySeen : isSeen) wrong++;
            match.Scheduler.Post(() => Ben.Hp = CharacterEntity.FullHp);

            bool Touches(float width) =>
                CollisionMath.Overlaps(fist.PhyInfo, anna.Own.Pos, swing.Skill!.Rot, 1, anna.Puppets[ben.Me!.Id].Pos, width);
        }
        Assert.True(verdicts > 40 && wrong <= verdicts / 6, $"{wrong} of {verdicts} contradict the picture.");
    }

    /// <summary>What he has sent before he knew of it doesn't bring him back.</summary>
    [Theory]
    [InlineData(33)]
    [InlineData(133)]
    public void Who_is_pushed_aside_while_he_runs_stays_there(int delay)
    {
        world.Network.SetConditions(delay);
        var back = new List<float>();
        for (var i = 0; i < 20; i++)
        {
            Put(ben, middle - 2 * Vector3.UnitZ);
            for (var step = 0; step < 30; step++)
            {
                if (step == 10) match.Scheduler.Post(() => match.Statuses.Start(21012, Ben, Anna, dir: Vector3.UnitX));
                if (step % 3 == 0 && !ben.Me!.IsRunning(MyActionType.Knockback)) ben.Walk(Vector3.UnitZ);
                var before = Ben.Pos.X;
                world.Step();
                if (before - Ben.Pos.X > 0.1f) back.Add(before - Ben.Pos.X);
            }
        }
        Assert.True(back.Count == 0, $"He is back {back.Count} times, by {string.Join(' ', back)}.");
    }

    [Fact]
    public void Two_can_fall_together_and_come_back()
    {
        Face(1);
        match.Scheduler.Post(() => (Anna.Hp, Ben.Hp) = (500, 500));
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        ben.Send(ReqType.GAME_BTN_ATTACK_DOWN, new AttackBtnRequest { Rot = Space.Rotation(0, 180, 0) });
        world.Run(1);
        Assert.All([Anna, Ben], toy => Assert.True(toy.IsRunning(MyActionType.Die)));
        foreach (var game in new[] { match.Game, anna.Game, ben.Game })
            foreach (var toy in new[] { Anna, Ben })
                Assert.True(game.PlayerKillRecorder.GetGameData(toy.Id) is { KillCount: 1, DieCount: 1, HelpCount: 0, Score: 1 });
        Assert.Equal([1, 1], [match.Game.FactionScoreRecorder.GetFactionScore(0), match.Game.FactionScoreRecorder.GetFactionScore(1)]);
        world.Run(4);
        Assert.All([Anna, Ben, Toy(anna, ben), Toy(ben, anna)], toy => Assert.Equal(CharacterEntity.FullHp, toy.Hp));
        Assert.True(Vector3.Distance(middle, Anna.Pos) > 2);

        // Who comes back after that has missed nothing.
        ben.Enter();
        Assert.True(ben.Game.PlayerKillRecorder.GetGameData(Anna.Id) is { KillCount: 1, DieCount: 1, HelpCount: 0 });
        Assert.Empty(world.Log);
    }

    /// <summary>Or he would jump to a start place while his player sees who has won.</summary>
    [Fact]
    public void Nobody_gets_up_when_the_match_is_over()
    {
        match.Scheduler.Post(() => Ben.Hp = 0);
        world.Run(1);
        match.Scheduler.Post(() => match.Complete(winner: 0));
        world.Run(4);
        Assert.True(Ben.IsRunning(MyActionType.Die) && ben.Me!.IsRunning(MyActionType.Die));
    }

    [Fact]
    public void Stars_end_a_throw_and_the_nearer_of_two_is_hit()
    {
        Face(5);
        var other = Foe;
        match.Scheduler.Post(() => match.Movement.SetPos(other, middle + new Vector3(0, 0, 3)));
        var pan = Arm(301);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.1);
        match.Scheduler.Post(() => match.Statuses.Start(21001, Anna, Ben));
        world.Run(1.5);
        Assert.Equal((pan.Id, CharacterEntity.FullHp), (Anna.Weapon, other.Hp));

        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1.5);
        Assert.Equal((-1, CharacterEntity.FullHp, 50), (Anna.Weapon, Ben.Hp, pan.Quality));
        Assert.True(other.Hp < CharacterEntity.FullHp);
        Assert.InRange(pan.DistanceTo(other), 0, 2);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Who_sees_stars_is_lifted_carried_and_thrown_at_others()
    {
        Face(0.7f);
        var other = Foe;
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(other, middle + new Vector3(0, 0, 3));
            match.Statuses.Start(21003, Ben, Anna);
        });
        world.Run(0.1);
        Press(ReqType.GAME_BTN_THROW_UP);
        anna.Walk(-Vector3.UnitX);
        world.Run(0.5);
        Assert.True(Ben.IsRunning(MyActionType.Catched));
        Assert.Equal((Anna.Pos, CharacterEntity.FullHp), (Ben.Pos, Ben.Hp));

        anna.Stop();
        world.Run(0.1);
        Put(anna, middle);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1);
        Assert.Equal([15, 15], [Lost(Ben), Lost(other)]);
        Assert.False(Anna.IsRunning(MyActionType.CatchCharacter));
        Assert.True(Ben.IsRunning(MyActionType.NeverStun));
        Assert.InRange(Ben.DistanceTo(other), 0, 1);
        Assert.Empty(world.Log);
    }

    /// <summary>A part of a match that fails costs nobody else anything.</summary>
    [Fact]
    public void What_has_happened_is_told_whatever_fails_beside_it()
    {
        world.Expected = "I can't.";
        match.Robots.Behaviour = RobotBehaviour.Fight;
        for (var i = 0; i < 60; i++)
        {
            match.Scheduler.Post(() => throw new InvalidOperationException("I can't."));
            world.Run(0.25);
        }
        match.Robots.Behaviour = RobotBehaviour.Rest;
        match.Scheduler.Post(match.Movement.HaltAll);
        world.Run(8);
        // What appears or vanishes in the last moment is no difference.
        for (var i = 0; i < 4 && Records.Differences(match.Game, anna).Count > 0; i++) world.Run(0.3);
        Assert.Empty(Records.Differences(match.Game, anna));
        Assert.Equal(60, world.Log.Count(line => line.Contains("I can't.")));
    }
}
