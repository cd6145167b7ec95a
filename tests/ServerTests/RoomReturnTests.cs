using Common;

namespace ServerTests;

/// <summary>Friends who have started a match from a room find themselves in the same room afterwards.</summary>
public class RoomReturnTests
{
    /// <summary>Describes the player's room: side, seat and name of each member, with a star behind the leader.</summary>
    static string Room(TestPlayer player)
    {
        if (player.Team is not { } team) return "none";
        return string.Join(' ', from row in team.RowList
                                from seat in row!.PlayerDict.OrderBy(seat => seat.Key)
                                let name = seat.Value!.IsRobot ? "robot" : seat.Value.Name
                                let star = team.TeamLeaderId == seat.Value.PlayerId ? "*" : ""
                                select $"{row.Faction}{seat.Key}{name}{star}");
    }

    static int Exit(TestPlayer player) => player.Do(ReqType.PLAYER_EXIT_GAME);

    /// <summary>Creates a private room that Anna leads. Ben sits on the other side, beside a robot.</summary>
    static (TestPlayer Anna, TestPlayer Ben) CreateRoom(TestWorld world)
    {
        var (anna, ben) = (NewNamedPlayer(world, "anna"), NewNamedPlayer(world, "ben"));
        anna.TeamUp(ben);
        var request = new PlayerTeamTransferRequest { GameClassId = 10, IsPrivate = true, Faction = -1 };
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, request));
        Assert.Equal(0, ben.Sit(1, 2));
        Assert.Equal(0, anna.AddRobot(1));
        world.Run(0.2);
        Assert.Equal("00anna* 10robot 12ben", Room(anna));
        return (anna, ben);
    }

    static TestPlayer NewNamedPlayer(TestWorld world, string name)
    {
        var player = world.NewVeteran(name);
        Assert.Equal(0, player.Rename(name));
        return player;
    }

    static (MatchClient Anna, MatchClient Ben) Start(TestPlayer anna, TestPlayer ben)
    {
        foreach (var player in (TestPlayer[])[anna, ben]) player.Pushed.Clear();
        var clients = anna.StartMatch(ben);
        Assert.Equal(("none", "none"), (Room(anna), Room(ben)));
        return clients;
    }

    [Fact]
    public void Returning_players_get_their_seats_back_and_the_seats_of_the_others_are_reserved()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben) = CreateRoom(world);
        var carl = NewNamedPlayer(world, "carl");
        var teamId = anna.Team!.Id;
        Assert.Equal(0, ben.Say("Off!", ChatChannelManager.GetTeamChannel(teamId)));
        Assert.Equal(0, anna.RequestSeat(1, 2));
        var match = Start(anna, ben);
        world.Matches[0].Complete(winner: 0);
        world.Run(1);

        // Until the leader is back, the first player to return leads. Players who know the id can join, but not on a reserved seat.
        Assert.Equal(0, Exit(ben));
        ben.Until(() => ben.Team != null);
        Assert.Equal((teamId, true, "10robot 12ben*"), (ben.Team!.Id, ben.Team.IsPrivate, Room(ben)));
        Assert.Contains("ben: Off!", ben.ChatLines);
        carl.JoinTeam(teamId);
        Assert.Equal("01carl 10robot 12ben*", Room(carl));
        Assert.Contains("ben: Off!", carl.ChatLines);
        Assert.Equal(ErrCode.PLAYER_IN_GAME, carl.Sit(0, 0));
        Assert.Equal(ErrCode.TEAM_SIT_FAILED, ben.SwitchSeats(anna.Id));
        // Anna is still looking at her result. The next match can't start without her, and she needs no invitation.
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.Invite(anna.Id));
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        Assert.Equal((true, false), (IsAnnaPlaying(ben), IsAnnaPlaying(anna)));

        Assert.Equal(0, Exit(anna));
        match.Anna.Close();
        world.Run(0.2);
        Assert.All([anna, ben, carl], player => Assert.Equal("00anna* 01carl 10robot 12ben", Room(player)));
        Assert.False(IsAnnaPlaying(ben));
        Assert.Equal(0, anna.StartTeam());
        Assert.Empty(world.Log);

        bool IsAnnaPlaying(TestPlayer player)
        {
            var request = new PlayerInfoGetStatusRequest { IdList = [anna.Id] };
            return player.Get<PlayerInfoGetStatusResponse>(ReqType.PLAYER_INFO_GET_STATUS, request).StatusDict[anna.Id]!.InGame;
        }
    }

    /// <summary>Clients don't report that the player has closed the result. They only show the lobby, and ask for its chat.</summary>
    [Fact]
    public void A_player_who_sees_the_lobby_after_a_match_is_back_in_the_room()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = CreateRoom(world);
        var match = Start(anna, ben);
        OpenLobby(anna);
        Assert.Equal("none", Room(anna));
        world.Matches[0].Complete(winner: 0);
        world.Run(1);
        foreach (var client in (MatchClient[])[match.Anna, match.Ben]) client.Close();
        world.Run(1);
        foreach (var player in (TestPlayer[])[anna, ben]) OpenLobby(player);
        Assert.All([anna, ben], player => Assert.Equal("00anna* 10robot 12ben", Room(player)));
        Assert.Empty(world.Log);

        void OpenLobby(TestPlayer player)
        {
            var request = new PlayerChatSubscribeRequest { ChannelID = ChatChannelManager.WorldChannel };
            Assert.Equal(0, player.Do(ReqType.PLAYER_CHAT_SUBSCRIBE, request));
            world.Run(0.2);
        }
    }

    [Fact]
    public void The_room_is_restored_however_its_match_ends()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = CreateRoom(world);
        const string fullRoom = "00anna* 10robot 12ben";

        // Ben leaves early and waits for Anna. Pressing the start button during the match doesn't cost him his seat.
        var match = Start(anna, ben);
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartGame());
        Assert.Equal(0, Exit(ben));
        ben.Until(() => Room(ben) == "10robot 12ben*");
        world.Run(150);
        world.Matches[0].Complete(winner: 0);
        world.Run(1);
        Assert.Equal(0, Exit(anna));
        match.Anna.Close();
        ben.Until(() => (Room(anna), Room(ben)) == (fullRoom, fullRoom));

        // Anna is disconnected when the match ends. She logs in again, sees the result and returns to the room.
        match = Start(anna, ben);
        anna.IsCutOff = true;
        world.Run(20);
        world.Matches[^1].Complete(winner: 0);
        world.Run(1);
        Assert.Equal(0, Exit(ben));
        match.Ben.Close();
        world.Run(60);
        Assert.Equal("10robot 12ben*", Room(ben));
        anna.IsCutOff = false;
        match.Anna.Close();
        anna.Pushed.Clear();
        anna.LogIn();
        anna.Until(() => anna.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var result = new MatchClient(anna);
        result.Enter();
        Assert.Contains(result.Pushed, push => push.Data is GameCompleteMsg);
        world.Run(3);
        Assert.Equal("none", Room(anna));
        Assert.Equal(0, Exit(anna));
        result.Close();
        // The server then sends her record again, which must not take her out of the room.
        world.Run(1);
        Assert.Equal((fullRoom, fullRoom), (Room(anna), Room(ben)));

        // Anna loses only her match connection, so she is in the room when the match ends. She goes back to see the result, and the next
        // match can't start without her.
        match = Start(anna, ben);
        match.Anna.Close();
        world.Run(1);
        world.Matches[^1].Complete(winner: 0);
        Assert.Equal(0, Exit(ben));
        match.Ben.Close();
        ben.Until(() => (Room(anna), Room(ben)) == (fullRoom, fullRoom));
        anna.Pushed.Clear();
        Assert.Equal(0, anna.Do(ReqType.PLAYER_RESUME_GAME));
        result = new MatchClient(anna);
        result.Enter();
        result.Close();
        world.Run(1);
        Assert.Equal(("none", "10robot 12ben*"), (Room(anna), Room(ben)));
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        Assert.Equal(0, Exit(anna));
        ben.Until(() => (Room(anna), Room(ben)) == (fullRoom, fullRoom));

        // A game master ends the next match, so nobody sends a request to leave it. For a minute, both may still be looking at a result.
        Start(anna, ben);
        world.Matches[^1].Close();
        world.Run(55);
        Assert.Equal(("none", "none"), (Room(anna), Room(ben)));
        ben.Until(() => (Room(anna), Room(ben)) == (fullRoom, fullRoom));

        // The server crashes during the last match.
        Start(anna, ben);
        world.KillServer();
        ben.LogIn();
        anna.LogIn();
        world.Run(2);
        Assert.Equal((fullRoom, fullRoom), (Room(anna), Room(ben)));
        Assert.DoesNotContain(world.Log, line => !line.Contains("silent"));
    }

    [Fact]
    public void A_disconnected_player_keeps_the_seat_for_two_minutes()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = CreateRoom(world);
        anna.IsCutOff = true;
        world.Run(30);
        Assert.Equal("00anna 10robot 12ben*", Room(ben));
        anna.IsCutOff = false;
        Assert.Equal(0, anna.Connect());
        ben.Until(() => Room(ben) == "00anna* 10robot 12ben");

        ben.Disconnect();
        world.Run(110);
        Assert.Equal("00anna* 10robot 12ben", Room(anna));
        ben.LogIn();
        ben.Until(() => Room(ben) == "00anna* 10robot 12ben");
        ben.Disconnect();
        world.Run(125);
        Assert.Equal("00anna* 10robot", Room(anna));
        Assert.DoesNotContain(world.Log, line => !line.Contains("silent"));
    }

    [Fact]
    public void Players_who_start_something_else_leave_the_room_and_an_empty_room_is_closed()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben) = CreateRoom(world);
        var carl = NewNamedPlayer(world, "carl");
        var teamId = anna.Team!.Id;
        var carlsTeam = carl.CreateTeam();
        Start(anna, ben);

        // Ben returns and joins Carl's room, which has a free seat.
        Assert.Equal(0, Exit(ben));
        ben.Until(() => ben.Team != null);
        ben.JoinTeam(carlsTeam);
        world.Run(0.2);
        Assert.Equal(("00carl* 01ben", "00carl* 01ben"), (Room(ben), Room(carl)));

        // Anna returns to a room that is empty except for the robot, and starts a match on her own.
        Assert.Equal(0, Exit(anna));
        anna.Until(() => Room(anna) == "00anna* 10robot");
        Assert.Equal(0, anna.StartGame(24));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, carl.TryJoinTeam(teamId));
        Assert.Equal(0, Exit(anna));
        world.Run(2);
        Assert.Equal("none", Room(anna));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void The_room_waits_for_players_who_play_on_without_a_lobby_connection_but_not_for_those_who_quit()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = CreateRoom(world);
        var match = Start(anna, ben);
        anna.Disconnect();
        Assert.Equal(0, Exit(ben));
        match.Ben.Close();
        ben.Until(() => Room(ben) == "10robot 12ben*");
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        match.Anna.Close();
        world.Run(0.2);
        Assert.Equal(0, ben.StartTeam());

        // Anna gets her seat back when she returns, and now she has to wait for Ben.
        anna.LogIn();
        Assert.Equal(0, Exit(anna));
        anna.Until(() => Room(anna) == "00anna* 10robot");
        Assert.Equal(ErrCode.PLAYER_IN_GAME, anna.StartTeam());
        Assert.Equal(0, Exit(ben));
        ben.Until(() => (Room(anna), Room(ben)) == ("00anna* 10robot 12ben", "00anna* 10robot 12ben"));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void The_room_does_not_wait_for_a_player_who_restarted_the_game_instead_of_entering_the_match()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = CreateRoom(world);
        Assert.Equal(0, anna.StartTeam());
        ben.LogIn();
        var match = new MatchClient(anna);
        match.Enter();
        anna.Until(() => match.Game.Started);
        world.Matches[0].Complete(winner: 0);
        world.Run(1);
        Assert.Equal(0, Exit(anna));
        match.Close();
        world.Run(35);
        Assert.Equal("00anna* 10robot 12ben", Room(ben));
        Assert.Equal(0, anna.StartTeam());
    }

    [Fact]
    public void An_absent_player_loses_the_seat_only_after_the_match_is_over()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = CreateRoom(world);
        Start(anna, ben);
        anna.IsCutOff = true;
        Assert.Equal(0, Exit(ben));
        // A match without people runs for another minute, and a disconnected player has two more minutes to return.
        world.Run(100);
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.Sit(0, 0));
        world.Run(120);
        Assert.Equal(0, ben.Sit(0, 0));
        Assert.Equal(0, ben.StartTeam());
    }
}
