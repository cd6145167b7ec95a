using Common;
using Microsoft.Data.Sqlite;

namespace NetTests;

/// <summary>Two players and more on a server, as their clients would see it.</summary>
public class LobbyTests
{
    /// <summary>A player who has played enough for everything to be open to him. Only game masters get there by asking.</summary>
    internal static LinkPlayer Grown(TestWorld world, string userName)
    {
        var player = world.NewPlayer(userName).LogIn();
        Assert.Equal(0, player.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest
        {
            AwardDict = new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Medal] = 50, [PlayerItemType.Money] = 1000 },
        }));
        return player;
    }

    /// <summary>Makes a team of people who are grown.</summary>
    /// <returns>Its number.</returns>
    internal static int TeamUp(LinkPlayer leader, params LinkPlayer[] others)
    {
        Assert.Equal(0, leader.Do(ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10 }));
        leader.Until(() => leader.Team != null);
        var id = leader.Team!.Id;
        foreach (var other in others) other.Get<TeamResponse>(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = id });
        leader.Until(() => others.All(other => leader.Team.FindPlayerInfo(other.Id) != null));
        return id;
    }

    /// <summary>Two people of a team go into their match and wait until it has begun.</summary>
    internal static (MatchClient Leader, MatchClient Other) StartMatch(LinkPlayer leader, LinkPlayer other)
    {
        Assert.Equal(0, leader.Do(ReqType.PLAYER_TEAM_START_GAME));
        leader.Until(() => leader.Pushed.Concat(other.Pushed).Count(push => push.Type == MsgType.LOBBY_GAME_START) == 2);
        var (first, second) = (new MatchClient(leader), new MatchClient(other));
        first.Enter();
        second.Enter();
        leader.Until(() => first.Game.Started);
        return (first, second);
    }

    [Fact]
    public void What_was_confirmed_outlives_a_killed_server()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (Grown(world, "anna"), Grown(world, "ben"));
        Assert.Equal(0, anna.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = "Anna" }));
        Assert.Equal(0, ben.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = "Ben" }));

        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10, Faction = 1 }));
        anna.Until(() => anna.Team != null);
        ben.Get<TeamResponse>(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = anna.Team!.Id });
        anna.Until(() => anna.Team!.FindPlayerInfo(ben.Id) != null);
        var channel = ChatChannelManager.GetTeamChannel(anna.Team!.Id);
        foreach (var player in new[] { anna, ben }) player.Get<ChatSubscribeResponse>(ReqType.PLAYER_CHAT_SUBSCRIBE, new PlayerChatSubscribeRequest { ChannelID = channel });
        Assert.Equal(0, anna.Do(ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { ChannelID = channel, Content = " Ready? " }));
        ben.Until(() => ben.ChatLines.Any());
        Assert.Equal(["Anna: Ready?"], ben.ChatLines);

        world.KillServer();
        anna.LogIn();
        ben.LogIn();
        anna.Until(() => anna.Team != null);
        ben.Until(() => ben.Team != null);
        Assert.Equal(("Anna", "Ben"), (anna.Player!.Name, ben.Player!.Name));
        Assert.Equal(anna.Id, ben.Team!.TeamLeaderId);
        Assert.NotNull(anna.Team!.GetRow(1)!.PlayerDict.Values.Single(member => member!.PlayerId == anna.Id));
        var history = ben.Get<ChatSubscribeResponse>(ReqType.PLAYER_CHAT_SUBSCRIBE, new PlayerChatSubscribeRequest { ChannelID = channel });
        Assert.Equal("Ready?", history.ChatInfoList.Single()!.Content);

        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_LEAVE));
        ben.Until(() => ben.Team!.TeamLeaderId == ben.Id);
        Assert.Null(anna.Team);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Only_who_may_can_change_a_team()
    {
        using var world = new TestWorld("anna", "ben", "carl", "dora");
        var (anna, ben, carl) = (Grown(world, "anna"), Grown(world, "ben"), Grown(world, "carl"));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, anna.Do(ReqType.PLAYER_TEAM_LEAVE));
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10 }));
        anna.Until(() => anna.Team != null);
        ben.Get<TeamResponse>(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = anna.Team!.Id });

        Assert.Equal(ErrCode.TEAM_PLAYER_NOT_LEADER, ben.Do(ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest { TargetPlayerId = anna.Id }));
        Assert.Equal(ErrCode.TEAM_PLAYER_NOT_LEADER, ben.Do(ReqType.PLAYER_TEAM_START_GAME));
        Assert.Equal(anna.Team.Id, ben.Get<TeamResponse>(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = anna.Team.Id }).Team!.Id);
        Assert.Equal(ErrCode.PLAYER_CHANNEL_NOT_FOUND, carl.Do(ReqType.PLAYER_CHAT_SUBSCRIBE,
            new PlayerChatSubscribeRequest { ChannelID = ChatChannelManager.GetTeamChannel(anna.Team.Id) }));

        // Nobody is called to what he couldn't play.
        var dora = world.NewPlayer("dora").LogIn();
        foreach (var (mode, answer) in new[] { (12, ErrCode.PLAYER_FUNCTION_LIMIT), (10, 0) })
        {
            Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = mode, Faction = -1 }));
            Assert.Equal(answer, anna.Do(ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = dora.Id }));
        }

        // Seats change hands only when both want it.
        Assert.Equal(ErrCode.TEAM_SIT_FAILED, ben.Do(ReqType.PLAYER_TEAM_SWITCH, new PlayerTeamSwitchRequest { TargetPlayerId = anna.Id }));
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest { Faction = 0, Index = 0 }));
        anna.Until(() => anna.Pushed.Any(push => push.Data is TeamPlayerAskSitMsg ask && ask.PlayerId == ben.Id));
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_SWITCH, new PlayerTeamSwitchRequest { TargetPlayerId = ben.Id }));
        world.Run(0.2);
        Assert.Equal(ben.Id, anna.Team.GetRow(0)!.PlayerDict[0]!.PlayerId);
        Assert.Equal(anna.Id, ben.Team!.GetRow(0)!.PlayerDict[1]!.PlayerId);

        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_ADD_ROBOT, new PlayerTeamAddRobotRequest { Faction = 1 }));
        ben.Until(() => ben.Team!.GetRow(1)!.PlayerDict.GetValueOrDefault(0)?.IsRobot == true);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest { TargetPlayerId = ben.Id }));
        ben.Until(() => ben.Team == null);
        Assert.Null(anna.Team.FindPlayerInfo(ben.Id));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Everybody_knows_who_is_still_in_his_team()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben, carl) = (Grown(world, "anna"), Grown(world, "ben"), Grown(world, "carl"));
        var first = TeamUp(anna, ben, carl);
        var channel = ChatChannelManager.GetTeamChannel(first);

        // Members hear each other without asking for it, until they go.
        Assert.Equal(0, carl.Do(ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { ChannelID = channel, Content = "Off?" }));
        anna.Until(() => anna.ChatLines.Any() && ben.ChatLines.Any());
        Assert.Equal(0, carl.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = 24 }));
        anna.Until(() => anna.Team!.FindPlayerInfo(carl.Id) == null && ben.Team!.FindPlayerInfo(carl.Id) == null);
        Assert.Null(carl.Team);
        Assert.Contains(carl.Pushed, push => push is { Type: MsgType.CHAT_UNSCRIBE, Data: GameUIntMsg left } && left.Val == channel);

        // A robot that is online comes when it has thought about it.
        var robot = anna.Get<IntArrayResponse>(ReqType.PLAYER_TOP_GET, new IntRequest { Val = (int)TopType.Rank }).Val.First(id => id < anna.Id);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = robot }));
        Assert.Null(anna.Team!.FindPlayerInfo(robot));
        ben.Until(() => ben.Team!.FindPlayerInfo(robot)?.IsRobot == true);

        // Ben's link is dead when the leader starts. He waits in the room.
        ben.IsCutOff = true;
        world.Run(20);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_START_GAME));
        ben.IsCutOff = false;
        Assert.Equal(0, ben.Connect());
        ben.Until(() => ben.Team?.TeamLeaderId == ben.Id);
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_LEAVE));
        Assert.Equal(0, anna.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = 10, ForceNewGame = true }));

        // An old invitation leads nowhere.
        Assert.NotEqual(first, TeamUp(ben));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, carl.Do(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = first }));
        var again = world.NewPlayer("ben").LogIn();
        again.Until(() => again.Team != null);
        Assert.Equivalent(new[] { anna.Id, carl.Id }, again.Player!.RecentlyPlayerList);
        Assert.DoesNotContain(world.Log, line => !line.Contains("silent"));
    }

    [Fact]
    public void Every_room_gets_its_robots_and_does_as_it_likes_with_them()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        LinkPlayer[] leaders = [Grown(world, "anna"), Grown(world, "ben"), Grown(world, "carl")];
        foreach (var leader in leaders)
        {
            TeamUp(leader);
            for (var seat = 1; seat < 8; seat++) Assert.Equal(0, leader.Do(ReqType.PLAYER_TEAM_ADD_ROBOT, new PlayerTeamAddRobotRequest { Faction = seat / 4 }));
        }
        world.Run(0.2);
        Assert.All(leaders, leader => Assert.True(leader.Team!.IsFull()));

        // A robot who sits everywhere changes his seat in one room, goes in another, and stays in the third.
        int Robot(Team team, int seat) => team.GetRow(1)!.PlayerDict.GetValueOrDefault(seat)?.PlayerId ?? 0;
        var (anna, ben, carl) = (leaders[0], leaders[1], leaders[2]);
        var everywhere = Enumerable.Range(0, 4).Select(seat => Robot(anna.Team!, seat)).First(id => leaders.All(leader => leader.Team!.FindPlayerInfo(id) != null));
        anna.Team!.FindPlayerInfo(everywhere, out _, out var place, out _);
        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest { Faction = 1, Index = place }));
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest { TargetPlayerId = everywhere }));
        world.Run(0.2);
        Assert.Equal((anna.Id, everywhere), (Robot(anna.Team, place), anna.Team.GetRow(0)!.PlayerDict[0]!.PlayerId));
        Assert.Equal((null, 7), (ben.Team!.FindPlayerInfo(everywhere), ben.Team.RowList.Sum(row => row!.PlayerDict.Count)));
        Assert.True(carl.Team!.IsFull());

        // He comes back when he is invited.
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = everywhere }));
        ben.Until(() => ben.Team.FindPlayerInfo(everywhere) != null);
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_START_GAME));
    }

    [Fact]
    public void Nobody_gets_into_a_room_by_trying_or_comes_back_uninvited()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben, carl) = (Grown(world, "anna"), Grown(world, "ben"), Grown(world, "carl"));
        int Join(LinkPlayer player, int room) => player.Do(ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = room });
        int Invite(LinkPlayer guest) => anna.Do(ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = guest.Id });
        var room = TeamUp(anna, ben);

        Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest { TargetPlayerId = ben.Id }));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, Join(ben, room));
        Assert.Equal(0, Invite(ben));
        Assert.Equal(0, Join(ben, room));

        // Numbers have six digits, and one's own says nothing of the others.
        Assert.Equal(0, carl.Do(ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10 }));
        carl.Until(() => carl.Team != null);
        Assert.All([room, carl.Team!.Id], id => Assert.InRange(id, 100_000, 999_999));
        Assert.True(Math.Abs(carl.Team.Id - room) > 5);
        Assert.Equal(0, carl.Do(ReqType.PLAYER_TEAM_LEAVE));

        // After five wrong ones even the right one doesn't help, unless somebody invites him or he has waited.
        for (var wrong = 1; wrong <= 5; wrong++) Assert.Equal(ErrCode.TEAM_NOT_EXISTS, Join(carl, room + wrong));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Join(carl, room));
        carl.LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Join(carl, room));
        Assert.Equal(0, Invite(carl));
        Assert.Equal(0, Join(carl, room));
        Assert.Equal(0, carl.Do(ReqType.PLAYER_TEAM_LEAVE));

        // Nobody is called twice in a moment, be it for a room or for a seat.
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Invite(carl));
        int AskSeat() => ben.Do(ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest { Faction = 0, Index = 0 });
        Assert.Equal((0, ErrCode.PLAYER_MESSAGE_COOL_DOWN), (AskSeat(), AskSeat()));
        world.Run(17);
        Assert.Equal((0, 0), (Invite(carl), AskSeat()));
    }

    [Fact]
    public void Names_can_be_seen_and_told_from_each_other()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        Assert.Equal(0, Rename(anna, " Anna B "));
        foreach (var hidden in (string[])["\u200B\u200B", "An\u202Ena", "Anna\u200D", "\u3164", "\u2800", "A  B", "A\uFE0F", "Be\u0301n", "\uE000", "🦆"])
            Assert.Equal(ErrCode.PLAYER_NAME_ILLEGAL, Rename(ben, hidden));
        // Even he who tries many names may try these.
        world.Run(10);
        foreach (var same in (string[])["anna b", "Ａｎｎａ b", "Αnnа b", "ｍｏｍｏ"]) Assert.Equal(ErrCode.PLAYER_INSERT_DUMPLICATE, Rename(ben, same));
        foreach (var good in (string[])["Bén", "小本", "ベン", "B.-1!", "Łuczyść"]) Assert.Equal(0, Rename(ben, good));

        Assert.Equal(0, Rename(ben, "Bernhard"));

        // A name from earlier days goes, and all else stays.
        using (var database = new SqliteConnection($"Data Source={Path.Combine(world.DataFolder, "server.db")};Pooling=False"))
        {
            database.Open();
            using var command = database.CreateCommand();
            command.CommandText = "UPDATE accounts SET record = replace(record, 'Bernhard', '\u200B')";
            Assert.NotEqual(0, command.ExecuteNonQuery());
        }
        world.KillServer();
        var again = world.NewPlayer("ben").LogIn();
        Assert.Equal((ben.Id, ""), (again.Id, again.Player!.Name));

        static int Rename(LinkPlayer player, string name) => player.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = name });
    }

    [Fact]
    public void Nobody_talks_faster_by_logging_in_anew_or_says_what_cannot_be_seen()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_NULL, Say("\u200B \u202E"));
        Assert.Equal(0, anna.Do(ReqType.PLAYER_CHAT_SUBSCRIBE, new PlayerChatSubscribeRequest { ChannelID = ChatChannelManager.WorldChannel }));
        // Another line could look like the words of somebody else.
        Assert.Equal(0, Say("One\nBen: Two"));
        Assert.Equal([": One Ben: Two"], anna.ChatLines);
        for (var i = 0; i < 3; i++)
        {
            anna.LogIn();
            Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, Say("Two"));
        }
        world.Run(5);
        Assert.Equal(0, Say("Two"));

        int Say(string line) => anna.Do(ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { Content = line });
    }

    [Fact]
    public void Every_request_is_answered_and_a_wrong_one_changes_nothing()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        Assert.Equal(ErrCode.ERR_INVALID_MSGTYPE, anna.Do(4711));
        Assert.Equal(ErrCode.ERR_INVALID_DATA, anna.Do(ReqType.PLAYER_CHANGE_NAME, new IntRequest()));
        Assert.Equal(ErrCode.GM_PLAYER_IS_NOT_GM, anna.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest()));
        Assert.Equal(ErrCode.GM_PLAYER_IS_NOT_GM, anna.Do(ReqType.PLAYER_REQUEST_GAME_LIST, new PlayerGameListRequest()));
        Assert.Equal(ErrCode.PLAYER_NAME_TOO_LONG, anna.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = "abcdefghijklm" }));
        foreach (var robot in (string[])["momo", " Captain Rust ", "莫莫"])
            Assert.Equal(ErrCode.PLAYER_INSERT_DUMPLICATE, anna.Do(ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = robot }));
        Assert.Equal(ErrCode.ERR_INVALID_DATA, anna.Do(ReqType.PLAYER_UPLOAD_IMAGE, new PlayerUploadImageRequest { FileName = "../remote_1.png" }));
        Assert.Equal(ErrCode.PLAYER_COLLECTION_NOT_OWN, anna.Do(ReqType.PLAYER_CHANGE_ICON, new PlayerChangeIconRequest { IconName = "remote_1_2_3_4_5.png" }));
        Assert.Equal(ErrCode.PLAYER_NO_ENOUGH_METAL, anna.Do(ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest()));
        Assert.Equal(ErrCode.PLAYER_FUNCTION_LIMIT, anna.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = 18 }));
        foreach (var field in typeof(ReqType).GetFields().Where(field => field.IsLiteral)) anna.Do((int)field.GetRawConstantValue()!);
        Assert.Equal("", world.NewPlayer("anna").LogIn().Player!.Name);
        Assert.Empty(world.Log);
    }

    /// <summary>At the first rank hardly any weapon is open, and one has a single toy.</summary>
    [Fact]
    public void The_first_chests_hold_a_look_to_wear_at_once_and_only_what_a_beginner_can_use()
    {
        const int mop = 110;
        var first = new List<int>();
        using var world = new TestWorld([.. Enumerable.Range(0, 12).Select(i => $"anna{i}")]);
        for (var i = 0; i < 12; i++)
        {
            var anna = world.NewPlayer($"anna{i}").LogIn();
            Assert.Equal(0, anna.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest { AwardDict = new() { [PlayerItemType.Medal] = 50 } }));
            for (var chest = 0; chest < 4; chest++)
            {
                var held = anna.Get<PlayerOpenChestResponse>(ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest()).RewardList.Select(reward => (reward!.Agiotage, Thing: RewardManager.Instance.GetRewardInfo(reward.Id)!)).ToList();
                Assert.Equal(held.Count, held.Select(reward => reward.Thing.Id).Distinct().Count());
                if (chest == 0) first.Add(held[0].Thing.Id);
                if (chest < 3) Assert.All(held, reward => Assert.True(reward.Agiotage == 0 && (reward.Thing.RewardType != RewardType.CharacterSkin || reward.Thing.CharacterId == mop)
                    && (reward.Thing.RewardType != RewardType.WeaponKit || WeaponKitManager.Instance.InfoDict[reward.Thing.Id].FitWeapons.Exists(weapon => !EntityLimitManager.Instance.IsLimit(1, weapon))), $"{reward.Thing}"));
            }
            Assert.Equal(first[i], world.NewPlayer($"anna{i}").LogIn().Player!.GetSelectedSkin(mop));
        }
        // Friends who begin together seldom look alike.
        Assert.All(first, look => Assert.Equal(RewardType.CharacterSkin, RewardManager.Instance.GetRewardInfo(look)!.RewardType));
        Assert.InRange(first.Distinct().Count(), 3, 4);
    }

    [Fact]
    public void Chests_hold_what_the_player_then_owns_and_come_again_every_day()
    {
        using var world = new TestWorld("anna");
        var anna = Grown(world, "anna");
        var before = world.NewPlayer("anna").LogIn();
        var opened = before.Get<PlayerOpenChestResponse>(ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest());
        Assert.Equal((4, 40, 3), (opened.Chest, opened.Medal, opened.RewardList.Count));
        Assert.All(opened.RewardList, reward => Assert.Equal(RewardQuality.Blue, RewardManager.Instance.GetRewardInfo(reward!.Id)!.Quality));

        var after = world.NewPlayer("anna").LogIn();
        foreach (var reward in opened.RewardList.Where(reward => reward!.Agiotage == 0)) Assert.True(after.Player!.ExistCollection(reward!.Id));
        Assert.Equal(1000 + opened.RewardList.Sum(reward => reward!.Agiotage), after.Player!.Money);

        // It is noon. The next chest comes at six, the following two on the next morning.
        world.Clock.Turn(TimeSpan.FromHours(7));
        Assert.Equal(5, world.NewPlayer("anna").LogIn().Player!.Chest);
        world.Clock.Turn(TimeSpan.FromHours(12));
        Assert.Equal(7, world.NewPlayer("anna").LogIn().Player!.Chest);
    }
}
