using System.Numerics;
using Base;
using Common;
using Server;

namespace ServerTests;

/// <summary>How robots play: their matches last long enough and stay open until the end.</summary>
public class RobotTests(ITestOutputHelper output)
{
    const int BubbleBomb = 18;

    [Fact(Explicit = true)]
    public void Robot_matches_have_a_good_length_and_stay_open_until_the_end()
    {
        // In about one match in four, the lead changes after half-time. With fewer matches, the result would depend too much on chance.
        const int Matches = 60, MinComebacks = 8;
        var matches = Enumerable.Range(0, Matches).Select(seed => PlayMatch(seed)).ToList();
        var lengths = matches.Select(match => match.Length).Order().ToList();
        var comebacks = matches.Count(match => Math.Sign(match.Half) != Math.Sign(match.End));
        output.WriteLine($"{lengths[0]:F0} to {lengths[^1]:F0} s, median {lengths[Matches / 2]:F0}; {comebacks} comebacks");
        Assert.InRange(lengths[Matches / 2], 150, 300);
        Assert.True(comebacks >= MinComebacks, $"Only {comebacks} matches were won by the side that was behind at half-time.");
    }

    /// <summary>Robots neither ignore a kind of weapon nor hold it without using it.</summary>
    [Fact(Explicit = true)]
    public void Robots_hit_with_every_weapon()
    {
        var (held, all) = (0, 0);
        // The id of a skill contains the class of its weapon: 13010 belongs to weapon 301.
        var hits = new List<int>();
        for (var seed = 0; seed < 6; seed++)
        {
            PlayMatch(seed, (match, client) =>
            {
                hits.AddRange(client.Received<HitMsg>().Select(hit => hit.SkillClassId / 10 - 1000));
                client.Pushed.Clear();
                held += match.Game.GetEntities<CharacterEntity>().Count(toy => toy.Weapon > 0);
                all += match.Game.GetEntities<CharacterEntity>().Count(toy => toy.Hp > 0);
                foreach (var player in match.Seats.Players) player.Info.Rank = 12;
            });
        }
        var counts = hits.CountBy(weapon => weapon).OrderBy(hit => hit.Key).Select(hit => $"{hit.Key}: {hit.Value}");
        output.WriteLine($"{100 * held / all} % of the time with a weapon; {string.Join(", ", counts)}");
        Assert.Empty(Enumerable.Range(301, 13).Except(hits));
    }

    [Fact]
    public void Matches_with_the_same_seed_end_in_the_same_state()
    {
        var (first, again, other) = (GetFinalState(1), GetFinalState(1), GetFinalState(2));
        Assert.Equal(first, again);
        Assert.NotEqual(first, other);

        // The match and everything in it, as the server and a client know it.
        static List<string> GetFinalState(int seed)
        {
            List<string> records = [];
            PlayMatch(seed, (match, client) =>
            {
                if (!match.Game.End) return;
                foreach (var game in new[] { match.Game, client.Game })
                {
                    MySerializable[] all = [game, .. game.EntityDict.Values.OrderBy(entity => entity.Id)];
                    records.AddRange(all.Select(record => Convert.ToHexString(SerializeUtils.Serialize(record)!)));
                }
            });
            return records;
        }
    }

    /// <summary>Players recognise the robots by their looks, so a robot has the same toy in every match.</summary>
    [Fact]
    public void Each_robot_has_a_toy_of_its_own_and_no_toy_appears_twice()
    {
        using var robots = new MatchSimulator(3, new Log(null));
        var looks = new HashSet<(string Robot, int Look)>();
        for (var i = 0; i < 6; i++)
        {
            var players = robots.Play(10, maxSeconds: 20).Seats.Players;
            Assert.Equal(8, players.Select(player => RewardInfo.Find(player.Character!.Info.ClassId)!.CharacterId).Distinct().Count());
            looks.UnionWith(players.Select(player => (player.Info.Name, player.Character!.Info.ClassId)));
        }
        Assert.Equal(looks.Count, looks.DistinctBy(look => look.Robot).Count());
        Assert.True(looks.Count > 8, "Other robots also play.");
    }

    [Fact]
    public void Robots_open_presents_immediately_and_keep_a_bomb_for_an_enemy()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        const int Present = 327, Bomb = 308;
        var robots = match.Seats.Players.Where(player => player.IsRobot).Select(player => player.Character!).Take(2).ToArray();
        match.Scheduler.Post(() =>
        {
            match.Holding.EquipNew(robots[0], Present);
            match.Holding.EquipNew(robots[1], Bomb);
        });
        world.Run(1.5);
        Assert.NotEqual(Present, match.Holding.GetHeldWeapon(robots[0])?.Info.ClassId);
        Assert.Equal(Bomb, match.Holding.GetHeldWeapon(robots[1])?.Info.ClassId);
    }

    /// <summary>Beginners and most other robots stay where they are after an attack, and are hit back.</summary>
    [Theory]
    [InlineData(8, 0.5f, 1.7f)]
    [InlineData(12, 1.7f, 4)]
    public void Only_the_best_robots_step_out_of_reach_after_an_attack(int rank, float nearest, float farthest)
    {
        using var world = new TestWorld();
        var (anna, robot) = FaceRobot(world, rank);
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 150; steps++) world.Step();
        Assert.NotEqual(CharacterEntity.FullHp, anna.Hp);
        var maxDistance = 0f;
        for (var steps = 0; steps < 0.8 * PracticeServer.StepsPerSecond; steps++)
        {
            world.Step();
            maxDistance = MathF.Max(maxDistance, anna.DistanceTo(robot));
        }
        Assert.InRange(maxDistance, nearest, farthest);
    }

    /// <summary>Robots learn to expect throws from a player who only throws. Beginners don't.</summary>
    [Theory]
    [InlineData(1, 8, 10)]
    [InlineData(8, 1, 6)]
    public void Good_robots_dodge_a_player_who_only_throws(int rank, int minHits, int maxHits)
    {
        const int Pan = 301;
        using var world = new TestWorld();
        var (anna, robot) = FaceRobot(world, rank);
        var match = world.Matches[0];
        var hits = 0;
        for (var throws = 0; throws < 10; throws++)
        {
            match.Scheduler.Post(() =>
            {
                match.Movement.SetPos(anna, new(-3, 0, -3));
                match.Movement.SetPos(robot, new(-3, 0, 2));
                match.Damage.ApplyDamage(robot, robot, -CharacterEntity.FullHp);
                match.Holding.EquipNew(anna, Pan);
            });
            world.Run(0.3);
            var health = robot.Hp;
            match.Scheduler.Post(() => match.Buttons.Throw(anna, Space.LookAlong(anna.HorizontalOffsetTo(robot)), isAimed: true));
            world.Run(1);
            if (robot.Hp < health) hits++;
            world.Run(2);
        }
        output.WriteLine($"{hits} hits");
        Assert.InRange(hits, minHits, maxHits);
    }

    [Fact]
    public void A_robot_hides_in_its_box_and_surprises_a_nearby_player()
    {
        const int Box = 310;
        using var world = new TestWorld();
        var (anna, robot) = FaceRobot(world, rank: 5, Box);
        var hasHidden = false;
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 150; steps++)
        {
            world.Step();
            hasHidden |= robot.IsRunning(MyActionType.Covered);
        }
        Assert.True(hasHidden);
        Assert.Equal(Box, world.Matches[0].Seats.FindPlayer(robot)!.LastHitWeaponClassId);
    }

    [Fact]
    public void A_robot_with_a_ranged_weapon_comes_round_a_wall_to_reach_its_target()
    {
        const int HairDryer = 311;
        using var world = new TestWorld();
        var (anna, robot) = FaceRobot(world, rank: 5, HairDryer, new(4, 0, -3), new(6.3f, 0, -3));
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 300; steps++) world.Step();
        Assert.NotEqual(CharacterEntity.FullHp, anna.Hp);
        Assert.Equal(HairDryer, world.Matches[0].Seats.FindPlayer(robot)!.LastHitWeaponClassId);
    }

    [Fact]
    public void A_robot_in_the_sea_swims_past_crates_on_the_shore()
    {
        using var world = new TestWorld();
        var (_, robot) = FaceRobot(world, rank: 5, robotPos: new(12, 0, -7.8f)); // behind the crates in the corner
        world.Run(0.2);
        Assert.True(robot.IsRunning(MyActionType.InDeepWater));
        world.Run(5);
        Assert.False(robot.IsRunning(MyActionType.InDeepWater));
    }

    [Fact]
    public void A_robot_breaks_a_crate_if_there_is_no_other_path_to_its_target()
    {
        const int Crate = 900;
        using var world = new TestWorld();
        var (anna, _) = FaceRobot(world, rank: 5, pos: new(-2, 0, 0), robotPos: new(1, 0, 0));
        var match = world.Matches[0];
        match.Scheduler.Post(() =>
        {
            for (var i = 0; i < 9; i++)
                if (i != 4) match.Add(EntityFactory.Create(match.Game, Crate, new(-3 + i % 3, 0, -1 + i / 3), Quaternion.Identity)!);
        });
        for (var steps = 0; anna.Hp == CharacterEntity.FullHp && steps < 450; steps++) world.Step();
        Assert.NotEqual(CharacterEntity.FullHp, anna.Hp);
    }

    [Fact]
    public void A_robot_empties_its_full_pump_and_fills_it_again()
    {
        const int Pump = 312;
        using var world = new TestWorld();
        var (anna, _) = FaceRobot(world, rank: 5, Pump);
        var (sips, health) = (0, anna.Hp);
        for (var steps = 0; sips < 2 && steps < 300; steps++)
        {
            world.Step();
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
        const float TurnDegrees = 100, MaxTurnsPerMinute = 32;
        using var world = new TestWorld();
        using var robots = new MatchSimulator(3, new Log(null), rank: 5);
        Dictionary<CharacterEntity, Vector3> directions = [];
        var (turns, steps) = (0, 0);
        robots.Play(mode, onStep: match =>
        {
            foreach (var toy in match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Health > 0))
            {
                steps++;
                if (toy.ActionHandler!.Find<MoveActionEntity>() is not { } run) continue;
                if (directions.TryGetValue(toy, out var direction) && Space.AngleBetween(direction, run.Dir) > TurnDegrees) turns++;
                directions[toy] = run.Dir;
            }
        });
        var turnsPerMinute = turns * 60f * PracticeServer.StepsPerSecond / steps;
        output.WriteLine($"{turnsPerMinute} turns per minute");
        Assert.InRange(turnsPerMinute, 0, MaxTurnsPerMinute);
    }

    /// <summary>In a heap, players couldn't see who is hitting whom.</summary>
    [Fact]
    public void Three_robots_surround_a_player_at_a_distance_and_others_attack_somebody_else()
    {
        const int Pan = 301, Matches = 4, Steps = 4 * PracticeServer.StepsPerSecond;
        const float MinDistance = 0.7f, MaxDistance = 1.5f;
        var (near, close, surrounded) = (0, 0, 0);
        for (var seed = 0; seed < Matches; seed++)
        {
            using var world = new TestWorld(seed);
            var (anna, _) = FaceRobot(world, rank: 5);
            var match = world.Matches[0];
            var friends = match.GetTeammates(anna).ToList();
            var robots = match.Seats.Players.Where(player => player.Info.Faction != anna.Faction).ToList();
            match.Scheduler.Post(() =>
            {
                friends.ForEach(friend => match.Movement.SetPos(friend, new(10, 0, 2)));
                foreach (var (i, robot) in robots.Index())
                {
                    match.Movement.SetPos(robot.Character!, new(-4 + i * 0.7f, 0, 2));
                    match.Holding.EquipNew(robot.Character!, Pan);
                    robot.Brain = match.Robots.CreateBrain(robot);
                }
            });
            world.Run(2);
            for (var step = 0; step < Steps; step++)
            {
                // Nobody is knocked out, so that the fight goes on.
                match.Scheduler.Post(() => match.Damage.ApplyDamage(anna, anna, -CharacterEntity.FullHp));
                world.Step();
                if (robots.Count(robot => robot.Brain!.IsAttacking(anna)) == 3) surrounded++;
                foreach (var robot in robots.Select(robot => robot.Character!).Where(robot => robot.DistanceTo(anna) < MaxDistance))
                {
                    near++;
                    if (robots.Any(other => other.Character != robot && other.Character!.DistanceTo(robot) < MinDistance)) close++;
                }
            }
        }
        output.WriteLine($"{surrounded} steps with three attackers, {near} near, {close} too close");
        Assert.InRange(surrounded, 0.85 * Matches * Steps, Matches * Steps);
        Assert.InRange(close, 0, near / 10);
    }

    /// <summary>Robots guard the toy box in Tidy-Up Time and carry a bomb in Bubble Bomb.</summary>
    [Theory]
    [InlineData(14)]
    [InlineData(BubbleBomb)]
    public void Robots_that_guard_or_carry_something_pick_up_nearby_weapons(int mode)
    {
        const float NearDistance = 4, MaxPercent = 9;
        const int Matches = 4;
        using var world = new TestWorld();
        var (unarmed, steps) = (0, 0);
        for (var seed = 1; seed <= Matches; seed++)
        {
            using var robots = new MatchSimulator(seed, new Log(null), rank: 5);
            robots.Play(mode, onStep: Count);
        }
        var percent = 100f * unarmed / steps;
        output.WriteLine($"{percent} % of the time");
        Assert.InRange(percent, 0, MaxPercent);

        void Count(Match match)
        {
            if (match.Rules.IsPeace) return;
            foreach (var toy in match.Seats.Players.Select(player => player.Character!).Where(toy => toy.Health > 0))
            {
                steps++;
                var isNear = toy.Weapon < 1 && match.Game.GetEntities<WeaponEntity>().Any(weapon => weapon.DistanceTo(toy) < NearDistance
                    && HoldingSystem.IsAvailable(weapon) && match.Rules.CanPickUp(toy, weapon));
                if (isNear) unarmed++;
            }
        }
    }

    [Fact]
    public void Guards_leave_the_bomb_site_that_nobody_attacks()
    {
        using var world = new TestWorld();
        using var robots = new MatchSimulator(1, new Log(null), rank: 5);
        var steps = 0;
        robots.Play(BubbleBomb, maxSeconds: 60, match =>
        {
            if (match.Rules.IsPeace || steps > PracticeServer.StepsPerSecond) return;
            var game = (GameTeamC4)match.Game;
            var carrier = game.GetEntities<CharacterEntity>().Single(toy => game.GetBomb(toy) != null);
            if (steps++ == 0) match.Movement.SetPos(carrier, game.GetEntities<C4RegionEntity>().First().Pos);
            if (steps <= PracticeServer.StepsPerSecond) return;
            var guards = match.Seats.Players.Where(player => game.GetRoleType(player.Info.Faction) == RoleType.CT).ToList();
            Assert.All(guards, guard => Assert.NotNull(guard.Brain!.CurrentGoal?.Target));
        });
        Assert.True(steps > PracticeServer.StepsPerSecond);
    }

    /// <summary>Places Anna one step away from a robot, or both at the given positions. Nobody else does anything.</summary>
    static (CharacterEntity Anna, CharacterEntity Robot) FaceRobot(
        TestWorld world, int rank, int weapon = 0, Vector3? pos = null, Vector3? robotPos = null)
    {
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        world.Run(2.2);
        var anna = match.Seats.People.Single().Character!;
        var robot = match.Seats.Players.First(player => player.Info.Faction != anna.Faction);
        match.Scheduler.Post(() =>
        {
            // Move the others away: if they stood in a gap, nobody could get through.
            foreach (var other in match.Seats.Players.Where(other => other.Character != anna && other != robot))
            {
                other.Brain = null;
                match.Movement.SetPos(other.Character!, new(-10, 0, -2));
            }
            var items = match.Game.EntityDict.Values.Where(entity => entity is ItemEntity or WeaponEntity).ToList();
            items.ForEach(item => match.Remove(item));
            match.Movement.HaltAll();
            match.Movement.SetPos(anna, pos ?? new(-3, 0, 0));
            match.Movement.SetPos(robot.Character!, robotPos ?? new(-3, 0, 1));
            robot.Info.Rank = rank;
            if (weapon > 0) match.Holding.EquipNew(robot.Character!, weapon);
        });
        return (anna, robot.Character!);
    }

    /// <summary>Two robots that run side by side into a gap block each other until one of them looks for another path.</summary>
    [Fact]
    public void Robots_do_not_block_each_other_for_long()
    {
        const float FarDistance = 2, BesideDistance = 0.75f;
        using var world = new TestWorld();
        using var robots = new MatchSimulator(3, new Log(null), rank: 10);
        var longestBlock = 0f;
        for (var i = 0; i < 8; i++)
        {
            Dictionary<CharacterEntity, (Vector3 Place, long Since)> stops = [];
            robots.Play(18, onStep: match =>
            {
                foreach (var player in match.Seats.Players)
                {
                    var toy = player.Character!;
                    var (pos, since) = stops.GetValueOrDefault(toy);
                    var isBlocked = !match.Rules.IsPeace && toy.Health > 0 && Vector3.Distance(pos, toy.Pos) < 0.4f
                        && player.Brain!.CurrentGoal is { } goal && Vector3.Distance(goal.Pos, toy.Pos) > goal.ArrivalDistance + FarDistance
                        && match.GetTeammates(toy).Any(friend => friend.DistanceTo(toy) < BesideDistance);
                    if (isBlocked) longestBlock = MathF.Max(longestBlock, match.Scheduler.SecondsSince(since));
                    else stops[toy] = (toy.Pos, match.Scheduler.Now);
                }
            });
        }
        output.WriteLine($"{longestBlock} s");
        Assert.InRange(longestBlock, 0, 12);
    }

    const int Rank = 6;

    static (float Length, int Half, int End) PlayMatch(int seed, Action<Server.Match, MatchClient>? onSecond = null)
    {
        using var world = new TestWorld(seed);
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        var match = world.Matches[0];
        // A robot takes Anna's place, and all have the same rank: a new player would get strong teammates otherwise.
        var me = match.Seats.People.Single();
        foreach (var player in match.Seats.Players) player.Info.Rank = Rank;
        me.Brain = match.Robots.CreateBrain(me);
        me.Character!.IsAI = true;
        var scores = match.Game.FactionScoreRecorder;
        var leads = new List<int>();
        while (!match.Game.End)
        {
            world.Run(1);
            onSecond?.Invoke(match, client);
            leads.Add(scores.GetFactionScore(0) - scores.GetFactionScore(1));
        }
        return (leads.Count, leads[leads.Count / 2], leads[^1]);
    }
}
