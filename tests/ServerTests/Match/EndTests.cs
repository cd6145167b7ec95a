/*
 * Plays matches, each test in a world of its own, and checks how they finish: by running out of
 * time, by a direct call of Complete, by players leaving, by a failure or by an order to destroy
 * them. A test brings its players into a match and waits with Until for the state it needs before
 * it brings about the end. It then looks at the messages the clients received and, where rewards
 * or penalties matter, at what a new login returns, which shows what was saved. Some tests make
 * saving fail on purpose to see how the server copes.
 */
using Common;
using Server;

namespace ServerTests;

/// <summary>How matches end, and what players gain or lose by staying or leaving.</summary>
public class EndTests
{
    /// <summary>
    /// While this trigger exists, inserts into accounts are aborted with this message, which the
    /// tests also declare as the expected error. They install it after the logins, and dropping it
    /// by its name, full, makes saving possible again.
    /// </summary>
    const string FillDisk = "CREATE TRIGGER full BEFORE INSERT ON accounts BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END";

    [Fact]
    public void When_the_time_is_up_players_get_their_rewards_and_can_play_again()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna").LogIn();
        var client = MatchClient.Start(anna);
        world.Matches[0].Robots.Behaviour = RobotBehaviour.Rest;
        anna.Until(() => client.Game.Started);
        // Waits up to 370 for the time limit, in steps of 10, and gives up after that, so that a
        // missing result fails at Single below.
        for (var i = 0; i < 37 && !client.Pushed.Any(push => push.Data is GameCompleteMsg); i++) world.Run(10);

        var result = client.Received<GameCompleteMsg>().Single();
        Assert.True(result.Win); // nobody has a star, and on a tie the side with more people wins
        // Her medals are at their limit already.
        PlayerItemType[] types = [PlayerItemType.Exp, PlayerItemType.Money, PlayerItemType.Medal, PlayerItemType.Score];
        Assert.Equal([40, 10, 0, 1], types.Select(type => result.AwardDict[type]));
        // The client is still connected, but a finished match refuses further moves.
        Assert.Equal(ErrCode.GAME_END, client.Ask(ReqType.GAME_TURN, new TurnRequest { Dir = new(1, 0, 0) }).Code);
        anna.Until(() => anna.Pushed.Any(push => push is { Type: MsgType.PLAYER_GAME_DATA_UPDATE, Data: IntMsg { Val: 1 } }));

        client.Disconnect();
        world.Run(10);
        Assert.Empty(world.Matches);
        MatchClient.Start(anna);
        // This keeps the record from before the new login, which replaces anna.Player. It doesn't
        // contain the rewards yet, so the saved values must be higher by exactly those in the
        // result.
        var before = anna.Player!;
        var after = anna.LogIn().Player!;
        Assert.Equal((before.Exp + 40, before.Money + 10, before.Score + 1), (after.Exp, after.Money, after.Score));
        var modes = new PlayerGetGameRecordRequest { GameClassId = [10, 11] };
        var record = anna.Get<PlayerGetGameRecordResponse>(ReqType.PLAYER_GET_GAME_RECORD, modes).PlayerGameData;
        // Only mode 10 was played, so mode 11 must come back with zeros instead of being left out.
        Assert.Equal([(10, 1, 1), (11, 0, 0)], record.Select(mode => (mode!.GameClassId, mode.PlayCount, mode.WinCount)));
        Assert.Equal((0, 1, 0), (record[0]!.MVPCount, record[0]!.RankCount[0], record[0]!.RankCount[1]));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Each_match_after_the_tutorial_unlocks_a_mode_until_all_are_open()
    {
        const int tutorial = 34;
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        var modes = GameManager.Instance.GameInfoList;
        var next = tutorial;
        // After match n, counting from 1, exactly the first n modes of the list are open. The
        // first round plays the tutorial and each later one the mode unlocked last, so the list is
        // fully open when the loop ends.
        for (var matches = 0; matches < modes.Count; matches++)
        {
            var client = MatchClient.Start(anna, next);
            anna.Until(() => client.Game.Started);
            world.Matches[^1].Complete(winner: 1);
            world.Run(0.5);
            client.Close();
            var player = anna.LogIn().Player!;
            var unlocked = modes.Where(mode => !FunctionLimitManager.Instance.IsGameLimit(player, mode.ClassId)).ToList();
            Assert.Equal(modes.Take(matches + 1), unlocked);
            next = unlocked[^1].ClassId;
        }
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_result_is_only_sent_once_it_could_be_saved()
    {
        using var world = new TestWorld { ExpectedError = "The disk is full." };
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        world.ChangeAccounts(FillDisk);
        world.Matches[0].Complete(winner: 0);
        world.Run(0.5);
        // The match is over, but the result must not promise rewards that are not in the account.
        Assert.DoesNotContain(client.Pushed, push => push.Data is GameCompleteMsg);
        // The server tries again in each step, but doesn't log the same error each time.
        Assert.Single(world.Log);

        world.ChangeAccounts("DROP TRIGGER full");
        world.Run(0.5);
        // Once the trigger is gone, the next attempt succeeds without any further request. The
        // account holds 40 and not more, so the failed attempts added nothing.
        Assert.Equal(40, client.Received<GameCompleteMsg>().Last().AwardDict[PlayerItemType.Exp]);
        Assert.Equal(40, client.Player.LogIn().Player!.Exp);

        // This time she has left, started another match and disconnected before the disk has room again.
        var next = MatchClient.Start(client.Player);
        next.Player.Until(() => next.Game.Started);
        world.ChangeAccounts(FillDisk);
        world.Matches[^1].Complete(winner: 0);
        world.Run(0.5);
        // Leaving a completed match succeeds even now, unlike leaving a running one, which has a
        // penalty to save.
        Assert.Equal(0, next.Player.Do(ReqType.PLAYER_EXIT_GAME));
        next.Close();
        world.Run(0.5);
        Assert.Equal(0, next.Player.StartGame());
        next.Player.Disconnect();
        world.Run(0.5);
        world.ChangeAccounts("DROP TRIGGER full");
        world.Run(0.5);
        // 40 from each of the two matches: the second reward was kept for her while she was gone
        // and was added once.
        Assert.Equal(80, next.Player.LogIn().Player!.Exp);
        Assert.All(world.Log, line => Assert.Contains("The disk is full.", line));
    }

    [Fact]
    public void The_result_waits_for_disconnected_players()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna").LogIn();
        var client = MatchClient.Start(anna);
        anna.Until(() => client.Game.Started);
        anna.IsCutOff = true;
        world.Run(1);
        world.Matches[0].Complete(winner: 0);
        world.Run(20);
        anna.IsCutOff = false;
        Assert.Equal(0, anna.Connect());
        client.Enter();
        anna.Until(() => client.Pushed.Any(push => push.Data is GameCompleteMsg));
        var awards = client.Received<GameCompleteMsg>().Last().AwardDict;
        var expectedMoney = anna.Player!.Money + awards[PlayerItemType.Money];
        // Connecting may already have brought such messages, so the wait below needs the earlier
        // count to recognise a new one.
        var connectMessages = anna.Received<PlayerConnectMsg>().Count();

        // Her client adds the rewards to a record that may contain them already, so the server sends the right one when she leaves.
        world.Run(3);
        client.Disconnect();
        anna.Until(() => anna.Received<PlayerConnectMsg>().Count() > connectMessages);
        Assert.Equal(expectedMoney, anna.Player.Money);
        anna.Until(() => world.Matches.Count == 0);
    }

    [Fact]
    public void The_others_see_a_player_leave_even_if_the_penalty_cannot_be_saved()
    {
        using var world = new TestWorld("anna") { ExpectedError = "The disk is full." };
        var (anna, ben) = (world.NewVeteran("anna"), world.NewPlayer("ben").LogIn());
        // The points give Anna something to lose when she leaves.
        Assert.Equal(0, anna.Award(PlayerItemType.Score, 20));
        var (first, second) = (MatchClient.Start(anna), MatchClient.Start(ben));
        anna.Until(() => first.Game.Started && second.Game.Started);
        world.ChangeAccounts(FillDisk);
        // Anna's request fails because the penalty can't be saved, yet the checks below expect Ben
        // to see her go and a robot to take over her toy.
        Assert.Equal(ErrCode.UNHANDLED_EXCEPTION, anna.Do(ReqType.PLAYER_EXIT_GAME));
        world.Run(0.5);
        Assert.Contains(second.Pushed, push => push is { Type: MsgType.GAME_PLAYER_REMOVE, Data: GameIntMsg gone } && gone.Val == anna.Id);
        Assert.Contains(second.Pushed, push => push.Data is CharacterAIStateUpdateMsg { IsAI: true } ai && ai.CharacterId == first.Me!.Id);
    }

    [Fact]
    public void Leaving_early_costs_a_star_and_a_robot_takes_over()
    {
        using var world = new TestWorld("anna");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewPlayer("ben").LogIn());
        Assert.Equal(0, anna.Award(PlayerItemType.Score, 20));
        var (first, second) = (MatchClient.Start(anna), MatchClient.Start(ben));
        anna.Until(() => first.Game.Started && second.Game.Started);

        Assert.Equal(-1, anna.ExitGame().Single().Value);
        Assert.Empty(ben.ExitGame());
        anna.Until(() => !first.IsConnected && world.Matches.Count == 0);
        Assert.Contains(second.Pushed, push => push is { Type: MsgType.GAME_PLAYER_REMOVE, Data: GameIntMsg gone } && gone.Val == anna.Id);
        Assert.Equal(19, anna.LogIn().Player!.Score);

        // Leaving before the match has begun costs nothing, and the player's toy disappears.
        var (third, fourth) = (MatchClient.Start(anna), MatchClient.Start(ben));
        // There is no wait for the start here, because leaving is free only until then.
        Assert.False(third.Game.Started);
        Assert.Empty(anna.ExitGame());
        ben.Until(() => fourth.Game.GetEntity(third.Me!.Id) == null);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_broken_match_is_closed_without_affecting_others()
    {
        using var world = new TestWorld { ExpectedError = "Match 1" };
        var broken = MatchClient.Start(world.NewPlayer("anna").LogIn());
        // The other mode puts Ben into a match of his own, so one match can break while the other
        // goes on.
        var healthy = MatchClient.Start(world.NewPlayer("ben").LogIn(), mode: 24);
        broken.Player.Until(() => broken.Game.Started && healthy.Game.Started);
        // Without its Info the match throws as soon as it uses it, which serves as an example of
        // an unexpected failure.
        world.Matches[0].Game.Info = null!;
        var character = world.Matches[1].Game.GetEntity(healthy.Me!.Id)!;
        var start = character.Pos;
        healthy.Walk(System.Numerics.Vector3.UnitX);
        world.Run(0.2);
        Assert.NotEqual(start, character.Pos);

        broken.Player.Until(() => !broken.IsConnected);
        Assert.Contains(broken.Pushed, push => push.Type == MsgType.GAME_DESTROY);
        Assert.Same(character, world.Matches.Single().Game.GetEntity(healthy.Me!.Id));
        // At least two lines must report the failure, but at most 20, so a broken match may not
        // fill the log with an error in each step.
        Assert.InRange(world.Log.Count, 2, 20);
        Assert.True(MatchClient.Start(broken.Player).IsConnected);
    }

    [Fact]
    public void Friends_on_one_side_of_a_private_match_face_a_full_side_of_robots()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        ben.JoinTeam(anna.CreateTeam(isPrivate: true));
        var (annaClient, benClient) = anna.CreateMatch(ben);
        // Other players who start now get another match.
        Assert.Equal(0, world.NewPlayer("carl").LogIn().StartGame());
        annaClient.Enter();
        benClient.Enter();
        anna.Until(() => annaClient.Game.Started);
        // Two robots join the friends on side 0 and four make up side 1, so eight toys play
        // although only two people came.
        Assert.Equal([0, 0, 0, 0, 1, 1, 1, 1],
            annaClient.Game.GetEntities<CharacterEntity>().Select(character => character.Faction).Order());
        Assert.Equal([2, 1], world.Matches.Select(match => match.Seats.People.Count()));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_team_plays_together_and_a_game_master_can_end_the_match()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        ben.JoinTeam(anna.CreateTeam(isPrivate: true));
        Assert.Equal(0, anna.AddRobot(1));

        var (annaClient, benClient) = anna.CreateMatch(ben);
        annaClient.Enter();
        world.Run(3);
        // Ben has not entered yet, so neither the waiting time nor the elapsed time may have
        // advanced after 3.
        Assert.Equal(0, annaClient.Game.WaitCountTime);
        Assert.Equal(0, ListGames().PlayerList[0]!.TimeElapsed);
        benClient.Enter();
        anna.Until(() => annaClient.Game.Started && benClient.Game.Started);
        // This side is not filled up with robots: the two friends face only the one that Anna
        // added.
        Assert.Equal([0, 0, 1], annaClient.Game.GetEntities<CharacterEntity>().Select(character => character.Faction).Order());

        var list = ListGames();
        Assert.Equal((2, 1), (list.PlayerList.Count, list.GameCount));
        Assert.Equal(1, anna.Get<LobbyGaMaInfoResponse>(ReqType.GM_QUERY_LOBBY_GAMA_INFO).InfoList.Single()!.Count);
        var end = new GMPlayerForceDestroyGameRequest { GameId = list.PlayerList[0]!.GameId };
        Assert.Equal(0, anna.Do(ReqType.GM_FORCE_DESTROY_GAME, end));
        anna.Until(() => !annaClient.IsConnected && !benClient.IsConnected);
        foreach (var client in new[] { annaClient, benClient }) Assert.Contains(client.Pushed, push => push.Type == MsgType.GAME_DESTROY);
        Assert.Empty(world.Matches);
        // An empty list still counts as one page.
        Assert.Equal(1, ListGames().TotalPage);
        Assert.Empty(world.Log);

        LobbyGameListResponse ListGames() => anna.Get<LobbyGameListResponse>(ReqType.PLAYER_REQUEST_GAME_LIST, new PlayerGameListRequest());
    }
}
