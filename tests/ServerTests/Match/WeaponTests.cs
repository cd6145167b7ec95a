/*
 * Plays short duels between Anna and Ben on a simulated server and checks what weapons do to
 * health, position, status and the weapon in hand. A test places the toys, equips a weapon, sends
 * button presses from Anna's client or posts calls to match.Scheduler, and then advances the
 * world, because presses and posted calls take effect only as it runs. The asserts read the match
 * itself and, in places, the copy that a client holds, so they also cover what the server sends
 * out. CheckAttack is the common path for the tables of weapons and kits, and Tap is the shortest
 * attack. The helpers and clients used throughout are inherited from Duel.
 */
using System.Numerics;
using Base;
using Common;
using Server;

namespace ServerTests;

/// <summary>What each weapon does when its button is pressed and released.</summary>
public class WeaponTests : Duel
{
    // The skill that hits, the push in cells, the resulting status, and the number of hits.
    [Theory]
    [InlineData(303, 1, 13030, 0, null)]
    [InlineData(305, 3, 13053, 0, MyActionType.CoveredByBubble)]
    [InlineData(306, 4, 13064, 0, MyActionType.FreezeSpeed)]
    [InlineData(307, 2.5f, 13070, 2.5f, null)]
    [InlineData(309, 1, 13092, 1.2f, null)]
    [InlineData(311, 1.5f, 13110, 2.2f, null)]
    [InlineData(312, 1, 13120, 0, null)]
    [InlineData(313, 3, 13130, 0, null, 4)]
    public void Taps_have_the_configured_effects(int weapon, float distance, int skill, float push, MyActionType? status, int hits = 1) =>
        CheckAttack(weapon, distance, hits * DamageOf(skill), push, status, Tap);

    /// <summary>
    /// Each weapon is thrown from 5 cells away and must push Ben by one cell. The skill's damage is
    /// expected exactly once, so a throw that hit him a second time would fail.
    /// </summary>
    [Theory]
    [InlineData(303, 13031, MyActionType.Stun)]
    [InlineData(305, 13051, MyActionType.Stun)]
    [InlineData(309, 13091, MyActionType.Stun)]
    [InlineData(310, 13101, MyActionType.Stun)]
    [InlineData(327, 13271, MyActionType.Stun)]
    public void Throws_have_the_configured_effects(int weapon, int skill, MyActionType? status) =>
        CheckAttack(weapon, 5, DamageOf(skill), 1, status, () => Press(ReqType.GAME_BTN_THROW_UP));

    [Fact]
    public void A_swing_hits_the_three_nearest_toys_in_front()
    {
        Put(anna, middle);
        Equip(301);
        var side = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Faction == Ben.Faction).ToList();
        Assert.Equal(4, side.Count);
        // The toy that comes first in the match stands farthest away.
        match.Scheduler.Post(() =>
        {
            // The four toys stand at distances of about 1.28, 1.06, 0.91 and 0.87 cells, in match
            // order. A swing that took the first three it found would spare the last toy instead
            // of the first. Moving them and swinging in one callback leaves no step in which they
            // could walk away.
            foreach (var (i, toy) in side.Index()) match.Movement.SetPos(toy, middle + new Vector3(0.3f * i - 0.45f, 0, 1.2f - 0.15f * i));
            match.Buttons.AttackUp(Anna, Quaternion.Identity, isAimed: true);
        });
        world.Run(0.5);
        Assert.Equal([false, true, true, true], side.Select(toy => LostHealth(toy) > 0));
    }

    /// <summary>
    /// Weapon 0 stands for bare hands, which is why the weapons are removed first and nothing is
    /// equipped in that row.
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
    public void No_attack_reaches_through_a_wall(int weapon)
    {
        // The wall between these two positions is one cell thick.
        var (left, right) = (new Vector3(-5.9f, 0, 3), new Vector3(-4.1f, 0, 3));
        RemoveWeapons();
        if (weapon > 0) Equip(weapon);
        Assert.Equal(0, Attack(left, right));
        // This wall is a thin one.
        Assert.Equal(0, Attack(new(-11, 0, 1), new(-11, 0, 2.6f)));
        // This is the control: the same attack over 1.1 cells of open floor has to hurt. Without
        // it, the zeros above would also pass if the attack never took place.
        Assert.InRange(Attack(left, left - new Vector3(1.1f, 0, 0)), 1, 100);
    }

    [Fact]
    public void A_crate_can_be_hit_at_its_corner()
    {
        const int Crate = 900;
        var crate = match.Game.GetEntities<FixtureEntity>().First(entity => entity.Info.ClassId == Crate && entity.Pos.X is > -7 and < 0);
        // Anna stands 0.8 cells away along both axes, about 1.13 from the centre, and strikes
        // diagonally. Ben only marks the target here. His loss, which Attack returns, is ignored,
        // and the crate's own health is checked.
        Attack(crate.Pos + new Vector3(0.8f, 0, 0.8f), crate.Pos);
        Assert.True(crate.Health < CharacterEntity.FullHp);
    }

    /// <summary>Attacks towards a position where Ben stands, and returns how much health he loses.</summary>
    int Attack(Vector3 from, Vector3 at)
    {
        Put(anna, from);
        Put(ben, at);
        // Both the press and the release are sent because bare hands punch on the press, while a
        // pan swings on the release. Both carry the same direction, so the aim doesn't change in
        // between.
        match.Scheduler.Post(() => match.Buttons.AttackDown(Anna, Space.LookAlong(at - from), isAimed: true));
        world.Run(0.1);
        match.Scheduler.Post(() => match.Buttons.AttackUp(Anna, Space.LookAlong(at - from), isAimed: true));
        world.Run(1.5);
        return LostHealth(Ben);
    }

    /// <summary>If the weapon left the hand first, some clients would show the flying fist for ever.</summary>
    [Fact]
    public void Clients_learn_that_a_flying_part_is_back_before_its_weapon_leaves_the_hand()
    {
        var fist = Equip(307);
        var flight = new WeaponPartFlyActionEntity { Rot = Quaternion.Identity, Speed = 1, MaxLength = 9 };
        match.Scheduler.Post(() =>
        {
            // Both calls run in one callback, so no step passes between them and the flight can't
            // end by itself before the fist is disarmed.
            match.Actions.Start(fist, flight);
            match.Actions.StopAll(fist, MyActionType.WeaponArmed);
        });
        world.Run(0.2);
        // Only the first end message about the fist counts. If the armed state ended first, its
        // message would come first with another cookie.
        Assert.Equal(flight.Cookie, ben.Received<ActionEndMsg>().First(end => end.EntityId == fist.Id).EndInfo!.Cookie);
    }

    [Fact]
    public void A_bomb_flies_over_the_box_at_the_throwers_feet()
    {
        FaceOff(4);
        Equip(308);
        // The box stands 0.3 cells in front of Anna and Ben 4 cells away. A bomb that burst on the
        // box would hurt Anna, since an explosion also hurts its own side's holder, so her loss of
        // 0 shows that it flew over.
        Spawn(310, middle + new Vector3(0, 0, 0.3f));
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(1.5);
        Assert.Equal((0, DamageOf(13082)), (LostHealth(Anna), LostHealth(Ben)));
        // The damage counts for the weapon, which gains experience from it.
        Assert.Equal(308, match.Seats.FindPlayer(Anna)!.LastHitWeaponClassId);
    }

    [Fact]
    public void A_bubble_survives_one_slap_but_not_two()
    {
        FaceOff(1);
        Equip(305);
        Tap();
        world.Run(0.5);
        Equip(303);
        foreach (var survives in new[] { true, false })
        {
            // The bubble must still be there before each slap. Otherwise one that had ended by
            // itself would look as if the second slap had popped it.
            Assert.NotNull(match.Protection.FindBubble(Ben));
            Tap();
            world.Run(0.5);
            Assert.Equal(survives, match.Protection.FindBubble(Ben) != null);
        }
    }

    /// <summary>Clients show the toy in the bubble, so it has to be hit there.</summary>
    [Fact]
    public void A_toy_that_is_pushed_into_a_bubble_stops_there()
    {
        FaceOff(3);
        Equip(305);
        Tap();
        world.Run(0.4);
        // The status pushes Ben in the given direction, here towards Anna and the bubble that is
        // coming from her. The direction is worked out inside the callback, from the positions at
        // that moment.
        match.Scheduler.Post(() => match.Statuses.Start(21013, Ben, Anna, dir: Space.NormalizeOrZero(Anna.Pos - Ben.Pos)));
        // Stepping one at a time stops at the very step in which Ben is caught, so the position
        // recorded next is where the bubble took him. After 30 steps the loop gives up and the
        // assert on the bubble fails.
        for (var step = 0; step < 30 && match.Protection.FindBubble(Ben) == null; step++) world.Step();
        var caught = Ben.Pos;
        world.Run(0.5);
        Assert.NotNull(match.Protection.FindBubble(Ben));
        Assert.Equal(caught, Ben.Pos);
    }

    [Fact]
    public void A_bubble_catches_the_nearer_of_two_toys()
    {
        Put(anna, middle);
        Equip(305);
        var side = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Faction == Ben.Faction).ToList();
        match.Scheduler.Post(() =>
        {
            // The toy that is first in the list is about 1.12 cells away and the second about
            // 0.95. A bubble that took the first toy it found would catch the wrong one.
            match.Movement.SetPos(side[0], middle + new Vector3(0.5f, 0, 1));
            match.Movement.SetPos(side[1], middle + new Vector3(-0.3f, 0, 0.9f));
        });
        Tap();
        world.Run(0.5);
        Assert.Equal([side[1]], side.Where(toy => match.Protection.FindBubble(toy) != null));
    }

    [Fact]
    public void A_bubble_that_pops_before_it_has_closed_traps_nobody()
    {
        FaceOff(1);
        Equip(305);
        Tap();
        // The world advances only until the status begins, so that the damage falls into the short
        // time in which the bubble is still closing.
        for (var step = 0; step < 30 && !Ben.IsRunning(MyActionType.CoveredByBubble); step++) world.Step();
        match.Scheduler.Post(() => match.Damage.ApplyDamage(Ben, Mate, 20));
        world.Run(0.1);
        // Both halves are needed: the bubble has to be gone from the match, and Ben must not keep
        // the status of a bubble that no longer exists.
        Assert.DoesNotContain(match.Game.EntityDict.Values, entity => entity is BubbleEntity);
        Assert.False(Ben.IsRunning(MyActionType.CoveredByBubble));
    }

    /// <summary>Without a pause between two bubbles, a toy would be trapped until the bubble gun is empty.</summary>
    [Theory]
    [InlineData(3, 1.8f)]
    [InlineData(2, 0.5f)]
    public void A_toy_freed_from_a_bubble_cannot_be_trapped_again_for_a_while_but_still_takes_damage(int shots, float pushedOutAfter)
    {
        FaceOff(1);
        Equip(305);
        // Both count steps: caught those that Ben spends in a bubble, free those outside one after
        // he was first caught. Steps before the first catch count for neither.
        var (caught, free) = (0, 0);
        for (var shot = 1; shot <= shots; shot++)
        {
            Tap();
            for (var step = 0; step < 1.4 * PracticeServer.StepsPerSecond; step++)
            {
                world.Step();
                if (match.Protection.FindBubble(Ben) == null)
                {
                    if (caught > 0) free++;
                    continue;
                }
                caught++;
                // The counter grows by one per step in the bubble, so it equals this value just
                // once and a single push is posted. With 0.5, Ben is pushed out after half a
                // second in the bubble.
                if (caught == (int)(pushedOutAfter * PracticeServer.StepsPerSecond))
                    match.Scheduler.Post(() => match.Statuses.Start(21011, Ben, Anna));
            }
            // Each shot has to do its damage, including those that hit Ben while he can't be
            // trapped.
            Assert.Equal(shot * DamageOf(13053), LostHealth(Ben));
        }
        // A second capture would keep the counter growing beyond the moment of the push, so the
        // total must still match it to within a tenth of a second.
        Assert.Equal(pushedOutAfter, caught / (float)PracticeServer.StepsPerSecond, 0.1f);
        Assert.True(free > 1.5 * PracticeServer.StepsPerSecond);
        Assert.Empty(world.Log);
    }

    /// <summary>The slipper returns to the hand of its thrower.</summary>
    [Fact]
    public void A_slipper_hits_on_its_way_out_and_on_its_way_back()
    {
        FaceOff(4);
        var slipper = Equip(304);
        Press(ReqType.GAME_BTN_THROW_UP);
        // At this moment the slipper has passed Ben but hasn't come back, which the -1 for an
        // empty hand confirms. A longer wait would mix up the two hits.
        world.Run(0.7);
        var damage = DamageOf(13041);
        Assert.Equal((damage, -1), (LostHealth(Ben), Anna.Weapon));
        // Without this flag, other clients would show the slipper dropping to the floor.
        Assert.True(slipper.ActionHandler!.Find<WeaponFlyActionEntity>()!.Penetrate);
        world.Run(1);
        Assert.Equal((2 * damage, slipper.Id, 90), (LostHealth(Ben), Anna.Weapon, slipper.Quality));
        // It flies in a curve, but pushes Ben along the floor.
        Assert.Equal(Anna.Pos.Y, Ben.Pos.Y, 0.001f);
    }

    [Fact]
    public void The_third_of_three_quick_slaps_does_more_damage()
    {
        const int First = 13030, Second = 13033, Third = 13034;
        // The loop compares damage only, so it can tell the third slap from the others only if its
        // configured damage is larger.
        Assert.True(DamageOf(Third) > Math.Max(DamageOf(First), DamageOf(Second)));
        Equip(303);
        var damage = 0;
        // Each pause follows its slap. The fourth slap is a First again because the third
        // completes the series. The fifth is a Second, but the 2.5 seconds after it break the
        // series, so the sixth is a First and not a Third.
        foreach (var (pause, slap) in new[] { (0.8, First), (0.8, Second), (0.8, Third), (0.8, First), (2.5, Second), (0.8, First) })
        {
            // The toys are put back before each slap, so that a push from the previous one can't
            // take Ben out of reach. His lost health adds up over the whole loop.
            FaceOff(1);
            Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(pause);
            damage += DamageOf(slap);
            Assert.Equal(damage, LostHealth(Ben));
        }
    }

    [Theory, InlineData(false), InlineData(true)]
    public void An_empty_gun_is_thrown_instead_of_fired(bool isAimed)
    {
        var gun = (WeaponWithBulletEntity)Equip(305);
        Put(anna, middle);
        Put(ben, middle + 9 * Vector3.UnitX);
        for (var shot = 1; shot <= 6; shot++)
        {
            Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(1.5);
            // Bullet holds a share of a full gun, with 10000 for full, not a number of shots.
            // Adding 5000 before the integer division rounds to the nearest shot: after the first
            // one, 8333 * 6 + 5000 = 54998, which gives 5.
            Assert.Equal(6 - shot, (gun.Bullet * 6 + 5000) / 10000);
            // The client's copy has to follow after every shot, since the player sees that one.
            Assert.Equal(gun.Bullet, anna.Game.Find<WeaponWithBulletEntity>(gun.Id)!.Bullet);
        }
        // An aimed release is a different request, which carries positions, so the server has to
        // throw the empty gun on either path.
        if (isAimed) anna.Send(ReqType.GAME_BTN_ATTACK_AIM_UP, new AttackBtnAimRequest { Pos = Anna.Pos, TargetPos = Ben.Pos });
        else Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1);
        Assert.False(match.Game.HasEntity(gun.Id));
        Assert.Empty(world.Log);
    }

    /// <summary>A bow that is aimed by holding the button shoots farther than after a tap.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(133)]
    public void Holding_the_button_aims_the_bow(int delay)
    {
        world.Network.SetConditions(delay);
        Equip(306);
        Put(anna, middle);
        Put(ben, middle + 8 * Vector3.UnitX);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.8);
        // The client's own view is checked, because it decides whether the player releases an
        // aimed shot or a plain tap.
        Assert.True(anna.Me!.IsRunning(MyActionType.Aim));
        ShootAt(Ben);
        world.Run(1.2);
        // This is the skill of the aimed shot. A tap hits with 13064 instead, so the damage tells
        // the two apart.
        Assert.Equal(DamageOf(13065), LostHealth(Ben));
        Assert.False(Anna.IsRunning(MyActionType.Aim));
        Assert.Empty(world.Log);
    }

    /// <summary>However long the button was held, releasing it shoots once and ends the aiming.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(67)]
    [InlineData(133)]
    public void Releasing_the_button_shoots_the_bow_once(int delay)
    {
        world.Network.SetConditions(delay);
        var bow = (WeaponWithBulletEntity)Equip(306);
        Put(ben, middle + 9 * Vector3.UnitX);
        Put(anna, middle);
        // The button is held for about 0.2, 0.3, 0.4, 0.5 and 0.6 seconds, which covers both
        // releases before the aiming starts and releases after it.
        for (var seconds = 0.2; seconds < 0.7; seconds += 0.1)
        {
            // The bow is refilled for each round, so that the amount left afterwards depends on
            // this round alone.
            match.Scheduler.Post(() => bow.Bullet = CharacterEntity.FullHp);
            Press(ReqType.GAME_BTN_ATTACK_DOWN);
            world.Run(seconds);
            // The client picks the request by what it sees itself. With a delay, the server may
            // already be in another state when the request arrives, and it still has to shoot
            // once.
            if (anna.Me!.IsRunning(MyActionType.Aim)) ShootAt(Ben);
            else Press(ReqType.GAME_BTN_ATTACK_UP);
            world.Run(2.5);
            // One shot takes a full bow down to 8000. No shot would leave it full, and two would
            // leave less.
            Assert.Equal(8000, bow.Bullet);
            Assert.False(Anna.IsRunning(MyActionType.Aim));
        }
    }

    [Fact]
    public void After_aiming_is_cancelled_releasing_the_button_does_not_shoot()
    {
        var bow = (WeaponWithBulletEntity)Equip(306);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.6);
        anna.Send(ReqType.GAME_BTN_AIM_EXIT, new GameRequestData());
        world.Run(0.3);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1);
        // The bow is still full and no skill of it is running, so the late release has neither
        // spent an arrow nor started a shot.
        Assert.Equal((CharacterEntity.FullHp, null), (bow.Bullet, match.Skills.Find(bow)));
        Assert.False(Anna.IsRunning(MyActionType.Aim));
    }

    /// <summary>A toy that went on aiming couldn't walk any more.</summary>
    [Fact]
    public void A_toy_that_is_flattened_while_aiming_can_stop_aiming()
    {
        Equip(306);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.6);
        match.Scheduler.Post(() => match.Statuses.Start(21005, Anna, Ben));
        world.Run(0.3);
        // Being flattened doesn't end the aiming by itself. This makes sure that the release below
        // is what ends it.
        Assert.True(Anna.IsRunning(MyActionType.Aim));
        ShootAt(Ben);
        world.Run(0.3);
        Assert.False(Anna.IsRunning(MyActionType.Aim));
    }

    /// <summary>The player disconnects, comes back on another connection, or is replaced by a robot.</summary>
    [Theory]
    [InlineData(306)]
    [InlineData(309)]
    public void A_weapon_is_lowered_when_its_player_is_gone(int weapon)
    {
        var held = Equip(weapon);
        Put(anna, middle);
        // The button is pressed but never released in this test, so only the loss of the player
        // can lower the weapon. Each of the three rounds raises it again first.
        HoldButton();
        anna.Disconnect();
        AssertLowered();
        anna.Enter();
        HoldButton();
        // The server hasn't noticed yet that the old connection is broken.
        new MatchClient(anna.Player).Enter();
        AssertLowered();
        anna.Enter();
        HoldButton();
        match.Scheduler.Post(() => match.Seats.Leave(match.Seats.FindPlayer(Anna)!));
        AssertLowered();

        void HoldButton()
        {
            Press(ReqType.GAME_BTN_ATTACK_DOWN);
            world.Run(0.8);
            Assert.True(IsRaised());
        }

        void AssertLowered()
        {
            world.Run(0.5);
            Assert.False(IsRaised());
        }

        // A drawn bow shows as an action of the toy, and a raised lid as a running skill of the
        // weapon. Asking for either lets one test serve both rows.
        bool IsRaised() => Anna.IsRunning(MyActionType.Aim) || match.Skills.Find(held) != null;
    }

    /// <summary>A raised lid stops two hits of a pan from the front and breaks at the third. From behind it stops none.</summary>
    [Fact]
    public void A_lid_protects_from_the_front_until_it_breaks()
    {
        const int Pan = 13010;
        var lid = (WeaponShieldEntity)Equip(309);
        // With null instead of a toy's properties, this gives the durability without any bonus
        // from kits.
        var fullQuality = lid.CalcShieldQuality(null);
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.3);
        HitWithPan(-Vector3.UnitZ);
        Assert.Equal((0, fullQuality - DamageOf(Pan)), (LostHealth(Anna), lid.ShieldQuality));
        Assert.InRange(Vector3.Distance(middle, Anna.Pos), 0, 0.01f);
        HitWithPan(Vector3.UnitZ);
        Assert.Equal(DamageOf(Pan), LostHealth(Anna));

        // Wait, because a toy can't be stunned twice in a row.
        world.Run(1.6);
        // The lid can now absorb only part of a blow and lets the rest through. If the pan did 20
        // damage, the lid would be set to 10, have 11 when hit and let 9 pass. With the 20 from
        // behind, Anna would have lost 29.
        match.Scheduler.Post(() => lid.SetShieldQuality(DamageOf(Pan) / 2));
        HitWithPan(-Vector3.UnitZ);
        // The lid has regained one point since its durability was set.
        Assert.Equal((DamageOf(Pan) + DamageOf(Pan) - DamageOf(Pan) / 2 - 1, fullQuality), (LostHealth(Anna), lid.ShieldQuality));
        Assert.True(Anna.IsRunning(MyActionType.Stun));
        Assert.Null(match.Skills.Find(lid));
        // The button is still pressed, so the lid goes up again automatically after its cooldown.
        world.Run(2);
        // The server's lid and the copy on Anna's client must both be back at full durability.
        Assert.All([lid, anna.Game.Find<WeaponShieldEntity>(lid.Id)!], shown => Assert.Equal(fullQuality, shown.CalcShieldQuality(null)));
        Assert.Equal(13090, match.Skills.Find(lid)?.Info.ClassId);
        anna.Disconnect();
        world.Run(1);
        Assert.Null(match.Skills.Find(lid));
        Assert.Empty(world.Log);

        // The direction is the one in which the blow travels. Anna is turned to face +Z before
        // each hit, so -UnitZ strikes her front from 0.7 cells ahead and +UnitZ strikes her back.
        void HitWithPan(Vector3 dir)
        {
            match.Scheduler.Post(() =>
            {
                Anna.Rot = Quaternion.Identity;
                match.Skills.Spawn(Pan, Anna.Pos - dir * 0.7f, Base.Space.LookAlong(dir), Ben);
            });
            world.Run(0.4);
        }
    }

    /// <summary>The second punch is buffered until the first one ends, and must not use a weapon that was picked up meanwhile.</summary>
    [Fact]
    public void A_lid_picked_up_between_two_punches_stays_down()
    {
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.2);
        // The second press and its release both arrive during the first punch. If the stored press
        // raised the lid later, no release would follow to lower it.
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        var lid = Equip(309);
        Assert.Equal(lid.Id, Anna.Weapon);
        world.Run(0.5);
        Assert.Null(match.Skills.Find(lid));
    }

    /// <summary>The same button throws a weapon and dives for one.</summary>
    [Theory]
    [InlineData(0.15)]
    [InlineData(0.25)]
    public void Pressing_the_throw_button_twice_throws_or_dives_once(double pause)
    {
        Put(anna, middle);
        Equip(301);
        PressTwice();
        // The first press has emptied the hand. An unchanged position shows that the second press
        // didn't start a dive.
        Assert.Equal((-1, middle), (Anna.Weapon, Anna.Pos));

        RemoveWeapons();
        var pan = Spawn(301, middle + 1.3f * Vector3.UnitZ);
        PressTwice();
        // Holding the pan proves two things: the dive reached it from 1.3 cells away, and the
        // second press didn't throw it again.
        Assert.Equal(pan.Id, Anna.Weapon);

        void PressTwice()
        {
            Press(ReqType.GAME_BTN_THROW_UP);
            world.Run(pause);
            Press(ReqType.GAME_BTN_THROW_UP);
            world.Run(1);
        }
    }

    /// <summary>The second press comes during the first punch, right after it, or shortly before the end of the cooldown.</summary>
    [Theory]
    [InlineData(0.27)]
    [InlineData(0.37)]
    [InlineData(0.6)]
    public void A_second_punch_follows_the_first_however_early_its_button_is_pressed(double pause)
    {
        FaceOff(4);
        RemoveWeapons();
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(pause);
        // This drops the messages about the first punch, so that the single skill found below can
        // only be the second one.
        anna.Pushed.Clear();
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.7);
        Assert.Single(anna.Received<SkillActionMsg>(), skill => skill.Skill!.Info.ClassId == Anna.CharacterInfo.DefSkillId);
    }

    /// <summary>While a toy holds a weapon, its client sends only the release of the attack button, not the press.</summary>
    [Theory]
    [InlineData(0.1)]
    [InlineData(0.25)]
    public void A_punch_requested_during_a_throw_follows_it(double pause)
    {
        FaceOff(4);
        RemoveWeapons();
        Equip(301);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(pause);
        anna.Pushed.Clear();
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        // The expected skill is the bare-handed one, because the pan has left the hand by the time
        // the request is carried out.
        Assert.Contains(anna.Received<SkillActionMsg>(), skill => skill.Skill!.Info.ClassId == Anna.CharacterInfo.DefSkillId);
    }

    [Fact]
    public void Attacks_and_throws_requested_during_another_action_follow_it()
    {
        FaceOff(4);
        RemoveWeapons();
        Equip(301);
        // Skill 1 is a dodge. It has been running for only 0.05 seconds when the attack is
        // requested, so the swing has to wait for it.
        match.Scheduler.Post(() => match.Buttons.Skill(Anna, 1, Quaternion.Identity));
        world.Run(0.05);
        anna.Pushed.Clear();
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.45);
        Assert.Contains(anna.Received<SkillActionMsg>(), skill => skill.Skill!.Info.ClassId == 13010);
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.45);
        Assert.True(Anna.IsRunning(MyActionType.Throw));
    }

    [Fact]
    public void A_pan_picked_up_between_a_punch_and_a_dive_stays_in_the_hand()
    {
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.1);
        // With an empty hand this press asks for a dive, and it comes while the punch is still
        // running. The pan arrives 0.05 seconds later, and the stored press must not be taken as a
        // throw of it.
        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.05);
        var pan = Equip(301);
        world.Run(1);
        Assert.Equal(pan.Id, Anna.Weapon);
    }

    [Fact]
    public void A_toy_that_hides_in_a_box_bursts_out_of_it()
    {
        var box = (WeaponBreakableEntity)Equip(310);
        FaceOff(1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.3);
        Assert.True(anna.Me!.IsRunning(MyActionType.Covered));
        match.Scheduler.Post(() => match.Skills.Spawn(13010, Anna.Pos, Quaternion.Identity, Ben));
        world.Run(0.4);
        Assert.Equal(0, LostHealth(Anna));
        // The box's health is a share of FullHp, while damage is in points of its MaxHp, so both
        // sides are compared as fractions. A blow of 10 against a MaxHp of 40 would leave 0.75.
        Assert.Equal(1 - DamageOf(13010) / (float)box.BattleProps![PropType.MaxHp], box.Health / (float)CharacterEntity.FullHp, 0.01f);

        // The same button hides the toy and lets it burst out. The burst hurts Ben, and Anna keeps
        // the box in her hand, uncovered.
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        Assert.Equal((DamageOf(13100), box.Id, false), (LostHealth(Ben), Anna.Weapon, Anna.IsRunning(MyActionType.Covered)));
        Assert.Empty(world.Log);
    }

    /// <summary>The button press is buffered until the dodge ends.</summary>
    [Fact]
    public void A_toy_that_dodges_under_a_box_can_burst_out_of_it_afterwards()
    {
        Equip(310);
        Put(anna, middle);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        match.Scheduler.Post(() => match.Buttons.Skill(Anna, 1, Quaternion.Identity, isAimed: true));
        world.Run(0.15);
        // This confirms that the press below arrives in the middle of the dodge. If the roll were
        // already over, nothing would have to be buffered.
        Assert.True(Anna.IsRunning(MyActionType.Roll) && Anna.IsRunning(MyActionType.Covered));
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        Assert.False(Anna.IsRunning(MyActionType.Covered));
        Assert.Equal(13100, match.Skills.Find(match.Holding.GetHeldWeapon(Anna)!)?.Info.ClassId);
    }

    /// <summary>
    /// The last column is the skill whose damage comes back to Ben: that of the throw for the first
    /// three rows, and that of the fired bubble or arrow for the other two.
    /// </summary>
    [Theory]
    [InlineData(301, true, 13011)]
    [InlineData(308, true, 13082)]
    [InlineData(310, true, 13101)]
    [InlineData(305, false, 13053)]
    [InlineData(306, false, 13064)]
    public void A_hair_dryer_deflects_projectiles(int weapon, bool isThrown, int skill)
    {
        FaceOff(4);
        Equip(311);
        // The weapon is only created here. It joins the match in the callback, where Ben takes it
        // and uses it towards Anna at once.
        var flying = (WeaponEntity)EntityFactory.Create(match.Game, weapon, Ben.Pos, Quaternion.Identity)!;
        match.Scheduler.Post(() =>
        {
            match.Add(flying);
            match.Holding.Equip(Ben, flying);
            if (isThrown) match.Buttons.Throw(Ben, Space.Rotation(0, 180, 0), isAimed: true);
            else match.Skills.Start(Ben, weapon == 305 ? 13050 : 13062, Space.Rotation(0, 180, 0), weapon: flying);
        });
        world.Run(isThrown ? 0.1 : 0.2);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(2);
        // Ben is hurt by his own projectile exactly once, and Anna not at all.
        Assert.Equal((0, DamageOf(skill)), (LostHealth(Anna), LostHealth(Ben)));
        Assert.Empty(world.Log);
    }

    /// <summary>A bubble that is deflected as soon as it appears must not catch Anna.</summary>
    [Fact]
    public void A_hair_dryer_also_deflects_bubbles_that_appear_in_its_wind()
    {
        FaceOff(0.9f);
        Equip(311);
        var gun = (WeaponEntity)Spawn(305, Ben.Pos);
        // The wind has to blow before the bubble exists, so the dryer starts 0.1 seconds ahead of
        // the gun.
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        match.Scheduler.Post(() =>
        {
            match.Holding.Equip(Ben, gun);
            match.Skills.Start(Ben, 13050, Space.Rotation(0, 180, 0), weapon: gun);
        });
        world.Run(1);
        Assert.Equal(0, LostHealth(Anna));
        Assert.False(Anna.IsRunning(MyActionType.CoveredByBubble));
    }

    [Fact]
    public void A_pump_gives_a_friend_what_it_takes_from_an_enemy()
    {
        var pump = Equip(312);
        FaceOff(1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1.5);
        Assert.True(pump.IsRunning(MyActionType.WeaponSyringeFull));
        var friend = Mate;
        // Hp is a share of FullHp, so the points that the pump gives are converted by the friend's
        // MaxHp. For a MaxHp of 50, a cure of 10 points would be a fifth of FullHp.
        var cure = CharacterEntity.FullHp * DamageOf(13123) / friend.GetProp(PropType.MaxHp);
        match.Scheduler.Post(() =>
        {
            (friend.Hp, Anna.Hp) = (1000, 1000);
            match.Movement.SetPos(friend, middle + 3 * Vector3.UnitX);
        });
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1.5);
        // Ben has lost the damage of the first use only, so the second press gave to the friend
        // and took nothing more from him.
        Assert.Equal((DamageOf(13120), 1000 + cure), (LostHealth(Ben), friend.Hp));
        Assert.False(pump.IsRunning(MyActionType.WeaponSyringeFull));
    }

    [Fact]
    public void A_full_pump_can_be_picked_up_after_its_holder_has_fallen()
    {
        var pump = Equip(312);
        FaceOff(1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(1.5);
        Assert.True(pump.IsRunning(MyActionType.WeaponSyringeFull));
        // Setting the health to 0 makes Anna fall and lose the pump, which Ben then picks up by
        // standing on it.
        match.Scheduler.Post(() => Anna.Hp = 0);
        world.Run(0.5);
        Put(ben, pump.Pos);
        Assert.Equal(pump.Id, Ben.Weapon);
    }

    // The skill that hits, and how many times its damage. Without the kits, none of these attacks would do this much.
    [Theory]
    [InlineData(8005, 301, 1.2f, 13010, 1.08f)]
    [InlineData(8010, 307, 4, 13070, 1)]
    [InlineData(8015, 313, 5.9f, 13130, 4)]
    [InlineData(8020, 304, 3, 13043, 0.6f)]
    public void Kits_of_the_player_take_effect(int kit, int weapon, float distance, int skill, float factor)
    {
        // The kits are chosen before CheckAttack equips the weapon. Only the damage is compared:
        // with kit 8015, for example, four hits of 13130 are expected at 5.9 cells.
        SetKits(weapon, kit);
        CheckAttack(weapon, distance, factor * DamageOf(skill), 0, null, Tap, anyEffect: true);
    }

    /// <summary>
    /// At 3 cells the same kit hurts Ben with 13043, the small slipper. At 1 cell the large one
    /// reaches him too, and the total has to stay at its damage alone.
    /// </summary>
    [Fact]
    public void The_small_slipper_does_not_hit_a_toy_that_the_large_one_has_hit()
    {
        SetKits(304, 8020);
        CheckAttack(304, 1, DamageOf(13040), 0, null, Tap, anyEffect: true);
    }

    [Fact]
    public void Popcorn_pops_several_times()
    {
        SetKits(308, 8022);
        // Two pops are expected, each with the damage of 13084, in place of the single explosion
        // of 13082 that a bomb without the kit causes.
        CheckAttack(308, 4, 2 * DamageOf(13084), 0, null, () => Press(ReqType.GAME_BTN_THROW_UP), anyEffect: true);
    }

    [Fact]
    public void Angry_stickers_fill_the_trick_faster()
    {
        Assert.Equal((250, 300), (GetAngerFromHit(), GetAngerFromHit(8019)));

        // Called without arguments, this passes an empty list, so the first value is measured
        // without kits. The same hit then gives 300 instead of 250, a fifth more.
        int GetAngerFromHit(params int[] kits)
        {
            SetKits(301, kits);
            Equip(301);
            // Starting from 0 keeps the second measurement from adding to the first.
            Anna.SetAnger(0);
            HitResolver.ApplySkillHit(Ben, Anna, HitType.Damage, 1000);
            return Anna.Anger;
        }
    }

    [Fact]
    public void Kits_make_lids_and_boxes_stronger()
    {
        SetKits(309, 8011);
        SetKits(310, 8012);
        var lid = (WeaponShieldEntity)Equip(309);
        world.Run(2.5);
        // Anna's properties are passed here, so the result includes her kit. Other tests pass null
        // to leave kits out.
        Assert.Equal(52, lid.CalcShieldQuality(Anna.PropDict));
        Assert.Equal(39, Equip(310).BattleProps![PropType.MaxHp]);
    }

    /// <summary>The cooldown is just as short without the kit: energy is what limits the hair dryer.</summary>
    [Fact]
    public void A_turbo_fan_needs_less_energy()
    {
        SetKits(311, 8013);
        var dryer = (WeaponChargeEntity)Equip(311);
        Tap();
        world.Run(0.5);
        // One tap costs exactly 80 with the kit, and none of it may have been regained by this
        // time.
        Assert.Equal(dryer.ChargeInfo.MaxEnegy - 80, dryer.Enegy);
    }

    /// <summary>Gives Anna a weapon to hold and a spare one.</summary>
    (GameEntity Held, GameEntity Spare) EquipTwo(int held, int spare)
    {
        var first = Equip(held);
        Put(anna, middle);
        match.Game.Players[Anna.PlayerID].IsLimitSwitch = false;
        // The second weapon appears at Anna's feet while her hand is full, so she takes it as the
        // spare. She needs the 0.2 seconds to pick it up.
        var second = Spawn(spare, Anna.Pos);
        world.Run(0.2);
        return (first, second);
    }

    /// <summary>Using two weapons in turn doesn't allow more attacks than the better one alone.</summary>
    [Fact]
    public void A_second_weapon_becomes_the_spare_and_can_be_swapped_in()
    {
        var (pan, slipper) = EquipTwo(301, 304);
        Assert.Equal((pan.Id, slipper.Id), (Anna.Weapon, Anna.SpareWeapon));

        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(0.5);
        // The swap is requested 0.1 seconds into the swing but has to wait. At 0.6 seconds the pan
        // is still in the hand, and by 1.4 seconds the weapons have changed places.
        Assert.Equal(pan.Id, Anna.Weapon);
        world.Run(0.8);
        Assert.Equal((slipper.Id, pan.Id), (Anna.Weapon, Anna.SpareWeapon));
        Assert.Equal((slipper.Id, pan.Id), (anna.Me!.Weapon, anna.Me.SpareWeapon));

        Press(ReqType.GAME_BTN_THROW_UP);
        world.Run(0.3);
        // The slipper has been thrown and the hand is empty, so the swap brings in the pan and
        // leaves no spare, which is shown as -1.
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(0.3);
        Assert.Equal((pan.Id, -1), (anna.Me.Weapon, anna.Me.SpareWeapon));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_weapon_swap_requested_during_an_attack_applies_to_the_next_attack()
    {
        var (mallet, pan) = EquipTwo(302, 301);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.1);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        // The mallet's own swing has been reported by now and is dropped here, so the list below
        // holds only what came after the request for a swap.
        anna.Pushed.Clear();
        for (var i = 0; i < 20; i++)
        {
            world.Run(0.1);
            Press(ReqType.GAME_BTN_ATTACK_UP);
        }
        Assert.Equal((pan.Id, mallet.Id), (Anna.Weapon, Anna.SpareWeapon));
        // The button is pressed every 0.1 seconds for 2 seconds, yet only one attack may follow,
        // and it must be the pan's. Another swing of the mallet or a second one of the pan would
        // add an entry.
        Assert.Equal([13010], anna.Received<SkillActionMsg>().Select(skill => skill.Skill!.Info.ClassId));
    }

    /// <summary>The button was pressed to raise the lid, so its release must not swing the pan.</summary>
    [Fact]
    public void Releasing_the_button_after_swapping_a_lid_for_a_pan_does_not_attack()
    {
        var (lid, pan) = EquipTwo(309, 301);
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.5);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(1);
        Assert.Equal((pan.Id, lid.Id), (Anna.Weapon, Anna.SpareWeapon));
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.2);
        Assert.Null(match.Skills.Find((WeaponEntity)pan));
    }

    /// <summary>The tap is retried until the toy holds the other weapon, whose button nobody releases any more.</summary>
    [Theory]
    [InlineData(306)]
    [InlineData(309)]
    public void A_tap_just_before_a_bow_or_lid_is_swapped_in_does_not_leave_it_raised(int weapon)
    {
        var (pan, spare) = EquipTwo(301, weapon);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.3);
        anna.Send(ReqType.GAME_SWITCH_WEAPON, new GameRequestData());
        world.Run(0.4);
        // The tap comes 0.7 to 0.8 seconds after the swing began, while the swap is still pending.
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Run(0.1);
        Press(ReqType.GAME_BTN_ATTACK_UP);
        world.Run(0.5);
        Assert.Equal((spare.Id, pan.Id), (Anna.Weapon, Anna.SpareWeapon));
        // The extra time lets a tap that is still being retried reach the new weapon, so one that
        // stayed raised would be noticed.
        world.Run(1.5);
        Assert.Null(match.Skills.Find((WeaponEntity)spare));
        Assert.False(Anna.IsRunning(MyActionType.Aim));
    }

    /// <summary>The foam of a bomb disappears together with its skill.</summary>
    [Fact]
    public void Foam_slows_toys_down_as_long_as_it_lies_there()
    {
        Put(ben, middle + 3 * Vector3.UnitZ);
        match.Scheduler.Post(() => match.Skills.Spawn(20090, middle - 4 * Vector3.UnitZ, Quaternion.Identity, Anna));
        world.Run(1.2);
        // There must be exactly one patch of foam, and Ben, 3 cells beyond the middle, is still
        // outside it. That makes the slowing below an effect of stepping into it.
        var foam = match.Game.GetEntities<MatterRegionEntity>().Single();
        Assert.True(foam.IsRunning(MyActionType.MatterRegionSkill));
        Assert.False(Ben.IsRunning(MyActionType.FreezeSpeed));
        Put(ben, middle);
        world.Run(0.6);
        Assert.True(Ben.IsRunning(MyActionType.FreezeSpeed));
        world.Run(8);
        // The region and its skill must both have left the match, and the next line checks the
        // same for the copy on Anna's client.
        Assert.DoesNotContain(match.Game.EntityDict.Values, entity => entity is MatterRegionEntity or SkillEntity);
        Assert.Empty(anna.Game.GetEntities<MatterRegionEntity>());
        Assert.Empty(world.Log);
    }

    /// <summary>The explosion also hurts the toy that holds the bomb.</summary>
    [Fact]
    public void A_held_bomb_explodes_after_two_hits()
    {
        var bomb = Equip(308);
        FaceOff(1.1f);
        match.Scheduler.Post(() => match.Skills.Start(Ben, Ben.CharacterInfo.DefSkillId, Space.Rotation(0, 180, 0)));
        world.Run(0.5);
        // The first punch must not set the bomb off. Otherwise the second would have nothing left
        // to hit.
        Assert.True(match.Game.HasEntity(bomb.Id));
        world.Run(0.5);
        match.Scheduler.Post(() => match.Skills.Start(Ben, Ben.CharacterInfo.DefSkillId, Space.Rotation(0, 180, 0)));
        world.Run(0.6);
        Assert.False(match.Game.HasEntity(bomb.Id));
        // Two punches and the explosion. Ben set it off and takes half of its damage.
        var explosion = DamageOf(13082);
        Assert.Equal(2 * DamageOf(Ben.CharacterInfo.DefSkillId) + explosion, LostHealth(Anna));
        // Half of an odd number isn't a whole point, so the tolerance allows for rounding either
        // way.
        Assert.Equal(explosion / 2f, LostHealth(Ben), 0.6f);
        Assert.Empty(world.Log);
    }

    /// <summary>Checks the effect of an attack on Ben, with and without network delay.</summary>
    void CheckAttack(int weapon, float distance, float damage, float push, MyActionType? status, Action press, bool anyEffect = false)
    {
        // Crumbs from a broken crate would hop to Ben and make him grow.
        match.Game.ChangeInfo(info => info.DropInfo = null);
        // The second round repeats the attack under delay and has to give the same result, so
        // items, positions and health are all reset at the start of each round.
        foreach (var delay in new[] { 0, 133 })
        {
            world.Network.SetConditions(delay);
            RemoveItems();
            FaceOff(distance);
            match.Scheduler.Post(() => Ben.Hp = CharacterEntity.FullHp);
            // Anna's client keeps its own copy of Ben, which is reset separately. The comparison
            // of both values after the attack then shows whether the damage reached the client.
            Toy(anna, ben).Hp = CharacterEntity.FullHp;
            var heldWeapon = Equip(weapon);
            // This waits for twice the delay, a full round trip: 133 ms gives 133 / 500 = 0.266
            // seconds. Only then is Ben's position recorded.
            world.Run(delay / 500.0);
            var before = Ben.Pos;
            press();
            // The world advances here while the attack plays out. With anyEffect there is no
            // status to look for, so such callers pass null as the expected one.
            var seenStatus = WatchForStatus(steps: 80,
                anyEffect ? [] : [MyActionType.Stun, MyActionType.CoveredByBubble, MyActionType.FreezeSpeed]);
            // Half a point may be rounded up or down.
            Assert.Equal(damage, LostHealth(Ben), 0.6f);
            Assert.Equal(Ben.Hp, Toy(anna, ben).Hp);
            Assert.Equal(status, seenStatus);
            // Only the length of the push is compared, not its direction.
            if (!anyEffect) Assert.Equal(push, Vector3.Distance(before, Ben.Pos), 0.05f);
            // The weapon is taken away so that the next round equips a new one into an empty hand.
            match.Scheduler.Post(() => match.Remove(heldWeapon));
            // A toy can't be stunned twice in a row.
            world.Run(2);
        }
        Assert.Empty(world.Log);
    }

    /// <summary>
    /// The step in between makes the press and the release arrive separately. The release is only
    /// sent, so the caller has to run the world before it checks anything.
    /// </summary>
    void Tap()
    {
        Press(ReqType.GAME_BTN_ATTACK_DOWN);
        world.Step();
        Press(ReqType.GAME_BTN_ATTACK_UP);
    }
}
