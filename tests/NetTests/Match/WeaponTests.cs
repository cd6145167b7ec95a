/*
 * Plays short fights in a running match to check what the weapons do. A test places Anna and Ben,
 * puts a weapon into Anna's hand, presses buttons, lets the world run and then reads health,
 * position, weapon and status. Presses go through Anna's client or are posted to the match's
 * scheduler, which also carries direct changes to server state, so nothing can be checked until
 * the world has run on. Capitalised Anna and Ben are the server's characters, while anna and ben
 * are the clients, whose copies some tests compare. The table tests share Try, which repeats a
 * case with and without network delay.
 */
using System.Numerics;
using Base;
using Common;
using Server;

namespace NetTests;

/// <summary>What each weapon does when its button is pressed and let go.</summary>
public class WeaponTests : Duel
{
    // Damage in points, push in cells, and what it leaves.
    [Theory]
    [InlineData(303, 1, 8, 0, null)]
    [InlineData(305, 3, 10, 0, MyActionType.CoveredByBubble)]
    [InlineData(306, 4, 17, 0, MyActionType.FreezeSpeed)]
    [InlineData(307, 2.5f, 15, 2.5f, null)]
    [InlineData(309, 1, 12, 1.2f, null)]
    [InlineData(311, 1.5f, 9, 2.2f, null)]
    [InlineData(312, 1, 12, 0, null)]
    [InlineData(313, 3, 24, 0, null)]
    public void A_tap_does_what_its_files_say(int weapon, float distance, int damage, float push, MyActionType? status) =>
        Try(weapon, distance, damage, push, status, Tap);

    /// <summary>
    /// Thrown over five cells, these weapons push Ben by one cell and stun him, so the rows differ
    /// in damage. The throw is a single button-up message, which is why it doesn't go through Tap.
    /// </summary>
    [Theory]
    [InlineData(303, 20, MyActionType.Stun)]
    [InlineData(305, 18, MyActionType.Stun)]
    [InlineData(309, 24, MyActionType.Stun)]
    [InlineData(310, 18, MyActionType.Stun)]
    [InlineData(327, 22, MyActionType.Stun)]
    public void A_throw_does_what_its_files_say(int weapon, int damage, MyActionType? status) =>
        Try(weapon, 5, damage, 1, status, () => Press(ReqType.GAME_BTN_THROW_UP));

    /// <summary>
    /// One more stands in reach than the swing may hit, so somebody has to be left out, and it must
    /// be the farthest rather than the last in the list.
    /// </summary>
    [Fact]
    public void A_swing_hits_the_three_nearest_of_those_before_it()
    {
        Put(anna, middle);
        Arm(301);
        var side = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Faction == Ben.Faction).ToList();
        // With three or fewer nobody would be left over, and the order would prove nothing.
        Assert.Equal(4, side.Count);
        // Whoever comes first in the match stands farthest away.
        match.Scheduler.Post(() =>
        {
            // The first one (i = 0) stands at (-0.45, 1.2), about 1.28 cells away, and the last (i
            // = 3) at (0.45, 0.75), about 0.87 away. Moving them and striking in one posted action
            // leaves no step in between in which they could shift.
            foreach (var (i, toy) in side.Index()) match.Movement.SetPos(toy, middle + new Vector3(0.3f * i - 0.45f, 0, 1.2f - 0.15f * i));
            match.Buttons.AttackUp(Anna, Quaternion.Identity, isAimed: true);
        });
        world.Run(0.5);
        Assert.Equal([false, true, true, true], side.Select(toy => Lost(toy) > 0));
    }

    /// <summary>
    /// Weapon 0 stands for no weapon: Arm is skipped and the blow is struck with what Tidy leaves
    /// her.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(301)]
    [InlineData(302)]
    [InlineData(303)]
    [InlineData(304)]
    [InlineData(305)]
    [InlineData(309)]
    [InlineData(312)]
    public void No_blow_reaches_through_a_wall(int weapon)
    {
        // One cell thick.
        var (left, right) = (new Vector3(-5.9f, 0, 3), new Vector3(-4.1f, 0, 3));
        Tidy();
        if (weapon > 0) Arm(weapon);
        // The two stand 1.8 cells apart with the wall between them.
        Assert.Equal(0, Strike(left, right));
        // And a thin one
        Assert.Equal(0, Strike(new(-11, 0, 1), new(-11, 0, 2.6f)));
        // The counter-check: on the same side of the wall, 1.1 cells apart, the same weapon must
        // hurt. Without it the zeros above would also come from a weapon that doesn't strike at
        // all. The zeros matter here too, for losses add up from one strike to the next.
        Assert.InRange(Strike(left, left - new Vector3(1.1f, 0, 0)), 1, 100);
    }

    [Fact]
    public void A_crate_is_hit_at_its_corner_too()
    {
        const int Crate = 900;
        var crate = match.Game.GetEntities<FixtureEntity>().First(thing => thing.Info.ClassId == Crate && thing.Pos.X is > -7 and < 0);
        // She stands 0.8 off on both axes, about 1.13 cells from the centre, and strikes
        // diagonally. What Strike returns is Ben's loss and is dropped, because here the crate's
        // own health decides.
        Strike(crate.Pos + new Vector3(0.8f, 0, 0.8f), crate.Pos);
        Assert.True(crate.Health < CharacterEntity.FullHp);
    }

    /// <summary>What Ben loses, who may stand where the blow is meant.</summary>
    int Strike(Vector3 from, Vector3 at)
    {
        // The two places must differ, as the direction of the blow is taken from one to the other.
        // The button is held for 0.1 seconds, and the 1.5 afterwards leave time for the blow to
        // land. Nobody is healed here, so the result includes what Ben has lost before.
        Put(anna, from);
        Put(ben, at);
        match.Scheduler.Post(() => match.Buttons.AttackDown(Anna, Space.LookAlong(at - from), isAimed: true));
        world.Run(0.1);
        match.Scheduler.Post(() => match.Buttons.AttackUp(Anna, Space.LookAlong(at - from), isAimed: true));
        world.Run(1.5);
        return Lost(Ben);
    }

    /// <summary>Else some client would see a fist on its spring for ever.</summary>
    [Fact]
    public void Everybody_is_told_that_a_part_is_back_before_its_weapon_leaves_the_hand()
    {
        var fist = Arm(307);
        // At speed 1 a flight of length 9 is nowhere near its end when the weapon's actions are
        // stopped in the same posted action, so the part is surely still out.
        var flight = new WeaponPartFlyActionEntity { Rot = Quaternion.Identity, Speed = 1, MaxLength = 9 };
        match.Scheduler.Post(() =>
        {
            match.Actions.Start(fist, flight);
            match.Actions.StopAll(fist, MyActionType.WeaponArmed);
        });
        world.Run(0.2);
        // Ben, who merely watches, must be told. The first end message about this weapon has to
        // carry the flight's cookie; if another action's end came first, this would fail.
        Assert.Equal(flight.Cookie, ben.Told<ActionEndMsg>().First(end => end.EntityId == fist.Id).EndInfo!.Cookie);
    }

    [Fact]
    public void A_bomb_flies_over_the_box_at_the_throwers_feet()
    {
        Face(4);
        Arm(308);
        // The box lies 0.3 cells along the line of the throw. A bomb that burst on it would go off
        // next to Anna, so her loss of 0 is as important as Ben's 34.
        Lay(310, middle + new Vector3(0, 0, 0.3f));
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1.5);
        Assert.Equal((0, 34), (Lost(Anna), Lost(Ben)));
        // What it does counts for the weapon, which learns from it.
        Assert.Equal(308, match.Seats.FindPlayer(Anna)!.LastHitWeaponClassId);
    }

    [Fact]
    public void A_bubble_bears_one_slap_but_not_two()
    {
        Face(1);
        Arm(305);
        Tap();
        world.Run(0.5);
        Arm(303);
        // The value is what must be true after the slap: the first leaves the bubble whole, the
        // second pops it. The check before each slap makes sure that there was still a bubble to
        // hit.
        foreach (var bears in new[] { true, false })
        {
            Assert.NotNull(match.Protection.BubbleOf(Ben));
            Tap();
            world.Run(0.5);
            Assert.Equal(bears, match.Protection.BubbleOf(Ben) != null);
        }
    }

    /// <summary>Clients show him in the bubble, and he is hit where he is seen.</summary>
    [Fact]
    public void A_bubble_stops_whoever_is_pushed_into_it()
    {
        Face(3);
        Arm(305);
        Tap();
        world.Run(0.4);
        // The direction runs from Ben to Anna, so he is driven towards the bubble that is on its
        // way to him.
        match.Scheduler.Post(() => match.Statuses.Start(21013, Ben, Anna, dir: Space.Normal(Anna.Pos - Ben.Pos)));
        // Going step by step gives his place in the very step in which the bubble has him. After a
        // longer run one couldn't tell whether he had slid on inside it. The limit of 30 keeps the
        // loop from running for ever if he is never caught.
        for (var step = 0; step < 30 && match.Protection.BubbleOf(Ben) == null; step++) world.Step();
        var caught = Ben.Pos;
        world.Run(0.5);
        Assert.NotNull(match.Protection.BubbleOf(Ben));
        Assert.Equal(caught, Ben.Pos);
    }

    [Fact]
    public void Nobody_stays_caught_in_a_bubble_that_pops_before_it_has_closed()
    {
        Face(1);
        Arm(305);
        Tap();
        // The blow has to fall in the short time between the start of the status and the closing
        // of the bubble, so the loop stops at the first step that shows the status.
        for (var step = 0; step < 30 && !Ben.IsRunning(MyActionType.CoveredByBubble); step++) world.Step();
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, Mate, 20));
        world.Run(0.1);
        // Both have to go: a status that outlived its bubble would hold Ben with nothing left to
        // pop.
        Assert.DoesNotContain(match.Game.EntityDict.Values, entity => entity is BubbleEntity);
        Assert.False(Ben.IsRunning(MyActionType.CoveredByBubble));
    }

    /// <summary>A gun full of bubbles would lock him up until it is empty.</summary>
    [Theory]
    [InlineData(3, 1.8f)]
    [InlineData(2, 0.5f)]
    public void Whoever_comes_out_of_a_bubble_stays_free_for_a_while_but_feels_the_next(int shots, float pushedOutAfter)
    {
        Face(1);
        Arm(305);
        // Both count steps over all the shots together. Free steps count from the first catch on,
        // so the flight of the first bubble isn't taken for freedom.
        var (caught, free) = (0, 0);
        for (var shot = 1; shot <= shots; shot++)
        {
            Tap();
            for (var step = 0; step < 1.4 * PracticeServer.StepsPerSecond; step++)
            {
                world.Step();
                if (match.Protection.BubbleOf(Ben) == null)
                {
                    if (caught > 0) free++;
                    continue;
                }
                caught++;
                // The push is posted once, in the step in which the time caught reaches the given
                // length. With two shots and 0.5, 2.8 seconds are watched, of which about 0.5 may
                // be spent in a bubble.
                if (caught == (int)(pushedOutAfter * PracticeServer.StepsPerSecond))
                    match.Scheduler.Post(() => match.Statuses.Start(21011, Ben, Anna));
            }
            // A bubble that doesn't catch him still does its 10, so the loss grows evenly: 10, 20,
            // 30.
            Assert.Equal(10 * shot, Lost(Ben));
        }
        // The sum covers all the shots, so a second catch would push it past the tolerance of 0.1
        // seconds.
        Assert.Equal(pushedOutAfter, caught / (float)PracticeServer.StepsPerSecond, 0.1f);
        Assert.True(free > 1.5 * PracticeServer.StepsPerSecond);
        Assert.Empty(world.Log);
    }

    /// <summary>Whoever has thrown it has it again.</summary>
    [Fact]
    public void A_slipper_hits_on_its_way_out_and_on_its_way_back()
    {
        Face(4);
        var slipper = Arm(304);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.7);
        // On the way out it has hit once for 15, and -1 means that her hand is empty while it
        // flies.
        Assert.Equal((15, -1), (Lost(Ben), Anna.Weapon));
        // Else those who watch see it drop to the floor.
        Assert.True(slipper.ActionHandler!.Find<WeaponFlyActionEntity>()!.Penetrate);
        world.Run(1);
        // The way back adds another 15, and the same slipper is in her hand again without her
        // doing anything.
        Assert.Equal((30, slipper.Id, 90), (Lost(Ben), Anna.Weapon, slipper.Quality));
        // It flies in a bow, but pushes him along the floor.
        Assert.Equal(Anna.Pos.Y, Ben.Pos.Y, 0.001f);
    }

    [Fact]
    public void The_third_slap_counts_if_it_follows_soon()
    {
        Arm(303);
        // The damages are running totals. The slaps do 8, 8, 15, 8, 8, 8: the third is the strong
        // one and the fourth begins a new count. The sixth would be the third of that count, but
        // the pause of 2.5 seconds before it has broken the row, so it does 8 as well.
        foreach (var (pause, damage) in new[] { (0.8, 8), (0.8, 16), (0.8, 31), (0.8, 39), (2.5, 47), (0.8, 55) })
        {
            Face(1);
            Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(pause);
            Assert.Equal(damage, Lost(Ben));
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_gun_shoots_until_it_is_empty_and_is_thrown_then(bool atAPlace)
    {
        var gun = (WeaponWithBulletEntity)Arm(305);
        Put(anna, middle);
        Put(ben, middle + 9 * Vector3.UnitX);
        for (var shot = 1; shot <= 6; shot++)
        {
            Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(1.5);
            // The magazine is kept as a share of 10000, not as a number of shots. Adding 5000
            // rounds to the nearest shot: about 8334 after the first one gives 55004 / 10000,
            // which is 5.
            Assert.Equal(6 - shot, (gun.Bullet * 6 + 5000) / 10000);
            Assert.Equal(gun.Bullet, anna.Game.Find<WeaponWithBulletEntity>(gun.Id)!.Bullet);
        }
        // The seventh press finds the gun empty and must throw it, whether the client names a
        // target place or just lets go of the button. Afterwards the gun is gone from the match,
        // not left on the floor.
        if (atAPlace) anna.Send(ReqType.GAME_BTN_ATTACK_AIM_UP, new AttackBtnAimRequest { Pos = Anna.Pos, TargetPos = Ben.Pos });
        else Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1);
        Assert.False(match.Game.HasEntity(gun.Id));
        Assert.Empty(world.Log);
    }

    /// <summary>Held for a while, the bow aims, farther than it shoots at once.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(133)]
    public void A_bow_that_is_held_aims(int delay)
    {
        world.Network.SetConditions(delay);
        Arm(306);
        Put(anna, middle);
        Put(ben, middle + 8 * Vector3.UnitX);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.8);
        // The client's copy is asked, since the player lets go according to what he sees. With a
        // delay it starts to aim later than the server.
        Assert.True(anna.Me!.IsRunning(MyActionType.Aim));
        ShootAt(Ben);
        world.Run(1.2);
        // A tapped bow does 17, so 24 shows that this was the aimed shot.
        Assert.Equal(24, Lost(Ben));
        Assert.False(Anna.IsRunning(MyActionType.Aim));
        Assert.Empty(world.Log);
    }

    /// <summary>Whenever it is let go, there is one shot, and nobody goes on aiming with his finger off the key.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(67)]
    [InlineData(133)]
    public void Letting_go_of_a_bow_shoots_once(int delay)
    {
        world.Network.SetConditions(delay);
        var bow = (WeaponWithBulletEntity)Arm(306);
        Put(ben, middle + 9 * Vector3.UnitX);
        Put(anna, middle);
        // The button is held a little longer each round, from 0.2 seconds on, so that letting go
        // falls before, around and after the moment when aiming begins. The magazine is filled up
        // again each time, which lets every round expect the same rest.
        for (var held = 0.2; held < 0.7; held += 0.1)
        {
            match.Scheduler.Post(() => bow.Bullet = CharacterEntity.FullHp);
            Press(ReqType.GAME_BTN_ATTACK_DOWN);
            world.Run(held);
            // The client sends a different message depending on whether it sees itself aiming.
            // Under delay that may no longer match the server's state, and this is the case the
            // test is after.
            if (anna.Me!.IsRunning(MyActionType.Aim)) ShootAt(Ben);
            else Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(2.5);
            // No shot would leave the magazine full, and a second one would take it below 8000.
            Assert.Equal(8000, bow.Bullet);
            Assert.False(Anna.IsRunning(MyActionType.Aim));
        }
    }

    [Fact]
    public void Who_stops_aiming_can_let_go_without_a_shot()
    {
        var bow = (WeaponWithBulletEntity)Arm(306);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.6);
        // The exit must have arrived before the button goes up, hence the 0.3 seconds between
        // them. The release then finds nobody aiming and may neither take a bullet nor start a
        // skill.
        anna.Send(ReqType.GAME_BTN_AIM_EXIT, new GameRequestData());
        world.Run(0.3);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1);
        Assert.Equal((CharacterEntity.FullHp, null), (bow.Bullet, match.Skills.Find(bow)));
        Assert.False(Anna.IsRunning(MyActionType.Aim));
    }

    /// <summary>Then he would stand there aiming, and couldn't walk.</summary>
    [Fact]
    public void Who_is_flattened_while_he_aims_can_let_go()
    {
        Arm(306);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.6);
        match.Scheduler.Post(() => match.Statuses.Start(21005, Anna, Ben));
        world.Run(0.3);
        // Being flattened doesn't end the aiming by itself. That is the state the release has to
        // get her out of, so it is checked first.
        Assert.True(Anna.IsRunning(MyActionType.Aim));
        ShootAt(Ben);
        world.Run(0.3);
        Assert.False(Anna.IsRunning(MyActionType.Aim));
    }

    /// <summary>Whether his link breaks, he comes on another one, or a robot plays on for him.</summary>
    [Theory]
    [InlineData(306)]
    [InlineData(309)]
    public void Nothing_is_held_up_by_somebody_who_is_gone(int weapon)
    {
        // Three ways of going are tried in turn, and after each she must be able to hold the
        // weapon up again, or the next one would test nothing.
        var held = Arm(weapon);
        Put(anna, middle);
        Hold();
        anna.Leave();
        AssertDown();
        anna.Enter();
        Hold();
        // The server hasn't noticed yet that the old link is broken.
        new MatchClient(anna.Player).Enter();
        AssertDown();
        anna.Enter();
        Hold();
        match.Scheduler.Post(() => match.Seats.Leave(match.Seats.FindPlayer(Anna)!));
        AssertDown();

        void Hold()
        {
            Press(ReqType.GAME_BTN_ATTACK_DOWN);
            world.Run(0.8);
            Assert.True(IsUp());
        }

        void AssertDown()
        {
            world.Run(0.5);
            Assert.False(IsUp());
        }

        // Holding shows in two ways: a bow as the aiming of the character, a lid as a skill that
        // runs on the weapon.
        bool IsUp() => Anna.IsRunning(MyActionType.Aim) || match.Skills.Find(held) != null;
    }

    /// <summary>A held lid stops five blows of a pan from the front, and none from behind.</summary>
    [Fact]
    public void A_lid_protects_from_the_front_until_it_breaks()
    {
        var lid = (WeaponShieldEntity)Arm(309);
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.3);
        // Anna looks along +Z, so a blow that travels along -Z meets her from the front. The pan's
        // 15 come off the lid's 40 and leave 25, and she is neither hurt nor moved.
        Blow(-Vector3.UnitZ);
        Assert.Equal((0, 25), (Lost(Anna), lid.ShieldQuality));
        Assert.InRange(Vector3.Distance(middle, Anna.Pos), 0, 0.01f);
        Blow(Vector3.UnitZ);
        Assert.Equal(15, Lost(Anna));

        // Dizzy again at once he can't be.
        world.Run(1.6);
        // The blow of 15 meets 10 + 1 on the lid. The 4 that are left over reach Anna, who had
        // lost 15 from behind: 19 in all.
        match.Scheduler.Post(() => lid.SetShieldQuality(10));
        Blow(-Vector3.UnitZ);
        // It has mended itself by one meanwhile.
        Assert.Equal((19, 0), (Lost(Anna), lid.ShieldQuality));
        Assert.True(Anna.IsRunning(MyActionType.Stun));
        // The button is still down: it goes up again by itself, whole.
        world.Run(2);
        // Server and client each work out the quality for themselves and must agree. Passing null
        // leaves out the properties of a kit.
        Assert.Equal((40, 40), (lid.CalcShieldQuality(null), anna.Game.Find<WeaponShieldEntity>(lid.Id)!.CalcShieldQuality(null)));
        Assert.Equal(13090, match.Skills.Find(lid)?.Info.ClassId);
        anna.Leave();
        world.Run(1);
        Assert.Null(match.Skills.Find(lid));
        Assert.Empty(world.Log);

        void Blow(Vector3 dir)
        {
            // Her rotation is set anew in the same action, since otherwise front and back would
            // depend on how she was last turned. The blow starts 0.7 cells before her, against its
            // own direction, and counts as Ben's.
            match.Scheduler.Post(() =>
            {
                Anna.Rot = Quaternion.Identity;
                match.Skills.Spawn(13010, Anna.Pos - dir * 0.7f, Base.Space.LookAlong(dir), Ben);
            });
            world.Run(0.4);
        }
    }

    /// <summary>The second punch waits for the end of the first, and isn't meant for what he has run over by then.</summary>
    [Fact]
    public void A_lid_that_is_taken_between_two_punches_stays_down()
    {
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.2);
        // This press and its release come while the first punch is still running, so they have to
        // wait. By the time they are due, the lid is in her hand, and they mustn't raise it.
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        var lid = Arm(309);
        Assert.Equal(lid.Id, Anna.Weapon);
        world.Run(0.5);
        Assert.Null(match.Skills.Find(lid));
    }

    /// <summary>The same button throws a weapon and dives for one.</summary>
    [Theory]
    [InlineData(0.15)]
    [InlineData(0.25)]
    public void Throwing_twice_is_one_throw_and_diving_twice_one_dive(double pause)
    {
        Put(anna, middle);
        Arm(301);
        PressTwice();
        // The hand is empty after the first press, so the second could pass for a dive. That she
        // hasn't moved shows that it was dropped.
        Assert.Equal((-1, middle), (Anna.Weapon, Anna.Pos));

        Tidy();
        // Now it is the other way round: the first press dives for the pan 1.3 cells away, and the
        // second mustn't throw it at once.
        var pan = Lay(301, middle + 1.3f * Vector3.UnitZ);
        PressTwice();
        Assert.Equal(pan.Id, Anna.Weapon);

        void PressTwice()
        {
            Press(ReqType.GAME_BTN_THROW_UP);
            world.Run(pause);
            Press(ReqType.GAME_BTN_THROW_UP);
            world.Run(1);
        }
    }

    /// <summary>The press itself isn't told of as long as there is something in the hand.</summary>
    [Theory]
    [InlineData(0.1)]
    [InlineData(0.25)]
    public void A_punch_that_is_pressed_during_a_throw_follows_it(double pause)
    {
        Face(4);
        Tidy();
        Arm(301);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(pause);
        // What came before is cleared away, so a punch found below can only have followed this
        // press. It must be the character's own skill, as the pan has left the hand by then.
        anna.Pushed.Clear();
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        Assert.Contains(anna.Told<SkillActionMsg>(), skill => skill.Skill!.Info.ClassId == Anna.CharacterInfo.DefSkillId);
    }

    [Fact]
    public void A_blow_and_a_throw_that_are_pressed_right_after_a_dodge_and_a_blow_follow_them()
    {
        Face(4);
        Tidy();
        Arm(301);
        match.Scheduler.Post(() => match.Buttons.Skill(Anna, 1, Quaternion.Identity));
        world.Run(0.05);
        anna.Pushed.Clear();
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.45);
        Assert.Contains(anna.Told<SkillActionMsg>(), skill => skill.Skill!.Info.ClassId == 13010);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.45);
        // The throw is still running 0.45 seconds after its press, because it had to wait for the
        // blow to end.
        Assert.True(Anna.IsRunning(MyActionType.Throw));
    }

    [Fact]
    public void A_pan_that_is_taken_between_a_punch_and_a_dive_stays_in_the_hand()
    {
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.1);
        // With an empty hand this button asks for a dive, which waits for the punch. The pan
        // arrives in the meantime, and the waiting press mustn't turn into a throw.
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.05);
        var pan = Arm(301);
        world.Run(1);
        Assert.Equal(pan.Id, Anna.Weapon);
    }

    [Fact]
    public void Who_hides_in_a_box_bursts_out_of_it()
    {
        var box = (WeaponBreakableEntity)Arm(310);
        Face(1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.3);
        Assert.True(anna.Me!.IsRunning(MyActionType.Covered));
        // The blow is spawned right where she is, so it can't miss. The box takes it and drops to
        // 5000, and she loses nothing.
        match.Scheduler.Post(() => match.Skills.Spawn(13010, Anna.Pos, Quaternion.Identity, Ben));
        world.Run(0.4);
        Assert.Equal((0, 5000), (Lost(Anna), box.Health));

        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        // Bursting out hurts Ben, and the box stays in her hand for another time.
        Assert.Equal((22, box.Id, false), (Lost(Ben), Anna.Weapon, Anna.IsRunning(MyActionType.Covered)));
        Assert.Empty(world.Log);
    }

    /// <summary>The press waits for the end of the dodge.</summary>
    [Fact]
    public void Who_dodges_under_a_box_can_burst_out_of_it_afterwards()
    {
        Arm(310);
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        match.Scheduler.Post(() => match.Buttons.Skill(Anna, 1, Quaternion.Identity, isAimed: true));
        world.Run(0.15);
        // Both must be running at once, or the press below would not fall into the dodge and would
        // have nothing to wait for.
        Assert.True(Anna.IsRunning(MyActionType.Roll) && Anna.IsRunning(MyActionType.Covered));
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        Assert.False(Anna.IsRunning(MyActionType.Covered));
        Assert.Equal(13100, match.Skills.Find(match.Holding.HeldWeapon(Anna)!)?.Info.ClassId);
    }

    [Theory]
    [InlineData(301, true, 24)]
    [InlineData(308, true, 34)]
    [InlineData(310, true, 18)]
    [InlineData(305, false, 10)]
    [InlineData(306, false, 17)]
    public void A_hair_dryer_turns_round_what_flies(int weapon, bool isThrown, int damage)
    {
        Face(4);
        Arm(311);
        var flying = (WeaponEntity)EntityFactory.Create(match.Game, weapon, Ben.Pos, Quaternion.Identity)!;
        // The weapon has to be in the match before Ben can hold it, and in his hand before he can
        // use it. He is turned by 180 degrees to face Anna.
        match.Scheduler.Post(() =>
        {
            match.Add(flying);
            match.Holding.Equip(Ben, flying);
            if (isThrown) match.Buttons.Throw(Ben, Space.Rotation(0, 180, 0), isAimed: true);
            else match.Skills.Start(Ben, weapon == 305 ? 13050 : 13062, Space.Rotation(0, 180, 0), weapon: flying);
        });
        // Anna presses when the thing is already in the air, a shot being given a little longer
        // than a throw. Ben then takes the damage that was meant for her: 10 for the bubble and 17
        // for the arrow, as when he is shot at himself.
        world.Run(isThrown ? 0.1 : 0.2);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(2);
        Assert.Equal((0, damage), (Lost(Anna), Lost(Ben)));
        Assert.Empty(world.Log);
    }

    /// <summary>What is turned round as soon as it appears doesn't catch her all the same.</summary>
    [Fact]
    public void Nobody_can_blow_a_bubble_into_the_wind_of_a_hair_dryer()
    {
        Face(0.9f);
        Arm(311);
        var gun = (WeaponEntity)Lay(305, Ben.Pos);
        // Here the wind blows first, and the bubble appears in it 0.1 seconds later, with less
        // than a cell between the two.
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        match.Scheduler.Post(() =>
        {
            match.Holding.Equip(Ben, gun);
            match.Skills.Start(Ben, 13050, Space.Rotation(0, 180, 0), weapon: gun);
        });
        world.Run(1);
        Assert.Equal(0, Lost(Anna));
        Assert.False(Anna.IsRunning(MyActionType.CoveredByBubble));
    }

    [Fact]
    public void A_pump_gives_a_friend_what_it_takes_from_an_enemy()
    {
        var pump = Arm(312);
        Face(1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1.5);
        Assert.True(pump.IsRunning(MyActionType.WeaponSyringeFull));
        var friend = Mate;
        // Health is kept as a share of FullHp, so 20 points are converted with the friend's own
        // maximum: with a MaxHp of 100 they would be a fifth of FullHp. Both are set to 1000 below
        // so that there is room for the cure.
        var cure = CharacterEntity.FullHp * 20 / friend.GetProp(PropType.MaxHp);
        match.Scheduler.Post(() =>
        {
            (friend.Hp, Anna.Hp) = (1000, 1000);
            match.Movement.SetPos(friend, middle + 3 * Vector3.UnitX);
        });
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1.5);
        // Ben's loss is still the 12 of the first press, so the second one went to the friend and
        // not to him, though he stands nearer.
        Assert.Equal((12, 1000 + cure), (Lost(Ben), friend.Hp));
        Assert.False(pump.IsRunning(MyActionType.WeaponSyringeFull));
    }

    [Fact]
    public void A_full_pump_is_there_for_whoever_comes_when_its_holder_has_fallen()
    {
        var pump = Arm(312);
        Face(1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1.5);
        Assert.True(pump.IsRunning(MyActionType.WeaponSyringeFull));
        match.Scheduler.Post(() => Anna.Hp = 0);
        world.Run(0.5);
        // Standing where the pump lies is enough to take it up.
        Put(ben, pump.Pos);
        Assert.Equal(pump.Id, Ben.Weapon);
    }

    // Without the kit none of these would do so much.
    [Theory]
    [InlineData(8005, 301, 1.2f, 16)]
    [InlineData(8010, 307, 4, 15)]
    [InlineData(8015, 313, 5.9f, 24)]
    [InlineData(8020, 304, 3, 5)]
    public void A_kit_of_the_seat_counts(int kit, int weapon, float distance, int damage)
    {
        // The kit is fitted before Try arms her. With anyEffect neither push nor status is looked
        // at, so the 0 and the null are mere fillers. Two rows show more reach: weapon 307 does
        // its 15 at 4 cells instead of 2.5, and 313 its 24 at 5.9 instead of 3.
        Fit(weapon, kit);
        Try(weapon, distance, damage, 0, null, Tap, anyEffect: true);
    }

    [Fact]
    public void The_small_slipper_spares_whom_the_large_one_has_hit()
    {
        // At three cells the same kit does 5. Here 9 must stand alone, with no second hit added to
        // it.
        Fit(304, 8020);
        Try(304, 1, 9, 0, null, Tap, anyEffect: true);
    }

    [Fact]
    public void Popcorn_pops_several_times()
    {
        // The 28 is the sum of the pops, against 34 for the single bang of the plain bomb.
        Fit(308, 8022);
        Try(308, 4, 28, 0, null, () => Press(ReqType.GAME_BTN_THROW_UP), anyEffect: true);
    }

    [Fact]
    public void Kits_make_guards_stronger()
    {
        Fit(309, 8011);
        Fit(310, 8012);
        var lid = (WeaponShieldEntity)Arm(309);
        world.Run(2.5);
        // Her own properties bring the kit into the sum: 52 instead of the 40 that a lid has
        // without them. The box carries its share in its own BattleProps instead.
        Assert.Equal(52, lid.CalcShieldQuality(Anna.PropDict));
        Assert.Equal(39, Arm(310).BattleProps![PropType.MaxHp]);
    }

    /// <summary>Its rest is short without a kit, too: what it waits for is energy.</summary>
    [Fact]
    public void A_turbo_fan_needs_less_energy()
    {
        Fit(311, 8013);
        var dryer = (WeaponChargeEntity)Arm(311);
        Tap();
        world.Run(0.5);
        // The exact figure holds because the energy is read half a second after the tap, before
        // any of it has come back.
        Assert.Equal(dryer.ChargeInfo.MaxEnegy - 80, dryer.Enegy);
    }

    /// <summary>One weapon in the hand, and another one put away.</summary>
    (GameEntity Held, GameEntity Spare) ArmTwice(int held, int spare)
    {
        var first = Arm(held);
        Put(anna, middle);
        // The limit has to be lifted before the second weapon is laid at her feet, because she
        // takes it up as the world runs on.
        match.Game.Players[Anna.PlayerID].IsLimitSwitch = false;
        var second = Lay(spare, Anna.Pos);
        world.Run(0.2);
        return (first, second);
    }

    /// <summary>Two in turn hit no more often than the better one alone.</summary>
    [Fact]
    public void A_second_weapon_is_put_away_and_can_be_changed_for_the_first()
    {
        var (pan, slipper) = ArmTwice(301, 304);
        Assert.Equal((pan.Id, slipper.Id), (Anna.Weapon, Anna.SpareWeapon));

        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        // Asked for in the middle of a blow, the change waits: after 0.6 seconds the pan is still
        // in her hand, after 1.4 the two have changed places, on the client too.
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(0.5);
        Assert.Equal(pan.Id, Anna.Weapon);
        world.Run(0.8);
        Assert.Equal((slipper.Id, pan.Id), (Anna.Weapon, Anna.SpareWeapon));
        Assert.Equal((slipper.Id, pan.Id), (anna.Me!.Weapon, anna.Me.SpareWeapon));

        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.3);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(0.3);
        // The slipper was on its way out of the hand when she asked, so the pan moves up and
        // nothing is left to put away.
        Assert.Equal((pan.Id, -1), (anna.Me.Weapon, anna.Me.SpareWeapon));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Whoever_asks_for_the_other_weapon_as_he_hits_and_hits_on_hits_with_that()
    {
        var (mallet, pan) = ArmTwice(302, 301);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        // The mallet's blow has been told by now and is cleared away. Of the twenty presses that
        // follow within two seconds, one single skill may come, and it must be the pan's.
        anna.Pushed.Clear();
        for (var i = 0; i < 20; i++)
        {
            world.Run(0.1);
            Press(ReqType.GAME_BTN_ATTACK_UP);
        }
        Assert.Equal((pan.Id, mallet.Id), (Anna.Weapon, Anna.SpareWeapon));
        Assert.Equal([13010], anna.Told<SkillActionMsg>().Select(skill => skill.Skill!.Info.ClassId));
    }

    /// <summary>The button was pressed for the lid.</summary>
    [Fact]
    public void Letting_go_of_a_lid_that_was_changed_for_a_pan_swings_nothing()
    {
        var (lid, pan) = ArmTwice(309, 301);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.5);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(1);
        // The change must be over before the button goes up, or the release would still belong to
        // the lid.
        Assert.Equal((pan.Id, lid.Id), (Anna.Weapon, Anna.SpareWeapon));
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.2);
        Assert.Null(match.Skills.Find((WeaponEntity)pan));
    }

    /// <summary>What a burst bomb leaves goes away with its own skill.</summary>
    [Fact]
    public void Feet_stick_in_foam_as_long_as_it_lies_there()
    {
        Put(ben, middle + 3 * Vector3.UnitZ);
        match.Scheduler.Post(() => match.Skills.Spawn(20090, middle - 4 * Vector3.UnitZ, Quaternion.Identity, Anna));
        world.Run(1.2);
        var foam = match.Game.GetEntities<MatterRegionEntity>().Single();
        Assert.True(foam.IsRunning(MyActionType.MatterRegionSkill));
        // Ben stands three cells beyond the foam and is free, so what catches him below is the
        // place and not the burst.
        Assert.False(Ben.IsRunning(MyActionType.FreezeSpeed));
        Put(ben, middle);
        world.Run(0.6);
        Assert.True(Ben.IsRunning(MyActionType.FreezeSpeed));
        world.Run(8);
        // Region and skill must both be gone from the server, and the region from the client too,
        // or it would go on showing foam where nobody sticks.
        Assert.DoesNotContain(match.Game.EntityDict.Values, entity => entity is MatterRegionEntity or SkillEntity);
        Assert.Empty(anna.Game.GetEntities<MatterRegionEntity>());
        Assert.Empty(world.Log);
    }

    /// <summary>Whoever holds a bomb is hit with it.</summary>
    [Fact]
    public void A_bomb_goes_off_in_the_hand()
    {
        var bomb = Arm(308);
        Face(1.1f);
        match.Scheduler.Post(() => match.Skills.Start(Ben, Ben.CharacterInfo.DefSkillId, Space.Rotation(0, 180, 0)));
        world.Run(0.5);
        // The bomb outlasts the first punch, which shows that it takes the second to set it off.
        Assert.True(match.Game.HasEntity(bomb.Id));
        world.Run(0.5);
        match.Scheduler.Post(() => match.Skills.Start(Ben, Ben.CharacterInfo.DefSkillId, Space.Rotation(0, 180, 0)));
        world.Run(0.6);
        Assert.False(match.Game.HasEntity(bomb.Id));
        // Two fists and the bang; he who made it go off has half of it.
        Assert.Equal((8 + 8 + 34, 17), (Lost(Anna), Lost(Ben)));
        Assert.Empty(world.Log);
    }

    /// <summary>Whatever the network does.</summary>
    void Try(int weapon, float distance, int damage, float push, MyActionType? status, Action press, bool anyEffect = false)
    {
        // Both rounds run in the same match, so the second has to find everything as the first
        // did: places swept, both healed on server and client, a fresh weapon in the hand.
        foreach (var delay in new[] { 0, 133 })
        {
            world.Network.SetConditions(delay);
            Sweep();
            Face(distance);
            match.Scheduler.Post(() => Ben.Hp = CharacterEntity.FullHp);
            Toy(anna, ben).Hp = CharacterEntity.FullHp;
            var own = Arm(weapon);
            // A delay of 133 gives 0.266 seconds, the way there and back, so that the client knows
            // of its weapon before it presses. His place is noted after that, so the push is
            // measured from where he really stands.
            world.Run(delay / 500.0);
            var before = Ben.Pos;
            press();
            // The world runs for 80 steps while Ben is watched for the listed statuses. With an
            // empty list there is nothing to find, which is why such callers expect null.
            var seen = Suffers(steps: 80, anyEffect ? [] : [MyActionType.Stun, MyActionType.CoveredByBubble, MyActionType.FreezeSpeed]);
            // What falls out of a crate hops to him and lets him grow.
            Assert.InRange(Lost(Ben), damage, damage + (Ben.Exp > 0 ? 1 : 0));
            Assert.Equal(Ben.Hp, Toy(anna, ben).Hp);
            Assert.Equal(status, seen);
            if (!anyEffect) Assert.Equal(push, Vector3.Distance(before, Ben.Pos), 0.05f);
            match.Scheduler.Post(() => match.Remove(own));
            // Nobody is made dizzy twice in a row.
            world.Run(2);
        }
        Assert.Empty(world.Log);
    }

    void Tap()
    {
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        // One step keeps down and up apart, yet is too short for a bow to begin aiming.
        world.Step();
        Press(ReqType.GAME_BTN_ATTACK_UP);
    }
}
