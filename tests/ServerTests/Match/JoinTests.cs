using System.Numerics;
using Common;

namespace ServerTests;

/// <summary>Joining, leaving and rejoining a match.</summary>
public class JoinTests
{
    [Fact]
    public void A_client_receives_its_match_in_the_right_order()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        int[] order =
        [
            MsgType.GAME_START, MsgType.GAME_GRID_TERRAIN_ENTITY_ADD, MsgType.GAME_ENTITY_ADD, MsgType.GAME_PLAYER_ADD,
            MsgType.GAME_START_COMPLETE,
        ];
        Assert.Equal(order, client.Pushed.Select(push => push.Type).Distinct());
        Assert.False(client.Game.Started);
        Assert.Equal(client.Player.Id, client.Me!.PlayerID);

        client.Player.Until(() => client.Game.Started);
        Assert.Contains(client.Pushed, push => push.Type == MsgType.GAME_WAIT_END);
        Assert.Equal([4, 4], client.Game.GetEntities<CharacterEntity>().CountBy(character => character.Faction).Select(side => side.Value));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_match_can_only_be_joined_with_the_right_cookie()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        var thief = new MatchClient(client.Player);
        Assert.Equal(ErrCode.GAME_COOKIE_ERROR, thief.Connect(otherCookie: 1));
        Assert.Equal(ErrCode.ERR_INVALID_HANDLE, thief.Ask(client.Handle, ReqType.GAME_CLIENT_READY, new GameRequestData()).Code);
        Assert.Equal(ErrCode.PLAYER_GAME_INACTIVE, client.Ask(ReqType.GAME_TURN, new TurnRequest { Dir = new(1, 0, 0) }).Code);
        Assert.Equal(0, client.Ask(ReqType.GAME_CLIENT_READY, new GameRequestData()).Code);

        // A player whom the server has disconnected counts as absent like any other, and a match without people ends.
        world.Matches.Single().Seats.People.Single().Link!.Disconnect("as a test");
        world.Run(Const.WAIT_OFFLINE_KICK_TIMEOUT + Const.GAME_OFFLINE_KICK_TIME);
        Assert.Empty(world.Matches);
    }

    [Fact]
    public void Players_who_start_at_about_the_same_time_play_together()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        var first = MatchClient.Start(anna);
        world.Run(4);
        var second = MatchClient.Start(ben);
        Assert.Equal(first.Game.Id, second.Game.Id);
        anna.Until(() => first.Game.Started && second.Game.Started);
        Assert.NotEqual(first.Me!.Faction, second.Me!.Faction);
        Assert.Equal(first.Game.EntityDict.Keys.Order(), second.Game.EntityDict.Keys.Order());

        // Players who start later get another match.
        Assert.NotEqual(first.Game.Id, MatchClient.Start(world.NewPlayer("carl").LogIn()).Game.Id);
        Assert.Empty(world.Log);
    }

    /// <summary>Robots control the toys of players who are still loading, also in modes in which players choose a toy first.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(15)]
    [InlineData(18)]
    public void A_match_begins_with_all_toys_even_if_a_player_connects_late_or_never(int mode)
    {
        string[] names = ["anna", "late", "never"];
        using var world = new TestWorld(names);
        var players = names.Select(name => world.NewPlayer(name).LogIn().UnlockModes()).ToList();
        var anna = MatchClient.Start(players[0], mode);
        foreach (var player in players[1..])
        {
            Assert.Equal(0, player.StartGame(mode));
            player.Until(() => player.Received<LobbyStartGameMsg>().Any());
        }
        anna.ConfirmToy();
        anna.Player.Until(() => anna.Game.Started);
        var match = Assert.Single(world.Matches);
        var seatCount = match.Game.Info.MaxPlayerCount;
        Assert.Equal(seatCount, anna.Game.GetEntities<CharacterEntity>().Count());
        world.Run(1);
        Assert.Equal(seatCount - 1, match.Game.GetEntities<CharacterEntity>().Count(toy => toy.IsAI));

        var late = new MatchClient(players[1]);
        late.Enter();
        Assert.Equal((late.Player.Id, false), (late.Me!.PlayerID, late.ToyIn(match.Game).IsAI));
        Assert.Equal(0, late.Ask(ReqType.GAME_STOP_TURN, new GameRequestData()).Code);

        // The player who never connects loses the seat, but the toy stays.
        world.Run(Const.START_GAME_CONNECT_TIMEOUT);
        Assert.Equal([anna.Player.Id, late.Player.Id], match.Seats.People.Select(player => player.Info.PlayerId));
        Assert.Equal(seatCount - 2, match.Game.GetEntities<CharacterEntity>().Count(toy => toy.IsAI));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_player_whose_opponent_leaves_a_private_room_during_the_countdown_plays_against_robots()
    {
        using var world = new TestWorld("anna");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewPlayer("ben").LogIn());
        anna.TeamUp(ben);
        var isPrivate = new PlayerTeamTransferRequest { GameClassId = 10, IsPrivate = true, Faction = -1 };
        Assert.Equal((0, 0), (anna.Do(ReqType.PLAYER_TEAM_TRANSFER, isPrivate), ben.Sit(1, 0)));
        var (client, other) = anna.CreateMatch(ben);
        client.Enter();
        other.Enter();
        world.Run(3);
        Assert.Equal(2, world.Matches[0].Seats.Players.Count);
        ben.ExitGame();
        anna.Until(() => client.Game.Started);
        Assert.Equal(8, client.Game.GetEntities<CharacterEntity>().Count());
    }

    [Fact]
    public void A_toy_does_not_run_on_by_itself_when_its_player_is_back()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        var client = MatchClient.Start(anna);
        anna.Until(() => client.Game.Started);
        client.Walk(Vector3.UnitZ);
        world.Run(0.2);
        // She releases the key while the connection is dead, which the server hasn't noticed yet.
        anna.IsCutOff = true;
        world.Run(7);
        anna.IsCutOff = false;
        client.Enter();
        Assert.False(client.ToyIn(world.Matches[0].Game).IsRunning(MyActionType.Move));
        Assert.False(client.Me!.IsRunning(MyActionType.Move));
    }

    [Fact]
    public void A_robot_replaces_a_disconnected_player_who_can_rejoin_the_match()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        var (first, second) = (MatchClient.Start(anna), MatchClient.Start(ben));
        anna.Until(() => first.Game.Started && second.Game.Started);
        first.Walk(new(0, 0, -1));
        world.Run(0.5);
        first.Disconnect();
        world.Run(10);
        Assert.Contains(second.Pushed, push => push.Data is CharacterAIStateUpdateMsg { IsAI: true } ai && ai.CharacterId == first.Me!.Id);

        first.Enter();
        anna.Until(() => second.Pushed.Any(push => push.Data is CharacterAIStateUpdateMsg { IsAI: false }));
        Assert.True(first.Game.Started);
        Assert.True(System.Numerics.Vector3.Distance(first.OwnPuppet.Pos, second.Puppets[first.Me!.Id].Pos) < 0.5f);

        // After a crash, the player logs in again, is asked whether to rejoin, and does so.
        first.Disconnect();
        anna.LogIn();
        anna.Until(() => anna.Pushed.Any(push => push.Data is LobbyReEnterMsg { ClassId: 10 }));
        // The same question comes when the player asks for another match, before that is refused.
        anna.Pushed.Clear();
        var isAsked = false;
        anna.Send(anna.Handle, ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = 10 }, (_, code) =>
            isAsked = code == ErrCode.PLAYER_IN_GAME && anna.Pushed.Exists(push => push.Data is LobbyReEnterMsg { ClassId: 10 }));
        anna.Until(() => isAsked);
        anna.Pushed.Clear();
        Assert.Equal(0, anna.Do(ReqType.PLAYER_RESUME_GAME));
        anna.Until(() => anna.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var again = new MatchClient(anna);
        again.Enter();
        Assert.Equal(first.Me!.Id, again.Me!.Id);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_hundred_matches_leave_nothing_in_memory()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        var matches = new List<WeakReference>();
        for (var i = 0; i < 100; i++)
        {
            var client = MatchClient.Start(anna, i % 2 == 0 ? 10 : 24);
            matches.Add(new WeakReference(world.Matches[^1]));
            world.Run(i % 5 == 0 ? 6 : 1);
            Assert.Empty(anna.ExitGame());
            client.Close();
        }
        world.Run(3);
        Assert.Empty(world.Matches);
        GC.Collect();
        Assert.InRange(matches.Count(match => match.IsAlive), 0, 1);
        Assert.Empty(world.Log);
    }
}
