/*
 * Checks whole matches: how a received one is brought in line with the world, how it ends, and how
 * the state of each mode is sent. `New` builds a match from the test catalogue, and `RoundTrip` or
 * `AssertSurvives` sends it through serialisation. Most tests that involve the world compare the
 * recorded calls in order, because the sequence of steps in `Apply` matters as much as the steps
 * themselves. Failures are expected to end up in the log rather than to stop the match.
 */
using System.Numerics;
using Common;

namespace WireTests.Model;

public class GameTests
{
    readonly TestMatch match = new();

    /// <summary>
    /// Accepts subclasses as well, unlike the exact comparison in `AssertSurvives`.
    /// </summary>
    static Game RoundTrip(Game game) => Assert.IsAssignableFrom<Game>(game.Clone());

    static T New<T>(int mode) where T : Game, new() => new() { Info = GameManager.Instance.GetGameInfo(mode)! };

    /// <summary>
    /// In the test catalogue the mode number is the game type plus one.
    /// </summary>
    static T New<T>(GameType type) where T : Game, new() => New<T>((int)type + 1);

    [Fact]
    public void A_received_match_is_applied_to_the_world_step_by_step()
    {
        var sent = New<GameTeamMine>(TestClasses.TerrainMode);
        sent.Id = 7;
        sent.StartTime = 123;
        sent.GridTerrain = new GameGridTerrain();
        var game = RoundTrip(sent);
        Assert.Equal((7, 123), (game.Id, game.StartTime));
        game.GridTerrain!.AddGrid(new() { [0] = TestClasses.Grass });

        game.AddEntity(TestClasses.Entity<FixtureEntity>(TestClasses.Tree, 1));
        game.AddEntity(TestClasses.Entity<FixtureEntity>(TestClasses.Tree, 2));
        game.AddEntity(TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 3));
        // Fails on purpose: the second message must still be delivered, and the error must reach
        // the log.
        game.AddDelayMessage(() => throw new InvalidOperationException("a bad message"));
        game.AddDelayMessage(() => match.World.Calls.Add("message"));
        // The world disagrees with the match in four ways. Object 1 fits and is kept, 2 has the
        // wrong class and is replaced, 3 is missing and is made, and 99 has no entity and is
        // destroyed.
        var standing = match.World.AddObject(1, TestClasses.Tree);
        match.World.AddObject(2, TestClasses.Sword);
        match.World.AddObject(99, TestClasses.Tree);

        game.Apply();
        // Objects are reconciled first, then the terrain is laid, then the entities apply their
        // state, and delayed messages come last, when everything they may refer to exists. The
        // hero's class is loaded before its object is made.
        Assert.Equal(
        [
            "1: start", "destroy 2", "make 2", $"load {TestClasses.Hero}", "make 3", "destroy 99", $"lay {TestClasses.Grass}",
            "1: stand at 0", "2: stand at 0", "3: stand at 0", "3: do 0 actions", "3: apply", "message",
        ], match.World.TakeCalls());
        // The link has to work in both directions, also for an object that was in the world before
        // the match arrived.
        Assert.Same(game.GetEntity(1), standing.Entity);
        Assert.Same(standing, game.GetEntity(1)!.WorldObject);
        Assert.Same(game, game.GetEntity(3)!.Game);
        Assert.Contains("a bad message", Assert.Single(match.Logged));
        // The list is emptied even though one of its messages threw.
        Assert.Empty(game.DelayMessageList);
        Assert.True(game.Applyed);
    }

    [Fact]
    public void An_entity_that_fails_does_not_stop_the_others()
    {
        var game = New<GameTeamNormal>(GameType.TeamNormal);
        for (var id = 1; id < 4; id++)
        {
            game.AddEntity(TestClasses.Entity<FixtureEntity>(TestClasses.Tree, id));
            // Just the first object fails. Its calls are still recorded, objects 2 and 3 go
            // through both steps after it, and the errors are logged.
            match.World.AddObject(id, TestClasses.Tree).Fails = id == 1;
        }
        game.Apply();
        Assert.Equal(["1: start", "2: start", "3: start", "1: stand at 0", "2: stand at 0", "3: stand at 0"], match.World.TakeCalls());
        Assert.Equal(2, match.Logged.Count);
    }

    [Fact]
    public void A_server_can_use_a_match_without_a_world()
    {
        // Without a world there are no objects to create or move, so everything below must work on
        // the data alone and leave the log empty.
        Host.Current.World = null;
        var game = New<GameTeamMine>(TestClasses.TerrainMode);
        game.GridTerrain = new GameGridTerrain { Info = new GameGridTerrainInfo() };
        game.GridTerrain.AddGrid(new() { [0] = TestClasses.Grass, [1] = TestClasses.Ash });
        var hero = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 1);
        game.AddEntity(hero);
        game.Apply();
        ((GridTerrainGrassEntity)game.GridTerrain.GetTerrain(0)!).Enter(hero);
        var winner = 0;
        game.OnGameComplete += faction => winner = faction;
        // The event about the winner must be raised even though no world can show a result.
        game.GameComplete(true, 2, [], [], [], 1, 0);
        Assert.Equal(2, winner);
        Assert.Empty(match.Logged);
    }

    [Fact]
    public void The_end_of_a_match_passes_on_the_result_and_stops_all_characters()
    {
        var game = New<GameVudur>(GameType.Vudur);
        for (var id = 1; id < 5; id++)
        {
            var character = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, id);
            // Characters 1 and 2 are players, 3 is a robot and 4 is neither. Character 2 has no
            // world object, although it is the main character.
            character.IsPlayer = id < 3;
            character.IsRobot = id == 3;
            character.WorldObject = id == 2 ? null : match.World.AddObject(id, TestClasses.Hero);
            game.AddEntity(character);
        }
        var winner = 0;
        game.OnGameComplete += faction => winner = faction;
        match.World.MainCharacterEntity = game.Find<CharacterEntity>(2)!;

        game.GameComplete(true, 5, new() { [PlayerItemType.Money] = 9 }, [3], new() { [MoneyReason.Win] = 9 }, 1, 4);
        // Every character with a world object is told to stop, including 4, which is missing from
        // the result list below.
        Assert.Equal(["1: do GameEnd", "3: do GameEnd", "4: do GameEnd"], match.World.TakeCalls());
        Assert.Equal((true, 5), (game.End, winner));
        var result = match.World.Result!;
        // The list holds players and robots; having a world object is not required, so 2 is
        // included.
        Assert.Equal([1, 2, 3], result.EndCharacterList.Select(character => character.Id));
        // The player's own entry is the very object in the list, not a copy.
        Assert.Same(result.MeCharacter, result.EndCharacterList[1]);
        Assert.Equal((5, 1, 4, 9), (result.WinFaction, result.Rank, result.KillCount, result.AwardDict[PlayerItemType.Money]));
    }

    [Fact]
    public void The_state_of_each_mode_survives_serialization()
    {
        AssertSurvives(New<GameTeamNormal>(GameType.TeamNormal), game => game.Info.GameType);
        AssertSurvives(New<GameFreeFight>(GameType.FreeFight), game => game.InfoFreeFight);
        AssertSurvives(New<GameGuide>(GameType.Guide), game => game.Info.GameType);
        AssertSurvives(New<GameTrainingNovice>(GameType.TrainingNovice), game => game.Info.GameType);

        var arena = New<GameTeamArena>(GameType.TeamArena);
        arena.StartMatch(1);
        AssertSurvives(arena, game => game.IsStarted);

        var defence = New<GameMonsterDefence>(GameType.MonsterDefence);
        defence.BatchIndex = 3;
        defence.MonsterKillRecorder.UpdateData(new MonsterKillData { CharacterId = 4, KillCount = 5 });
        AssertSurvives(defence, game => (game.BatchIndex, game.MonsterKillRecorder.GetGameData(4)!.KillCount));

        var vudur = New<GameVudur>(GameType.Vudur);
        vudur.Step = 200;
        vudur.StepStartTime = 6;
        vudur.PreCenter = new Vector3(1, 2, 3);
        vudur.Center = new Vector3(4, 5, 6);
        AssertSurvives(vudur, game => (game.Step, game.StepStartTime, game.PreCenter, game.Center));

        var star = New<GameTeamStar>(GameType.TeamStar);
        // 60000 is above 32767, so the id would turn negative if it were read as a signed 16-bit
        // number.
        star.UpdateStarComplete(60000);
        AssertSurvives(star, game => game.CompleteCharacterId);

        AssertSurvives(New<GameTeamMine>(GameType.TeamMine), game => game.CompleteFactionId);

        var bomb = New<GameTeamC4>(GameType.TeamC4);
        bomb.StartMatch(8);
        bomb.SetRoleFaction(RoleType.T, 1);
        bomb.ReliveTimeDict[4] = 2.5f;
        AssertSurvives(bomb, game => (game.IsStarted, game.MatchStartTime, game.GetRoleFaction(RoleType.T), game.ReliveTimeDict[4]));

        void AssertSurvives<T>(T sent, Func<T, object> state) where T : Game
        {
            var received = Assert.IsType<T>(sent.Clone());
            // The state is picked by the same function on both sides; tuples let one call compare
            // several values.
            Assert.Equal(state(sent), state(received));
            // The mode travels as a number and is looked up again, so sender and receiver share
            // one info object. The score recorder must be connected to that info as well.
            Assert.Same(sent.Info, received.Info);
            Assert.Same(sent.Info.FactionScoreInfo, received.FactionScoreRecorder.Info);
        }
    }

    [Fact]
    public void The_sides_of_the_bomb_mode_swap_their_roles()
    {
        var game = New<GameTeamC4>(GameType.TeamC4);
        game.SetRoleFaction(RoleType.T, 1);
        game.SetRoleFaction(RoleType.CT, 2);
        game.SetRoleFaction(RoleType.None, 3);
        game.ExchangeRole();
        // Factions 1 and 2 have swapped. Faction 3, which was set to no role, and faction 4, which
        // was never set, both report `None`.
        Assert.Equal([RoleType.CT, RoleType.T, RoleType.None, RoleType.None], new[] { 1, 2, 3, 4 }.Select(game.GetRoleType));

        var hero = TestClasses.Entity<CharacterEntity>(TestClasses.Hero, 1);
        game.AddEntity(hero);
        game.AddEntity(TestClasses.Entity<AccessoryEntity>(TestClasses.Hat, 2));
        game.AddEntity(TestClasses.Entity<AccessoryC4Entity>(TestClasses.Bomb, 3));
        // Id 2 is a hat and id 4 belongs to no entity, so the search has to pass over both without
        // failing.
        hero.AccessoryList = [2, 4];
        Assert.Null(game.GetBomb(hero));
        hero.AccessoryList = [2, 4, 3];
        Assert.Same(game.GetEntity(3), game.GetBomb(hero));
    }

    [Fact]
    public void A_recorder_is_found_by_its_class()
    {
        var game = New<GameTeamStar>(GameType.TeamStar);
        Assert.Same(game.StarRecorder, game.GetPart<PlayerStarRecorder>());
        Assert.Same(game.FactionScoreRecorder, game.GetPart<FactionScore>());
        // A mode without such a recorder answers with null instead of throwing.
        Assert.Null(game.GetPart<PlayerMineRecorder>());
    }

    /// <summary>
    /// Both rows start with the type number BE02 and the mode. The first names a mode that is not
    /// in the catalogue; the second has the valid mode 1, but its closing 0000 is a null record
    /// where a recorder is needed.
    /// </summary>
    [Theory]
    [InlineData("BE02 FFFF", "the mode 65535 is unknown")]
    [InlineData("BE02 0100 00000000 00 0000000000000000 00 0000000000000000 0000", "the PlayerKillRecorder is missing")]
    public void A_match_without_what_it_needs_is_refused(string hex, string reason)
    {
        // A refused match yields null and a single log entry with the reason, not an exception.
        Assert.Null(SerializeUtils.Deserialize(Convert.FromHexString(hex.Replace(" ", ""))));
        Assert.Contains(reason, Assert.Single(match.Logged));
    }
}
