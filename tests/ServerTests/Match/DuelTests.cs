/*
 * Sets up fights between Anna's and Ben's toys in a simulated match and checks damage, pushes,
 * statuses, cooldowns and scores. Anna and Ben are the server's toys, while anna and ben are the
 * clients that play them, so several tests compare the two views. Usually a test places the toys,
 * presses buttons through a client or posts changes to the match's scheduler, lets the world run
 * and only then reads the outcome. The base class Duel supplies the shared world, match and
 * helpers.
 */
using System.Numerics;
using Base;
using Common;
using Server;

namespace ServerTests;

/// <summary>Attacks between two toys: what they do, how often they are possible and whom they hit.</summary>
public class DuelTests : Duel
{
    // For fists, swings and throws: the skill that hits Ben, his push in cells, and the resulting status.
    [Theory]
    [InlineData(0, 1, false, 11100, 0, null)]
    [InlineData(0, 1.7f, false, null, 0, null)]
    [InlineData(301, 1.2f, false, 13010, 0.8f, MyActionType.Stun)]
    [InlineData(302, 1.6f, false, 13020, 0, MyActionType.Flat)]
    [InlineData(304, 1, false, 13040, 0.3f, null)]
    [InlineData(301, 5, true, 13011, 1, MyActionType.Stun)]
    [InlineData(302, 5, true, 13021, 1, MyActionType.Stun)]
    [InlineData(308, 4, true, 13082, 2.5f, null)]
    public void Attacks_have_the_configured_effects(int weapon, float distance, bool isThrown, int? skill, float push, MyActionType? status)
    {
        FaceOff(distance);
        if (weapon > 0) Equip(weapon);
        var before = Ben.Pos;
        // Fists hit when the button is pressed, weapons when it is released.
        var attack = weapon > 0 ? ReqType.GAME_BTN_ATTACK_UP : ReqType.GAME_BTN_ATTACK_DOWN;
        Press(isThrown ? ReqType.GAME_BTN_THROW_UP : attack);
        // No other call here runs the world after the press, so the attack plays out during this
        // watch and the checks below must come after it. Null is expected when neither status
        // shows up.
        Assert.Equal(status, WatchForStatus(steps: 45, MyActionType.Stun, MyActionType.Flat));
        // A null skill stands for a miss and expects no damage: fists at distance 1 cost Ben the
        // damage of 11100, at 1.7 they cost him nothing.
        Assert.Equal(skill is { } hit ? DamageOf(hit) : 0, LostHealth(Ben));
        Assert.Equal(push, Vector3.Distance(before, Ben.Pos), 0.05f);
        Assert.Equal(Ben.Hp, Toy(anna, ben).Hp);
        Assert.Empty(world.Log);
    }

    /// <summary>Without a weapon, the throw button makes a toy dive for one, if necessary past other toys.</summary>
    [Theory]
    [InlineData(0.9f)]
    [InlineData(1.3f)]
    [InlineData(1.8f)]
    public void A_diving_toy_never_ends_up_inside_another_one(float distance)
    {
        FaceOff(distance);
        RemoveWeapons();
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1.5);
        Assert.InRange(Anna.DistanceTo(Ben), MinDistance(Anna, Ben), 3);
        Assert.Empty(world.Log);
    }

    /// <summary>Returns the smallest distance at which two toys can stand.</summary>
    static float MinDistance(CharacterEntity one, CharacterEntity other) =>
        one.CharacterInfo.BodyRange + other.CharacterInfo.BodyRange - 0.01f;

    [Fact]
    public void Toys_that_are_pushed_thrown_or_put_down_never_overlap_others()
    {
        const int Push = 21012, Stun = 21004;
        var other = match.Game.GetEntities<CharacterEntity>().First(toy => toy.IsRobot);
        FaceOff(1);
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(other, middle + new Vector3(0, 0, 2.5f));
            match.Statuses.Start(Push, Ben, Anna, dir: Vector3.UnitZ);
        });
        world.Run(1);
        AssertApart();
        // Without this check a push that doesn't move Ben at all would pass, because he would
        // still be apart from the others.
        Assert.InRange(Ben.Pos.Z, 1.5f, 4);

        RemoveWeapons();
        // Ben is lifted in both rounds. In the first he is put down by ending the carrying action,
        // in the second a second press throws him.
        foreach (var isThrown in new[] { false, true })
        {
            Put(ben, middle + new Vector3(0, 0, 0.7f));
            Put(anna, middle);
            match.Scheduler.Post(() => match.Statuses.Start(Stun, Ben, null));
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
            foreach (var toy in new[] { Anna, other }) Assert.InRange(toy.DistanceTo(Ben), MinDistance(toy, Ben), 9);
            Assert.InRange(Vector3.Distance(ben.OwnPuppet.Pos, Ben.Pos), 0, 0.05f);
        }
    }

    /// <summary>Experience is added at the end of the match, and there is a limit per match.</summary>
    [Fact]
    public void A_weapon_gains_experience_from_knockouts()
    {
        Equip(301);
        // Six knockouts are expected to bring just 4 experience, so the loop goes beyond the limit
        // per match.
        for (var i = 0; i < 6; i++)
        {
            FaceOff(1.2f);
            world.Run(2.5);
            RemoveItems();
            match.Scheduler.Post(() => Ben.Hp = 100);
            Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(1.5);
            Assert.Equal(0, Ben.Hp);
            world.Run(5);
        }
        // Waits for the end of the match in steps of 10, up to 370 in total. The limit keeps the
        // loop from running forever if the message doesn't come.
        for (var i = 0; i < 37 && !anna.Player.Pushed.Any(push => push.Type == MsgType.PLAYER_GAME_DATA_UPDATE); i++) world.Run(10);
        var update = Assert.Single(anna.Player.Pushed, push => push.Type == MsgType.PLAYER_WEAPON_EXP_UPDATE);
        Assert.Equal([new(301, 4)], ((IntDictMsg)update.Data!).Dict);
        Assert.Equal(4, world.NewPlayer("anna").LogIn().Player!.GetWeaponExp(301));
        Assert.Empty(world.Log);
    }

    /// <summary>Pressing the button rapidly doesn't attack more often than the cooldown allows.</summary>
    [Theory]
    [InlineData(0, 0.7f, false)]
    [InlineData(0, 0.7f, true)]
    [InlineData(301, 1.1f, false)]
    [InlineData(301, 1.1f, true)]
    [InlineData(302, 1.75f, true)]
    public void Attacks_keep_their_interval(int weapon, float interval, bool isWalking)
    {
        Put(anna, middle);
        if (weapon > 0) Equip(weapon);
        anna.Pushed.Clear();
        for (var i = 0; i < 100; i++)
        {
            if (i % 10 == 0) RemoveWeapons();
            if (isWalking) anna.Walk(i % 20 < 10 ? Vector3.UnitX : -Vector3.UnitX);
            // Fists react to the press and weapons to the release, so alternating gives either
            // kind 50 chances, one every 0.2, which is more often than even the shortest interval
            // of 0.7 allows.
            Press(i % 2 == 0 ? ReqType.GAME_BTN_ATTACK_DOWN : ReqType.GAME_BTN_ATTACK_UP);
            world.Run(0.1);
        }
        // The 100 rounds of 0.1 last 10. With an interval of 0.7 that makes about 14.3 attacks, so
        // 13 to 15 pass, and with 1.1 it is 8 to 10.
        Assert.InRange(anna.Pushed.Count(push => push.Data is SkillActionMsg), 10 / interval - 1.5f, 10 / interval + 1);
    }

    /// <summary>If the attacker sees the fist touch a toy, it counts as a hit, whatever the network delay.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(33)]
    [InlineData(67)]
    public void Hits_that_the_attacker_sees_count(int delay)
    {
        world.Network.SetConditions(delay);
        var random = new Random(3);
        var (checks, mismatches) = (0, 0);
        var fist = (HitInfoPhy)SkillInfo.Find(Anna.CharacterInfo.DefSkillId)!.TriggerList[0]!;
        Put(ben, middle);
        Put(anna, middle + Vector3.UnitX);
        for (var i = 0; i < 150; i++)
        {
            RemoveWeapons();
            // Anna runs around beside Ben and attacks in the direction she is facing.
            var aim = middle + new Vector3(random.NextSingle() * 3 - 1.5f, 0, random.NextSingle() * 3 - 1.5f);
            anna.Walk(Space.NormalizeOrZero(aim - anna.OwnPuppet.Pos));
            anna.Pushed.Clear();
            Press(ReqType.GAME_BTN_ATTACK_DOWN);
            SkillActionMsg? swing = null;
            // A press may bring no swing, for example during the cooldown, so the wait ends after
            // 12 steps and the round is skipped without being counted.
            for (var step = 0; step < 12 && swing == null; step++)
            {
                world.Step();
                swing = anna.Received<SkillActionMsg>().FirstOrDefault(skill => skill.EntityId == anna.Me!.Id);
            }
            if (swing == null) continue;
            // The contact has to be judged at the moment the fist hits in Anna's view, since
            // Touches reads the positions that her client shows right now.
            world.Run(fist.StartTime);
            // Players can't see such a small difference, so a contact between these two widths may count either way.
            var (isSeen, isNearlySeen) = (Touches(0.25f), Touches(0.35f));
            world.Run(0.3);
            var isHit = anna.Received<HitMsg>().Any(hit => hit.SkillId == swing.Skill!.Id && hit.TargetId == ben.Me!.Id);
            if (isNearlySeen || isHit) checks++;
            // A hit is wrong if the fist was not even near at width 0.35, and a miss is wrong if
            // it touched at 0.25. Contact only at 0.35 is accepted either way.
            if (isHit ? !isNearlySeen : isSeen) mismatches++;
            match.Scheduler.Post(() => Ben.Hp = CharacterEntity.FullHp);

            bool Touches(float width) =>
                CollisionMath.Overlaps(fist.PhyInfo, anna.OwnPuppet.Pos, swing.Skill!.Rot, 1, anna.Puppets[ben.Me!.Id].Pos, width);
        }
        // At least 41 attacks must count, so that the test can't pass on too few samples. The
        // division is an integer one: of 41 checks 6 may differ, of 60 checks 10.
        Assert.True(checks > 40 && mismatches <= checks / 6, $"{mismatches} of {checks} attacks differ from what the attacker saw.");
    }

    /// <summary>Movement that Ben sent before he learnt of the push must not take him back.</summary>
    [Theory]
    [InlineData(33)]
    [InlineData(133)]
    public void A_toy_that_is_pushed_aside_while_running_stays_there(int delay)
    {
        world.Network.SetConditions(delay);
        var setbacks = new List<float>();
        for (var i = 0; i < 20; i++)
        {
            Put(ben, middle - 2 * Vector3.UnitZ);
            for (var step = 0; step < 30; step++)
            {
                if (step == 10) match.Scheduler.Post(() => match.Statuses.Start(21012, Ben, Anna, dir: Vector3.UnitX));
                // Ben walks on until his own client knows of the knockback, so with a delay some
                // of his movement reaches the server after the push.
                if (step % 3 == 0 && !ben.Me!.IsRunning(MyActionType.Knockback)) ben.Walk(Vector3.UnitZ);
                var before = Ben.Pos.X;
                world.Step();
                // Ben walks along Z and is pushed towards positive X, so a drop in X within one
                // step means he was taken back. Drops up to 0.1 are ignored.
                if (before - Ben.Pos.X > 0.1f) setbacks.Add(before - Ben.Pos.X);
            }
        }
        Assert.True(setbacks.Count == 0, $"The toy was moved back {setbacks.Count} times, by {string.Join(' ', setbacks)}.");
    }

    [Fact]
    public void Two_toys_can_knock_each_other_out_and_come_back()
    {
        FaceOff(1);
        match.Scheduler.Post(() => (Anna.Hp, Ben.Hp) = (500, 500));
        // With 500 health one hit is enough for either toy. Both presses are sent before the world
        // runs again, so neither toy falls before the other has attacked.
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
        // Being more than 2 away from the middle shows that Anna came back somewhere else instead
        // of getting up where she fell.
        Assert.True(Vector3.Distance(middle, Anna.Pos) > 2);

        // A player who reconnects afterwards has missed nothing.
        ben.Enter();
        Assert.True(ben.Game.PlayerKillRecorder.GetGameData(Anna.Id) is { KillCount: 1, DieCount: 1, HelpCount: 0 });
        Assert.Empty(world.Log);
    }

    /// <summary>A toy that got up would jump to a spawn point while its player is looking at the result.</summary>
    [Fact]
    public void Fallen_toys_stay_down_when_the_match_is_over()
    {
        match.Scheduler.Post(() => Ben.Hp = 0);
        // Ben falls while the match still runs. Together with the 4 below that makes 5, after
        // which toys are back on their feet in the knockout test above.
        world.Run(1);
        match.Scheduler.Post(() => match.Complete(winner: 0));
        world.Run(4);
        Assert.True(Ben.IsRunning(MyActionType.Die) && ben.Me!.IsRunning(MyActionType.Die));
    }

    [Fact]
    public void A_stun_interrupts_a_throw_and_a_throw_hits_the_nearer_of_two_toys()
    {
        FaceOff(5);
        var other = BensMate;
        match.Scheduler.Post(() => match.Movement.SetPos(other, middle + new Vector3(0, 0, 3)));
        var pan = Equip(301);
        Press(ReqType.GAME_BTN_THROW_UP);
        // After 0.1 the throw has begun but the pan is still in Anna's hand, so the stun can stop
        // it.
        world.Run(0.1);
        match.Scheduler.Post(() => match.Statuses.Start(21001, Anna, Ben));
        world.Run(1.5);
        Assert.Equal((pan.Id, CharacterEntity.FullHp), (Anna.Weapon, other.Hp));

        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1.5);
        // Minus 1 means that Anna holds no weapon. Ben is unhurt because the other toy stands at
        // 3, before him at 5.
        Assert.Equal((-1, CharacterEntity.FullHp, 50), (Anna.Weapon, Ben.Hp, pan.Quality));
        Assert.True(other.Hp < CharacterEntity.FullHp);
        Assert.InRange(pan.DistanceTo(other), 0, 2);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_stunned_toy_can_be_lifted_carried_and_thrown_at_others()
    {
        FaceOff(0.7f);
        var other = BensMate;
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
        const int ThrowToy = 10011;
        Assert.Equal([DamageOf(ThrowToy), DamageOf(ThrowToy)], [LostHealth(Ben), LostHealth(other)]);
        Assert.False(Anna.IsRunning(MyActionType.CatchCharacter));
        Assert.True(Ben.IsRunning(MyActionType.NeverStun));
        Assert.InRange(Ben.DistanceTo(other), 0, 1);
        Assert.Empty(world.Log);
    }

    /// <summary>An exception in one part of a match doesn't affect the other parts.</summary>
    [Fact]
    public void Clients_stay_up_to_date_although_parts_of_a_match_throw_exceptions()
    {
        world.ExpectedError = "I can't.";
        match.Robots.Behaviour = RobotBehaviour.Fight;
        for (var i = 0; i < 60; i++)
        {
            // Each round posts one exception, and the 60 matching log lines at the end show that
            // every one was reported and none stopped the match.
            match.Scheduler.Post(() => throw new InvalidOperationException("I can't."));
            world.Run(0.25);
        }
        // The robots must rest and movement must stop before the comparison, because a moving toy
        // differs between server and client while messages are on their way.
        match.Robots.Behaviour = RobotBehaviour.Rest;
        match.Scheduler.Post(match.Movement.HaltAll);
        world.Run(8);
        // Entities that have just appeared or vanished don't count as differences.
        for (var i = 0; i < 4 && MatchComparison.Differences(match.Game, anna).Count > 0; i++) world.Run(0.3);
        Assert.Empty(MatchComparison.Differences(match.Game, anna));
        Assert.Equal(60, world.Log.Count(line => line.Contains("I can't.")));
    }
}
