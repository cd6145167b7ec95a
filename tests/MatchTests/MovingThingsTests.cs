/*
 * Plays whole matches with server and client in one process and checks that the objects the client
 * shows agree with the server's entities, with and without network delay or outages. Each test
 * calls Enter for a running match, picks a server entity with FindFirst and changes the world
 * inside match.Scheduler.Post. Posted work and network traffic need time, so game.Run or
 * game.Until comes before the assertions. Server state is read straight from the entities, and
 * client state through ObjectOf, MeManager, Scenes and other static access points.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>Moving objects of the maps: the client shows them where the server has them, whatever the network does.</summary>
public class MovingThingsTests
{
    [Theory]
    [InlineData(0), InlineData(133)]
    public void The_train_is_shown_in_the_right_place_even_after_an_outage(int delay)
    {
        using var game = Enter(14, delay);
        var train = FindFirst<PatrolSkillEntity>(game);
        // The default 20 samples at steps of 0.25 cover five seconds of travel, so a drift that
        // builds up slowly is caught as well.
        Compare(0.8f);
        game.Match.Scheduler.Post(() => game.Match.Damage.ApplyDamage(train, null, 100));
        game.Run(2);
        var stopped = train.Pos;
        // Both flags are read from the client's copy of the entity, so this proves that the stop
        // has reached the client.
        Assert.Equal((true, true), (Shown().Die, Shown().Paused));
        Compare(0.8f, samples: 4);
        // Exact equality on purpose: the broken train must not creep at all during the second that
        // Compare has just sampled.
        Assert.Equal(stopped, train.Pos);
        // The train is repaired during the outage.
        game.InterruptNetwork(14);
        game.Run(6);
        // No message about the repair can arrive during the outage, so the client has to pick up
        // the new state after it.
        Assert.Equal((false, false), (Shown().Die, Shown().Paused));
        Compare(0.8f);
        Assert.DoesNotContain(game.Errors, static error => error.Contains("Exception"));

        // Looked up anew on each call, so the test does not depend on the client keeping the same
        // object across the outage.
        PatrolSkillEntity Shown() => (PatrolSkillEntity)ObjectOf(train).myEntity!;

        void Compare(float maxDistance, int samples = 20)
        {
            for (var i = 0; i < samples; i++)
            {
                game.Run(0.25);
                Assert.InRange(Vector3.Distance(train.Pos, ObjectOf(train).Obj.Position), 0, maxDistance);
            }
        }
    }

    /// <summary>Players see the train late, and their own toy early.</summary>
    [Theory]
    [InlineData(0), InlineData(133)]
    public void A_toy_crossing_the_rails_is_hit_only_if_its_player_sees_the_train_touch_it(int delay)
    {
        using var game = Enter(14, delay);
        var match = game.Match;
        var train = FindFirst<PatrolSkillEntity>(game);
        var me = match.Seats.People.Single().Character!;
        // touched counts trips on which the client showed contact, hits those that cost health,
        // and missed those with shown contact but no damage.
        var (touched, missed, hits) = (0, 0, 0);
        // The lead over the train depends on trip % 8: from 3 / 6 = 0.5 of track time on trip 0 to
        // (3 + 7 * 0.35) / 6, about 0.91, on trip 7. So 24 trips try eight different timings three
        // times each.
        for (var trip = 0; trip < 24; trip++)
        {
            // Wait for a straight stretch of rails ahead of the train, and start beside it.
            while (!IsStraight(Rails())) game.Run(0.1);
            var ahead = Rails();
            // Left of the rails as seen in the direction of travel. The toy starts 1.3 out on that
            // side and crosses from there.
            var aside = Space.Rotate(ahead.Rot, -Space.Right);
            match.Scheduler.Post(() =>
            {
                // Full health before each trip, so that damage found afterwards belongs to this
                // trip alone.
                me.Hp = CharacterEntity.FullHp;
                match.Movement.Teleport(me, ahead.Pos + aside * 1.3f);
            });
            // Waits 0.1 seconds plus twice the delay in milliseconds (133 gives about 0.37), so
            // that the client has the teleport before the key goes down.
            game.Run(0.1 + delay / 500.0);
            // The smallest dot product belongs to the arrow that points most directly against
            // aside, which is back across the rails.
            var key = RunningGame.MoveKeys.MinBy(arrow => Vector3.Dot(arrow.Dir, aside)).Key;
            RunningGame.Press(key, true);
            var isTouched = false;
            for (var frame = 0; frame < 45; frame++)
            {
                game.Run(1 / 30.0);
                // Contact is tested on every one of the 45 frames and remembered, because the
                // train may touch the toy for only a few of them.
                isTouched |= Touches(ObjectOf(train).Obj, MeManager.MainCharacter!.Obj.Position);
            }
            RunningGame.Press(key, false);
            // Leaves time for a hit that the server decides late, before health is read.
            game.Run(0.5);
            var isHit = me.Hp < CharacterEntity.FullHp;
            if (isHit) hits++;
            if (isTouched) touched++;
            if (isTouched && !isHit) missed++;
            // Only one direction is strict: damage without visible contact fails at once, while
            // visible contact without damage is merely counted and limited after the loop.
            Assert.True(isTouched || !isHit, $"The toy was hit without being touched on trip {trip}.");

            (Vector3 Pos, Quaternion Rot) Rails() => train.SampleTrack(TrackTimeOf(train) + (3 + trip % 8 * 0.35f) / 6);
        }
        // Without at least three hits the check inside the loop would prove little, since a train
        // that never hurts anybody would pass it.
        Assert.InRange(hits, 3, 24);
        // Integer division rounds down: with 9 touched trips at most 4 may go unpunished.
        Assert.InRange(missed, 0, touched / 2);

        bool IsStraight((Vector3 Pos, Quaternion Rot) rails)
        {
            var dir = Space.ToDirection(rails.Rot);
            var quarters = Space.Yaw(dir) / 90;
            // The rails must run along an axis, so that a single key leads straight across: a yaw
            // of 180 gives 2 quarters and passes, 45 gives 0.5 and fails. The train must also
            // already face that way, which rules out a bend ahead of it.
            return MathF.Abs(quarters - MathF.Round(quarters)) < 0.01f && Vector3.Distance(Space.ToDirection(train.Rot), dir) <= 0.01f;
        }

        // Uses the positions shown by the client with the attack shape of the server's train. The
        // extra 0.15 on the body range counts a near miss as contact, so small differences do not
        // fail the strict check.
        bool Touches(SceneObject shown, Vector3 own) =>
            CollisionMath.Overlaps(
                train.PatrolSkillInfo.AttackPhyInfo, shown.Position, shown.Rotation, 1, own, me.CharacterInfo.BodyRange + 0.15f);
    }

    [Fact]
    public void The_train_speeds_up_when_toys_are_ahead_and_spares_no_side()
    {
        using var game = Enter(14);
        var match = game.Match;
        var train = FindFirst<PatrolSkillEntity>(game);
        var toys = match.Seats.Players.Select(player => player.Character!).ToList();
        Assert.False(train.Rush);
        // One toy stands on the rails ahead of the train, and one well beside them.
        var rails = train.SampleTrack(TrackTimeOf(train, later: 1.5f));
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(toys[0], rails.Pos);
            // The offset is turned with the rails, so the second toy stands 1.4 to their side
            // whichever way they run.
            match.Movement.SetPos(toys[1], rails.Pos + Space.Rotate(rails.Rot, new(1.4f, 0, 0)));
        });
        game.Run(0.2);
        Assert.True(train.Rush);
        game.Run(1.5);
        // The hit must hurt, but cost no more than a third of full health.
        Assert.InRange(CharacterEntity.FullHp - toys[0].Hp, 1, CharacterEntity.FullHp / 3);
        Assert.Equal(CharacterEntity.FullHp, toys[1].Hp);
        // Being hit also has to push the toy off its spot, by a limited distance.
        Assert.InRange(Vector3.Distance(rails.Pos, toys[0].Pos), 0.5f, 2);
        game.Run(3);
        Assert.False(train.Rush);

        // Nobody else is blamed for the knock-out.
        var me = match.Seats.People.Single().Character!;
        match.Scheduler.Post(() =>
        {
            // Health is lowered first, because the hit checked above takes at most a third of full
            // health and could not knock out a fresh toy.
            me.Hp = 100;
            match.Movement.SetPos(me, train.SampleTrack(TrackTimeOf(train, later: 1)).Pos);
        });
        game.Until(() => me.Hp == 0, "The hit by the train");
        game.Run(1);
        var panel = Scenes.Find<MeRelivePanel>()!;
        // Text and model are checked separately, since the panel could show the right name above
        // the wrong figure.
        Assert.Equal(LanguageManager.Instance.GetText("906_killer"), panel.myText.Content);
        Assert.Equal(906, panel.myKillerSlot!.FindInChildren<UIModel>()!.myClassId);
        Assert.DoesNotContain(game.Errors, static error => error.Contains("Exception"));
    }

    [Theory]
    [InlineData(0), InlineData(67)]
    public void The_ball_is_shown_in_the_right_place_off_walls_and_after_an_outage(int delay)
    {
        using var game = Enter(10, delay);
        var match = game.Match;
        var ball = FindFirst<BallEntity>(game);
        var home = ball.Pos;
        // The ball rolls on while the message is in transit.
        var maxDistance = 0.6f + ball.BallInfo.Speed * (delay + 33) / 1000;
        foreach (var yaw in (float[])[200, 20, 100, 320])
        {
            Strike(yaw);
            for (var i = 0; i < 8; i++)
            {
                game.Run(0.2);
                // The limit grows with the delay: at 67 it is 0.6 plus (67 + 33) / 1000, a tenth
                // of the speed, and at 0 only 0.033 of the speed is added.
                Assert.InRange(GetDistance(), 0, maxDistance);
            }
        }
        // Struck just before the network drops, so the ball's roll has to be made up for
        // afterwards. Six seconds later the far tighter limit of 0.1 applies.
        Strike(45);
        game.InterruptNetwork(14);
        game.Run(6);
        Assert.InRange(GetDistance(), 0, 0.1f);
        Assert.DoesNotContain(game.Errors, static error => error.Contains("Exception"));

        // A lost ball is replaced by another one.
        float GetDistance()
        {
            // Assigns the captured variable, so later strikes and measurements follow the
            // replacement too. The ball nearest to the starting place is taken.
            if (!match.Game.HasEntity(ball.Id))
                ball = match.Game.GetEntities<BallEntity>().MinBy(other => Vector3.Distance(other.Pos, home))!;
            // Only the client's height is dropped, so the comparison relies on the server keeping
            // the ball at Y = 0.
            return Vector3.Distance(ball.Pos, ObjectOf(ball).Obj.Position with { Y = 0 });
        }
        // The ball's position is read when the scheduler runs the action, not when Strike is
        // called. No toy is passed as the source.
        void Strike(float yaw) => match.Scheduler.Post(() => match.Skills.Spawn(19070, ball.Pos, Space.Rotation(0, yaw, 0), null));
    }

    [Fact]
    public void A_ball_pushed_by_a_toy_is_shown_in_the_right_place()
    {
        using var game = Enter(10);
        var ball = FindFirst<BallEntity>(game);
        var home = ball.Pos;
        // The toy starts 1.5 from the ball on the negative X side, so holding D walks it into the
        // ball.
        game.Match.Scheduler.Post(() =>
            game.Match.Movement.SetPos(game.Match.Seats.People.Single().Character!, home - new Vector3(1.5f, 0, 0)));
        game.Run(0.5);
        RunningGame.Press(Key.D, true);
        for (var i = 0; i < 10; i++)
        {
            game.Run(0.1);
            Assert.InRange(Vector3.Distance(ball.Pos, ObjectOf(ball).Obj.Position with { Y = 0 }), 0, 0.6f);
        }
        RunningGame.Press(Key.D, false);
        // Makes sure that the ball was really pushed; two motionless balls would satisfy the
        // distance check as well.
        Assert.InRange(ball.Pos.X - home.X, 1, 6);
    }

    [Fact]
    public void A_ball_hits_enemies_of_the_toy_that_struck_it_and_is_replaced_when_it_is_lost()
    {
        using var game = Enter(10);
        var match = game.Match;
        var ball = FindFirst<BallEntity>(game);
        var home = ball.Pos;
        var me = match.Seats.People.Single().Character!;
        var friend = match.Seats.Players.First(player => player.Character != me && player.Info.Faction == me.Faction).Character!;
        var enemy = match.Seats.Players.First(player => player.Info.Faction != me.Faction).Character!;
        match.Scheduler.Post(() =>
        {
            // Friend and enemy stand on one line with the friend nearer, so the ball must pass the
            // friend before it can hurt the enemy. An unhurt friend therefore shows that sides
            // matter.
            match.Movement.SetPos(friend, home + new Vector3(1.4f, 0, 0));
            match.Movement.SetPos(enemy, home + new Vector3(2.6f, 0, 0));
            match.Skills.Spawn(19070, home - new Vector3(1, 0, 0), Space.Rotation(0, 90, 0), me);
        });
        game.Run(0.8);
        Assert.Equal(CharacterEntity.FullHp, friend.Hp);
        Assert.InRange(CharacterEntity.FullHp - enemy.Hp, 1, CharacterEntity.FullHp / 3);
        // Damage done by the ball is credited to the toy whose skill set it rolling.
        Assert.Equal(me, match.Damage.FindLastAttacker(enemy, 6));

        var hole = match.Terrain.Cells.Select(cell => match.Game.GridTerrain!.Grid2Vector(cell.Key)).First(match.Terrain.IsDeep);
        match.Scheduler.Post(() =>
        {
            // The ball is put just short of a deep cell and struck from behind along positive Z,
            // so the push carries it in.
            ball.Pos = hole - new Vector3(0, 0, 0.1f);
            match.Skills.Spawn(19070, hole - new Vector3(0, 0, 1), Quaternion.Identity, me);
        });
        game.Run(1);
        Assert.False(match.Game.HasEntity(ball.Id));
        game.Run(6);
        // The replacement has a new identity, so it is recognised by lying exactly at the starting
        // place.
        Assert.Contains(match.Game.GetEntities<BallEntity>(), ball => ball.Pos == home);
    }

    [Fact]
    public void A_ball_rolls_out_from_under_a_toy_that_is_knocked_onto_it()
    {
        using var game = Enter(10);
        var match = game.Match;
        var ball = FindFirst<BallEntity>(game);
        var home = ball.Pos;
        var enemy = match.Seats.Players.First(player => player.Info.Faction != 0).Character!;
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(enemy, home - new Vector3(1.5f, 0, 0));
            // The hit direction throws the toy along positive X, towards the ball 1.5 away.
            match.Actions.Start(enemy, new DieActionEntity { HitDir = Vector3.UnitX });
        });
        game.Run(2);
        Assert.InRange(Vector3.Distance(ball.Pos, home), 0.5f, 1.5f);
    }

    [Fact]
    public void A_broken_snow_globe_freezes_the_sea_for_a_while()
    {
        using var game = Enter(11);
        var match = game.Match;
        var globe = FindFirst<FixtureSkillEntity>(game);
        var me = match.Seats.People.Single().Character!;
        var swimmer = match.Seats.Players.First(player => player.Info.Faction != me.Faction).Character!;
        var floor = match.Game.GridTerrain!;
        // The deep water nearest to the globe is chosen, so that the swimmer is within reach of
        // the freezing.
        var sea = match.Terrain.Cells.Select(cell => floor.Grid2Vector(cell.Key))
            .Where(place => floor.GetTerrainType(place) == GridTerrainType.WaterDeep)
            .MinBy(place => Vector3.Distance(place, globe.Pos));
        match.Scheduler.Post(() =>
        {
            match.Movement.SetPos(me, globe.Pos + new Vector3(0, 0, -1.2f));
            match.Movement.SetPos(swimmer, sea);
        });
        game.Run(0.5);
        // The state before the break is checked first, so that the later changes can be put down
        // to the globe.
        Assert.True(swimmer.IsRunning(MyActionType.InDeepWater));
        Assert.False(match.PathFinder.IsSafe(sea));
        match.Scheduler.Post(() => match.Damage.ApplyDamage(globe, me, 10));
        game.Run(0.5);
        Assert.False(match.Game.HasEntity(globe.Id));
        Assert.Equal(GridTerrainType.Ice, floor.GetTerrainType(sea));
        // The swimmer goes from swimming to being frozen, while the toy that broke the globe on
        // land stays free.
        Assert.Equal((false, true), (swimmer.IsRunning(MyActionType.InDeepWater), swimmer.IsRunning(MyActionType.Freeze)));
        Assert.False(me.IsRunning(MyActionType.Freeze));
        Assert.True(match.PathFinder.IsSafe(sea));
        // The ice has melted, and robots avoid the water again.
        game.Run(6);
        Assert.True(swimmer.IsRunning(MyActionType.InDeepWater));
        Assert.False(match.PathFinder.IsSafe(sea));

        // The next globe waits until there is room.
        match.Scheduler.Post(() => match.Movement.SetPos(me, globe.Pos));
        // By now 23.5 seconds have passed since the break, and the toy on the spot still keeps the
        // new globe away. Two seconds after it steps aside the globe is there, so only the room
        // was lacking.
        game.Run(17);
        Assert.DoesNotContain(match.Game.GetEntities<FixtureSkillEntity>(), thing => thing.Pos == globe.Pos);
        match.Scheduler.Post(() => match.Movement.SetPos(me, globe.Pos + new Vector3(0, 0, -2)));
        game.Run(2);
        var next = match.Game.GetEntities<FixtureSkillEntity>().Single(thing => thing.Pos == globe.Pos);

        // The ice forms and melts during the outage.
        match.Scheduler.Post(() => match.Damage.ApplyDamage(next, me, 10));
        // Lets the posted damage run before the connection is cut.
        game.Run(0.1);
        game.InterruptNetwork(14);
        game.Run(6);
        // Compares the cells of both games as a whole, so ice left over anywhere on the client's
        // map fails, not just at the swimmer's place.
        Assert.Equal(MatchComparison.Cells(match.Game), MatchComparison.Cells(MeManager.MainGame!));
        Assert.DoesNotContain(game.Errors, static error => error.Contains("Exception"));
    }

    [Theory]
    [InlineData(0), InlineData(67), InlineData(133)]
    public void A_toy_that_runs_into_a_molehill_runs_on_from_the_other_one_and_never_back(int delay)
    {
        using var game = Enter(13, delay);
        var match = game.Match;
        var hole = FindFirst<PortalEntity>(game);
        var exit = hole.PortalInfo.TargetPos;
        var me = match.Seats.People.Single().Character!;
        for (var trip = 0; trip < 8; trip++)
        {
            // The start shifts sideways from -0.2 on trip 0 to 0.15 on trip 7, so the toy meets
            // the hole off centre as well as head-on.
            var start = hole.Pos + new Vector3(1.2f, 0, (trip - 4) * 0.05f);
            match.Scheduler.Post(() => match.Movement.Teleport(me, start));
            game.Run(1);
            RunningGame.Press(Key.A, true);
            game.Run(1.6);
            // Checked while the key is still held: the player must already see the toy near the
            // exit, and moving on from it.
            Assert.InRange(Vector3.Distance(MeManager.MainCharacter!.Obj.Position, exit), 0.5f, 5);
            RunningGame.Press(Key.A, false);
            game.Run(1);
            // The signed difference demands that the toy has run on in its old direction, towards
            // negative X, rather than merely being near the exit.
            Assert.InRange(exit.X - me.Pos.X, 0.5f, 5);
            Assert.InRange(Vector3.Distance(MeManager.MainCharacter!.Obj.Position, me.Pos), 0, 0.3f);
        }
        Assert.DoesNotContain(game.Errors, static error => error.Contains("Exception"));

        // Robots use the molehill like any other part of a path.
        var path = match.PathFinder.FindPath(hole.Pos + new Vector3(-1, 0, 1), exit + new Vector3(1, 0, 2));
        // The hole itself has to be a corner of the path, which shows that the route goes through
        // it; the small corner count below rules out a long detour.
        Assert.Contains(path, corner => Vector3.Distance(corner, hole.Pos) < 0.1f);
        Assert.InRange(path.Count, 2, 4);
    }

    /// <summary>The move that the client sends then still begins at the position before the molehill.</summary>
    [Fact]
    public void A_toy_that_turns_as_it_enters_a_molehill_is_not_sent_back()
    {
        using var game = Enter(13, delay: 133);
        var match = game.Match;
        var hole = FindFirst<PortalEntity>(game);
        var me = match.Seats.People.Single().Character!;
        for (var trip = 0; trip < 12; trip++)
        {
            match.Scheduler.Post(() => match.Movement.Teleport(me, hole.Pos + new Vector3(1.2f, 0, 0)));
            game.Run(1.5);
            RunningGame.Press(Key.A, true);
            // The turn comes between 0.05 and 0.49 seconds after the start, in steps of 0.04, so
            // that some trips turn right around the moment of entry.
            game.Run(0.05 + trip * 0.04);
            RunningGame.Press(Key.W, true);
            var trips = 0;
            for (var frame = 0; frame < 60; frame++)
            {
                var last = me.Pos.X;
                game.Run(1 / 30.0);
                // More than 5 along X within a thirtieth of a second can only be a passage, not
                // running. A second one would mean that the toy was sent back.
                if (MathF.Abs(me.Pos.X - last) > 5) trips++;
            }
            RunningGame.Press(Key.A, false);
            RunningGame.Press(Key.W, false);
            // Zero is allowed because a toy that turns early can miss the hole.
            Assert.InRange(trips, 0, 1);
        }
    }

    [Fact]
    public void Leaves_stir_where_an_item_lies_in_tall_grass_until_it_is_put_into_a_bag()
    {
        using var game = Enter(10);
        var match = game.Match;
        // The grass that is farthest from all players.
        var grass = match.Terrain.GrassPositions.MaxBy(place =>
            match.Seats.Players.Min(player => Vector3.Distance(player.Character!.Pos, place)));
        // Far from every player, the item is not collected while the leaves are watched. Creating
        // it does not yet put it into the match; the posted Add does.
        var item = (ActingEntity)EntityFactory.Create(match.Game, 500, grass, Quaternion.Identity)!;
        match.Scheduler.Post(() => match.Add(item));
        game.Run(1);
        Assert.True(IsStirring());
        game.InterruptNetwork(14);
        game.Run(6);
        // Confirms that the item is still there, so the leaves checked next have something to stir
        // for.
        Assert.True(match.Game.HasEntity(item.Id));
        Assert.True(IsStirring());
        var toy = match.Seats.Players[0].Character!.Id;
        match.Scheduler.Post(() => match.Actions.Start(item, new InBagActionEntity { CharacterId = toy, BagIndex = 0 }));
        game.Run(2);
        // The client keeps the item's object but hides it, and the leaves must be gone with it.
        Assert.Equal((false, false), (ObjectOf(item).Obj.Active, IsStirring()));

        // Inactive effects are searched too, so an effect that is only hidden still counts as
        // stirring. The source ties it to this very item.
        bool IsStirring() => Scenes.All<TriggerInfo>(includeInactive: true)
            .Where(effect => effect.Obj.TemplatePath?.Contains("InGrass") == true)
            .Any(effect => effect.mySource == ObjectOf(item).Obj);
    }

    [Fact]
    public void A_blocked_robot_is_shown_blocked_even_if_the_others_are_shown_elsewhere()
    {
        using var game = Enter(10);
        var match = game.Match;
        var robots = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.IsAI).Take(4).ToList();
        match.Scheduler.Post(() =>
        {
            match.Movement.Teleport(robots[0], new Vector3(0, 0, 3));
            // Places the others at (-0.7, 2.3), (0, 2) and (0.7, 2.3) in X and Z: a shallow pocket
            // that the first robot walks into from Z = 3.
            for (var i = 1; i < 4; i++) match.Movement.SetPos(robots[i], new Vector3(0.7f * (i - 2), 0, i == 2 ? 2 : 2.3f));
            match.Movement.Walk(robots[0], -Vector3.UnitZ);
        });
        game.Run(4);
        Assert.InRange(Vector3.Distance(robots[0].Pos, ObjectOf(robots[0]).Obj.Position), 0, 0.8f);
        // Still short of the middle robot after four seconds, so it has neither pushed through nor
        // slipped past.
        Assert.True(robots[0].Pos.Z > 2, robots[0].Pos.ToString());
    }

    [Fact]
    public void Knocked_out_toys_block_nobody()
    {
        using var game = Enter(10);
        var match = game.Match;
        var robots = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.IsAI).Take(4).ToList();
        match.Scheduler.Post(() =>
        {
            match.Movement.Teleport(robots[0], new Vector3(0, 0, 3));
            for (var i = 1; i < 4; i++)
            {
                // The same pocket as in the test above, but here the three are knocked out.
                match.Movement.Teleport(robots[i], new Vector3(0.7f * (i - 2), 0, i == 2 ? 2 : 2.3f));
                robots[i].Hp = 0;
            }
        });
        // The knock-outs get time to take effect before the walk begins.
        game.Run(0.2);
        match.Scheduler.Post(() => match.Movement.Walk(robots[0], -Vector3.UnitZ));
        game.Run(0.8);
        var (here, there) = (robots[0].Pos, ObjectOf(robots[0]).Obj.Position);
        // Exactly zero on both sides: the robot walks straight through and is not pushed sideways,
        // not even on the client.
        Assert.Equal((0, 0), (here.X, there.X));
        Assert.True(here.Z < 2 && there.Z < 2, $"{here} {there}");
    }

    [Fact]
    public void An_item_that_hops_to_a_toy_lands_where_the_toy_was_if_it_is_knocked_out_meanwhile()
    {
        using var game = Enter(10, delay: 67);
        var match = game.Match;
        var me = match.Seats.People.Single().Character!;
        // The item is laid 1.3 behind the toy, near enough for it to hop over.
        var crumb = (ActingEntity)EntityFactory.Create(match.Game, 500, me.Pos - 1.3f * Space.ToDirection(me.Rot), Quaternion.Identity)!;
        match.Scheduler.Post(() => match.Add(crumb));
        // Polls in short steps, so that the jump is noticed while it is still under way.
        game.Until(() => crumb.IsRunning(MyActionType.ItemMove), "The jump of the crumb", checkInterval: 0.05);
        // Both changes happen in one posted action, so the toy is knocked out and one unit away
        // from the jump's target at once.
        match.Scheduler.Post(() => (me.Hp, me.Pos) = (0, me.Pos + Vector3.UnitZ));
        game.Run(1);
        Assert.True(match.Game.HasEntity(crumb.Id));
        // Exact equality, since both sides must end the jump at the same point even though the toy
        // has moved.
        Assert.Equal(crumb.Pos, ObjectOf(crumb).Obj.Position);
    }

    [Fact]
    public void A_fallen_present_stays_on_the_map_after_an_outage()
    {
        using var game = Enter(17);
        var match = game.Match;
        match.Scheduler.Post(() => new SupplyDrops(match).Send(((GameVudur)match.Game).Center));
        game.Run(8);
        // The present is recognised by its drop action; Single also fails if more than one has
        // come down.
        var present = match.Game.GetEntities<WeaponEntity>()
            .Single(static thing => thing.ActionHandler?.Find<WeaponDropActionEntity>() != null);
        var before = MapPointName();
        game.InterruptNetwork(14);
        game.Run(6);
        Assert.Equal(before, MapPointName());

        string MapPointName()
        {
            // Searched by the present's identity, and exactly one point must match, so a point
            // that is lost or doubled after the outage fails here too.
            var points = MiniMapUI.Instance!.PtList.OfType<GlobalMiniMapPoint>();
            return Assert.Single(points, point => point.Entity?.Id == present.Id).Obj.Name;
        }
    }

    /// <summary>
    /// Robots are told to rest, so that they do not disturb the scene. The delay is set only after
    /// logging in, and the match then runs for three seconds before a test touches it. The caller
    /// owns the game and must dispose of it.
    /// </summary>
    static RunningGame Enter(int mode, int delay = 0)
    {
        var game = new RunningGame(robots: RobotBehaviour.Rest);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Score] = 20 });
        game.Run(1);
        game.Network.SetConditions(delay);
        game.Play(mode);
        game.Run(3);
        return game;
    }

    /// <summary>
    /// Throws if the map holds no such entity, so a wrong mode number fails at the start of the
    /// test.
    /// </summary>
    static T FindFirst<T>(RunningGame game) where T : GameEntity => game.Match.Game.GetEntities<T>().First();

    /// <summary>The client's object for an entity of the server.</summary>
    static MyGameObject ObjectOf(GameEntity thing) => GameObjectManager.Instance!.GetObject(thing.Id)!;

    /// <summary>Time on its track at which a train is now, or will be a number of seconds later.</summary>
    static float TrackTimeOf(PatrolSkillEntity train, float later = 0) =>
        train.TrackTimeAfter(TimeManager.Instance.CalcTimeElapsed(train.StartTime) + later);
}
