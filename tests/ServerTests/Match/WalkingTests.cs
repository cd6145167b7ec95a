/*
 * A simulated client walks in a match while the network delays, drops or cuts its messages, or
 * while it sends false positions and speeds. The client moves its own puppet at once and the
 * server moves the real toy when requests arrive, so the tests compare the two positions and look
 * at the corrections that the client had to make. Start puts Anna into a running match,
 * GetServerToy finds her toy on the server, and time passes only when the world runs. Other tests
 * cover game master commands and the robots' walks.
 */
using System.Numerics;
using Common;
using Server;

namespace ServerTests;

/// <summary>Walking on a bad network: what players see, and what the server accepts.</summary>
public class WalkingTests
{
    [Theory]
    [InlineData(24, 0.06f)]
    [InlineData(10, 0.5f)] // other toys get in the way, and server and client have them at slightly different positions
    public void On_a_bad_network_the_players_own_toy_is_never_pulled_back(int mode, float maxDistance)
    {
        using var world = new TestWorld();
        var client = Start(world, mode);
        world.Network.SetConditions(delay: 150, jitter: 30, loss: 0.05);
        var character = GetServerToy(world, client);
        // Remove machines that shove toys, because they would do so at slightly different positions on server and client.
        var match = world.Matches[0];
        match.Scheduler.Post(() => match.Game.GetEntities<SweepRobotEntity>().ToList().ForEach(machine => match.Remove(machine)));
        // The fixed seed gives the same walk in every run, so a failure can be repeated.
        var random = new Random(7);
        var seconds = 0f;
        while (seconds < 60)
        {
            // One to five changes of direction, each followed by 0.1 to 1.6 seconds of running,
            // and only then a stop.
            for (var turns = random.Next(1, 6); turns > 0; turns--)
            {
                client.Walk(DirectionOf(random.NextSingle() * 360));
                var duration = 0.1f + random.NextSingle() * 1.5f;
                world.Run(duration);
                seconds += duration;
            }
            client.Stop();
            // While the toy runs, the server is behind by the delay of the network. The positions
            // can only be compared once the stop has arrived and the toy stands.
            world.Run(1.5);
            seconds += 1.5f;
            Assert.InRange(Vector3.Distance(client.OwnPuppet.Pos, character.Pos), 0, maxDistance);
        }
        Assert.Empty(client.OwnPuppet.Corrections);
        // Other toys hardly ever jump, except after the network has held everything back for a moment.
        var corrections = client.Puppets.Values.Where(puppet => puppet != client.OwnPuppet)
            .SelectMany(puppet => puppet.Corrections).ToList();
        // The integer division allows one big jump in 30 corrections: 90 corrections allow 3, and
        // fewer than 30 allow none.
        Assert.InRange(corrections.Count(distance => distance > 1), 0, corrections.Count / 30);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_running_toy_that_is_teleported_is_there_on_server_and_client()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 24);
        world.Network.SetConditions(100);
        var (match, character) = (world.Matches[0], GetServerToy(world, client));
        var start = character.Pos;
        // Runs one way or the other depending on the side of the map the toy starts on, so that it
        // has room ahead.
        var dir = DirectionOf(character.Pos.X < 0 ? 90 : 270);
        client.Walk(dir);
        world.Run(1);
        // Teleports back to the starting point, which is far from where the toy is after running
        // for a second. A client that missed the teleport would fail the distance check.
        match.Scheduler.Post(() => match.Movement.Teleport(character, start));
        // The client runs on until it learns of the teleport, and then its toy stands at the new position.
        world.Run(0.5);
        Assert.InRange(Vector3.Distance(start, client.OwnPuppet.Pos), 0, 0.06f);
        Assert.InRange(Vector3.Distance(start, character.Pos), 0, 0.06f);
        client.Walk(dir);
        world.Run(0.5);
        // The client starts running at once and the server only when the request arrives, so the
        // puppet is ahead in the direction of the run, but by less than one unit.
        Assert.InRange(Vector3.Dot(client.OwnPuppet.Pos - character.Pos, dir), 0, 1);
    }

    [Fact]
    public void Clients_cannot_walk_through_walls_or_faster_than_their_toy_can_run()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var character = GetServerToy(world, client);
        var start = character.Pos;
        foreach (var claimed in new[] { new Vector3(0, 0, 0), start + new Vector3(100, 0, 0), new Vector3(int.MaxValue, 0, 0) })
        {
            var (code, reply) = client.Ask(ReqType.GAME_MOVE, new MoveRequest { StartPos = claimed, Dir = Vector3.UnitX });
            // The request is answered with code 0, but UserMove is false in the returned action,
            // and the toy stays within a unit of its start instead of jumping to the claimed
            // position.
            Assert.Equal((0, false), (code, ((MoveActionEntity)((ActionResponse)reply!).Action!).UserMove));
            Assert.InRange(Vector3.Distance(start, character.Pos), 0, 1);
            // Ends the move, so that the distance run does not add up over the three claims.
            client.Ask(ReqType.GAME_STOP, new StopRequest { Pos = character.Pos });
        }
        var impossible = new MoveRequest { StartPos = start, Dir = Vector3.UnitX, Acc = 1, StartSpd = float.NaN };
        Assert.Equal(ErrCode.ERR_INVALID_DATA, client.Ask(ReqType.GAME_MOVE, impossible).Code);
        // The direction is left at zero, which is no direction to turn to. Like the NaN speed
        // above, it is refused as invalid data.
        Assert.Equal(ErrCode.ERR_INVALID_DATA, client.Ask(ReqType.GAME_TURN, new TurnRequest()).Code);

        // Each claimed position is farther than the toy can have run. In the end, this gains no more than a moment.
        var dir = DirectionOf(character.Pos.X < 0 ? 90 : 270);
        var before = character.Pos;
        for (var i = 1; i <= 20; i++)
        {
            // The claims advance 0.8 units every 0.1 seconds, which is 8 units per second and 16
            // units in the end.
            client.Send(ReqType.GAME_MOVE, new MoveRequest { StartPos = before + dir * i * 0.8f, Dir = dir });
            world.Run(0.1);
        }
        // The loop takes 2 seconds, so the toy may have come as far as it can run in that time,
        // plus 1.3 seconds of tolerance.
        Assert.InRange(Vector3.Distance(before, character.Pos), 0, Speed() * (2 + 1.3f));

        // Speeds that add up and never decay.
        for (var i = 0; i < 100; i++)
        {
            var at = character.Pos;
            client.Send(ReqType.GAME_MOVE, new MoveRequest
            {
                StartPos = at, Dir = dir, Acc = 1, StartSpd = float.MaxValue, Dec = 1, NSpd = float.MaxValue, NDir = dir,
            });
            world.Run(0.1);
            // Each step lasts 0.1 seconds and may gain no more than 0.15 seconds of running.
            // Measuring from the latest position in each round reveals even a single leap.
            Assert.InRange(Vector3.Distance(at, character.Pos), 0, Speed() * 0.15f);
        }

        // Walk along the edge of the map and into every corner.
        var ground = world.Matches[0].Movement.Ground;
        for (var i = 0; i < 20; i++)
        {
            // Headings in steps of 110 degrees repeat only after 36 steps, so all 20 are different
            // and spread over the whole circle.
            client.Walk(DirectionOf(i * 110));
            world.Run(2);
            Assert.True(ground.IsWalkable(character.Pos, 0));
            Assert.True(ground.IsWalkable(client.OwnPuppet.Pos, 0));
        }
        // The world does not run between these requests, so they arrive as one burst, and the
        // request after them is refused with REQUEST_ERROR.
        for (var i = 0; i < 200; i++) client.Send(ReqType.GAME_TURN, new TurnRequest { Dir = Vector3.UnitX });
        Assert.Equal(ErrCode.REQUEST_ERROR, client.Ask(ReqType.GAME_STOP_TURN, new RequestData()).Code);
        Assert.Empty(world.Log);

        // GetSpeed returns a scaled integer, which has to be converted before it can be compared
        // with distances. It is read anew for each check.
        float Speed() => Formula.Int2Float(character.GetSpeed(false));
    }

    /// <summary>
    /// The first number is the delay that the client pretends to have while it steps to and fro,
    /// the second the number of requests into which the final leap is divided.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4000, 1)]
    [InlineData(0, 5)]
    public void Steps_to_and_fro_cannot_be_saved_up_for_a_leap(int fakeDelay, int leaps)
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var character = GetServerToy(world, client);
        var home = character.Pos;
        // Tries 36 directions, 10 degrees apart, and keeps the one in which the toy gets farthest
        // within 8 units. A leap into a wall would be stopped anyway and prove nothing.
        var paths = from yaw in Enumerable.Range(0, 36)
                    let direction = DirectionOf(yaw * 10)
                    select (Dir: direction, End: world.Matches[0].Movement.Sweep(character, home, direction, 8));
        var (dir, far) = paths.MaxBy(path => Vector3.Distance(home, path.End));
        // Each request claims that the toy has never left its starting point.
        client.FakeDelay = fakeDelay;
        for (var i = 0; i < 20; i++)
        {
            // For 6 seconds the toy turns back and forth, and each claim of the old starting point
            // disowns the distance that the server has seen it run.
            client.Send(ReqType.GAME_MOVE, new MoveRequest { StartPos = home, Dir = i % 2 == 0 ? dir : -dir });
            world.Run(0.3);
        }
        // The pretended delay ends before the leap, so time granted for a slow connection must not
        // turn into distance either.
        client.FakeDelay = 0;
        // Makes sure that the leap is longer than the 4 units allowed below. On a shorter free
        // path, the last check would pass even if the leap succeeded.
        Assert.InRange(Vector3.Distance(home, far), 6, 9);
        for (var leap = 1; leap <= leaps; leap++)
        {
            // With 5 leaps, the claims lie at 20, 40, 60, 80 and 100 % of the way, one step of the
            // world apart. A single leap claims the far end at once.
            client.Send(ReqType.GAME_MOVE, new MoveRequest { StartPos = Vector3.Lerp(home, far, (float)leap / leaps), Dir = dir });
            world.Step();
        }
        world.Run(0.1);
        // Some distance is fine, because the toy is still running and a moment of delay is
        // tolerated, but the far end is at least 6 units away.
        Assert.InRange(Vector3.Distance(home, character.Pos), 0, 4);
    }

    /// <summary>
    /// The seed determines both the world and the walk, so each pair repeats one particular course
    /// of events. The second number is the length of each outage in seconds.
    /// </summary>
    [Theory]
    [InlineData(2, 5)]
    [InlineData(103, 5)] // during the outage, the toy runs into the water on the server, but not on its client
    [InlineData(112, 5)] // and so far that there is a wall between the two positions
    [InlineData(4, 14)]
    [InlineData(6, 40)]
    public void After_an_outage_players_continue_where_they_see_themselves(int seed, double seconds)
    {
        using var world = new TestWorld(seed);
        var client = Start(world, mode: 10);
        world.Network.SetConditions(delay: 100, jitter: 50, loss: 0.1);
        var random = new Random(seed);
        var corrections = new List<float>();
        for (var cuts = 0; cuts < 4; cuts++)
        {
            Wander(15);
            world.Network.IsDown = true;
            Wander(seconds);
            world.Network.IsDown = false;
            // Gives client and server time to agree again before the corrections are collected.
            Wander(2);
            corrections.AddRange(client.OwnPuppet.Corrections);
            // A long outage can end the connection. The client then has to enter the match again
            // before the next round.
            if (!client.IsConnected) client.Enter();
        }
        Assert.DoesNotContain(corrections, distance => distance > 1);

        void Wander(double time)
        {
            // Walks in a new random direction every half second without ever stopping, so the
            // client is moving when the network goes down and when it returns.
            for (; time > 0; time -= 0.5)
            {
                client.Walk(DirectionOf(random.NextSingle() * 360));
                world.Run(0.5);
            }
        }
    }

    [Fact]
    public void Nonsensical_movement_requests_do_no_harm()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var random = new Random(3);
        float[] floats = [0, 1, -1, 4.4f, 1e9f, -1e9f, float.MaxValue, float.Epsilon, float.PositiveInfinity, float.NaN];
        int[] integers = [0, 1, -1, 300000, int.MaxValue, int.MinValue];
        // 500 rounds of 0.05 seconds make 25 seconds of play. Stop requests join in every third
        // round and turn requests every fifth, so the kinds of requests also meet in different
        // orders.
        for (var i = 0; i < 500; i++)
        {
            client.Send(ReqType.GAME_MOVE, new MoveRequest
            {
                StartPos = RandomVector(), Dir = RandomVector(), Acc = Pick(integers), StartSpd = Pick(floats),
                Dec = Pick(integers), NSpd = Pick(floats), NDir = RandomVector(),
            });
            if (i % 3 == 0)
                client.Send(ReqType.GAME_STOP, new StopRequest { Pos = RandomVector(), Dec = Pick(integers), NVec = RandomVector() });
            if (i % 5 == 0) client.Send(ReqType.GAME_TURN, new TurnRequest { Dir = RandomVector() });
            world.Run(0.05);
            // Whatever was sent, the toy has to stand on walkable ground after each round. A NaN
            // or huge position that got through would show here, or as an entry in the log.
            Assert.True(world.Matches[0].Movement.Ground.IsWalkable(GetServerToy(world, client).Pos, 0));
        }
        Assert.Empty(world.Log);

        Vector3 RandomVector() => new(RandomCoordinate(), random.Next(-2, 2), RandomCoordinate());
        // One coordinate in four comes from the extreme integers, divided by 1000: int.MaxValue
        // becomes 2147483, and 1 becomes 0. The others lie between -20 and 19, where they can be
        // plausible positions.
        int RandomCoordinate() => random.Next(4) == 0 ? Pick(integers) / 1000 : random.Next(-20, 20);
        T Pick<T>(T[] from) => from[random.Next(from.Length)];
    }

    [Fact]
    public void Only_game_masters_can_change_their_speed()
    {
        // The player is Anna in both rounds. The name given to the world decides who is a game
        // master, so in the second round she is an ordinary player.
        foreach (var master in new[] { "anna", "ben" })
        {
            using var world = new TestWorld(master);
            var client = Start(world, mode: 10);
            var character = GetServerToy(world, client);
            var isMaster = master == "anna";
            var normalSpeed = character.GetSpeed(false);
            Assert.Equal(isMaster ? 0 : ErrCode.GM_PLAYER_IS_NOT_GM, SetSpeed(90000));
            // Others get the same refusal for invalid speeds as for valid ones. For a game master,
            // the invalid speeds are rejected and the 90000 set before must remain.
            foreach (var invalidSpeed in new[] { -1, int.MaxValue })
                Assert.Equal(isMaster ? ErrCode.ERR_INVALID_DATA : ErrCode.GM_PLAYER_IS_NOT_GM, SetSpeed(invalidSpeed));
            Assert.Equal(isMaster ? 90000 : normalSpeed, character.GetSpeed(false));

            int SetSpeed(int speed) => client.Ask(ReqType.GAME_DEBUG_ADD_SPEED, new DebugSpeedRequest { Speed = speed }).Code;
        }
    }

    [Fact]
    public void Only_game_masters_can_set_scores_and_see_debug_tags()
    {
        foreach (var master in new[] { "anna", "ben" })
        {
            using var world = new TestWorld(master);
            var client = Start(world, mode: 10);
            // Start lets the robots stroll. Here they fight, and the tags expected below include a
            // goal that has to do with a weapon.
            world.Matches[0].Robots.Behaviour = RobotBehaviour.Fight;
            world.Run(3);
            var request = new DebugGameScoreRequest { MeScore = 7, OurScore = 12, EnemyScore = 255, Rank = 3 };
            var answer = client.Ask(ReqType.GAME_DEBUG_CHANGE_SCORE, request).Code;
            var (game, toy) = (world.Matches[0].Game, GetServerToy(world, client));
            var ownScore = game.PlayerKillRecorder.GetGameData(toy)!.Score;
            var sides = game.FactionScoreRecorder;
            // The factions are 0 and 1, so 1 minus the own faction is the enemy's.
            int[] scores = [ownScore, sides.GetFactionScore(toy.Faction), sides.GetFactionScore(1 - toy.Faction)];
            var tags = client.Received<DebugTagMsg>().ToLookup(tag => tag.Tag, tag => tag.Msg);
            if (master == "anna")
            {
                Assert.Equal([0, 7, 12, 255], [answer, .. scores]);
                Assert.Contains(tags["goal"], goal => goal.StartsWith("Weapon 3", StringComparison.Ordinal));
                Assert.Contains(tags["actions"], actions => actions.Contains("Move"));
                Assert.All(tags["latency"], time => Assert.EndsWith(" ms", time));
            }
            else
            {
                Assert.Equal(ErrCode.GM_PLAYER_IS_NOT_GM, answer);
                // The robots have been fighting, so the scores need not be 0. Only the requested
                // 255 would show that the command worked.
                Assert.DoesNotContain(255, scores);
                Assert.Empty(tags);
            }
        }
    }

    [Fact]
    public void Robots_move_around_and_stay_out_of_deep_water()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var match = world.Matches[0];
        // A set of the cells that each robot has been in. Coming back to a cell adds nothing, so
        // the count measures how much ground a robot covers, not how long it moves.
        var seen = new HashSet<(int Robot, int X, int Z)>();
        for (var i = 0; i < 600; i++)
        {
            world.Run(0.1);
            foreach (var robot in match.Game.GetEntities<CharacterEntity>().Where(character => character.IsRobot))
            {
                seen.Add((robot.Id, GameMap.ToCell(robot.Pos.X), GameMap.ToCell(robot.Pos.Z)));
                Assert.True(match.Movement.Ground.IsWalkable(robot.Pos, 0));
            }
        }
        var cells = seen.CountBy(cell => cell.Robot).ToList();
        Assert.Equal(7, cells.Count);
        // In 60 seconds, a robot that is stuck or walks on the spot stays below 25 cells, and one
        // that moves implausibly fast exceeds 200.
        Assert.All(cells, robot => Assert.InRange(robot.Value, 25, 200));
        Assert.Empty(world.Log);
    }

    /// <summary>
    /// Sets the robots' behaviour after the match has been created and before it begins, and
    /// returns only when the client knows that it has started.
    /// </summary>
    static MatchClient Start(TestWorld world, int mode)
    {
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), mode);
        foreach (var match in world.Matches) match.Robots.Behaviour = RobotBehaviour.Stroll;
        client.Player.Until(() => client.Game.Started);
        return client;
    }

    /// <summary>
    /// Looks up the toy in the first match of the world, so it fits tests with a single match.
    /// </summary>
    static CharacterEntity GetServerToy(TestWorld world, MatchClient client) => client.ToyIn(world.Matches[0].Game);

    /// <summary>
    /// The yaw is in degrees and the result is a level direction.
    /// </summary>
    static Vector3 DirectionOf(float yaw) => Base.Space.ToDirection(Base.Space.Rotation(0, yaw, 0));
}
