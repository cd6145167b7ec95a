using Common;

namespace ServerTests;

/// <summary>Login, sessions and reconnection.</summary>
public class SessionTests
{
    [Fact]
    public void A_reconnected_player_receives_everything_that_was_missed()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        world.Network.IsDown = true;
        world.Run(20);
        Assert.True(anna.HasLostConnection);
        world.Network.IsDown = false;
        Assert.Equal(0, ben.Connect());
        Assert.False(ben.Get<BoolResponse>(ReqType.PLAYER_ADD_FOLLOW, new PlayerFollowRequest { PlayerId = anna.Id }).Val);
        Assert.Equal(0, anna.Connect());
        anna.Until(() => anna.Player!.FansCount == 1);
        Assert.Equal(0, anna.Rename("Anna"));

        // A client that missed the first reply repeats its request, possibly on the same connection.
        Assert.Equal(0, anna.Connect(ReqType.PM_CONNECT));
        Assert.Equal(0, anna.Ask<ResponseData>(300, ReqType.PM_CONNECT, anna.ConnectRequest).Code);
        world.Run(0.2);
        Assert.Equal(4, anna.Pushed.Count(push => push.Type == MsgType.PLAYER_CONNECT));
        Assert.Equal(0, anna.Do(ReqType.PLAYER_PING));

        // After too long an absence, the player has to log in again.
        anna.Disconnect();
        world.Run(Const.PLAYER_OFFLINE_DISCONNECT_TIME + 5);
        Assert.Equal(ErrCode.PLAYER_COOKIE_ERROR, anna.Connect());
        Assert.Equal("Anna", anna.LogIn().Player!.Name);
    }

    [Fact]
    public void A_stranger_who_registers_the_name_of_a_game_master_does_not_become_one()
    {
        using var world = new TestWorld("anna", "ben");
        Assert.True(world.NewPlayer("ben").LogIn().Player!.IsGM);
        world.Network.LocalAddress = System.Net.IPAddress.Parse("10.0.0.7");
        var stranger = world.NewPlayer("Anna").LogIn();
        Assert.False(stranger.Player!.IsGM);
        Assert.Contains("10.0.0.7", Assert.Single(world.Log));
        Assert.True(world.NewPlayer("ben").LogIn().Player!.IsGM);

        world.KillServer();
        Assert.False(stranger.LogIn().Player!.IsGM);

        // If it is no stranger, the administrator removes the name and adds it again.
        foreach (var names in (string[][])[["ben"], ["anna", "ben"]])
        {
            world.GameMasters = names;
            world.KillServer();
        }
        Assert.True(stranger.LogIn().Player!.IsGM);
    }

    [Fact]
    public void Messages_lost_on_a_dead_connection_are_sent_again()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        var team = ben.TeamUp(anna);
        anna.SubscribeToChat(ChatChannelManager.WorldChannel);
        world.Run(5);
        anna.Pushed.Clear();

        // Clients give up a silent connection after six seconds, the server much later.
        anna.IsCutOff = true;
        Assert.Equal(0, ben.Say("One"));
        Assert.Equal(0, ben.Say("Two", ChatChannelManager.GetTeamChannel(team)));
        world.Run(6);
        Assert.Equal(0, ben.Do(ReqType.PLAYER_ADD_FOLLOW, new PlayerFollowRequest { PlayerId = anna.Id }));
        Assert.Equal(0, ben.Kick(anna.Id));
        Assert.Equal(0, ben.Invite(anna.Id));
        anna.IsCutOff = false;
        Assert.Equal(0, anna.Connect());
        world.Run(1);
        Assert.Equal((null, 1), (anna.Team, anna.Player!.FansCount));
        Assert.Equal([": One", ": Two"], anna.ChatLines);
        Assert.Contains(anna.Pushed, push => push.Data is TeamKickMsg);
        Assert.Equal(team, anna.Received<PlayerInviteJoinTeamMsg>().Single().TeamId);

        // A player who has missed nothing gets no message twice.
        world.Run(5);
        anna.Pushed.Clear();
        Assert.Equal(0, anna.Connect());
        world.Run(1);
        Assert.Empty(anna.Pushed);

        // Anna joins a room without any chat messages, but the reply is lost.
        Assert.Equal(0, ben.LeaveTeam());
        team = ben.CreateTeam();
        anna.Send(anna.Handle, ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = team });
        world.Step();
        anna.IsCutOff = true;
        world.Run(6);
        anna.IsCutOff = false;
        Assert.Equal(0, anna.Connect());
        anna.Until(() => anna.Team?.Id == team);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_second_login_replaces_the_first()
    {
        using var world = new TestWorld();
        var first = world.NewPlayer("anna").LogIn();
        var second = world.NewPlayer("Anna").LogIn();
        Assert.Equal(first.Id, second.Id);
        first.Until(() => first.Pushed.Any(push => push.Type == MsgType.PLAYER_LOGIN_REPLACE));
        first.Until(() => first.HasLostConnection);
        // A client that missed the message gets it before its reconnection is refused.
        first.Pushed.Clear();
        Assert.Equal(ErrCode.PLAYER_COOKIE_ERROR, first.Connect());
        Assert.Equal(MsgType.PLAYER_LOGIN_REPLACE, Assert.Single(first.Pushed).Type);
        Assert.Equal(0, second.Do(ReqType.PLAYER_PING));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_registration_that_cannot_be_saved_is_answered_with_an_error()
    {
        using var world = new TestWorld { ExpectedError = "the disk is full" };
        var anna = world.NewPlayer("anna");
        anna.OpenConnection();
        world.ChangeAccounts("CREATE TRIGGER full BEFORE INSERT ON accounts BEGIN SELECT RAISE(FAIL, 'the disk is full'); END");
        Assert.Equal(ErrCode.UNHANDLED_EXCEPTION, Register());
        Assert.Contains("the disk is full", Assert.Single(world.Log));
        world.ChangeAccounts("DROP TRIGGER full");
        Assert.Equal(0, Register());

        int Register() => anna.Ask<ResponseData>(Const.AAA_HANDLE, ReqType.AAA_REGISTER, anna.CreateRegisterRequest()).Code;
    }

    [Fact]
    public void Nobody_can_log_in_without_the_password_or_the_cookie()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();

        var guesser = world.NewPlayer("anna", "guess");
        guesser.OpenConnection();
        for (var i = 0; i < 4; i++) Assert.Equal(ErrCode.AAA_PASSWORD_ERROR, TryLogIn(guesser.CreateLoginRequest()));
        Assert.Equal(ErrCode.AAA_PASSWORD_NULL, TryLogIn(new AAALoginRequest { UserName = "anna", Password = "", Version = "" }));

        var thief = world.NewPlayer("thief").LogIn();
        for (var cookie = 0; cookie < 4; cookie++)
            Assert.Equal(ErrCode.PLAYER_COOKIE_ERROR, thief.Ask<ResponseData>(300, ReqType.PM_CONNECT, CreateConnectRequest(cookie)).Code);
        Assert.Equal(ErrCode.ERR_INVALID_HANDLE, thief.Ask<ResponseData>(1001, ReqType.PLAYER_PING, null).Code);
        Assert.Empty(world.Log);

        // One more wrong guess closes the connection.
        guesser.Send(Const.AAA_HANDLE, ReqType.AAA_LOGIN, guesser.CreateLoginRequest());
        thief.Send(300, ReqType.PM_CONNECT, CreateConnectRequest(5));
        guesser.Until(() => guesser.HasLostConnection && thief.HasLostConnection);
        // The log mentions at most one disconnection per second, so repeated ones can't fill it.
        Assert.Single(world.Log);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_PING));

        int TryLogIn(AAALoginRequest login) => guesser.Ask<AAALoginResponse>(Const.AAA_HANDLE, ReqType.AAA_LOGIN, login).Code;
        IntArrayRequest CreateConnectRequest(int cookie) => new() { ValArray = [anna.Id, cookie] };
    }

    [Fact]
    public void A_client_of_another_version_is_refused_before_it_registers_an_account()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna");
        anna.OpenConnection();
        var version = VersionManager.Instance.Version.Split('.');
        Assert.Equal(ErrCode.AAA_VERSION_CONFLICT, LogIn($"{version[0]}.{version[1]}9.0"));
        Assert.Equal(ErrCode.AAA_PLAYER_NOT_EXIST, LogIn($"{version[0]}.{version[1]}.99"));

        int LogIn(string version)
        {
            var login = new AAALoginRequest { UserName = "anna", Password = "secret", Version = version };
            return anna.Ask<AAALoginResponse>(Const.AAA_HANDLE, ReqType.AAA_LOGIN, login).Code;
        }
    }

    [Fact]
    public void Only_one_password_per_connection_is_checked_at_a_time()
    {
        using var world = new TestWorld();
        var player = world.NewPlayer("anna").LogIn();
        var codes = new List<int>();
        for (var i = 0; i < 3; i++)
            player.Send(Const.AAA_HANDLE, ReqType.AAA_LOGIN, player.CreateLoginRequest(), (_, code) => codes.Add(code));
        player.Until(() => codes.Count == 3);
        Assert.Equal([ErrCode.AAA_PLAYER_BUSY, ErrCode.AAA_PLAYER_BUSY, 0], codes);
    }

    [Fact]
    public void A_client_cannot_fill_the_server_with_accounts()
    {
        using var world = new TestWorld();
        world.Network.LocalAddress = System.Net.IPAddress.Parse("10.0.0.7");
        var spoiler = world.NewPlayer("spoiler");
        spoiler.OpenConnection();
        var codes = new List<int>();
        for (var i = 0; i < 110; i++)
        {
            var request = spoiler.CreateRegisterRequest();
            request.UserName += i;
            spoiler.Send(Const.AAA_HANDLE, ReqType.AAA_REGISTER, request, (_, code) => codes.Add(code));
        }
        spoiler.Until(() => codes.Count == 110);
        Assert.Equal(10, codes.Count(code => code == ErrCode.PLAYER_MESSAGE_COOL_DOWN));

        world.Network.LocalAddress = System.Net.IPAddress.Parse("10.0.0.8");
        world.NewPlayer("anna").LogIn();
    }

    [Fact]
    public void Passwords_are_never_stored_in_plain_text()
    {
        using var world = new TestWorld();
        world.NewPlayer("anna", "Geheimnis-123").LogIn();
        world.KillServer();
        var files = Directory.EnumerateFiles(world.DataFolder, "server.db*").Select(file =>
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
            return new StreamReader(stream, System.Text.Encoding.Latin1).ReadToEnd();
        }).ToList();
        Assert.Contains(files, text => text.Contains("anna"));
        Assert.DoesNotContain(files, text => text.Contains("Geheimnis"));
    }
}
