using Common;

namespace ServerTests;

/// <summary>Several players in the lobby of one server, as their clients see it.</summary>
public class LobbyTests
{
    [Fact]
    public void Confirmed_changes_survive_a_server_crash()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        Assert.Equal(0, anna.Rename("Anna"));
        Assert.Equal(0, ben.Rename("Ben"));

        var team = anna.CreateTeam(faction: 1);
        ben.JoinTeam(team);
        anna.Until(() => anna.Team!.FindPlayerInfo(ben.Id) != null);
        var channel = ChatChannelManager.GetTeamChannel(team);
        foreach (var player in new[] { anna, ben }) Subscribe(player);
        Assert.Equal(0, anna.Say(" Ready? ", channel));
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
        var line = Subscribe(ben).ChatInfoList.Single()!;
        Assert.Equal((anna.Id, "Ready?"), (line.PlayerId, line.Content));

        Assert.Equal(0, anna.LeaveTeam());
        ben.Until(() => ben.Team!.TeamLeaderId == ben.Id);
        Assert.Null(anna.Team);
        Assert.Empty(world.Log);

        ChatSubscribeResponse Subscribe(TestPlayer player) =>
            player.Get<ChatSubscribeResponse>(ReqType.PLAYER_CHAT_SUBSCRIBE, new PlayerChatSubscribeRequest { ChannelID = channel });
    }

    [Fact]
    public void Changes_are_saved_before_the_player_gets_the_reply()
    {
        const int Yolk = 100, Pan = 301, Kit = 8000;
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        var spray = new PlayerUploadImageRequest
        {
            FileName = $"remote_1_0v1_{anna.Id}_1_260802153000.png", ImageType = ImageType.Spray, Colors = [],
        };
        var follow = new PlayerFollowRequest { PlayerId = ben.Id };
        var message = new PlayerChatMessageRequest { ChannelID = ChatChannelManager.WorldChannel, Content = "Hello" };
        foreach (var (request, data) in ((int, RequestData?)[])
        [
            (ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = "Anna" }),
            (ReqType.PLAYER_CHANGE_GENDER, new PlayerChangeGenderRequest { Gender = GenderType.Male }),
            (ReqType.PLAYER_CHANGE_ICON, new PlayerChangeIconRequest { IconName = Player.IconName(9001) }),
            (ReqType.PLAYER_UPLOAD_IMAGE, spray),
            (ReqType.PLAYER_EDIT_IMAGE, new PlayerEditImageRequest { Index = 2, Colors = [1] }),
            (ReqType.PLAYER_CHANGE_SPRAY, new IntRequest { Val = 2 }),
            (ReqType.PLAYER_DELETE_IMAGE, new IntRequest { Val = 2 }),
            (ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest()),
            (ReqType.PLAYER_COLLECTION_ACTIVE, new PlayerCollectionActiveRequest { Id = Yolk }),
            (ReqType.PLAYER_COLLECTION_EQUIP, new IntRequest { Val = 110 }),
            (ReqType.PLAYER_WEAR_WEAPON_KIT, new IntArrayRequest { ValArray = [0, Pan, Kit] }),
            (ReqType.PLAYER_TAKEOFF_WEAPON_KIT, new IntArrayRequest { ValArray = [0, Pan] }),
            (ReqType.PLAYER_SELL_KIT, new IntRequest { Val = Kit }),
            (ReqType.PLAYER_ADD_FOLLOW, follow),
            (ReqType.PLAYER_REMOVE_FOLLOW, follow),
            (ReqType.PLAYER_CHAT_ADD_MESSAGE, message),
            (ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10 }),
            (ReqType.PLAYER_TEAM_SIT, new PlayerTeamSitRequest { Faction = 1, Index = 2 }),
            (ReqType.PLAYER_TEAM_ADD_ROBOT, new PlayerTeamAddRobotRequest { Faction = 1 }),
            (ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = 12, IsPrivate = true, Faction = -1 }),
            (ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest { TargetPlayerId = ben.Id }),
            (ReqType.PLAYER_TEAM_LEAVE, null),
        ])
        {
            Assert.Equal((request, 0), (request, anna.Do(request, data)));
            Assert.Empty(world.FindUnsavedRecords());
        }
    }

    [Fact]
    public void A_new_player_can_play_a_friends_mode_but_not_choose_a_locked_one()
    {
        const int toyBrawl = 10, rugIsland = 17, bubbleBomb = 18;
        using var world = new TestWorld("anna");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewPlayer("ben").LogIn());
        var team = anna.CreateTeam();
        Assert.Equal(0, ChooseMode(anna, bubbleBomb));
        Assert.Equal(0, anna.Invite(ben.Id));
        ben.JoinTeam(team);
        Assert.Equal(0, ChooseMode(anna, rugIsland));
        Assert.Equal(rugIsland, anna.StartMatch(ben).Other.Game.Info!.ClassId);
        foreach (var player in (TestPlayer[])[anna, ben]) Assert.Equal(0, player.Do(ReqType.PLAYER_EXIT_GAME));

        // When Anna leaves, Ben leads the room. He can keep its mode.
        Assert.Equal(0, anna.LeaveTeam());
        Assert.Equal(
            [0, ErrCode.PLAYER_FUNCTION_LIMIT, 0, ErrCode.PLAYER_FUNCTION_LIMIT],
            new[] { rugIsland, bubbleBomb, toyBrawl, rugIsland }.Select(mode => ChooseMode(ben, mode)));
        Assert.Empty(world.Log);

        static int ChooseMode(TestPlayer leader, int mode) => leader.Do(
            ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest { GameClassId = mode, IsPrivate = true, Faction = -1 });
    }

    [Fact]
    public void Friends_keep_their_sides_in_other_modes_and_play_together_after_a_match_of_all_against_all()
    {
        const int starGrab = 12, midnightGarden = 13, cookieRiver = 16;
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        anna.TeamUp(ben);
        Assert.Equal((0, 0), GetSidesIn(starGrab));
        Assert.Equal((0, 1), GetSidesIn(midnightGarden));
        Assert.Equal((0, 0), GetSidesIn(cookieRiver));
        Assert.Equal(0, ben.Sit(1, 2));
        Assert.Equal((0, 1), GetSidesIn(starGrab));

        (int, int) GetSidesIn(int mode)
        {
            var request = new PlayerTeamTransferRequest { GameClassId = mode, Faction = -1 };
            Assert.Equal(0, anna.Do(ReqType.PLAYER_TEAM_TRANSFER, request));
            return (GetSide(anna), GetSide(ben));
        }

        int GetSide(TestPlayer member)
        {
            anna.Team!.FindPlayerInfo(member.Id, out var row, out _, out _);
            return row!.Faction;
        }
    }

    [Fact]
    public void Only_authorised_players_can_change_a_team()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben, carl) = (world.NewVeteran("anna"), world.NewVeteran("ben"), world.NewVeteran("carl"));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, anna.LeaveTeam());
        var team = anna.CreateTeam();
        ben.JoinTeam(team);

        Assert.Equal(ErrCode.TEAM_PLAYER_NOT_LEADER, ben.Kick(anna.Id));
        Assert.Equal(ErrCode.TEAM_PLAYER_NOT_LEADER, ben.StartTeam());
        Assert.Equal(team, ben.JoinTeam(team).Id);
        Assert.Equal(ErrCode.PLAYER_CHANNEL_NOT_FOUND, carl.SubscribeToChat(ChatChannelManager.GetTeamChannel(team)));

        // Two players swap seats only if both agree.
        Assert.Equal(ErrCode.TEAM_SIT_FAILED, ben.SwitchSeats(anna.Id));
        Assert.Equal(0, ben.RequestSeat(0, 0));
        anna.Until(() => anna.Pushed.Any(push => push.Data is TeamPlayerAskSitMsg ask && ask.PlayerId == ben.Id));
        Assert.Equal(0, anna.SwitchSeats(ben.Id));
        world.Run(0.2);
        Assert.Equal(ben.Id, anna.Team!.GetRow(0)!.PlayerDict[0]!.PlayerId);
        Assert.Equal(anna.Id, ben.Team!.GetRow(0)!.PlayerDict[1]!.PlayerId);

        Assert.Equal(0, anna.AddRobot(1));
        ben.Until(() => ben.Team!.GetRow(1)!.PlayerDict.GetValueOrDefault(0)?.IsRobot == true);
        Assert.Equal(0, anna.Kick(ben.Id));
        ben.Until(() => ben.Team == null);
        Assert.Null(anna.Team.FindPlayerInfo(ben.Id));
        Assert.Empty(world.Log);
    }

    [Fact]
    public void Requests_for_members_leaders_and_game_masters_are_refused_to_everybody_else()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben, carl) = (world.NewVeteran("anna"), world.NewVeteran("ben"), world.NewPlayer("carl").LogIn());
        anna.TeamUp(ben);
        AssertRefused(ben, ErrCode.TEAM_PLAYER_NOT_LEADER,
            (ReqType.PLAYER_TEAM_START_GAME, null), (ReqType.PLAYER_TEAM_KICK, new PlayerTeamKickRequest()),
            (ReqType.PLAYER_TEAM_ADD_ROBOT, new PlayerTeamAddRobotRequest()),
            (ReqType.PLAYER_TEAM_TRANSFER, new PlayerTeamTransferRequest()));
        AssertRefused(carl, ErrCode.TEAM_NOT_EXISTS,
            (ReqType.PLAYER_TEAM_LEAVE, null), (ReqType.PLAYER_TEAM_SIT, new PlayerTeamSitRequest()),
            (ReqType.PLAYER_TEAM_ASK_SIT, new PlayerTeamSitRequest()), (ReqType.PLAYER_TEAM_INVITE, new PlayerTeamInviteRequest()),
            (ReqType.PLAYER_TEAM_SWITCH, new PlayerTeamSwitchRequest()), (ReqType.PLAYER_TEAM_START_GAME, null));
        AssertRefused(carl, ErrCode.GM_PLAYER_IS_NOT_GM,
            (ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest()), (ReqType.PLAYER_REQUEST_GAME_LIST, new PlayerGameListRequest()),
            (ReqType.PLAYER_OBSERVE_GAME, new PlayerObserveGameRequest()), (ReqType.GM_QUERY_LOBBY_GAMA_INFO, null),
            (ReqType.GM_FORCE_DESTROY_GAME, new GMPlayerForceDestroyGameRequest()));

        static void AssertRefused(TestPlayer player, int code, params (int Request, RequestData? Data)[] requests) =>
            Assert.All(requests, request => Assert.Equal(code, player.Do(request.Request, request.Data)));
    }

    [Fact]
    public void Refused_team_requests_leave_everybody_in_their_team()
    {
        using var world = new TestWorld("anna", "ben", "carl", "dora");
        var (anna, ben, carl) = (world.NewVeteran("anna"), world.NewVeteran("ben"), world.NewVeteran("carl"));
        var team = anna.TeamUp(ben);
        carl.TeamUp(world.NewVeteran("dora"));
        foreach (var (side, seat) in ((int, int)[])[(0, 0), (0, 4), (2, 0)]) Assert.Equal(ErrCode.TEAM_SIT_FAILED, ben.Sit(side, seat));
        foreach (var member in (int[])[anna.Id, carl.Id]) Assert.Equal(ErrCode.TEAM_MEMBER_NOT_EXISTS, anna.Kick(member));
        Assert.Equal(ErrCode.TEAM_TARGET_ALREADY_IN_TEAM, anna.Invite(carl.Id));

        for (var seat = 2; seat < 8; seat++) Assert.Equal(0, anna.AddRobot(seat / 4));
        Assert.Equal((ErrCode.TEAM_FULL, ErrCode.TEAM_FULL), (anna.AddRobot(1), carl.TryJoinTeam(team)));
        Assert.Equal((0, 0, 0), (anna.LeaveTeam(), ben.LeaveTeam(), carl.LeaveTeam()));
    }

    [Fact]
    public void Two_players_are_friends_while_they_follow_each_other()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        Assert.Equal((false, true), (SetFollow(anna, ben, ReqType.PLAYER_ADD_FOLLOW), SetFollow(ben, anna, ReqType.PLAYER_ADD_FOLLOW)));
        anna.Until(() => anna.Pushed.Any(push => push.Type == MsgType.PLAYER_BOTH_FOLLOW_ADD));
        Assert.Equal([(1, 1, 1), (1, 1, 1)], GetCounts());
        Assert.Equal(1, CountFriends());
        Assert.True(SetFollow(anna, ben, ReqType.PLAYER_REMOVE_FOLLOW));
        ben.Until(() => ben.Pushed.Any(push => push.Type == MsgType.PLAYER_BOTH_FOLLOW_REMOVE));
        Assert.Equal([(0, 1, 0), (1, 0, 0)], GetCounts());
        Assert.Equal(0, CountFriends());

        int CountFriends() => ben.Get<PlayerGetFriendsResponse>(ReqType.PLAYER_GET_FRIENDS,
            new PlayerGetFriendsRequest { PlayerID = ben.Id, PageCount = 10, FriendState = FriendState.Both }).FriendsList.Count;
        bool SetFollow(TestPlayer player, TestPlayer other, int request) =>
            player.Get<BoolResponse>(request, new PlayerFollowRequest { PlayerId = other.Id }).Val;
        IEnumerable<(int, int, int)> GetCounts() => new[] { anna, ben }.Select(player => player.LogIn().Player!)
            .Select(player => (player.FollowersCount, player.FansCount, player.BothFollowCount));
    }

    [Fact]
    public void Members_always_know_who_is_in_their_team()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben, carl) = (world.NewVeteran("anna"), world.NewVeteran("ben"), world.NewVeteran("carl"));
        var team = anna.TeamUp(ben, carl);
        var channel = ChatChannelManager.GetTeamChannel(team);

        // Members are subscribed to the team's chat automatically until they leave.
        Assert.Equal(0, carl.Say("Off?", channel));
        anna.Until(() => anna.ChatLines.Any() && ben.ChatLines.Any());
        Assert.Equal(0, carl.StartGame(24));
        anna.Until(() => anna.Team!.FindPlayerInfo(carl.Id) == null && ben.Team!.FindPlayerInfo(carl.Id) == null);
        Assert.Null(carl.Team);
        Assert.Contains(carl.Pushed, push => push is { Type: MsgType.CHAT_UNSCRIBE, Data: GameUIntMsg left } && left.Val == channel);

        // A robot that is online accepts an invitation after a moment.
        var topPlayers = anna.Get<IntArrayResponse>(ReqType.PLAYER_TOP_GET, new IntRequest { Val = (int)TopType.Rank }).Val;
        var robot = topPlayers.First(id => id < anna.Id);
        Assert.Equal(0, anna.Invite(robot));
        Assert.Null(anna.Team!.FindPlayerInfo(robot));
        ben.Until(() => ben.Team!.FindPlayerInfo(robot)?.IsRobot == true);

        // Ben is disconnected when the leader starts the match, so he stays in the room.
        ben.IsCutOff = true;
        world.Run(20);
        Assert.Equal(0, anna.StartTeam());
        ben.IsCutOff = false;
        Assert.Equal(0, ben.Connect());
        ben.Until(() => ben.Team?.TeamLeaderId == ben.Id);
        Assert.Equal(0, ben.LeaveTeam());
        Assert.Equal(0, anna.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = 10, ForceNewGame = true }));

        // An invitation to a team that no longer exists is void.
        Assert.NotEqual(team, ben.CreateTeam());
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, carl.TryJoinTeam(team));
        var again = world.NewPlayer("ben").LogIn();
        again.Until(() => again.Team != null);
        Assert.Equivalent(new[] { anna.Id, carl.Id }, again.Player!.RecentlyPlayerList);
        Assert.Matches(@$"\({ben.Id}\) .*silent", Assert.Single(world.Log));
    }

    [Fact]
    public void The_same_robot_can_sit_in_several_rooms_independently()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben, carl) = (world.NewVeteran("anna"), world.NewVeteran("ben"), world.NewVeteran("carl"));
        TestPlayer[] leaders = [anna, ben, carl];
        foreach (var leader in leaders)
        {
            leader.CreateTeam();
            for (var seat = 1; seat < 8; seat++) Assert.Equal(0, leader.AddRobot(seat / 4));
        }
        world.Run(0.2);
        Assert.All(leaders, leader => Assert.True(leader.Team!.IsFull()));

        // A robot that sits in all three rooms swaps seats in one, is kicked from another and stays in the third.
        var sharedRobot = Enumerable.Range(0, 4).Select(RobotAt)
            .First(robot => leaders.All(leader => leader.Team!.FindPlayerInfo(robot) != null));
        anna.Team!.FindPlayerInfo(sharedRobot, out _, out var robotSeat, out _);
        Assert.Equal(0, anna.RequestSeat(1, robotSeat));
        Assert.Equal(0, ben.Kick(sharedRobot));
        world.Run(0.2);
        Assert.Equal((anna.Id, sharedRobot), (RobotAt(robotSeat), anna.Team.GetRow(0)!.PlayerDict[0]!.PlayerId));
        Assert.Equal((null, 7), (ben.Team!.FindPlayerInfo(sharedRobot), ben.Team.RowList.Sum(row => row!.PlayerDict.Count)));
        Assert.True(carl.Team!.IsFull());

        // The kicked robot comes back when it is invited.
        Assert.Equal(0, ben.Invite(sharedRobot));
        ben.Until(() => ben.Team.FindPlayerInfo(sharedRobot) != null);
        Assert.Equal(0, ben.StartTeam());

        int RobotAt(int seat) => anna.Team!.GetRow(1)!.PlayerDict.GetValueOrDefault(seat)?.PlayerId ?? 0;
    }

    [Fact]
    public void Room_ids_cannot_be_guessed_and_kicked_players_need_an_invitation()
    {
        using var world = new TestWorld("anna", "ben", "carl");
        var (anna, ben, carl) = (world.NewVeteran("anna"), world.NewVeteran("ben"), world.NewVeteran("carl"));
        var room = anna.TeamUp(ben);

        Assert.Equal(0, anna.Kick(ben.Id));
        Assert.Equal(ErrCode.TEAM_NOT_EXISTS, ben.TryJoinTeam(room));
        Assert.Equal(0, anna.Invite(ben.Id));
        Assert.Equal(0, ben.TryJoinTeam(room));

        // Ids have six digits, and knowing one doesn't help to guess another.
        var otherRoom = carl.CreateTeam();
        Assert.All([room, otherRoom], id => Assert.InRange(id, 100_000, 999_999));
        Assert.True(Math.Abs(otherRoom - room) > 5);
        Assert.Equal(0, carl.LeaveTeam());

        // After five wrong ids even the right one is rejected, until the player is invited or has waited.
        for (var offset = 1; offset <= 5; offset++) Assert.Equal(ErrCode.TEAM_NOT_EXISTS, carl.TryJoinTeam(room + offset));
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, carl.TryJoinTeam(room));
        carl.LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, carl.TryJoinTeam(room));
        Assert.Equal(0, anna.Invite(carl.Id));
        Assert.Equal(0, carl.TryJoinTeam(room));
        Assert.Equal(0, carl.LeaveTeam());

        // Nobody can be asked twice in a row to join a room or to swap seats. A player who joined and left by mistake can be invited again.
        Assert.Equal((0, ErrCode.PLAYER_MESSAGE_COOL_DOWN), (anna.Invite(carl.Id), anna.Invite(carl.Id)));
        Assert.Equal((0, ErrCode.PLAYER_MESSAGE_COOL_DOWN), (ben.RequestSeat(0, 0), ben.RequestSeat(0, 0)));
        world.Run(17);
        Assert.Equal((0, 0), (anna.Invite(carl.Id), ben.RequestSeat(0, 0)));
    }

    [Fact]
    public void Names_are_visible_and_distinguishable()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        // Players may change the spelling of their own name.
        foreach (var name in (string[])["anna b", " Anna B "]) Assert.Equal(0, anna.Rename(name));
        string[] illegal =
            ["\u200B\u200B", "An\u202Ena", "Anna\u200D", "\u3164", "\u2800", "A  B", "A\uFE0F", "Be\u0301n", "\uE000", "🦆"];
        foreach (var name in illegal) Assert.Equal(ErrCode.PLAYER_NAME_ILLEGAL, ben.Rename(name));
        // Wait until the limit on name changes allows more attempts.
        world.Run(10);
        foreach (var lookalike in (string[])["anna b", "Ａｎｎａ b", "Αnnа b", "ｍｏｍｏ"])
            Assert.Equal(ErrCode.PLAYER_INSERT_DUMPLICATE, ben.Rename(lookalike));
        foreach (var valid in (string[])["Bén", "小本", "ベン", "B.-1!", "Łuczyść"]) Assert.Equal(0, ben.Rename(valid));

        Assert.Equal(0, ben.Rename("Bernhard"));

        // An account whose old name is no longer allowed loses the name and nothing else.
        Assert.NotEqual(0, world.ChangeAccounts("UPDATE accounts SET record = replace(record, 'Bernhard', '\u200B')"));
        world.KillServer();
        var again = world.NewPlayer("ben").LogIn();
        Assert.Equal((ben.Id, ""), (again.Id, again.Player!.Name));
    }

    [Fact]
    public void Logging_in_again_does_not_reset_the_chat_limit_and_invisible_messages_are_refused()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        Assert.Equal(ErrCode.PLAYER_MESSAGE_NULL, anna.Say("\u200B \u202E"));
        Assert.Equal(0, anna.SubscribeToChat(ChatChannelManager.WorldChannel));
        // A second line could pass for a message from another player.
        Assert.Equal(0, anna.Say("One\nBen: Two"));
        Assert.Equal([": One Ben: Two"], anna.ChatLines);
        for (var i = 0; i < 3; i++)
        {
            anna.LogIn();
            Assert.Equal(ErrCode.PLAYER_MESSAGE_COOL_DOWN, anna.Say("Two"));
        }
        world.Run(5);
        Assert.Equal(0, anna.Say("Two"));
    }

    [Fact]
    public void A_player_who_joins_a_room_sees_its_latest_messages()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        var team = anna.CreateTeam();
        var channel = ChatChannelManager.GetTeamChannel(team);
        var maxMessages = ChatChannelManager.Instance.GetChannelById(channel)!.LogSize;
        for (var line = 0; line <= maxMessages; line++)
        {
            Assert.Equal(0, anna.Say($"{line}", channel));
            world.Run(1);
        }
        ben.JoinTeam(team);
        ben.Until(() => ben.ChatLines.Any());
        Assert.Equal(Enumerable.Range(1, maxMessages).Select(line => $": {line}"), ben.ChatLines);
    }

    [Fact]
    public void Every_request_is_answered_and_an_invalid_one_changes_nothing()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        Assert.Equal(ErrCode.ERR_INVALID_MSGTYPE, anna.Do(4711));
        Assert.Equal(ErrCode.ERR_INVALID_DATA, anna.Do(ReqType.PLAYER_CHANGE_NAME, new IntRequest()));
        Assert.Equal(ErrCode.GM_PLAYER_IS_NOT_GM, anna.Do(ReqType.PLAYER_DEBUG_AWARD, new PlayerAwardRequest()));
        Assert.Equal(ErrCode.GM_PLAYER_IS_NOT_GM, anna.Do(ReqType.PLAYER_REQUEST_GAME_LIST, new PlayerGameListRequest()));
        Assert.Equal(ErrCode.PLAYER_NAME_TOO_LONG, anna.Rename("abcdefghijklm"));
        foreach (var robot in (string[])["momo", " Captain Rust ", "莫莫"])
            Assert.Equal(ErrCode.PLAYER_INSERT_DUMPLICATE, anna.Rename(robot));
        var upload = new PlayerUploadImageRequest { FileName = "../remote_1.png" };
        Assert.Equal(ErrCode.ERR_INVALID_DATA, anna.Do(ReqType.PLAYER_UPLOAD_IMAGE, upload));
        var icon = new PlayerChangeIconRequest { IconName = "remote_1_2_3_4_5.png" };
        Assert.Equal(ErrCode.PLAYER_COLLECTION_NOT_OWN, anna.Do(ReqType.PLAYER_CHANGE_ICON, icon));
        Assert.Equal(ErrCode.PLAYER_NO_ENOUGH_METAL, anna.Do(ReqType.PLAYER_OPEN_CHEST, new PlayerOpenChestRequest()));
        Assert.Equal(ErrCode.PLAYER_FUNCTION_LIMIT, anna.StartGame(18));
        foreach (var field in typeof(ReqType).GetFields().Where(field => field.IsLiteral)) anna.Do((int)field.GetRawConstantValue()!);
        Assert.Equal("", world.NewPlayer("anna").LogIn().Player!.Name);
        Assert.Empty(world.Log);
    }

    /// <summary>At the first rank, players have a single toy and hardly any weapons are unlocked.</summary>
    [Fact]
    public void The_first_chests_hold_a_skin_that_is_worn_immediately_and_only_items_that_a_beginner_can_use()
    {
        const int mop = 110;
        var firstSkins = new List<int>();
        using var world = new TestWorld([.. Enumerable.Range(0, 12).Select(i => $"anna{i}")]);
        for (var i = 0; i < 12; i++)
        {
            var anna = world.NewPlayer($"anna{i}").LogIn();
            Assert.Equal(0, anna.Award(PlayerItemType.Medal, 50));
            for (var chest = 0; chest < 4; chest++)
            {
                var rewards = anna.OpenChest().RewardList;
                var infos = rewards.ConvertAll(reward => RewardInfo.Find(reward!.Id)!);
                Assert.Equal(infos.Count, infos.Distinct().Count());
                if (chest == 0) firstSkins.Add(infos[0].Id);
                if (chest == 3) continue;
                Assert.All(rewards, reward => Assert.Equal(0, reward!.Agiotage));
                Assert.All(infos, info => Assert.True(IsUsable(info), $"{info}"));
            }
            Assert.Equal(firstSkins[i], world.NewPlayer($"anna{i}").LogIn().Player!.GetSelectedSkin(mop));
        }
        // Friends who start together rarely get the same skin.
        Assert.All(firstSkins, skin => Assert.Equal(RewardType.CharacterSkin, RewardInfo.Find(skin)!.RewardType));
        Assert.InRange(firstSkins.Distinct().Count(), 3, 4);

        static bool IsUsable(RewardInfo info) => info.RewardType switch
        {
            RewardType.CharacterSkin => info.CharacterId == mop,
            RewardType.WeaponKit => WeaponKitInfo.Find(info.Id)!.FitWeapons.Exists(IsUnlocked),
            _ => true,
        };
        static bool IsUnlocked(int weapon) => !EntityLimitManager.Instance.IsLimit(1, weapon);
    }

    [Fact]
    public void Chest_rewards_are_added_to_the_collection_and_new_chests_come_every_day()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna");
        var before = world.NewPlayer("anna").LogIn();
        var opened = before.OpenChest();
        Assert.Equal((4, 40, 3), (opened.Chest, opened.Medal, opened.RewardList.Count));
        Assert.All(opened.RewardList, reward => Assert.Equal(RewardQuality.Blue, RewardInfo.Find(reward!.Id)!.Quality));

        var after = world.NewPlayer("anna").LogIn();
        var newRewards = opened.RewardList.Where(reward => reward!.Agiotage == 0);
        foreach (var reward in newRewards) Assert.True(after.Player!.ExistCollection(reward!.Id));
        Assert.Equal(1000 + opened.RewardList.Sum(reward => reward!.Agiotage), after.Player!.Money);

        // It is noon. The next chest comes at six, the following two the next morning.
        world.Clock.Advance(TimeSpan.FromHours(7));
        Assert.Equal(5, world.NewPlayer("anna").LogIn().Player!.Chest);
        world.Clock.Advance(TimeSpan.FromHours(12));
        Assert.Equal(7, world.NewPlayer("anna").LogIn().Player!.Chest);

        // If the clock was a year ahead for an evening, players don't have to wait a year for their next chest.
        var today = world.Clock.GetUtcNow();
        world.Clock.Set(today.AddYears(1));
        var player = world.NewPlayer("anna").LogIn();
        Assert.Equal(10, player.Player!.Chest);
        for (var chest = 0; chest < 4; chest++) player.OpenChest();
        world.Clock.Set(today);
        world.Run(2);
        world.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(10, world.NewPlayer("anna").LogIn().Player!.Chest);
    }
}
