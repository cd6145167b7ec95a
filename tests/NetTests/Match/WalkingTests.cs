using System.Numerics;
using Common;
using Server;

namespace NetTests;

/// <summary>Walking over a bad network: what the player sees, and what the server makes of it.</summary>
public class WalkingTests
{
    [Theory]
    [InlineData(24, 0.06f)]
    [InlineData(10, 0.5f)] // others get in the way, each a little elsewhere on either side
    public void On_a_bad_network_the_own_character_is_never_pulled_back(int mode, float mostApart)
    {
        using var world = new TestWorld();
        var client = Start(world, mode);
        world.Network.SetConditions(delay: 150, jitter: 30, loss: 0.05);
        var character = OnServer(world, client);
        // What shoves him would do it a little elsewhere on either side.
        var match = world.Matches[0];
        match.Scheduler.Post(() => match.Game.GetEntities<SweepRobotEntity>().ToList().ForEach(machine => match.Remove(machine)));
        var random = new Random(7);
        var seconds = 0f;
        while (seconds < 60)
        {
            for (var turns = random.Next(1, 6); turns > 0; turns--)
            {
                client.Walk(Towards(random.NextSingle() * 360));
                var length = 0.1f + random.NextSingle() * 1.5f;
                world.Run(length);
                seconds += length;
            }
            client.Stop();
            world.Run(1.5);
            seconds += 1.5f;
            Assert.InRange(Vector3.Distance(client.Own.Pos, character.Pos), 0, mostApart);
        }
        Assert.Empty(client.Own.Corrections);
        // Others are hardly ever seen to jump, but for a moment in which the network has held everything back.
        var seen = client.Puppets.Values.Where(puppet => puppet != client.Own).SelectMany(puppet => puppet.Corrections).ToList();
        Assert.InRange(seen.Count(way => way > 1), 0, seen.Count / 30);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Who_is_brought_elsewhere_as_he_runs_is_there_on_both_sides()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 24);
        world.Network.SetConditions(100);
        var (match, character) = (world.Matches[0], OnServer(world, client));
        var start = character.Pos;
        var dir = Towards(character.Pos.X < 0 ? 90 : 270);
        client.Walk(dir);
        world.Run(1);
        match.Scheduler.Post(() => match.Movement.Teleport(character, start));
        // Until he hears of it he runs on; then he stands there.
        world.Run(0.5);
        Assert.InRange(Vector3.Distance(start, client.Own.Pos), 0, 0.06f);
        Assert.InRange(Vector3.Distance(start, character.Pos), 0, 0.06f);
        client.Walk(dir);
        world.Run(0.5);
        Assert.InRange(Vector3.Dot(client.Own.Pos - character.Pos, dir), 0, 1);
    }

    [Fact]
    public void Nobody_gets_through_walls_or_faster_than_he_can_run()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var character = OnServer(world, client);
        var start = character.Pos;
        foreach (var claimed in new[] { new Vector3(0, 0, 0), start + new Vector3(100, 0, 0), new Vector3(int.MaxValue, 0, 0) })
        {
            var (code, reply) = client.Ask(ReqType.GAME_MOVE, new MoveRequest { StartPos = claimed, Dir = Vector3.UnitX });
            Assert.Equal((0, false), (code, ((MoveActionEntity)((ActionResponse)reply!).Action!).UserMove));
            Assert.InRange(Vector3.Distance(start, character.Pos), 0, 1);
            client.Ask(ReqType.GAME_STOP, new StopRequest { Pos = character.Pos });
        }
        var impossible = new MoveRequest { StartPos = start, Dir = Vector3.UnitX, Acc = 1, StartSpd = float.NaN };
        Assert.Equal(ErrCode.ERR_INVALID_DATA, client.Ask(ReqType.GAME_MOVE, impossible).Code);
        Assert.Equal(ErrCode.ERR_INVALID_DATA, client.Ask(ReqType.GAME_TURN, new TurnRequest()).Code);

        // Each claim is ahead of what is possible: in the end no more than a moment is gained.
        var dir = Towards(character.Pos.X < 0 ? 90 : 270);
        var before = character.Pos;
        for (var i = 1; i <= 20; i++)
        {
            client.Send(ReqType.GAME_MOVE, new MoveRequest { StartPos = before + dir * i * 0.8f, Dir = dir });
            world.Run(0.1);
        }
        Assert.InRange(Vector3.Distance(before, character.Pos), 0, Speed() * (2 + 1.3f));

        // Speeds that add up and never die out.
        for (var i = 0; i < 100; i++)
        {
            var at = character.Pos;
            client.Send(ReqType.GAME_MOVE, new MoveRequest
            {
                StartPos = at, Dir = dir, Acc = 1, StartSpd = float.MaxValue, Dec = 1, NSpd = float.MaxValue, NDir = dir,
            });
            world.Run(0.1);
            Assert.InRange(Vector3.Distance(at, character.Pos), 0, Speed() * 0.15f);
        }

        // Round the map along its edge, and into every corner.
        var ground = world.Matches[0].Movement.Ground;
        for (var i = 0; i < 20; i++)
        {
            client.Walk(Towards(i * 110));
            world.Run(2);
            Assert.True(ground.IsWalkable(character.Pos, 0));
            Assert.True(ground.IsWalkable(client.Own.Pos, 0));
        }
        for (var i = 0; i < 200; i++) client.Send(ReqType.GAME_TURN, new TurnRequest { Dir = Vector3.UnitX });
        Assert.Equal(ErrCode.REQUEST_ERROR, client.Ask(ReqType.GAME_STOP_TURN, new RequestData()).Code);
        Assert.Empty(world.Log);

        float Speed() => Formula.Int2Float(character.GetSpeed(false));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(4000, 1)]
    [InlineData(0, 5)]
    public void Steps_to_and_fro_are_not_saved_for_leaps(int lie, int leaps)
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var character = OnServer(world, client);
        var home = character.Pos;
        var ways = from yaw in Enumerable.Range(0, 36)
                   let way = Towards(yaw * 10)
                   select (Dir: way, End: world.Matches[0].Movement.Sweep(character, home, way, 8));
        var (dir, far) = ways.MaxBy(way => Vector3.Distance(home, way.End));
        // Each time he says that he has never left.
        client.Lie = lie;
        for (var i = 0; i < 20; i++)
        {
            client.Send(ReqType.GAME_MOVE, new MoveRequest { StartPos = home, Dir = i % 2 == 0 ? dir : -dir });
            world.Run(0.3);
        }
        client.Lie = 0;
        Assert.InRange(Vector3.Distance(home, far), 6, 9);
        for (var leap = 1; leap <= leaps; leap++)
        {
            client.Send(ReqType.GAME_MOVE, new MoveRequest { StartPos = Vector3.Lerp(home, far, (float)leap / leaps), Dir = dir });
            world.Step();
        }
        world.Run(0.1);
        Assert.InRange(Vector3.Distance(home, character.Pos), 0, 4);
    }

    [Theory]
    [InlineData(2, 5)]
    [InlineData(103, 5)] // he runs on into the water where nobody hears him, and not where he sees himself
    [InlineData(112, 5)] // and so far that a wall lies between
    [InlineData(4, 14)]
    [InlineData(6, 40)]
    public void Who_has_lost_his_line_for_seconds_goes_on_where_he_sees_himself(int seed, double seconds)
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
            Wander(2);
            corrections.AddRange(client.Own.Corrections);
            if (!client.IsConnected) client.Enter();
        }
        Assert.DoesNotContain(corrections, way => way > 1);

        void Wander(double time)
        {
            for (; time > 0; time -= 0.5)
            {
                client.Walk(Towards(random.NextSingle() * 360));
                world.Run(0.5);
            }
        }
    }

    [Fact]
    public void Nonsense_harms_nobody()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var random = new Random(3);
        float[] numbers = [0, 1, -1, 4.4f, 1e9f, -1e9f, float.MaxValue, float.Epsilon, float.PositiveInfinity, float.NaN];
        int[] whole = [0, 1, -1, 300000, int.MaxValue, int.MinValue];
        for (var i = 0; i < 500; i++)
        {
            client.Send(ReqType.GAME_MOVE, new MoveRequest
            {
                StartPos = Any(), Dir = Any(), Acc = Pick(whole), StartSpd = Pick(numbers),
                Dec = Pick(whole), NSpd = Pick(numbers), NDir = Any(),
            });
            if (i % 3 == 0) client.Send(ReqType.GAME_STOP, new StopRequest { Pos = Any(), Dec = Pick(whole), NVec = Any() });
            if (i % 5 == 0) client.Send(ReqType.GAME_TURN, new TurnRequest { Dir = Any() });
            world.Run(0.05);
            Assert.True(world.Matches[0].Movement.Ground.IsWalkable(OnServer(world, client).Pos, 0));
        }
        Assert.Empty(world.Log);

        Vector3 Any() => new(Far(), random.Next(-2, 2), Far());
        int Far() => random.Next(4) == 0 ? Pick(whole) / 1000 : random.Next(-20, 20);
        T Pick<T>(T[] from) => from[random.Next(from.Length)];
    }

    [Fact]
    public void Only_game_masters_run_as_fast_as_they_like()
    {
        foreach (var master in new[] { "anna", "ben" })
        {
            using var world = new TestWorld(master);
            var client = Start(world, mode: 10);
            var character = OnServer(world, client);
            var isMaster = master == "anna";
            var usual = character.GetSpeed(false);
            Assert.Equal(isMaster ? 0 : ErrCode.GM_PLAYER_IS_NOT_GM, Wish(90000));
            foreach (var senseless in new[] { -1, int.MaxValue })
                Assert.Equal(isMaster ? ErrCode.ERR_INVALID_DATA : ErrCode.GM_PLAYER_IS_NOT_GM, Wish(senseless));
            Assert.Equal(isMaster ? 90000 : usual, character.GetSpeed(false));

            int Wish(int speed) => client.Ask(ReqType.GAME_DEBUG_ADD_SPEED, new DebugSpeedRequest { Speed = speed }).Code;
        }
    }

    [Fact]
    public void Only_game_masters_set_scores_and_see_what_toys_are_up_to()
    {
        foreach (var master in new[] { "anna", "ben" })
        {
            using var world = new TestWorld(master);
            var client = Start(world, mode: 10);
            world.Matches[0].Robots.Behaviour = RobotBehaviour.Fight;
            world.Run(3);
            var wish = new DebugGameScoreRequest { MeScore = 7, OurScore = 12, EnemyScore = 255, Rank = 3 };
            var answer = client.Ask(ReqType.GAME_DEBUG_CHANGE_SCORE, wish).Code;
            var (game, toy) = (world.Matches[0].Game, OnServer(world, client));
            var own = game.PlayerKillRecorder.GetGameData(toy)!.Score;
            var sides = game.FactionScoreRecorder;
            int[] scores = [own, sides.GetFactionScore(toy.Faction), sides.GetFactionScore(1 - toy.Faction)];
            var tags = client.Told<DebugTagMsg>().ToLookup(tag => tag.Tag, tag => tag.Msg);
            if (master == "anna")
            {
                Assert.Equal([0, 7, 12, 255], [answer, .. scores]);
                Assert.Contains(tags["wants"], wish => wish.StartsWith("Weapon 3", StringComparison.Ordinal));
                Assert.Contains(tags["does"], deeds => deeds.Contains("Move"));
                Assert.All(tags["behind"], time => Assert.EndsWith(" ms", time));
            }
            else
            {
                Assert.Equal(ErrCode.GM_PLAYER_IS_NOT_GM, answer);
                Assert.DoesNotContain(255, scores);
                Assert.Empty(tags);
            }
        }
    }

    [Fact]
    public void Robots_get_about_and_keep_their_feet_dry()
    {
        using var world = new TestWorld();
        var client = Start(world, mode: 10);
        var match = world.Matches[0];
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
        Assert.All(cells, robot => Assert.InRange(robot.Value, 25, 200));
        Assert.Empty(world.Log);
    }

    static MatchClient Start(TestWorld world, int mode)
    {
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), mode);
        foreach (var match in world.Matches) match.Robots.Behaviour = RobotBehaviour.Stroll;
        client.Player.Until(() => client.Game.Started);
        return client;
    }

    static CharacterEntity OnServer(TestWorld world, MatchClient client) => client.ToyIn(world.Matches[0].Game);

    static Vector3 Towards(float yaw) => Base.Space.ToDirection(Base.Space.Rotation(0, yaw, 0));
}
