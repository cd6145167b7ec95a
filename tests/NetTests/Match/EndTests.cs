/*
 * Plays matches in a TestWorld to their end and checks the result that is pushed, the account it
 * leaves and whether the players come free. The tests log players in, take them into a match with
 * MatchClient, and let the world go on with world.Run and Until. A match ends here by its clock,
 * by Complete on the server's match, by the exit of its people, by an error or by a game master.
 * What has been stored is read by logging in again.
 */
using Common;
using Server;

namespace NetTests;

/// <summary>How matches end, and what leaving them costs or brings.</summary>
public class EndTests
{
    [Fact]
    public void When_the_time_is_up_everybody_gets_his_share_and_is_free_again()
    {
        using var world = new TestWorld("anna");
        var anna = world.Grown("anna").LogIn();
        var client = MatchClient.Start(anna);
        world.Matches[0].Robots.Behaviour = RobotBehaviour.Rest;
        anna.Until(() => client.Game.Started);
        // With the robots at rest, the match is left to its clock. The loop gives it at most 37 *
        // 10 = 370 and stops at the first result, so a match that never ends fails at Single below
        // instead of hanging.
        for (var i = 0; i < 37 && !client.Pushed.Any(push => push.Data is GameCompleteMsg); i++) world.Run(10);

        var result = client.Told<GameCompleteMsg>().Single();
        Assert.True(result.Win); // nobody has a star, and she is the only one who isn't a robot
        // Her chests are full.
        PlayerItemType[] kinds = [PlayerItemType.Exp, PlayerItemType.Money, PlayerItemType.Medal, PlayerItemType.Score];
        Assert.Equal([40, 10, 0, 1], kinds.Select(kind => result.AwardDict[kind]));
        // The result doesn't close her link: the match still answers, but refuses the request with
        // GAME_END.
        Assert.Equal(ErrCode.GAME_END, client.Ask(ReqType.GAME_TURN, new TurnRequest { Dir = new(1, 0, 0) }).Code);
        anna.Until(() => anna.Pushed.Any(push => push is { Type: MsgType.PLAYER_GAME_DATA_UPDATE, Data: IntMsg { Val: 1 } }));

        client.Leave();
        world.Run(10);
        Assert.Empty(world.Matches);
        // Start asserts that StartGame returns 0, so this shows that the old match has let her go.
        MatchClient.Start(anna);
        // Must be read before LogIn, which brings the stored account with the prizes in it.
        var before = anna.Player!;
        var after = anna.LogIn().Player!;
        Assert.Equal((before.Exp + 40, before.Money + 10, before.Score + 1), (after.Exp, after.Money, after.Score));
        var modes = new PlayerGetGameRecordRequest { GameClassId = [10, 11] };
        var record = anna.Get<PlayerGetGameRecordResponse>(ReqType.PLAYER_GET_GAME_RECORD, modes).PlayerGameData;
        // Mode 10 is what Start plays by default. The match begun just now isn't counted yet, so
        // there is one play and one win; mode 11 has none.
        Assert.Equal([(10, 1, 1), (11, 0, 0)], record.Select(mode => (mode!.GameClassId, mode.PlayCount, mode.WinCount)));
        Assert.Equal((0, 1, 0), (record[0]!.MVPCount, record[0]!.RankCount[0], record[0]!.RankCount[1]));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_result_that_can_not_be_written_is_told_as_soon_as_it_is()
    {
        // Makes SQLite abort each insert into accounts, so that a result can't be stored until the
        // trigger is dropped. Anna's account has to exist before it is set.
        const string fill = "CREATE TRIGGER full BEFORE INSERT ON accounts BEGIN SELECT RAISE(ABORT, 'The disk is full.'); END";
        using var world = new TestWorld { Expected = "The disk is full." };
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        client.Player.Until(() => client.Game.Started);
        world.ChangeAccounts(fill);
        world.Matches[0].Complete(winner: 0);
        world.Run(0.5);
        // A client that sees a result may rely on its being stored, so nothing is pushed while the
        // insert fails.
        Assert.DoesNotContain(client.Pushed, push => push.Data is GameCompleteMsg);

        world.ChangeAccounts("DROP TRIGGER full");
        world.Run(0.5);
        Assert.Equal(40, client.Told<GameCompleteMsg>().Last().AwardDict[PlayerItemType.Exp]);
        Assert.Equal(40, client.Player.LogIn().Player!.Exp);

        // This time she has pressed start again and lost her link when there is room.
        var next = MatchClient.Start(client.Player);
        next.Player.Until(() => next.Game.Started);
        world.ChangeAccounts(fill);
        world.Matches[^1].Complete(winner: 0);
        world.Run(0.5);
        // End instead of Leave: it also detaches the client from the player, who goes on without
        // it.
        next.End();
        Assert.Equal(0, next.Player.StartGame());
        next.Player.Leave();
        world.Run(0.5);
        world.ChangeAccounts("DROP TRIGGER full");
        world.Run(0.5);
        // 40 from the first match and 40 from this one: neither her new start nor her lost link
        // may cost her the waiting result.
        Assert.Equal(80, next.Player.LogIn().Player!.Exp);
        // Holds for an empty log too: it only rules out other lines.
        Assert.All(world.Log, line => Assert.Contains("The disk is full.", line));
    }

    [Fact]
    public void The_result_waits_for_those_who_are_away()
    {
        using var world = new TestWorld("anna");
        var anna = world.Grown("anna").LogIn();
        var client = MatchClient.Start(anna);
        anna.Until(() => client.Game.Started);
        anna.IsCutOff = true;
        world.Run(1);
        world.Matches[0].Complete(winner: 0);
        // She is still cut off, so the match has to outlast its own end for Enter to find it again
        // with the old cookie.
        world.Run(20);
        anna.IsCutOff = false;
        Assert.Equal(0, anna.Connect());
        client.Enter();
        anna.Until(() => client.Pushed.Any(push => push.Data is GameCompleteMsg));
        var prizes = client.Told<GameCompleteMsg>().Last().AwardDict;
        // Taken before she leaves, while anna.Player doesn't contain the prizes yet.
        var money = anna.Player!.Money + prizes[PlayerItemType.Money];
        // The count tells the record that comes after leaving from those she has already had.
        var records = anna.Told<PlayerConnectMsg>().Count();

        // Her client adds them to what she had before, and then gets her record as it is.
        world.Run(3);
        client.Leave();
        anna.Until(() => anna.Told<PlayerConnectMsg>().Count() > records);
        Assert.Equal(money, anna.Player.Money);
        anna.Until(() => world.Matches.Count == 0);
    }

    [Fact]
    public void Who_leaves_early_loses_a_star_and_a_robot_plays_on()
    {
        using var world = new TestWorld("anna");
        var (anna, ben) = (world.Grown("anna"), world.NewPlayer("ben").LogIn());
        Assert.Equal(0, anna.Award(PlayerItemType.Score, 20));
        var (first, second) = (MatchClient.Start(anna), MatchClient.Start(ben));
        anna.Until(() => first.Game.Started && second.Game.Started);

        Assert.Equal(-1, anna.ExitGame().Single().Value);
        Assert.Empty(ben.ExitGame());
        anna.Until(() => !first.IsConnected && world.Matches.Count == 0);
        Assert.Contains(second.Pushed, push => push is { Type: MsgType.GAME_PLAYER_REMOVE, Data: GameIntMsg gone } && gone.Val == anna.Id);
        Assert.Equal(19, anna.LogIn().Player!.Score);

        // Nothing is lost before it has begun, and his toy goes with him.
        var (third, fourth) = (MatchClient.Start(anna), MatchClient.Start(ben));
        Assert.False(third.Game.Started);
        Assert.Empty(anna.ExitGame());
        // The third client keeps its Me after the exit, so its id can be looked up in what Ben's
        // client knows.
        ben.Until(() => fourth.Game.GetEntity(third.Me!.Id) == null);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_match_that_fails_takes_nothing_from_the_others_and_lets_its_people_go()
    {
        using var world = new TestWorld { Expected = "Match 1" };
        var broken = MatchClient.Start(world.NewPlayer("anna").LogIn());
        var sound = MatchClient.Start(world.NewPlayer("ben").LogIn(), mode: 24);
        broken.Player.Until(() => broken.Game.Started && sound.Game.Started);
        // Whatever uses a member of Info in the first match throws from now on.
        world.Matches[0].Game.Info = null!;
        var character = world.Matches[1].Game.GetEntity(sound.Me!.Id)!;
        var start = character.Pos;
        sound.Walk(System.Numerics.Vector3.UnitX);
        world.Run(0.2);
        Assert.NotEqual(start, character.Pos);

        broken.Player.Until(() => !broken.IsConnected);
        Assert.Contains(broken.Pushed, push => push.Type == MsgType.GAME_DESTROY);
        Assert.Same(character, world.Matches.Single().Game.GetEntity(sound.Me!.Id));
        // The failure has to be logged, but the upper bound keeps a failing match from flooding
        // the log.
        Assert.InRange(world.Log.Count, 2, 20);
        Assert.True(MatchClient.Start(broken.Player).IsConnected);
    }

    [Fact]
    public void Friends_on_one_side_of_a_closed_match_get_a_whole_other_side()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.Grown("anna"), world.Grown("ben"));
        ben.JoinTeam(anna.CreateTeam(isPrivate: true));
        var (hers, his) = anna.CallMatch(ben);
        // Whoever starts now plays elsewhere.
        Assert.Equal(0, world.NewPlayer("carl").LogIn().StartGame());
        hers.Enter();
        his.Enter();
        anna.Until(() => hers.Game.Started);
        // Eight toys for two people: two robots join the friends and four make up side 1. Order
        // makes the entities' own order irrelevant.
        Assert.Equal([0, 0, 0, 0, 1, 1, 1, 1], hers.Game.GetEntities<CharacterEntity>().Select(character => character.Faction).Order());
        Assert.Equal([2, 1], world.Matches.Select(match => match.Seats.People.Count()));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_team_plays_together_and_a_game_master_can_end_it()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.Grown("anna"), world.Grown("ben"));
        ben.JoinTeam(anna.CreateTeam(isPrivate: true));
        Assert.Equal(0, anna.AddRobot(1));

        var (hers, his) = anna.CallMatch(ben);
        hers.Enter();
        // Ben has been called but hasn't entered, so neither the countdown nor the match's time
        // may move yet.
        world.Run(3);
        Assert.Equal(0, hers.Game.WaitCountTime);
        Assert.Equal(0, List().PlayerList[0]!.TimeElapsed);
        his.Enter();
        anna.Until(() => hers.Game.Started && his.Game.Started);
        Assert.Equal([0, 0, 1], hers.Game.GetEntities<CharacterEntity>().Select(character => character.Faction).Order());

        var list = List();
        Assert.Equal((2, 1), (list.PlayerList.Count, list.GameCount));
        Assert.Equal(1, anna.Get<LobbyGaMaInfoResponse>(ReqType.GM_QUERY_LOBBY_GAMA_INFO).InfoList.Single()!.Count);
        var end = new GMPlayerForceDestroyGameRequest { GameId = list.PlayerList[0]!.GameId };
        Assert.Equal(0, anna.Do(ReqType.GM_FORCE_DESTROY_GAME, end));
        anna.Until(() => !hers.IsConnected && !his.IsConnected);
        foreach (var client in new[] { hers, his }) Assert.Contains(client.Pushed, push => push.Type == MsgType.GAME_DESTROY);
        Assert.Empty(world.Matches);
        Assert.Equal(1, List().TotalPage);
        Assert.Empty(world.Log);

        LobbyGameListResponse List() => anna.Get<LobbyGameListResponse>(ReqType.PLAYER_REQUEST_GAME_LIST, new PlayerGameListRequest());
    }
}
