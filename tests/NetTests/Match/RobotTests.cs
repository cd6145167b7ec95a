/*
 * Lets robots play whole matches or small staged scenes and measures how they behave. Play runs a
 * full match from a seed, with a robot in the player's seat, and notes the lead once a second;
 * Meet clears a running match down to one player and one enemy robot at given places. The other
 * tests use MatchSimulator and look at each step through a callback. Most results are counts,
 * shares or times held against a range, because single decisions of a robot may differ. Changes to
 * a running match are posted to its scheduler.
 */
using System.Numerics;
using Base;
using Common;
using Server;

namespace NetTests;

/// <summary>How matches of robots go: long enough, and not decided before the end.</summary>
public class RobotTests(ITestOutputHelper output)
{
    const int BubbleBomb = 18;

    /// <summary>
    /// Explicit tests run only when asked for; this one plays sixty whole matches.
    /// </summary>
    [Fact(Explicit = true)]
    public void Matches_are_lively_and_open()
    {
        // One in four is turned. Of fewer matches one would learn more about chance than about the game.
        const int Matches = 60, Least = 8;
        // The seeds run from 0 to 59, so the same sixty matches are judged in each run.
        var matches = Enumerable.Range(0, Matches).Select(seed => Play(seed)).ToList();
        var lengths = matches.Select(match => match.Length).Order().ToList();
        // Only the signs of the two leads count: -2 at half-time and 3 at the end is a turn, and
        // so is a tie that becomes a win, but 5 that shrinks to 1 isn't.
        var turned = matches.Count(match => Math.Sign(match.Half) != Math.Sign(match.End));
        output.WriteLine($"{lengths[0]:F0} to {lengths[^1]:F0} s, in the middle {lengths[Matches / 2]:F0}; {turned} turned");
        // The lengths are sorted, so the element at 30 of 60 is the middle one, and a few very
        // short or long matches don't shift it.
        Assert.InRange(lengths[Matches / 2], 150, 300);
        Assert.True(turned >= Least, $"Only {turned} were won by who was behind at half-time.");
    }

    /// <summary>Nobody lets a kind of weapon lie, or holds it without use.</summary>
    [Fact(Explicit = true)]
    public void Robots_hit_with_every_weapon()
    {
        // Both are sampled once a second over all toys: how many have a weapon, and how many are
        // alive.
        var (held, all) = (0, 0);
        // A weapon's skills begin with its number.
        var hits = new List<int>();
        for (var seed = 0; seed < 6; seed++)
        {
            Play(seed, (match, client) =>
            {
                // Skill 13012 becomes 1301 by the whole division and 301 by the subtraction. A
                // trick such as 11001 becomes 100 and stays out of the range that is checked at
                // the end.
                hits.AddRange(client.Told<HitMsg>().Select(hit => hit.SkillClassId / 10 - 1000));
                // Without this, the hits of this second would be counted again in each later one.
                client.Pushed.Clear();
                held += match.Game.GetEntities<CharacterEntity>().Count(toy => toy.Weapon > 0);
                all += match.Game.GetEntities<CharacterEntity>().Count(toy => toy.Hp > 0);
                // Play gives everybody its own rank before the first second, so the higher one is
                // set here, from the first look onwards.
                foreach (var player in match.Seats.Players) player.Info.Rank = 12;
            });
        }
        var counts = hits.CountBy(weapon => weapon).OrderBy(hit => hit.Key).Select(hit => $"{hit.Key}: {hit.Value}");
        output.WriteLine($"{100 * held / all} % of the time with a weapon; {string.Join(", ", counts)}");
        // What remains are the weapons from 301 to 313 that never hit; one hit in six matches is
        // enough for each.
        Assert.Empty(Enumerable.Range(301, 13).Except(hits));
    }

    [Fact]
    public void A_match_from_the_same_seed_ends_with_the_same_records()
    {
        // The third match, from another seed, shows that the records depend on the seed at all.
        // Otherwise two equal lists would prove little.
        var (first, again, other) = (Last(1), Last(1), Last(2));
        Assert.Equal(first, again);
        Assert.NotEqual(first, other);

        // The match, all that is in it, and what a player knows of both.
        static List<string> Last(int seed)
        {
            List<string> records = [];
            Play(seed, (match, client) =>
            {
                // The look also comes after the last second, when the match has ended, and only
                // then are the records taken.
                if (!match.Game.End) return;
                foreach (var game in new[] { match.Game, client.Game })
                {
                    // Entities are ordered by number, so two runs can't differ merely by the order
                    // of a dictionary.
                    MySerializable[] all = [game, .. game.EntityDict.Values.OrderBy(entity => entity.Id)];
                    records.AddRange(all.Select(record => Convert.ToHexString(SerializeUtils.Serialize(record)!)));
                }
            });
            return records;
        }
    }

    [Fact]
    public void Robots_open_presents_at_once_and_keep_a_bomb_for_an_enemy()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        const int Present = 327, Bomb = 308;
        // The player has no brain and so isn't among them.
        var robots = match.Seats.Players.Where(player => player.Brain != null).Select(player => player.Character!).Take(2).ToArray();
        match.Scheduler.Post(() =>
        {
            match.Holding.EquipNew(robots[0], Present);
            match.Holding.EquipNew(robots[1], Bomb);
        });
        world.Run(1.5);
        // Empty hands give null, which also counts as no longer holding the present. The bomb, on
        // the other hand, must still be in hand.
        Assert.NotEqual(Present, match.Holding.HeldWeapon(robots[0])?.Info.ClassId);
        Assert.Equal(Bomb, match.Holding.HeldWeapon(robots[1])?.Info.ClassId);
    }

    /// <summary>Beginners and most others stay where they are, and are hit back.</summary>
    [Theory]
    [InlineData(8, 0.5f, 1.7f)]
    [InlineData(12, 2, 4)]
    public void Only_the_best_step_out_of_reach_after_a_blow(int rank, float nearest, float farthest)
    {
        using var world = new TestWorld();
        var (anna, robot) = Meet(world, rank);
        // At most 150 steps are waited for the first blow; if none came, the next assertion fails
        // before any distance is measured.
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 150; steps++) world.Step();
        Assert.NotEqual(CharacterEntity.FullHp, anna.Hp);
        var away = 0f;
        for (var steps = 0; steps < 0.8 * PracticeServer.StepsPerSecond; steps++)
        {
            world.Step();
            // The greatest distance within 0.8 seconds counts, so a robot that steps back and
            // returns at once is still seen to have stepped out.
            away = MathF.Max(away, anna.DistanceTo(robot));
        }
        Assert.InRange(away, nearest, farthest);
    }

    /// <summary>Who throws one thing after another is seen through, but not by beginners.</summary>
    [Theory]
    [InlineData(1, 8, 10)]
    [InlineData(8, 1, 6)]
    public void Robots_get_out_of_the_way_of_who_always_throws(int rank, int fewest, int most)
    {
        const int Pan = 301;
        using var world = new TestWorld();
        // All ten throws happen in one match against the same robot, so what it has learnt from
        // the earlier ones can show in the later ones.
        var (anna, robot) = Meet(world, rank);
        var match = world.Matches[0];
        var hits = 0;
        for (var throws = 0; throws < 10; throws++)
        {
            match.Scheduler.Post(() =>
            {
                // Both go back to places 5 apart before each throw, wherever the last one has led
                // them.
                match.Movement.SetPos(anna, new(-3, 0, -3));
                match.Movement.SetPos(robot, new(-3, 0, 2));
                // Negative damage gives health back, so the harm of one throw isn't carried into
                // the next.
                match.Damage.ApplyDamage(robot, robot, -CharacterEntity.FullHp);
                match.Holding.EquipNew(anna, Pan);
            });
            world.Run(0.3);
            var health = robot.Hp;
            // The direction is worked out inside the job, from where the robot stands at that
            // moment and not from where it was put.
            match.Scheduler.Post(() => match.Buttons.Throw(anna, Space.LookAlong(anna.HorizontalOffsetTo(robot)), isAimed: true));
            world.Run(1);
            // A throw counts once at most, however much health it took, so the result lies between
            // 0 and 10.
            if (robot.Hp < health) hits++;
            world.Run(2);
        }
        output.WriteLine($"{hits} hits");
        Assert.InRange(hits, fewest, most);
    }

    [Fact]
    public void Who_stands_near_a_robot_with_a_box_is_soon_surprised()
    {
        const int Box = 310;
        using var world = new TestWorld();
        var (anna, robot) = Meet(world, rank: 5, Box);
        var hasHidden = false;
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 150; steps++)
        {
            world.Step();
            // Collected step by step, because the robot may have come out of its cover by the time
            // the blow lands.
            hasHidden |= robot.IsRunning(MyActionType.Covered);
        }
        Assert.True(hasHidden);
        // Shows that the harm came from the box and not from something else the robot picked up.
        Assert.Equal(Box, world.Matches[0].Seats.FindPlayer(robot)!.LastHitWeaponClassId);
    }

    [Fact]
    public void A_robot_that_hits_from_afar_comes_round_a_wall_behind_which_somebody_stands()
    {
        const int HairDryer = 311;
        using var world = new TestWorld();
        // The two stand 2.3 apart, near enough for the weapon but with the wall between them, so
        // the robot has to move before it can hit.
        var (anna, robot) = Meet(world, rank: 5, HairDryer, new(4, 0, -3), new(6.3f, 0, -3));
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 300; steps++) world.Step();
        Assert.NotEqual(CharacterEntity.FullHp, anna.Hp);
        Assert.Equal(HairDryer, world.Matches[0].Seats.FindPlayer(robot)!.LastHitWeaponClassId);
    }

    [Fact]
    public void A_robot_whose_pump_is_full_empties_it_and_sips_again()
    {
        const int Pump = 312;
        using var world = new TestWorld();
        var (anna, _) = Meet(world, rank: 5, Pump);
        var (sips, health) = (0, anna.Hp);
        for (var steps = 0; sips < 2 && steps < 300; steps++)
        {
            world.Step();
            // Each step in which her health falls is one sip. The old value is renewed in every
            // step, so health she regains in between doesn't hide the second sip.
            if (anna.Hp < health) sips++;
            health = anna.Hp;
        }
        Assert.Equal(2, sips);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(17)]
    public void Robots_do_not_run_to_and_fro(int mode)
    {
        // A turn is a change of direction by more than 100 degrees; a bend round a corner at 90
        // isn't one.
        const float Back = 100, Most = 32;
        using var world = new TestWorld();
        using var robots = new MatchSimulator(3, new Log(null), rank: 5);
        Dictionary<CharacterEntity, Vector3> courses = [];
        var (turns, steps) = (0, 0);
        robots.Play(mode, eachStep: match =>
        {
            foreach (var toy in match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0))
            {
                // Counts one step for each living toy, so the result below is the turns of a
                // single toy and not of the whole match.
                steps++;
                // The last course is kept while a toy stands still, so stopping and then running
                // back is counted as a turn too.
                if (toy.ActionHandler!.Find<MoveActionEntity>() is not { } run) continue;
                if (courses.TryGetValue(toy, out var course) && Space.AngleBetween(course, run.Dir) > Back) turns++;
                courses[toy] = run.Dir;
            }
        });
        // Steps divided by the steps of a minute are the minutes lived by all toys together: 90
        // turns in 3 such minutes give 30.
        var aMinute = turns * 60f * PracticeServer.StepsPerSecond / steps;
        output.WriteLine($"{aMinute} times a minute");
        Assert.InRange(aMinute, 0, Most);
    }

    /// <summary>In Tidy-Up Time and in Bubble Bomb.</summary>
    [Theory]
    [InlineData(14)]
    [InlineData(BubbleBomb)]
    public void Who_guards_or_carries_something_takes_a_weapon_that_lies_near(int mode)
    {
        const float Near = 4, Most = 8;
        using var world = new TestWorld();
        using var robots = new MatchSimulator(3, new Log(null), rank: 5);
        var (bare, steps) = (0, 0);
        robots.Play(mode, eachStep: match =>
        {
            if (match.Rules.IsPeace) return;
            foreach (var toy in match.Seats.Players.Select(player => player.Character!).Where(toy => toy.Health > 0))
            {
                steps++;
                // Bare means that the toy has no weapon while one lies within 4 that is available
                // and that the rules let it take.
                var isNear = toy.Weapon < 1 && match.Game.GetEntities<WeaponEntity>().Any(weapon => weapon.DistanceTo(toy) < Near
                    && HoldingSystem.IsAvailable(weapon) && match.Rules.MayTake(toy, weapon));
                if (isNear) bare++;
            }
        });
        var share = 100f * bare / steps;
        output.WriteLine($"{share} % of the time");
        // Some time is allowed for noticing a weapon and walking to it, but no more than 8 % of
        // the steps lived.
        Assert.InRange(share, 0, Most);
    }

    [Fact]
    public void Guards_leave_the_place_that_nobody_comes_to()
    {
        using var world = new TestWorld();
        using var robots = new MatchSimulator(1, new Log(null), rank: 5);
        var steps = 0;
        robots.Play(BubbleBomb, longest: 60, match =>
        {
            // The second condition ends the work once the guards have been checked, so the check
            // runs a single time.
            if (match.Rules.IsPeace || steps > PracticeServer.StepsPerSecond) return;
            var game = (GameTeamC4)match.Game;
            var carrier = game.GetEntities<CharacterEntity>().Single(toy => game.GetBomb(toy) != null);
            // Only in the first step after the peace is the carrier put onto one of the places.
            // The guards then have a second to respond.
            if (steps++ == 0) match.Movement.SetPos(carrier, game.GetEntities<C4RegionEntity>().First().Pos);
            if (steps <= PracticeServer.StepsPerSecond) return;
            var guards = match.Seats.Players.Where(player => game.GetRoleType(player.Info.Faction) == RoleType.CT).ToList();
            // It is enough that each guard has a goal with a target; which one doesn't matter.
            Assert.All(guards, guard => Assert.NotNull(guard.Brain!.CurrentGoal?.Target));
        });
        // Without this the test would also pass if the callback had never got as far as the check.
        Assert.True(steps > PracticeServer.StepsPerSecond);
    }

    /// <summary>Somebody stands a step from a robot or where the places say, and nobody else does anything.</summary>
    static (CharacterEntity Anna, CharacterEntity Robot) Meet(
        TestWorld world, int rank, int weapon = 0, Vector3? place = null, Vector3? robotPlace = null)
    {
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        world.Run(2.2);
        // Single relies on the player being the only human in the match.
        var anna = match.Seats.People.Single().Character!;
        // The first seat of another faction; as she is the only human, it holds a robot.
        var robot = match.Seats.Players.First(player => player.Info.Faction != anna.Faction);
        match.Scheduler.Post(() =>
        {
            // The others stand aside: in a gap, they would keep everybody out of it.
            foreach (var other in match.Seats.Players.Where(other => other.Character != anna && other != robot))
            {
                // Without a brain they do nothing more, so only the chosen robot acts.
                other.Brain = null;
                match.Movement.SetPos(other.Character!, new(-10, 0, -2));
            }
            // Copied into a list first, because removing entities changes the dictionary that is
            // being read.
            var things = match.Game.EntityDict.Values.Where(thing => thing is ItemEntity or WeaponEntity).ToList();
            things.ForEach(thing => match.Remove(thing));
            match.Movement.HaltAll();
            // Unless told otherwise, the two stand 1 apart on open floor.
            match.Movement.SetPos(anna, place ?? new(-3, 0, 0));
            match.Movement.SetPos(robot.Character!, robotPlace ?? new(-3, 0, 1));
            robot.Info.Rank = rank;
            if (weapon > 0) match.Holding.EquipNew(robot.Character!, weapon);
        });
        return (anna, robot.Character!);
    }

    /// <summary>Where two run abreast into a gap, each keeps the other out of it until one looks for another way.</summary>
    [Fact]
    public void Robots_are_not_in_each_others_way_for_long()
    {
        // Far is how much farther than its own nearness a goal must be to count as not reached;
        // Beside is how close a friend must stand to be in the way.
        const float Far = 2, Beside = 0.75f;
        using var world = new TestWorld();
        using var robots = new MatchSimulator(3, new Log(null), rank: 10);
        var longest = 0f;
        for (var i = 0; i < 8; i++)
        {
            // New for each match, as toys and times of one match mean nothing in the next. The
            // longest time is kept over all eight.
            Dictionary<CharacterEntity, (Vector3 Place, long Since)> stands = [];
            robots.Play(18, eachStep: match =>
            {
                foreach (var player in match.Seats.Players)
                {
                    var toy = player.Character!;
                    var (place, since) = stands.GetValueOrDefault(toy);
                    // Held up is who is alive after the peace, has moved less than 0.4 from the
                    // noted place, has a goal still well away, and has a friend right beside him.
                    var isHeldUp = !match.Rules.IsPeace && toy.Health > 0 && Vector3.Distance(place, toy.Pos) < 0.4f
                        && player.Brain!.CurrentGoal is { } wish && Vector3.Distance(wish.Pos, toy.Pos) > wish.Near + Far
                        && match.FriendsOf(toy).Any(friend => friend.DistanceTo(toy) < Beside);
                    // The noted place and time stay as they are while he is held up, so the time
                    // adds up. As soon as one condition fails, both are set anew.
                    if (isHeldUp) longest = MathF.Max(longest, match.Scheduler.SecondsSince(since));
                    else stands[toy] = (toy.Pos, match.Scheduler.Now);
                }
            });
        }
        output.WriteLine($"{longest} s");
        Assert.InRange(longest, 0, 12);
    }

    const int Rank = 6;

    /// <summary>
    /// Plays one match to its end and returns its length in seconds and the lead of faction 0 over
    /// faction 1 at half-time and at the end. A negative lead means that faction 1 is ahead. The
    /// look, if given, is called after each second.
    /// </summary>
    static (float Length, int Half, int End) Play(int seed, Action<Server.Match, MatchClient>? look = null)
    {
        using var world = new TestWorld(seed);
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        // A robot takes her place, and nobody is better than the others: somebody new has strong mates otherwise.
        var me = match.Seats.People.Single();
        foreach (var player in match.Seats.Players) player.Info.Rank = Rank;
        me.Brain = match.Robots.CreateBrain(me);
        me.Character!.IsAI = true;
        var scores = match.Game.FactionScoreRecorder;
        var leads = new List<int>();
        while (!match.Game.End)
        {
            world.Run(1);
            look?.Invoke(match, client);
            // One entry a second makes the list a clock as well: with 200 entries the match took
            // 200 seconds, half-time is entry 100 and the end is entry 199.
            leads.Add(scores.GetFactionScore(0) - scores.GetFactionScore(1));
        }
        return (leads.Count, leads[leads.Count / 2], leads[^1]);
    }
}
