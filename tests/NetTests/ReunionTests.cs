using Common;

namespace NetTests;

/// <summary>Friends who have played from a room find themselves in it again.</summary>
public class ReunionTests
{
    /// <summary>A room as somebody sees it: its people and robots by side and seat, the leader with a star.</summary>
    static string Room(LinkPlayer player)
    {
        if (player.Team is not { } team) return "none";
        return string.Join(' ', from row in team.RowList
                                from seat in row!.PlayerDict.OrderBy(seat => seat.Key)
                                let name = seat.Value!.IsRobot ? "robot" : seat.Value.Name
                                let star = team.TeamLeaderId == seat.Value.PlayerId ? "*" : ""
                                select $"{row.Faction}{seat.Key}{name}{star}");
    }

    static int Exit(LinkPlayer player) => player.Do(ReqType.PLAYER_EXIT_GAME);

    /// <summary>Anna leads a closed room in which Ben sits on the other side, beside a robot.</summary>
    static (LinkPlayer Anna, LinkPlayer Ben) Meet(TestWorld world)
    {
        var (anna, ben) = (Named(world, "anna"), Named(world, "ben"));
        anna.TeamUp(ben);
        var closed = new PlayerTeamTransferRequest { GameClassId = 10, IsPrivate = true, Faction = -1 };
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, closed));
        Assert.Equal(0, ben.Sit(1, 2));
        Assert.Equal(0, anna.AddRobot(1));
        world.Run(0.2);
        Assert.Equal("00anna* 10robot 12ben", Room(anna));
        return (anna, ben);
    }

    static LinkPlayer Named(TestWorld world, string name)
    {
        var player = world.Grown(name);
        Assert.Equal(0, player.Rename(name));
        return player;
    }

    static (MatchClient Anna, MatchClient Ben) Start(LinkPlayer anna, LinkPlayer ben)
    {
        foreach (var player in (LinkPlayer[])[anna, ben]) player.Pushed.Clear();
        var clients = anna.StartMatch(ben);
        Assert.Equal(("none", "none"), (Room(anna), Room(ben)));
        return clients;
    }

    [Fact]
    public void Who_comes_back_sits_where_he_sat_and_the_others_seats_are_kept()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben) = Meet(world);
        var carl = Named(world, "carl");
        var number = anna.Team!.Id;
        Assert.Equal(0, ben.Say("Off!", ChatChannelManager.GetTeamChannel(number)));
        Assert.Equal(0, anna.AskSeat(1, 2));
        var match = Start(anna, ben);
        world.Matches[0].Complete(winner: 0);
        world.Run(1);

        // Until the leader is there, the first who came leads. Who knows the number comes in, but on nobody's seat.
        Assert.Equal(0, Exit(ben));
        ben.Until(() => ben.Team != null);
        Assert.Equal((number, true, "10robot 12ben*"), (ben.Team!.Id, ben.Team.IsPrivate, Room(ben)));
        Assert.Contains("ben: Off!", ben.ChatLines);
        carl.JoinTeam(number);
        Assert.Equal("01carl 10robot 12ben*", Room(carl));
        Assert.Contains("ben: Off!", carl.ChatLines);
        Assert.Equal(ErrCode.PLAYER_IN_GAME, carl.Sit(0, 0));
        Assert.Equal(ErrCode.TEAM_SIT_FAILED, ben.SwitchSeats(anna.Id));
        // Anna still sees her result. Nobody leaves without her, and she needs no invitation.
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.Invite(anna.Id));
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        Assert.Equal((true, false), (IsAnnaPlaying(ben), IsAnnaPlaying(anna)));

        Assert.Equal(0, Exit(anna));
        match.Anna.End();
        world.Run(0.2);
        Assert.All([anna, ben, carl], player => Assert.Equal("00anna* 01carl 10robot 12ben", Room(player)));
        Assert.False(IsAnnaPlaying(ben));
        Assert.Equal(0, anna.StartTeam());
        Assert.Empty(world.Log);

        bool IsAnnaPlaying(LinkPlayer asking)
        {
            var question = new PlayerInfoGetStatusRequest { IdList = [anna.Id] };
            return asking.Get<PlayerInfoGetStatusResponse>(ReqType.PLAYER_INFO_GET_STATUS, question).StatusDict[anna.Id]!.InGame;
        }
    }

    [Fact]
    public void A_match_may_be_left_or_lost_and_the_room_is_there_again()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = Meet(world);
        const string all = "00anna* 10robot 12ben";

        // Ben leaves in the middle and waits for Anna. Nobody loses his seat by pressing start there.
        var match = Start(anna, ben);
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartGame());
        Assert.Equal(0, Exit(ben));
        ben.Until(() => Room(ben) == "10robot 12ben*");
        world.Run(150);
        world.Matches[0].Complete(winner: 0);
        world.Run(1);
        Assert.Equal(0, Exit(anna));
        match.Anna.End();
        ben.Until(() => (Room(anna), Room(ben)) == (all, all));

        // Anna's line is dead when it ends. She logs in anew, sees how it has ended, and is back.
        match = Start(anna, ben);
        anna.IsCutOff = true;
        world.Run(20);
        world.Matches[^1].Complete(winner: 0);
        world.Run(1);
        Assert.Equal(0, Exit(ben));
        match.Ben.End();
        world.Run(60);
        Assert.Equal("10robot 12ben*", Room(ben));
        anna.IsCutOff = false;
        match.Anna.End();
        anna.Pushed.Clear();
        anna.LogIn();
        anna.Until(() => anna.Pushed.Any(push => push.Type == MsgType.LOBBY_GAME_START));
        var result = new MatchClient(anna);
        result.Enter();
        Assert.Contains(result.Pushed, push => push.Data is GameCompleteMsg);
        world.Run(3);
        Assert.Equal("none", Room(anna));
        Assert.Equal(0, Exit(anna));
        result.End();
        // Her record is corrected, and her room stays.
        world.Run(1);
        Assert.Equal((all, all), (Room(anna), Room(ben)));

        // Only her way into the match is lost, so she is in the room when it ends. She goes to see how, and nobody leaves without her.
        match = Start(anna, ben);
        match.Anna.End();
        world.Run(1);
        world.Matches[^1].Complete(winner: 0);
        Assert.Equal(0, Exit(ben));
        match.Ben.End();
        ben.Until(() => (Room(anna), Room(ben)) == (all, all));
        anna.Pushed.Clear();
        Assert.Equal(0, anna.Do(ReqType.PLAYER_RESUME_GAME));
        result = new MatchClient(anna);
        result.Enter();
        result.End();
        world.Run(1);
        Assert.Equal(("none", "10robot 12ben*"), (Room(anna), Room(ben)));
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        Assert.Equal(0, Exit(anna));
        ben.Until(() => (Room(anna), Room(ben)) == (all, all));

        // A game master ends the next, and nobody asks to leave.
        Start(anna, ben);
        world.Matches[^1].Close();
        ben.Until(() => (Room(anna), Room(ben)) == (all, all));

        // The server is gone in the middle of the last.
        Start(anna, ben);
        world.KillServer();
        ben.LogIn();
        anna.LogIn();
        world.Run(2);
        Assert.Equal((all, all), (Room(anna), Room(ben)));
        Assert.DoesNotContain(world.Log, line => !line.Contains("silent"));
    }

    [Fact]
    public void Who_has_lost_his_line_or_closed_his_window_keeps_his_seat_for_two_minutes()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = Meet(world);
        anna.IsCutOff = true;
        world.Run(30);
        Assert.Equal("00anna 10robot 12ben*", Room(ben));
        anna.IsCutOff = false;
        Assert.Equal(0, anna.Connect());
        ben.Until(() => Room(ben) == "00anna* 10robot 12ben");

        ben.Leave();
        world.Run(110);
        Assert.Equal("00anna* 10robot 12ben", Room(anna));
        ben.LogIn();
        ben.Until(() => Room(ben) == "00anna* 10robot 12ben");
        ben.Leave();
        world.Run(125);
        Assert.Equal("00anna* 10robot", Room(anna));
        Assert.DoesNotContain(world.Log, line => !line.Contains("silent"));
    }

    [Fact]
    public void Who_does_something_else_is_out_of_it_and_when_nobody_is_left_it_is_gone()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben) = Meet(world);
        var carl = Named(world, "carl");
        var number = anna.Team!.Id;
        var other = carl.CreateTeam();
        Start(anna, ben);

        // Ben is back and goes to Carl, whose room has a place.
        Assert.Equal(0, Exit(ben));
        ben.Until(() => ben.Team != null);
        ben.JoinTeam(other);
        world.Run(0.2);
        Assert.Equal(("00carl* 01ben", "00carl* 01ben"), (Room(ben), Room(carl)));

        // Anna finds herself alone there, with the robot. She plays something by herself.
        Assert.Equal(0, Exit(anna));
        anna.Until(() => Room(anna) == "00anna* 10robot");
        Assert.Equal(0, anna.StartGame(24));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, carl.TryJoinTeam(number));
        Assert.Equal(0, Exit(anna));
        world.Run(2);
        Assert.Equal("none", Room(anna));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Who_plays_on_without_a_line_to_the_lobby_is_waited_for_and_who_closes_his_window_holds_nobody_up()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = Meet(world);
        var match = Start(anna, ben);
        anna.Leave();
        Assert.Equal(0, Exit(ben));
        match.Ben.End();
        ben.Until(() => Room(ben) == "10robot 12ben*");
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        match.Anna.End();
        world.Run(0.2);
        Assert.Equal(0, ben.StartTeam());

        // She finds her seat when she is back, and waits for him as he would for her.
        anna.LogIn();
        Assert.Equal(0, Exit(anna));
        anna.Until(() => Room(anna) == "00anna* 10robot");
        Assert.Equal(ErrCode.PLAYER_IN_GAME, anna.StartTeam());
        Assert.Equal(0, Exit(ben));
        ben.Until(() => (Room(anna), Room(ben)) == ("00anna* 10robot 12ben", "00anna* 10robot 12ben"));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Who_stays_away_loses_his_seat_only_when_his_match_is_over()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = Meet(world);
        Start(anna, ben);
        anna.IsCutOff = true;
        Assert.Equal(0, Exit(ben));
        // A match without people goes on for a minute, and two more are given to whoever has lost his link.
        world.Run(100);
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.Sit(0, 0));
        world.Run(120);
        Assert.Equal(0, ben.Sit(0, 0));
        Assert.Equal(0, ben.StartTeam());
    }
}
