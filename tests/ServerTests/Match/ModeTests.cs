using System.Numerics;
using Base;
using Common;
using Server;

namespace ServerTests;

/// <summary>The rules of each mode, and who wins.</summary>
public class ModeTests
{
    /// <summary>Longer than any match can last, including overtime.</summary>
    const int MaxSeconds = 600;

    [Fact]
    public void Robots_can_finish_every_mode()
    {
        using var world = new TestWorld();
        var log = new Log(null);
        var problems = new List<string>();
        log.MessageLogged += (level, message) => { if (level != LogLevel.Info) problems.Add(message); };
        using var robots = new MatchSimulator(1, log);
        var modes = GameManager.Instance.GameInfoDict.Values.Where(mode => mode.NormalGame && ModeRules.IsSupported(mode.GameType));
        foreach (var mode in modes) Assert.True(robots.Play(mode.ClassId, MaxSeconds).Game.End, $"Mode {mode.ClassId} doesn't end.");
        Assert.Empty(problems);
    }

    [Fact]
    public void The_lightning_jar_never_appears_on_a_weapon_spawn_point()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 10);
        world.Run(100);
        var jar = Appeared<ItemEntity>(anna).First(item => item.Info.ClassId == 510);
        Assert.All(match.Game.GetEntities<WeaponSpawnEntity>(), spot => Assert.True(Vector3.Distance(spot.Pos, jar.Pos) > 1));
    }

    [Fact]
    public void A_plane_drops_a_present_into_the_new_circle_on_the_island()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 17);
        var island = (GameVudur)match.Game;
        world.Run(island.InfoVudur.PosionDelay[0] + island.InfoVudur.PosionDuration[0] + 10);
        var present = Assert.Single(Appeared<WeaponEntity>(anna), weapon => weapon.ActionHandler!.Find<WeaponDropActionEntity>() != null);
        var plane = Appeared<PlaneEntity>(anna).Last();
        Assert.Equal((327, 748), (present.Info.ClassId, plane.Info.ClassId));
        Assert.InRange(Vector3.Distance(present.Pos, island.Center), 0, 3);
        // The plane has flown over the place where the present lies.
        Assert.NotNull(CollisionMath.Sweep(plane.StartPos, plane.EndPos, present.Pos, 3));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Robots_jump_from_the_plane_together_with_their_partner()
    {
        string[] names = ["anna", "late"];
        using var world = new TestWorld(names);
        var (anna, late) = (world.NewPlayer("anna").LogIn().UnlockModes(), world.NewPlayer("late").LogIn().UnlockModes());
        var client = MatchClient.Start(anna, 17);
        Assert.Equal(0, late.StartGame(17));
        anna.Until(() => client.Game.Started);
        var toys = world.Matches[0].Game.GetEntities<CharacterEntity>().ToList();

        // A robot also controls the toy of a player who is still loading.
        var (lateToy, latePartner) = GetPair(late);
        Assert.True(latePartner.IsRobot && IsRiding(latePartner));
        anna.Until(() => !IsRiding(latePartner));
        world.Run(0.5);
        Assert.False(IsRiding(lateToy));

        // Anna jumps after all robots, and only then her partner.
        var (toy, partner) = GetPair(anna);
        anna.Until(() => toys.Count(IsRiding) == 2);
        Assert.True(IsRiding(toy) && IsRiding(partner));
        Assert.Equal(0, client.Ask(ReqType.GAME_PLANE_DROP, new RequestData()).Code);
        world.Run(0.5);
        Assert.False(IsRiding(toy) || IsRiding(partner));
        Assert.InRange(toy.DistanceTo(partner), 0, 10);

        (CharacterEntity Own, CharacterEntity Partner) GetPair(TestPlayer player)
        {
            var own = toys.Single(toy => toy.PlayerID == player.Id);
            return (own, toys.Single(other => other != own && other.Faction == own.Faction));
        }
    }

    [Fact]
    public void A_robot_that_takes_over_in_the_plane_jumps_after_the_partner_who_has_already_jumped()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna").UnlockModes(), world.NewVeteran("ben").UnlockModes());
        anna.TeamUp(ben);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = 17, Faction = -1 }));
        var (client, friend) = anna.StartMatch(ben);
        var match = world.Matches[0].Game;
        var (toy, partner) = (client.ToyIn(match), friend.ToyIn(match));
        Assert.Equal(toy.Faction, partner.Faction);
        world.Run(2);
        Assert.Equal(0, client.Ask(ReqType.GAME_PLANE_DROP, new RequestData()).Code);
        // Ben decides for himself, but then he leaves.
        world.Run(1);
        Assert.True(IsRiding(partner));
        ben.ExitGame();
        world.Run(1);
        Assert.False(IsRiding(partner));
    }

    /// <summary>The members of a private room may want to be alone on the island.</summary>
    [Fact]
    public void The_last_of_two_pairs_is_second_and_gets_the_lowest_reward()
    {
        using var world = new TestWorld("anna");
        var (anna, ben) = (world.NewVeteran("anna").UnlockModes(), world.NewPlayer("ben").LogIn());
        anna.TeamUp(ben);
        var privateIsland = new PlayerTeamTransferRequest { GameClassId = 17, IsPrivate = true, Faction = -1 };
        Assert.Equal((0, 0), (anna.Do(ReqType.PLAYER_TEAM_TRANSFER, privateIsland), ben.Sit(1, 0)));
        var (_, loser) = anna.StartMatch(ben);
        var match = world.Matches[0];
        match.Scheduler.Post(() => loser.ToyIn(match.Game).Hp = 0);
        world.Run(0.5);
        var result = loser.Received<GameCompleteMsg>().Single();
        Assert.Equal((1, 5), (result.Rank, result.AwardDict[PlayerItemType.Money]));
        Assert.DoesNotContain(PlayerItemType.Score, result.AwardDict);
    }

    [Fact]
    public void The_second_of_three_friends_on_a_private_island_gains_a_star_and_the_last_does_not()
    {
        using var world = new TestWorld("anna");
        TestPlayer[] players = [world.NewVeteran("anna").UnlockModes(), world.NewPlayer("ben").LogIn(), world.NewPlayer("cleo").LogIn()];
        var anna = players[0];
        anna.TeamUp(players[1..]);
        var privateIsland = new PlayerTeamTransferRequest { GameClassId = 17, IsPrivate = true, Faction = -1 };
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, privateIsland));
        // Ben sits in the same pair as Anna, so move him to another one.
        Assert.Equal((0, 0), (players[1].Sit(2, 0), anna.StartTeam()));
        anna.Until(() => players.All(player => player.Received<LobbyStartGameMsg>().Any()));
        var clients = players.Select(player => new MatchClient(player)).ToList();
        clients.ForEach(client => client.Enter());
        anna.Until(() => clients.All(client => client.Game.Started));
        var match = world.Matches[0];
        foreach (var client in clients.Skip(1).Reverse())
        {
            match.Scheduler.Post(() => client.ToyIn(match.Game).Hp = 0);
            world.Run(0.5);
        }
        var results = clients.Select(client => client.Received<GameCompleteMsg>().Single());
        Assert.Equal([(0, 1), (1, 1), (2, 0)],
            results.Select(result => (result.Rank, result.AwardDict.GetValueOrDefault(PlayerItemType.Score))));
    }

    [Fact]
    public void If_the_last_pairs_fall_together_the_one_with_more_people_wins()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 17);
        match.Scheduler.Post(() =>
        {
            foreach (var toy in match.Game.GetEntities<CharacterEntity>()) toy.Hp = 0;
        });
        world.Run(0.5);
        Assert.Equal((true, anna.Me!.Faction), (match.Game.End, match.Winner));
    }

    static bool IsRiding(CharacterEntity toy) => toy.ActionHandler!.Find<RidePlaneActionEntity>() != null;

    const int Mop = 110, Yolk = 100;

    /// <summary>Logs in a player with two toys who has selected the new one in the lobby.</summary>
    static TestPlayer NewPlayerWithTwoToys(TestWorld world, string name)
    {
        var player = world.NewVeteran(name);
        Assert.Equal(0, player.Buy(Yolk));
        return player;
    }

    [Fact]
    public void Players_who_do_not_choose_in_time_get_their_toy_from_the_lobby()
    {
        string[] names = ["quick", "slow", "lost", "new"];
        using var world = new TestWorld(names);
        var clients = MatchClient.StartAll(names[..3].Select(name => NewPlayerWithTwoToys(world, name)), 15);
        Assert.All(clients, client => Assert.Null(client.Me));
        var (quick, slow, lost) = (clients[0], clients[1], clients[2]);
        Assert.Equal(ErrCode.PLAYER_GAME_INACTIVE, quick.Ask(ReqType.GAME_STOP_TURN, new GameRequestData()).Code);

        // A player with a single toy can't choose and only sees the others.
        var beginner = MatchClient.Start(world.NewPlayer("new").LogIn().UnlockModes(), 15);
        Assert.Null(beginner.Me);
        lost.Disconnect();
        world.Run(3);
        lost.Enter();
        world.Run(2);
        Assert.Equal(Const.NOVICE_CHARACTER_CLASS_ID, beginner.Me!.Info.ClassId);
        Assert.Equal(0, quick.Ask(ReqType.GAME_CHANGE_CHARACTER_START, new GameRequestData()).Code);
        Assert.Equal((ErrCode.GAME_CHARACTER_NOT_ACTIVED, 0), (Pick(quick, 214), Pick(quick, Mop)));
        quick.ConfirmToy();
        world.Run(18);
        Assert.Null(slow.Me);
        Assert.False(quick.Game.Started);

        world.Run(8);
        Assert.Equal([Mop, Yolk, Yolk], clients.Select(client => client.Me!.Info.ClassId));
        slow.Player.Until(() => slow.Game.Started);
        Assert.Equal(ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED, slow.Ask(ReqType.GAME_CHANGE_CHARACTER_START, new GameRequestData()).Code);
        Assert.Equal(ErrCode.GAME_CHANGE_CHARACTER_WHEN_STARTED, Pick(slow, Mop));

        static int Pick(MatchClient client, int toy) => client.Ask(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = toy }).Code;
    }

    [Fact]
    public void Players_who_join_and_leave_in_turn_without_choosing_do_not_delay_the_start()
    {
        string[] names = ["anna", "ben", "carl"];
        using var world = new TestWorld(names);
        var players = names.Select(name => NewPlayerWithTwoToys(world, name)).ToList();
        MatchClient.Start(players[1], 15);
        var anna = MatchClient.Start(players[0], 15);
        anna.ConfirmToy();
        for (var turn = 0; turn < 4 && !anna.Game.Started; turn++)
        {
            var (next, last) = (players[1 + (turn + 1) % 2], players[1 + turn % 2]);
            world.Run(12);
            if (world.Matches[0].HasFreeSeat) MatchClient.Start(next, 15);
            last.ExitGame();
        }
        Assert.True(anna.Game.Started);
    }

    /// <summary>This includes a player who has disconnected and rejoined meanwhile.</summary>
    [Fact]
    public void After_a_round_all_toys_are_back_at_their_places_and_clients_are_up_to_date()
    {
        string[] names = ["anna", "ben"];
        using var world = new TestWorld(names);
        var clients = MatchClient.StartAll(names.Select(name => world.NewPlayer(name).LogIn().UnlockModes()), 15);
        clients.ForEach(client => client.ConfirmToy());
        var match = world.Matches[0];
        match.Robots.Behaviour = RobotBehaviour.Rest;
        clients[0].Player.Until(() => match.Game is GameTeamMatch { IsStarted: true });

        var losers = match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Faction == 1).ToList();
        match.Scheduler.Post(() => losers.ForEach(toy => toy.Hp = 0));
        clients[1].Disconnect();
        world.Run(1);
        clients[1].Enter();
        Assert.All(clients, client => Assert.Equal(1, client.Game.FactionScoreRecorder.GetFactionScore(0)));
        world.Run(3);
        Assert.All(losers, toy => Assert.True(toy is { Hp: CharacterEntity.FullHp, Pos.X: > 6 }));
        // The side that has lost gets more money.
        Assert.True(losers.Min(toy => toy.Money) > match.Game.GetEntities<CharacterEntity>().Except(losers).Max(toy => toy.Money));
        Assert.Empty(clients.SelectMany(client => MatchComparison.Differences(match.Game, client)));
    }

    [Fact]
    public void A_game_master_can_watch_a_match_but_not_interfere()
    {
        using var world = new TestWorld("master");
        var anna = MatchClient.Start(world.NewPlayer("anna").LogIn());
        var master = world.NewPlayer("master").LogIn();
        Assert.Equal(ErrCode.GAME_NOT_EXISTS, Watch(master));
        Assert.Equal(0, Watch(anna.Player));
        master.Until(() => master.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var watcher = new MatchClient(master);
        watcher.Enter();
        anna.Player.Until(() => anna.Game.Started);
        Assert.Equal((true, anna.Me!.Id), (watcher.Received<GameStartMsg>().Single().IsObserve, watcher.Me!.Id));
        Assert.Equal(ErrCode.PLAYER_GAME_INACTIVE, watcher.Ask(ReqType.GAME_STOP_TURN, new GameRequestData()).Code);
        Assert.Equal(ErrCode.PLAYER_GAME_INACTIVE, watcher.Ask(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = true }).Code);

        world.Run(20);
        Assert.Equal(anna.Game.EntityDict.Keys.Order(), watcher.Game.EntityDict.Keys.Order());
        Assert.Equal(8, world.Matches[0].Seats.Players.Count);
        Assert.Equal(0, master.Do(ReqType.PLAYER_EXIT_OBSERVE_GAME));
        Assert.Empty(world.Matches[0].Spectators);

        int Watch(TestPlayer player) => master.Do(ReqType.PLAYER_OBSERVE_GAME, new PlayerObserveGameRequest { PlayerId = player.Id });
    }

    [Fact]
    public void Stars_have_to_be_held_and_an_interrupted_countdown_restarts()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 12);
        var game = (GameTeamStar)anna.Game;
        var me = anna.ToyIn(match.Game);

        GiveStars(10);
        world.Run(10);
        Assert.Equal((me.Id, 10), (game.CompleteCharacterId, game.FactionScoreRecorder.GetFactionScore(me.Faction)));
        match.Scheduler.Post(() => me.Hp = 0);
        world.Run(0.3);
        Assert.Equal((0, 5), (game.CompleteCharacterId, game.FactionScoreRecorder.GetFactionScore(me.Faction)));

        GiveStars(5);
        world.Run(9);
        // A player who reconnects sees the same countdown as the others.
        anna.Enter();
        world.Run(1);
        Assert.InRange(anna.Game.GetHoldSecondsLeft(((GameInfoTeamStar)match.Game.Info).CheckCompleteDelay), 4, 5);
        world.Run(3.5);
        Assert.False(match.Game.End);
        world.Run(2);
        Assert.Equal((true, me.Faction), (match.Game.End, match.Winner));

        void GiveStars(int stars)
        {
            var star = (ItemEntity)EntityFactory.Create(match.Game, 561, me.Pos, me.Rot)!;
            match.Scheduler.Post(() =>
            {
                for (var i = 0; i < stars; i++) match.Rules.OnItemUsed(me, star);
            });
            world.Run(0.2);
        }
    }

    [Fact]
    public void A_toy_carries_up_to_eight_cookies_and_the_side_that_keeps_sixteen_wins()
    {
        const int Cookie = 1020;
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 16);
        var me = anna.ToyIn(match.Game);
        foreach (var toy in (CharacterEntity[])[me, match.GetTeammates(me).First()])
        {
            match.Scheduler.Post(() =>
            {
                for (var i = 0; i < 9; i++) match.Add(EntityFactory.Create(match.Game, Cookie, toy.Pos, toy.Rot)!);
            });
            world.Run(1);
            Assert.Equal(8, toy.AccessoryList.Count);
        }
        Assert.Equal(16, anna.Game.FactionScoreRecorder.GetFactionScore(me.Faction));
        world.Run(18);
        Assert.False(match.Game.End);
        world.Run(2);
        Assert.Equal((true, me.Faction), (match.Game.End, match.Winner));
    }

    [Fact]
    public void A_toy_knocked_out_in_the_tutorial_respawns_in_the_current_room()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 34);
        var me = anna.ToyIn(match.Game);
        var step = new IntRequest { Val = (int)GuideGameProgressType.Throw };
        Assert.Equal(0, anna.Ask(ReqType.GAME_GUIDE_RECORD_PROGRESS, step).Code);
        match.Scheduler.Post(() => me.Hp = 0);
        world.Run(match.Game.Info.ReliveDelay + 0.5);
        Assert.Equal(CharacterEntity.FullHp, me.Hp);
        Assert.InRange(Vector3.Distance(match.Game.Info.StartPosList[4].List[0], me.Pos), 0, 1);
    }

    [Fact]
    public void The_last_enemy_of_the_tutorial_hits_but_does_not_beat_a_weakened_beginner_within_a_minute()
    {
        const int VacuumKing = 216;
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 34);
        var (me, rules) = (anna.ToyIn(match.Game), (GuideRules)match.Rules);
        match.Scheduler.Post(() =>
        {
            me.Hp = CharacterEntity.FullHp / 5;
            rules.SetProgress((int)GuideGameProgressType.FightBoss);
            for (var i = 0; i < 3; i++) rules.SpawnNextEnemy();
            var king = match.Game.GetEntities<CharacterEntity>().Single(toy => toy.Info.ClassId == VacuumKing);
            match.Movement.SetPos(me, king.Pos - Vector3.UnitX);
            rules.SetOrder(new DriveAiRequest { CharacterId = king.Id, Type = AiStrategyType.GuideAttack });
        });
        var lowest = CharacterEntity.FullHp;
        for (var i = 0; i < 60; i++)
        {
            world.Run(1);
            lowest = Math.Min(lowest, me.Hp);
        }
        Assert.InRange(lowest, 1, CharacterEntity.FullHp * 9 / 10);
    }

    [Fact]
    public void A_toy_at_a_bench_can_repair_its_partner_if_it_stays_until_the_repair_is_done()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 17);
        var me = anna.ToyIn(match.Game);
        var partner = match.Game.GetEntities<CharacterEntity>().Single(toy => toy.Faction == me.Faction && toy != me);
        world.Run(15); // she has landed

        var bench = match.Game.GetEntities<OperateSkillEntity>().First();
        match.Scheduler.Post(() => match.Movement.SetPos(me, bench.Pos));
        world.Run(0.2);
        Assert.Equal(ErrCode.ACTION_NOT_EXIST, Press());
        Assert.Empty(Offers());

        match.Scheduler.Post(() => partner.Hp = 0);
        world.Run(0.2);
        Assert.Equal(["903_memo"], Offers());
        Assert.Equal(0, Press());
        world.Run(1);
        var countdown = anna.Game.GetEntities<SkillEntity>().Single(skill => skill.SkillInfo.SkillType == SkillType.CountDown);
        Assert.Equal(5, countdown.CountDown);
        Assert.Contains(anna.Pushed, push => push.Type == MsgType.GAME_HIDE_ACTION_BTN);
        anna.Walk(Vector3.UnitX);
        world.Run(0.1);
        anna.Stop();
        world.Run(5);
        Assert.Equal(0, partner.Hp);

        match.Scheduler.Post(() => match.Movement.SetPos(me, bench.Pos));
        world.Run(0.2);
        Assert.Equal(2, Offers().Length);
        Assert.Equal(0, Press());
        world.Run(5.2);
        Assert.Equal(CharacterEntity.FullHp, partner.Hp);

        int Press() => anna.Ask(ReqType.GAME_BTN_ACTION_DOWN, new GameRequestData()).Code;
        string[] Offers() => [.. anna.Received<ActionBtnMsg>().Select(button => button.BtnText)];
    }

    /// <param name="health">Health of all toys. 0 ends the round immediately; otherwise health decides when the time is up.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(5000)]
    public void A_round_is_a_draw_if_both_sides_fall_together_or_are_equally_healthy_when_the_time_is_up(int health)
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 15);
        match.Scheduler.Post(() =>
        {
            foreach (var toy in match.Game.GetEntities<CharacterEntity>()) toy.Hp = health;
            if (health > 0) match.Game.PhaseStartTime -= (long)(GameTeamArena.MaxRoundSeconds * 1000);
        });
        world.Run(0.5);
        Assert.Equal(-1, anna.Received<GameMatchEndMsg>().Single().Winner);
        anna.Player.Until(() => match.Game is GameTeamMatch { IsStarted: true });
        Assert.Equal((CharacterEntity.FullHp, 0), (anna.Me!.Hp, anna.Game.FactionScoreRecorder.FactionScoreDict.Values.Sum()));
    }

    [Fact]
    public void After_two_draws_in_a_row_idle_players_get_a_winner()
    {
        const int WonRound = 1;
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 15);
        for (var round = 0; round < 5; round++)
        {
            anna.Player.Until(() => match.Game is GameTeamMatch { IsStarted: true });
            match.Scheduler.Post(() =>
            {
                if (round == WonRound) FoesOf(anna, match).ForEach(foe => foe.Hp = 0);
                else match.Game.PhaseStartTime -= (long)(GameTeamArena.MaxRoundSeconds * 1000);
            });
            world.Run(0.1);
        }
        Assert.Equal([false, true, false, false, true], anna.Received<GameMatchEndMsg>().Select(end => end.Winner >= 0));
    }

    /// <param name="health">Health of the enemies. 0 ends the round immediately; otherwise health decides when the time is up.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(5000)]
    public void A_round_goes_to_the_last_side_standing_or_to_the_healthier_side_when_the_time_is_up(int health)
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 15);
        match.Scheduler.Post(() => FoesOf(anna, match).ForEach(foe => foe.Hp = health));
        world.Run(45);
        Assert.Equal(health == 0, anna.Received<GameMatchEndMsg>().Any());
        world.Run(10);
        Assert.Equal(anna.Me!.Faction, anna.Received<GameMatchEndMsg>().Single().Winner);
    }

    [Fact]
    public void A_knockout_in_a_round_earns_money_and_clients_learn_when_the_shops_open()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 15);
        var before = anna.Me!.Money;
        match.Scheduler.Post(() => match.Damage.ApplyDamage(FoesOf(anna, match)[0], anna.ToyIn(match.Game), 1000));
        world.Run(0.5);
        Assert.Equal(before + Formula.KILL_MONEY_ARENA(anna.Me.Level, killer: true, anna.Me.Hp), anna.Me.Money);
        Assert.Contains(anna.Pushed, push => push.Type == MsgType.GAME_PHASE_START_TIME);
    }

    /// <summary>All toys are healed between rounds, so earlier damage doesn't count as an assist.</summary>
    [Fact]
    public void Damage_from_the_previous_round_gives_no_assist()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 15);
        var foes = FoesOf(anna, match);
        var friend = match.GetTeammates(anna.ToyIn(match.Game)).First();
        match.Scheduler.Post(() =>
        {
            match.Damage.ApplyDamage(foes[0], anna.ToyIn(match.Game), 10);
            match.Game.PhaseStartTime -= (long)(GameTeamArena.MaxRoundSeconds * 1000);
        });
        anna.Player.Until(() => match.Game is GameTeamMatch { IsStarted: false });
        anna.Player.Until(() => match.Game is GameTeamMatch { IsStarted: true });
        match.Scheduler.Post(() => match.Damage.ApplyDamage(foes[0], friend, 1000));
        world.Run(0.5);
        foreach (var game in new[] { match.Game, anna.Game })
            Assert.Equal((0, 1), (game.PlayerKillRecorder.GetGameData(anna.Me!.Id)!.HelpCount,
                game.PlayerKillRecorder.GetGameData(friend.Id)!.KillCount));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void The_match_ends_with_the_last_round_that_a_side_needs(int missingRounds, bool ends)
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 15);
        match.Scheduler.Post(() =>
        {
            match.Rules.SetScore(anna.Me!.Faction, match.Game.Info.FactionScoreInfo!.CompleteScore - missingRounds);
            FoesOf(anna, match).ForEach(foe => foe.Hp = 0);
        });
        world.Run(0.5);
        Assert.Equal((ends, ends ? anna.Me!.Faction : -1), (match.Game.End, match.Winner));
    }

    /// <param name="roundsPerRole">Number of rounds after which the sides swap their roles; 0 for never.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void Bandits_and_guards_swap_roles_after_the_configured_number_of_rounds(int roundsPerRole)
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 18);
        var game = (GameTeamC4)match.Game;
        game.InfoTeamC4.ChangeRoleScore = roundsPerRole;
        List<RoleType> roles = [];
        for (var round = 1; round <= 3; round++)
        {
            anna.Player.Until(() => game.IsStarted);
            roles.Add(game.GetRoleType(anna.Me!.Faction));
            // Nobody places the bomb, and the time of the round is up.
            match.Scheduler.Post(() => game.MatchStartTime -= (long)(game.InfoTeamC4.MatchTime * 1000));
            anna.Player.Until(() => !game.IsStarted);
        }
        Assert.Equal((roles[0], roundsPerRole == 0), (roles[1], roles[2] == roles[0]));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_toy_that_falls_in_the_garden_loses_half_its_coins_and_only_comes_back_by_day(bool isNight)
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 13);
        var info = (GameInfoFreeFight)match.Game.Info;
        var me = anna.ToyIn(match.Game);
        world.Run(isNight ? info.DayTime + 1 : 3);
        match.Scheduler.Post(() => (me.Money, me.Hp) = (9, 0));
        world.Run(0.5);
        Assert.Equal(5, me.Money);
        // Clients know how far the fog has come.
        Assert.Equal(isNight, anna.Game.GetEntities<ReduceRegionEntity>().Any());
        world.Run(info.ReliveTime + 1);
        Assert.Equal(!isNight, me.Hp > 0);
    }

    [Fact]
    public void At_night_the_last_toy_plays_on_until_it_is_the_richest()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 13);
        var me = anna.ToyIn(match.Game);
        world.Run(((GameInfoFreeFight)match.Game.Info).DayTime + 1);
        match.Scheduler.Post(() =>
        {
            me.Money = 0;
            foreach (var other in match.Game.GetEntities<CharacterEntity>().Where(toy => toy != me).ToList())
                (other.Money, other.Hp) = (20, 0);
        });
        world.Run(1);
        Assert.False(match.Game.End);
        match.Scheduler.Post(() => me.Money = 30);
        world.Run(0.5);
        Assert.True(anna.Received<GameCompleteMsg>().Single().Win);
        // The score table of this mode shows marbles.
        Assert.Equal(30, anna.Game.PlayerKillRecorder.GetGameData(anna.Me!)!.Score);
    }

    [Fact]
    public void After_a_tie_at_dawn_the_next_marble_wins()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 13);
        var info = (GameInfoFreeFight)match.Game.Info;
        var me = anna.ToyIn(match.Game);
        match.Scheduler.Post(() =>
        {
            me.Money = FoesOf(anna, match)[0].Money = 50;
            match.Game.StartTime -= (long)((info.DayTime + info.NightTime) * 1000);
        });
        world.Run(0.5);
        Assert.False(match.Game.End);
        match.Scheduler.Post(() => me.Money++);
        world.Run(0.5);
        Assert.Equal((true, me.Faction), (match.Game.End, match.Winner));
    }

    /// <summary>
    /// Toys that have fallen often wait long, possibly into the next round. If they fall again there, they wait for the whole time again.
    /// </summary>
    [Fact]
    public void A_fall_in_the_previous_round_does_not_bring_a_toy_back_early()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 18);
        var game = (GameTeamC4)match.Game;
        var toy = FoesOf(anna, match)[0];
        match.Scheduler.Post(() =>
        {
            game.ReliveTimeDict[toy.Id] = 6;
            toy.Hp = 0;
            game.MatchStartTime -= (long)(game.InfoTeamC4.MatchTime * 1000);
        });
        anna.Player.Until(() => !game.IsStarted);
        anna.Player.Until(() => game.IsStarted);
        match.Scheduler.Post(() => toy.Hp = 0);
        world.Run(game.GetReliveTime(toy) - 0.5);
        Assert.Equal(0, toy.Hp);
        world.Run(1);
        Assert.Equal(CharacterEntity.FullHp, toy.Hp);
    }

    [Theory]
    [InlineData(false, false, RoleType.CT)]
    [InlineData(true, false, RoleType.T)]
    [InlineData(true, true, RoleType.CT)]
    public void The_bandits_win_a_round_only_if_the_bomb_explodes(bool isPlaced, bool isDefused, RoleType winner)
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 18);
        var game = (GameTeamC4)match.Game;
        var bomb = game.GetEntities<AccessoryC4Entity>().Single();
        var carrier = game.Find<CharacterEntity>(bomb.OwnerId)!;
        var guard = game.GetEntities<CharacterEntity>().First(toy => game.GetRoleType(toy.Faction) == RoleType.CT);
        var expected = game.GetRoleFaction(winner);
        if (isPlaced) MoveTo(carrier, game.GetEntities<C4RegionEntity>().First().Pos);
        world.Run(game.InfoTeamC4.PlaceTime + 2);
        Assert.Equal(isPlaced ? C4State.Start : C4State.Idle, bomb.State);
        if (isDefused) MoveTo(guard, bomb.Pos);
        for (var i = 0; i < 30 && !anna.Received<GameMatchEndMsg>().Any(); i++) world.Run(5);
        Assert.Equal(expected, anna.Received<GameMatchEndMsg>().Single().Winner);
        if (winner == RoleType.CT) return;
        // Clients count down with the bomb's own setting.
        Assert.Equal(game.InfoTeamC4.ExplodeTime, bomb.AccessoryC4Info.ExplosionTime);
        var explosion = Appeared<SkillEntity>(anna).First(skill => skill.Info.ClassId == bomb.AccessoryC4Info.ExplosionSkillID);
        // Clients don't show skills without a source.
        Assert.Equal(bomb.Id, explosion.SourceInfo?.Id);
        Assert.Contains(anna.Pushed, push => push.Data is HitMsg hit && hit.SkillId == explosion.Id);

        void MoveTo(CharacterEntity toy, Vector3 pos) => match.Scheduler.Post(() => match.Movement.SetPos(toy, pos));
    }

    /// <summary>The monsters are knocked out until a wave in which they destroy the toy box, or until there are no more waves.</summary>
    [Theory]
    [InlineData(1, 5)]
    [InlineData(7, 8)]
    [InlineData(null, 10)]
    public void The_toys_win_if_their_box_survives_all_waves_and_earn_more_the_longer_it_survives(int? lostWave, int coins)
    {
        using var world = new TestWorld("anna");
        const int Box = 902;
        var (anna, match) = StartMatch(world, 14);
        for (var i = 0; i < 600 && !match.Game.End; i++)
        {
            match.Scheduler.Post(() => match.Game.EntityDict.Values.Where(ShouldFall).ToList().ForEach(entity => entity.Health = 0));
            world.Run(1);
        }
        var result = anna.Received<GameCompleteMsg>().Single();
        Assert.Equal((lostWave == null, lostWave == null ? 0 : 1), (result.Win, result.WinFaction));
        Assert.Equal((coins, coins), (result.AwardDict[PlayerItemType.Money], result.MoneyReason.Values.Sum()));
        // This mode has no ranking, so it brings no stars.
        Assert.DoesNotContain(PlayerItemType.Score, result.AwardDict);

        bool ShouldFall(GameEntity entity)
        {
            var isLost = ((GameMonsterDefence)match.Game).BatchIndex + 1 == lostWave;
            return isLost ? entity.Info.ClassId == Box : entity is CharacterEntity { Faction: Const.MonsterFaction };
        }
    }

    [Fact]
    public void Hurting_a_monster_that_a_friend_knocks_out_counts_as_an_assist()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatch(world, 14);
        var toy = anna.ToyIn(match.Game);
        var friend = match.GetTeammates(toy).First();
        var monsters = match.Game.GetEntities<CharacterEntity>().Where(monster => monster.Faction == Const.MonsterFaction);
        anna.Player.Until(() => monsters.Any());
        match.Scheduler.Post(() =>
        {
            var monster = monsters.First();
            match.Damage.ApplyDamage(monster, toy, 1);
            match.Damage.ApplyDamage(monster, friend, 10000);
        });
        world.Run(0.5);
        foreach (var game in new[] { match.Game, anna.Game })
            Assert.Equal((0, 1, 0), game.PlayerKillRecorder.GetGameData(toy.Id)!.Counts);
        // Both began with the same number of marbles.
        Assert.Equal(toy.Money + 1, friend.Money);
    }

    [Fact]
    public void The_last_pair_on_the_island_wins_and_the_others_learn_their_rank_when_they_are_out()
    {
        string[] names = ["anna", "ben"];
        using var world = new TestWorld(names);
        var clients = MatchClient.StartAll(names.Select(name => world.NewPlayer(name).LogIn().UnlockModes()), 17);
        clients[0].Player.Until(() => clients.All(client => client.Game.Started));
        var match = world.Matches[0];
        match.Robots.Behaviour = RobotBehaviour.Rest;
        world.Run(30);
        var sides = match.Game.GetEntities<CharacterEntity>().ToLookup(toy => toy.Faction);
        // The robots fall first, then Ben and his partner.
        int[] humanSides = [clients[1].Me!.Faction, clients[0].Me!.Faction];
        foreach (var side in sides.OrderBy(side => Array.IndexOf(humanSides, side.Key)).SkipLast(1))
        {
            match.Scheduler.Post(() => side.ToList().ForEach(toy => toy.Hp = 0));
            world.Run(0.5);
        }
        var results = clients.Select(client => client.Received<GameCompleteMsg>().Single());
        Assert.Equal([(true, 0, 15), (false, 1, 9)],
            results.Select(result => (result.Win, result.Rank, result.AwardDict[PlayerItemType.Money])));
    }

    [Fact]
    public void The_richest_toy_at_dawn_wins_and_the_others_are_rewarded_by_rank()
    {
        string[] names = ["anna", "ben", "cleo"];
        using var world = new TestWorld(names);
        var players = names.Select(name => world.NewPlayer(name).LogIn().UnlockModes()).ToList();
        Assert.All(players, player => Assert.Equal(0, player.Award(PlayerItemType.Score, 20)));
        var clients = MatchClient.StartAll(players, 13);
        clients[0].Player.Until(() => clients.All(client => client.Game.Started));
        var match = world.Matches[0];
        match.Robots.Behaviour = RobotBehaviour.Rest;
        match.Scheduler.Post(() =>
        {
            // Anna is the richest, two robots come next, then Ben; Cleo has nothing.
            var people = clients.ConvertAll(client => client.ToyIn(match.Game));
            var robots = match.Game.GetEntities<CharacterEntity>().Except(people).ToList();
            List<CharacterEntity> order = [people[0], robots[0], robots[1], people[1], .. robots[2..], people[2]];
            foreach (var (rank, toy) in order.Index()) toy.Money = 100 - rank;
            var info = (GameInfoFreeFight)match.Game.Info;
            match.Game.StartTime -= (long)((info.DayTime + info.NightTime) * 1000);
        });
        world.Run(0.5);
        var results = clients.Select(client => client.Received<GameCompleteMsg>().Single());
        Assert.Equal([(true, 0, 1), (false, 3, 1), (false, 7, -1)],
            results.Select(result => (result.Win, result.Rank, result.AwardDict[PlayerItemType.Score])));
        Assert.Equal([(15, 4), (7, 2), (5, 1)],
            results.Select(result => (result.AwardDict[PlayerItemType.Money], result.AwardDict[PlayerItemType.Medal])));
    }

    [Fact]
    public void A_player_who_reconnects_learns_that_the_bomb_is_ticking_and_since_when()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 18);
        var carrier = match.Game.GetEntities<CharacterEntity>().Single(toy => ((GameTeamC4)match.Game).GetBomb(toy) != null);
        match.Scheduler.Post(() => match.Movement.SetPos(carrier, match.Game.GetEntities<C4RegionEntity>().First().Pos));
        anna.Player.Until(() => anna.Pushed.Any(push => push.Type == MsgType.GAME_PLACE_C4));

        anna.Disconnect();
        world.Run(10);
        anna.Pushed.Clear();
        anna.Enter();
        var bomb = anna.Game.Find<AccessoryC4Entity>(anna.Received<C4Msg>().Single().EntityId)!;
        var countdown = bomb.ActionHandler!.Find<CountDownActionEntity>()!;
        Assert.InRange(TimeManager.Instance.CalcTimeElapsed(countdown.StartTime), 10, 12);
        world.Run(16);
        Assert.Equal(1, anna.Game.FactionScoreRecorder.GetFactionScore(carrier.Faction));
    }

    [Fact]
    public void A_player_who_reconnects_during_a_round_knows_how_long_it_has_run()
    {
        using var world = new TestWorld("anna");
        var (anna, _) = StartFirstRound(world, 15);
        anna.Disconnect();
        world.Run(10);
        anna.Game.PhaseStartTime = 0;
        anna.Enter();
        Assert.InRange(TimeManager.Instance.CalcTimeElapsed(anna.Game.PhaseStartTime), 10, 13);
        Assert.Equal(0, ((GameTeamMatch)anna.Game).ShopSecondsLeft);
    }

    [Fact]
    public void A_shopkeeper_shows_the_menu_to_nearby_toys_even_after_a_reconnection_and_charges_the_price()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartFirstRound(world, 18);
        var toy = anna.ToyIn(match.Game);
        var role = ((GameTeamC4)match.Game).GetRoleType(toy.Faction);
        var seller = match.Game.GetEntities<ManualStoreEntity>().First(store => store.ManualStoreInfo.RoleType == role);
        match.Scheduler.Post(() => match.Movement.SetPos(toy, seller.Pos + new Vector3(1, 0, 0)));
        for (var connections = 1; connections <= 2; connections++)
        {
            anna.Player.Until(() => anna.Pushed.Count(push => push.Type == MsgType.GAME_ENTER_STORE) == connections);
            anna.Enter();
        }

        // Anna pays the exact price, and gets nothing if she has less.
        var goods = seller.StoreInfo.EntityIdList.First(goods => seller.CanBuy(toy, goods) is 0 or ErrCode.MONEY_NOT_ENOUPH);
        var price = seller.GetPrice(goods);
        Assert.Equal((ErrCode.MONEY_NOT_ENOUPH, price - 1), Buy(goods, price - 1));
        Assert.Equal((0, 2), Buy(goods, price + 2));
        // A second click on the curtain or the hat costs nothing, because Anna needs only one.
        const int Curtain = 513, SaucepanHat = 1030;
        var useful = role == RoleType.T ? Curtain : SaucepanHat;
        Assert.Equal((0, 50 - seller.GetPrice(useful)), Buy(useful, 50));
        Assert.Equal((role == RoleType.T ? ErrCode.ACTION_DISCARD : ErrCode.ACCESSORY_DISCARD, 50), Buy(useful, 50));
        Assert.Empty(world.Log);

        (int Code, int Left) Buy(int goods, int money)
        {
            match.Scheduler.Post(() => toy.Money = money);
            world.Run(0.1);
            return (anna.Ask(ReqType.GAME_BUY_ITEM, new BuyItemRequest { StoreId = seller.Id, GoodsId = goods }).Code, toy.Money);
        }
    }

    [Fact]
    public void A_stand_sells_a_heart_only_to_toys_that_need_one()
    {
        const int BigHeart = 504;
        using var world = new TestWorld("anna");
        var (match, toy, stand) = VisitStand(world, BigHeart);
        Assert.Equal((50, BigHeart), (toy.Money, stand.GoodsClassId));
        match.Scheduler.Post(() => toy.Hp = CharacterEntity.FullHp / 4);
        world.Run(1);
        Assert.Equal((50 - stand.GetPrice(BigHeart), 0), (toy.Money, stand.GoodsClassId));
        Assert.True(toy.Hp > CharacterEntity.FullHp / 2);
    }

    [Fact]
    public void A_stand_also_sells_a_spare_weapon_but_not_a_third_one()
    {
        const int FryingPan = 302, SlapFish = 303, Slipper = 304;
        using var world = new TestWorld("anna");
        var (match, toy, stand) = VisitStand(world, FryingPan);
        foreach (var weapon in new[] { SlapFish, Slipper })
        {
            match.Scheduler.Post(() => stand.GoodsClassId = weapon);
            world.Run(1);
            // A toy that stays at the stand doesn't buy everything that appears there.
            Assert.Equal(weapon, stand.GoodsClassId);
            match.Scheduler.Post(() => match.Movement.Walk(toy, Vector3.UnitX));
            world.Run(0.1);
            match.Scheduler.Post(() => match.Actions.StopAll(toy, MyActionType.Move));
            world.Run(1);
        }
        Assert.Equal((SlapFish, FryingPan), (ClassOf(toy.Weapon), ClassOf(toy.SpareWeapon)));
        Assert.Equal((50 - stand.GetPrice(FryingPan) - stand.GetPrice(SlapFish), Slipper), (toy.Money, stand.GoodsClassId));

        int ClassOf(int weapon) => match.Game.GetEntity(weapon)!.Info.ClassId;
    }

    [Fact]
    public void A_snack_that_was_bought_before_the_round_works_when_the_round_begins()
    {
        const int SpicyStrip = 511;
        using var world = new TestWorld("anna");
        var (match, toy, stand) = VisitStand(world, SpicyStrip, beforeRound: true);
        Assert.Equal((50 - stand.GetPrice(SpicyStrip), true), (toy.Money, toy.IsRunning(MyActionType.Latiao)));
        world.Run(6);
        Assert.Equal((true, false), (match.Rules.IsPeace, toy.IsRunning(MyActionType.Latiao)));
        while (match.Rules.IsPeace) world.Run(0.1);
        world.Run(0.1);
        Assert.True(toy.IsRunning(MyActionType.Latiao));
    }

    [Fact]
    public void A_bought_trap_lies_at_the_stand_and_only_hurts_enemies()
    {
        const int PartyPopper = 516;
        using var world = new TestWorld("anna");
        var (match, toy, stand) = VisitStand(world, PartyPopper);
        var trap = match.Game.GetEntities<ItemSkillEntity>().Single();
        Assert.Equal((50 - stand.GetPrice(PartyPopper), CharacterEntity.FullHp), (toy.Money, toy.Hp));

        var foe = match.Game.GetEntities<CharacterEntity>().First(other => other.Faction != toy.Faction);
        match.Scheduler.Post(() => match.Movement.SetPos(foe, trap.Pos));
        world.Run(1);
        Assert.Equal((false, CharacterEntity.FullHp, true), (match.Game.HasEntity(trap.Id), toy.Hp, foe.Hp < CharacterEntity.FullHp));
    }

    /// <summary>Starts a match with Anna and waits until it has begun. The robots rest.</summary>
    static (MatchClient Anna, Server.Match Match) StartMatch(TestWorld world, int mode)
    {
        var anna = MatchClient.Start(world.NewPlayer("anna").LogIn().UnlockModes(), mode);
        anna.ConfirmToy();
        var match = world.Matches[0];
        match.Robots.Behaviour = RobotBehaviour.Rest;
        anna.Player.Until(() => anna.Game.Started);
        return (anna, match);
    }

    static (MatchClient Anna, Server.Match Match) StartFirstRound(TestWorld world, int mode)
    {
        var (anna, match) = StartMatch(world, mode);
        anna.Player.Until(() => match.Game is GameTeamMatch { IsStarted: true });
        return (anna, match);
    }

    /// <summary>Moves Anna, who has 50 marbles, to a stand that offers these goods.</summary>
    static (Server.Match Match, CharacterEntity Anna, AutoStoreInTypeEntity Stand) VisitStand(
        TestWorld world, int goods, bool beforeRound = false)
    {
        var (anna, match) = beforeRound ? StartMatch(world, 15) : StartFirstRound(world, 15);
        var toy = anna.ToyIn(match.Game);
        var stand = match.Game.GetEntities<AutoStoreInTypeEntity>().First(store => store.StoreInfo.EntityIdList.Contains(goods));
        match.Scheduler.Post(() =>
        {
            stand.GoodsClassId = goods;
            toy.Money = 50;
            match.Movement.SetPos(toy, stand.Pos + new Vector3(0, 0, 0.9f));
        });
        world.Run(1);
        return (match, toy, stand);
    }

    static List<CharacterEntity> FoesOf(MatchClient client, Server.Match match) =>
        [.. match.Game.GetEntities<CharacterEntity>().Where(toy => toy.Faction != client.Me!.Faction)];

    static IEnumerable<T> Appeared<T>(MatchClient client) where T : GameEntity =>
        client.Received<EntityAppearMsg>().Select(message => message.Entity).OfType<T>();
}
