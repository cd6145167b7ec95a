/*
 * Plays the room from both sides: the local player acts through the client's windows and
 * operations, while Ben and other test players send their requests directly. A test first causes a
 * change, then lets game time pass with Run, Until or Click so that requests and answers arrive,
 * and finally compares seats, windows and messages. The client's state lives in static managers
 * and in the scene, so the game is created for each test and disposed after it. Seats describes
 * the whole room as one string, and RunningGame.Message is null as long as no message is open.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The room in which friends gather before a match.</summary>
public sealed class RoomTests : IDisposable
{
    /// <summary>
    /// As a field initializer, this runs before the constructor's body, so the game already exists
    /// when the screen is resized and the player logs in.
    /// </summary>
    readonly RunningGame game = new();
    readonly TestPlayer ben;

    /// <summary>
    /// xUnit creates a new instance for each test case, so each one begins with two players who are
    /// logged in and have 10000 experience points. The final half second lets the effects of the
    /// awards arrive before the test starts.
    /// </summary>
    public RoomTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
        ben = game.NewPlayer("ben").LogIn();
        // All modes are unlocked.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        ben.Award(PlayerItemType.Exp, 10000);
        game.Run(0.5);
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Looked up again at each use, because the panel comes and goes during a test. Null means that
    /// no room is on the screen.
    /// </summary>
    static TeamPanel? Room => Scenes.Find<TeamPanel>();
    /// <summary>
    /// One word per seat, in the order in which the scene lists them: a dash for an empty seat, "r"
    /// for a robot, "me" for the local player. Everyone else is written as "ben", even another
    /// friend, so tests with more players must check them differently. "ben me - - - - - -" is a
    /// room of eight seats with the first two taken.
    /// </summary>
    static string Seats => string.Join(' ', Scenes.All<TeamCharacterItem>().Select(seat => seat.myPlayerInfo switch
    {
        null => "-",
        { IsRobot: true } => "r",
        _ => seat.IsMe ? "me" : "ben",
    }));

    /// <summary>
    /// Ben creates this room and therefore leads it. The local player isn't in it yet and needs the
    /// returned number to join.
    /// </summary>
    int OpenRoom()
    {
        var number = ben.CreateTeam();
        game.Run(0.3);
        return number;
    }

    /// <summary>
    /// The pause after the click gives the request, its answer and the resulting change of the
    /// window time to happen, so that callers can check the result at once.
    /// </summary>
    void Click(Button button)
    {
        button.Click();
        game.Run(0.3);
    }

    /// <summary>
    /// Both ways must lead to the same result. Even creating a room brings the player back to the
    /// old one, as the unchanged number shows.
    /// </summary>
    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_player_whose_client_has_lost_the_room_gets_back_by_joining_or_creating_one(bool joins)
    {
        var number = OpenRoom();
        TeamManager.Join(number);
        game.Run(0.5);
        Assert.Equal("ben me - - - - - -", Seats);
        // Only the client forgets the room here. No request to leave is sent, so the server still
        // counts the player as a member and keeps the second seat.
        MeManager.Instance.Team = null;
        WindowManager.Instance.CloseAll();
        if (joins) TeamManager.Join(number);
        else MatchLauncher.CreateTeam(MatchLauncher.Modes[1]);
        game.Run(0.5);
        Assert.Equal((number, "ben me - - - - - -", null), (MeManager.MainTeam?.Id, Seats, RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Friends_meet_in_a_room_swap_seats_and_start_together()
    {
        var me = MeManager.MainPlayer!.Id;
        var number = OpenRoom();
        ben.Invite(me);
        game.Run(0.5);
        Click(Scenes.Find<InvitePanel>()!.myAcceptBtn);
        Assert.Equal("ben me - - - - - -", Seats);
        // The player is a guest in Ben's room, so the start button, the mode tabs and the buttons
        // for robots must all be hidden.
        Assert.Equal((false, false, 0), (Room!.myStartObj.Active, Room.myGameModeToggleDispatcher.Obj.Active, RobotButtons()));

        // A player who is asked to swap seats has five seconds to agree. After that, the other player can ask again immediately.
        ben.RequestSeat(0, 1);
        game.Run(0.3);
        var dialog = MiniDialog.Instance!;
        Assert.True(dialog.myContent.Active);
        // Six seconds exceed the five that the player has, so the question has to disappear
        // without an answer.
        game.Run(6);
        Assert.False(dialog.myContent.Active);
        ben.RequestSeat(0, 1);
        game.Run(0.3);
        // Enter agrees to the second question, and the two players change places.
        game.Tap(Key.Enter, 0.3);
        Assert.Equal("me ben - - - - - -", Seats);

        // The last player in the room becomes its leader, and a private room accepts robots. The mode that the player has selected in the
        // lobby doesn't matter.
        MeManager.Instance.SelectedGameInfo = MatchLauncher.Modes[^1];
        // The lobby's selection was just set to the last mode, so it differs from the mode of the
        // room. The comparison after the switch to a private room would fail if the client sent
        // the selection instead.
        var mode = MeManager.MainTeam!.GameClassId;
        ben.LeaveTeam();
        game.Run(0.3);
        // The new leader can start, but the room is still public and offers no buttons for robots.
        Assert.Equal((true, 0), (Room.myStartObj.Active, RobotButtons()));
        var tabs = Room.myGameModeToggleDispatcher;
        // Selecting this tab makes the room private, which brings up two buttons for robots and
        // must leave the mode as it was.
        tabs.CurrentSelect = tabs.Obj.FindAllInChildren<GameModeToken>().Single(token => token.myGameMode == 1).Obj;
        game.Run(0.3);
        Assert.Equal((true, mode, 2), (MeManager.MainTeam!.IsPrivate, MeManager.MainTeam.GameClassId, RobotButtons()));
        // The second button fills the fifth seat, the first of the rear half. The click after it
        // hits the empty last seat and moves the player there from the second one.
        Click(Room.myAddRobotBtnList[1]);
        Click(Scenes.All<TeamCharacterItem>().Last().Obj.Get<Button>()!);
        Assert.Equal("- - - - r - - me", Seats);

        ben.JoinTeam(number);
        game.Run(0.3);
        Assert.Equal("ben - - - r - - me", Seats);

        // Connections may be lost at any time. After they are restored, the room shows what has changed meanwhile.
        game.InterruptNetwork(8);
        // Ben connects again and moves to the third seat while the player is still offline. The
        // client thus misses the change and can only show it if it fetches the room's state after
        // its own return.
        Assert.Equal(0, ben.Connect());
        Assert.Equal(0, ben.Sit(0, 2));
        game.Until(
            () => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<ReconnectPanel>() == null, "The connection");
        game.Run(1);
        Assert.Equal("- - ben - r - - me", Seats);
        // Clicked without a pause, because the question has to open immediately. Cancelling it
        // must keep the player in the room, or the start button below couldn't be used.
        Room.myCloseBtn.Click();
        Assert.NotNull(Scenes.Find<ConfirmDialog>());
        Click(Scenes.Find<ConfirmDialog>()!.myCancelBtn!);
        Click(Room.myStartBtn);
        // The short interval notices the start early, while the screen that waits for the other
        // players is still open for the checks below.
        game.Until(() => MeManager.MainGame is { Started: true }, "The match", checkInterval: 0.1);
        Assert.Contains(ben.Pushed, told => told.Type == MsgType.LOBBY_GAME_START);
        // Ben is still loading, but his toy is there, too.
        var waiting = Scenes.Find<GamePrepareUI>()!;
        // Three are the player, Ben and the robot.
        Assert.Equal(("3", "3"), (waiting.myCurrentPlayerText.Content, waiting.myMaxPlayerText.Content));
        Assert.Empty(game.Errors);

        int RobotButtons() => Room!.myAddRobotBtnList.Count(button => button.Obj.Active);
    }

    /// <summary>
    /// Enter would accept and Escape would refuse, so each key would show its own wrong result if
    /// the question took it too early.
    /// </summary>
    [Theory, InlineData(Key.Enter), InlineData(Key.Escape)]
    public void A_key_pressed_at_the_moment_when_a_question_appears_does_not_answer_it(Key key)
    {
        OpenRoom();
        var carla = game.NewPlayer("carla").LogIn();
        Assert.Equal(0, carla.Rename("Carla"));
        carla.Award(PlayerItemType.Exp, 10000);
        // Carla and Ben lead rooms of their own, so the seats at the end tell whose invitation was
        // accepted.
        carla.CreateTeam();
        // Ben's invitation replaces Carla's.
        var shown = "";
        foreach (var friend in (TestPlayer[])[carla, ben])
        {
            friend.Invite(MeManager.MainPlayer!.Id);
            // A missing panel counts as unchanged text. The first round thus waits for any
            // invitation and the second for a text that differs from Carla's. Checking every 0.03
            // seconds makes the key arrive right after the question has appeared.
            game.Until(() => (Scenes.Find<InvitePanel>()?.myContent.Content ?? shown) != shown, "The invitation", checkInterval: 0.03);
            shown = Scenes.Find<InvitePanel>()!.myContent.Content;
            game.Tap(key, 0.03);
            game.Run(0.5);
            Assert.NotNull(Scenes.Find<InvitePanel>());
        }
        // By now the invitation has been visible for half a second, so the same key that was
        // ignored before is accepted. It is Ben's room that opens.
        game.Tap(Key.Enter, 0.5);
        Assert.Equal("ben me - - - - - -", Seats);

        ben.RequestSeat(0, 1);
        game.Until(() => MiniDialog.Instance!.myContent.Active, "The question", checkInterval: 0.03);
        game.Tap(key, 0.03);
        game.Run(0.5);
        // The missing dialog shows that an ignored Escape doesn't fall through to the room either,
        // where it could ask whether to leave.
        Assert.Equal(("ben me - - - - - -", null), (Seats, Scenes.Find<ConfirmDialog>()));
        game.Tap(Key.Enter, 0.5);
        Assert.Equal("me ben - - - - - -", Seats);
        Assert.Empty(game.Errors);
    }

    /// <summary>After a match, rewards appear one after the other, and then the room, where Enter starts the next match.</summary>
    [Fact]
    public void Pressing_Enter_twice_only_closes_one_reward()
    {
        WindowManager.Instance.CloseAll();
        // Both windows have the same priority, so they open in the order in which they are queued.
        foreach (var window in new[] { WindowName.OPEN_SWITCH_PANEL, WindowName.OPEN_ROLL_PANEL })
            WindowManager.Instance.PopupQueue(window, OrderedPopupPriority.Low);
        game.Run(0.5);
        game.Tap(Key.Enter, 0.1);
        // This second press comes 0.1 seconds after the first, when the next reward has only just
        // taken its place. That reward must still be on top afterwards.
        game.Tap(Key.Enter, 0.5);
        Assert.Equal(WindowName.OPEN_ROLL_PANEL, WindowManager.Instance.GetTopWindow()?.Obj.Name);
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room", checkInterval: 0.03);
        // The same protection applies to the room: Enter at the moment of its appearance must not
        // start a match. One second later, it does.
        game.Tap(Key.Enter, 1);
        Assert.NotNull(Room);
        game.Tap(Key.Enter, 0.1);
        game.WaitForMatch();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Three_matches_in_a_row_can_be_started_from_the_same_room()
    {
        MatchLauncher.CreateTeam(MatchLauncher.Modes[1]);
        game.Until(() => Room != null, "The room");
        var number = MeManager.MainTeam!.Id;
        ben.JoinTeam(number);

        // The first match is won. Its rewards are shown before the room, which must not cover them.
        var match = Play();
        // The score changes the player's rank, which makes the client show the rank window after
        // the result.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Score] = 20 });
        match.Complete(winner: 0);
        ben.Do(ReqType.PLAYER_EXIT_GAME);
        game.Until(RunningGame.ShowPrizes, "The result");
        game.Run(5);
        // Ben is back in the room first and has to wait.
        Assert.Equal([ben.Id], ben.Team!.HumanMembers.Select(member => member.PlayerId));
        Assert.Equal(ErrCode.PLAYER_IN_GAME, ben.StartTeam());
        game.CloseResult();
        CloseBeforeRoom<RankChangePanel>();
        AssertBackInRoom();

        // The player leaves the second match before its end.
        Play();
        ben.Do(ReqType.PLAYER_EXIT_GAME);
        // Leaving early is punished, and the window that says so has to come before the room, just
        // like a reward.
        LobbyManager.Instance.ReturnToLobby();
        CloseBeforeRoom<PunishPanel>();
        AssertBackInRoom();

        // In the third match the connection is lost for so long that the player has to log in again, and then refuses to return to it.
        Play();
        ben.Do(ReqType.PLAYER_EXIT_GAME);
        // Thirty seconds are too long for the client to reconnect on its own, unlike the eight
        // seconds in the test above. A message appears, and only a new login leads on.
        game.InterruptNetwork(30);
        Assert.Equal(0, ben.Connect());
        game.Until(() => RunningGame.Message != null, "The message");
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.LogIn();
        game.Until(() => Scenes.Find<ReEnterGamePanel>() != null, "The question whether to return to the match");
        // Declining to return counts as leaving the match early, so the punishment is shown here,
        // too.
        Click(Scenes.Find<ReEnterGamePanel>()!.myLeaveBtn);
        CloseBeforeRoom<PunishPanel>();
        AssertBackInRoom();

        // Needs an open room that the player leads, because it clicks the start button. It returns
        // only once the match is running.
        Server.Match Play()
        {
            Click(Room!.myStartBtn);
            game.WaitForMatch();
            return game.Match;
        }

        // Waiting two more seconds after the window has appeared proves that the room stays back
        // as long as the window is open. Closing everything then clears the way for the room.
        void CloseBeforeRoom<T>() where T : Component
        {
            game.Until(() => Scenes.Find<T>() != null, typeof(T).Name);
            game.Run(2);
            Assert.Null(Room);
            WindowManager.Instance.CloseAll();
        }

        // Number, mode, seat order and the lobby's selection must have survived the match. The
        // visible start button shows that the player still leads the room, although Ben may have
        // returned first.
        void AssertBackInRoom()
        {
            game.Run(3);
            Assert.Equal((number, MatchLauncher.Modes[1].ClassId), (MeManager.MainTeam!.Id, MeManager.MainTeam.GameClassId));
            Assert.Equal(("me ben - - - - - -", true), (Seats, Room!.myStartObj.Active));
            Assert.Equal(MatchLauncher.Modes[1], MeManager.Instance.SelectedGameInfo);
        }
    }

    [Fact]
    public void The_friends_list_of_a_room_follows_who_comes_and_goes()
    {
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room");
        var room = MeManager.MainTeam!.Id;
        ben.JoinTeam(room);
        // Ben joins only to leave again, which is enough to put him on the list of recent players
        // that is opened below.
        Assert.Equal(0, ben.LeaveTeam());
        var friends = Room!.Obj.Get<TeamFriendsBar>()!;
        friends.myTabGroup.CurrentSelect = friends.myRecentlyTab;
        game.Run(0.5);
        // The same button is checked until the end of the test, so the list must update its rows
        // in place when Ben goes offline, returns or changes his name.
        var invite = friends.myPageUI.myFriendsList.myGrid.Children[0].FindInChildren<InviteBtn>()!.myInviteBtn!;
        ben.Disconnect();
        game.Until(() => !invite.Obj.Active, "The removal of Ben's invite button");
        Assert.Equal(0, ben.Connect());
        game.Until(() => invite.Obj.Active, "Ben's invite button");
        Click(invite);
        Assert.Equal(room, ben.Received<PlayerInviteJoinTeamMsg>().Single().TeamId);
        // The invite button is replaced by a countdown that starts at 15 seconds.
        Assert.Equal("15", invite.Obj.FindInParents<InviteBtn>()!.myHasInviteObj.FindInChildren<CountdownUI>()!.myText.Content);
        // Another list, or the same one opened again, shows Ben's new name and that he is already invited.
        Assert.Equal(0, ben.Rename("Benno"));
        foreach (var tab in (SceneObject[])[friends.myAllTab, friends.myRecentlyTab])
        {
            friends.myTabGroup.CurrentSelect = tab;
            game.Run(0.5);
        }
        Assert.Equal((false, true), (invite.Obj.Active, invite.Obj.FindInParents<InviteBtn>()!.myHasInviteObj.Active));
        Assert.Equal("Benno", invite.Obj.FindInParents<FriendsUnit>()!.myName.Content);
        // With the second spent on switching tabs, more than 15 seconds have passed since the
        // invitation, so the countdown is over and the button is back.
        game.Run(15);
        Assert.True(invite.Obj.Active);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Friends_who_have_each_opened_a_room_find_each_other_as_soon_as_both_follow()
    {
        OpenRoom();
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room");
        OperPlayerFollowAdd.DoOperation(ben.Id);
        game.Run(0.5);
        var friends = Room!.Obj.Get<TeamFriendsBar>()!.myPageUI.myFriendsList;
        // Following in one direction isn't enough. Ben appears on the list only after he follows
        // the player, too.
        Assert.True(friends.myEmptyIcon.Active);
        ben.Do(ReqType.PLAYER_ADD_FOLLOW, new PlayerFollowRequest { PlayerId = MeManager.MainPlayer!.Id });
        game.Run(1);
        Click(friends.myGrid.Children[0].FindInChildren<InviteBtn>()!.myInviteBtn!);
        // Both invite each other, and Ben is the first to accept.
        Assert.Equal(0, ben.Invite(MeManager.MainPlayer.Id));
        game.Run(0.5);
        Assert.NotNull(Scenes.Find<InvitePanel>());
        // Ben leads a room of his own and moves to the player's by joining it. The player's open
        // invitation from Ben then has to close by itself, without an error message.
        ben.JoinTeam(ben.Received<PlayerInviteJoinTeamMsg>().Single().TeamId);
        game.Run(0.5);
        Assert.Equal(("me ben - - - - - -", null, null), (Seats, Scenes.Find<InvitePanel>(), RunningGame.Message));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_friend_can_be_invited_from_the_friends_list_but_not_twice()
    {
        MeManager.Instance.SelectedGameInfo = MatchLauncher.Modes[0];
        OperPlayerFollowAdd.DoOperation(ben.Id);
        game.Run(0.5);
        WindowManager.Instance.Popup(WindowName.FRIEND_PANEL);
        game.Run(1);
        var invite = Scenes.Find<FriendsPanel>()!.Obj.FindInChildren<InviteBtn>()!;
        Assert.Equal((true, false), Shown());
        // The player has no room at this point, so the click has to lead to one before the
        // invitation can be sent. The test waits for its arrival instead of a fixed time and uses
        // the new room below.
        Click(invite.myInviteBtn!);
        game.Until(() => ben.Received<PlayerInviteJoinTeamMsg>().Any(), "The invitation");
        game.Run(0.5);
        Assert.Equal((false, true), Shown());

        // Members of the same team can't be invited, but after the player has left it they can.
        ben.JoinTeam(MeManager.MainTeam!.Id);
        game.Run(0.5);
        // Inside the same team, neither the button nor the mark is shown.
        Assert.Equal((false, false), Shown());
        OperPlayerTeamLeave.DoOperation();
        game.Run(0.5);
        Assert.Equal((true, false), Shown());
        Click(invite.myInviteBtn!);
        Assert.Equal([ben.Id], TeamManager.Instance.InviteExpiry.Keys);
        DeviceManager.Instance.Logout();
        game.Run(0.5);
        // Logging out forgets pending invitations, so their marks don't carry over to the next
        // login.
        Assert.Empty(TeamManager.Instance.InviteExpiry);
        Assert.Empty(game.Errors);

        (bool Invite, bool Invited) Shown() => (invite.myInviteBtn!.Obj.Active, invite.myHasInviteObj.Active);
    }

    [Fact]
    public void A_member_who_has_closed_the_game_is_marked_and_does_not_delay_the_start()
    {
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room");
        ben.JoinTeam(MeManager.MainTeam!.Id);
        game.Run(3);
        // An empty list first proves that a connected member isn't marked by mistake.
        Assert.Empty(Away());
        ben.Disconnect();
        game.Run(3);
        Assert.Equal([ben.Id], Away());
        Assert.Equal(0, ben.Connect());
        game.Run(3);
        Assert.Empty(Away());
        ben.Disconnect();
        game.Run(3);
        // Ben is offline and marked as away at this click, and the match must begin nevertheless.
        Click(Room!.myStartBtn);
        game.Until(() => MeManager.MainGame != null, "The match");

        static IEnumerable<int> Away() =>
            Scenes.All<TeamCharacterItem>().Where(seat => seat.myState!.myAwayObj!.Active).Select(seat => seat.myPlayerInfo!.PlayerId);
    }

    [Fact]
    public void The_menu_of_a_seat_closes_when_its_member_leaves_the_seat()
    {
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room");
        ben.JoinTeam(MeManager.MainTeam!.Id);
        game.Run(0.3);
        // A click on a taken seat opens its menu. The seat is found by Ben's number, because the
        // menu belongs to the member who sits there.
        Click(Scenes.All<TeamCharacterItem>().First(seat => seat.myPlayerInfo?.PlayerId == ben.Id).Obj.Get<Button>()!);
        // Changes to other seats don't close the menu.
        OperPlayerTeamAddRobot.DoOperation(1);
        game.Run(0.3);
        Assert.True(Room!.mySubMenu.Obj.Active);
        ben.Sit(1, 3);
        game.Run(0.3);
        Assert.False(Room.mySubMenu.Obj.Active);
    }

    [Fact]
    public void Asking_for_a_seat_twice_shows_the_same_message_twice_and_sends_one_request()
    {
        List<string> messages = [];
        // Collects the short system messages, which are separate from the dialog that
        // RunningGame.Message reads.
        BroadcastManager.Instance.OnSystemMsg += messages.Add;
        TeamManager.Join(OpenRoom());
        game.Run(0.5);
        for (var times = 0; times < 2; times++)
        {
            // The first seat is Ben's, since he created the room.
            Click(Scenes.All<TeamCharacterItem>().First().Obj.Get<Button>()!);
            Click(Room!.mySubMenu.myExchangeBtn);
        }
        // Two messages with one distinct text mean that the second attempt is answered like the
        // first. Ben has nevertheless been asked only once, so the repetition stays in the client.
        Assert.Equal((2, 1, null), (messages.Count, messages.Distinct().Count(), RunningGame.Message));
        Assert.Single(ben.Pushed, message => message.Type == MsgType.TEAM_ASK_SIT);
    }

    [Fact]
    public void A_player_who_is_kicked_while_asked_about_leaving_can_still_confirm()
    {
        TeamManager.Join(OpenRoom());
        game.Run(0.5);
        Click(Room!.myCloseBtn);
        // The kick arrives while the question is open and must not close it. Confirming then means
        // leaving a team that the player is no longer in, which has to end quietly with the room
        // closed.
        ben.Kick(MeManager.MainPlayer!.Id);
        game.Run(0.3);
        Click(Scenes.Find<ConfirmDialog>()!.myConfirmBtn!);
        Assert.Equal((null, null), (Room, RunningGame.Message));
    }

    [Fact]
    public void The_leader_can_change_the_mode_of_the_room_and_reads_what_prevents_it()
    {
        var lastMessage = "";
        BroadcastManager.Instance.OnSystemMsg += message => lastMessage = message;
        var modes = MatchLauncher.Modes.ToList();
        var fourSeats = modes.FindIndex(mode => mode.ClassId == 14);
        // Starting two modes before the one with four seats leaves one ordinary change before the
        // change that is refused.
        MatchLauncher.CreateTeam(modes[fourSeats - 2]);
        game.Until(() => Room != null, "The room");
        // These friends haven't unlocked any other mode yet, which doesn't matter in a room.
        var others = new[] { "carl", "dora", "emil" }.Select(name => game.NewPlayer(name).LogIn()).ToList();
        foreach (var friend in (TestPlayer[])[ben, .. others]) friend.JoinTeam(MeManager.MainTeam!.Id);
        // Five friends and three robots fill eight seats. Only the five people count in the
        // message below.
        for (var robots = 0; robots < 3; robots++) OperPlayerTeamAddRobot.DoOperation(1);
        game.Run(0.3);

        PressNextMode(modes[fourSeats - 1]);
        Assert.Equal("", lastMessage);
        // The mode with four seats is refused, so the expected mode is still the current one. The
        // next press goes past it to the mode after it.
        PressNextMode(modes[fourSeats - 1]);
        Assert.Equal("Tidy-Up Time has 4 seats. There are 5 of you!", lastMessage);
        // A refused press must not block the next one.
        PressNextMode(modes[fourSeats + 1]);
        Assert.Equal(modes[fourSeats + 1].ClassId, ben.Team!.GameClassId);

        // All robots have to leave.
        others[^1].LeaveTeam();
        game.Run(0.3);
        // With one friend gone, four people remain, exactly as many as this mode has seats. The
        // change succeeds only because the three robots give up theirs.
        Click(Room!.myModeArrows!.myPrevBtn);
        game.Run(0.5);
        Assert.DoesNotContain('r', Seats);
        Assert.Equal(modes[fourSeats], MeManager.Instance.SelectedGameInfo);
        Assert.Empty(game.Errors);

        // The expected mode is the one after the press, which equals the one before it if the
        // change is refused. The server's choice and the title on the screen must agree.
        void PressNextMode(GameInfo expected)
        {
            Click(Room!.myModeArrows!.myNextBtn);
            game.Run(0.5);
            Assert.Equal((expected.ClassId, LanguageManager.Instance.GetText(expected.Name)),
                (MeManager.MainTeam!.GameClassId, Room!.myTitleText.Content));
        }
    }

    [Fact]
    public void A_new_room_is_public_even_if_the_player_comes_from_a_private_one()
    {
        var number = OpenRoom();
        // Ben is alone and leads the room, so he can make it private before the player joins.
        Assert.Equal(0, ben.Do(ReqType.PLAYER_TEAM_TRANSFER,
            new PlayerTeamTransferRequest { GameClassId = MatchLauncher.Modes[0].ClassId, IsPrivate = true, Faction = -1 }));
        TeamManager.Join(number);
        game.Run(1);
        Assert.True(MeManager.MainTeam!.IsPrivate);
        Click(Room!.myCloseBtn);
        Click(Scenes.Find<ConfirmDialog>()!.myConfirmBtn!);
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room");
        game.Run(1);
        // The setting belongs to the room that was left and must not be copied into the request
        // for the new one.
        Assert.False(MeManager.MainTeam!.IsPrivate);
    }

    [Fact]
    public void The_leader_sees_that_the_last_match_has_unlocked_another_mode()
    {
        var modes = MatchLauncher.Modes;
        MatchLauncher.CreateTeam(modes[0]);
        game.Until(() => Room != null, "The room");
        Assert.Equal((false, false), ShowAtLevel(1));
        // The mark stays until the player has reached the new mode.
        Assert.Equal((true, true), ShowAtLevel(3));
        // On the way from the first mode to the third, the second one keeps the mark, and reaching
        // the third removes it.
        foreach (var (mode, isBefore) in new[] { (modes[1], true), (modes[2], false) })
        {
            Click(Room!.myModeArrows!.myNextBtn);
            Assert.Equal((mode.ClassId, isBefore), (MeManager.MainTeam!.GameClassId, Room.myModeArrows.myNewMark.Active));
        }

        (bool HasArrows, bool HasNewMark) ShowAtLevel(int level)
        {
            MeManager.MainPlayer!.Level = level;
            Room!.Init(MeManager.MainTeam!);
            return (Room.myModeArrows!.Obj.Active, Room.myModeArrows.myNewMark.Active);
        }
    }

    [Fact]
    public void Accepting_an_invitation_can_save_an_open_drawing()
    {
        OpenRoom();
        DrawPanel.Popup(16, new DrawSaver());
        game.Run(0.3);
        var studio = Scenes.Find<DrawPanel>()!;
        // Filling the picture changes it, so there is something that could be lost and the client
        // has to ask before it leaves the drawing.
        studio.myDrawPad.myDrawImage.Fill(new Pixel(255, 0, 0), (0, 0));
        Assert.Equal(0, ben.Invite(MeManager.MainPlayer!.Id));
        game.Run(0.5);
        Click(Scenes.Find<InvitePanel>()!.myAcceptBtn);
        // Accepting doesn't join at once: the player stays without a team until the question about
        // the drawing is answered.
        Assert.Null(MeManager.MainTeam);
        Click(Scenes.Find<Button3Dialog>()!.myYesBtn!);
        game.Until(() => Room != null, "The room");
        Assert.Null(Scenes.Find<DrawPanel>());
        // The saved drawing is among the player's images and has also been selected as the current
        // spray.
        Assert.Contains(MeManager.MainPlayer.ImageURLDict.Values, image => image!.Index == MeManager.MainPlayer.SprayIndex);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_new_invitation_replaces_the_previous_one_and_a_refused_friend_can_ask_again()
    {
        var carl = game.NewPlayer("carl").LogIn();
        carl.Rename("Carl");
        carl.Award(PlayerItemType.Exp, 10000);
        ben.Rename("Ben");
        var bensRoom = OpenRoom();
        carl.CreateTeam();

        Assert.Equal("Ben", Invite(ben));
        // Ben's invitation is still open when Carl's arrives, so the name read here shows that the
        // panel has taken over the new one.
        Assert.Equal("Carl", Invite(carl));
        Click(Scenes.Find<InvitePanel>()!.myRejectBtn);
        Assert.Null(Scenes.Find<InvitePanel>());
        // The latest inviter comes first. An invitation is enough to be listed, even if it was
        // replaced or refused.
        Assert.Equal([carl.Id, ben.Id], MeManager.MainPlayer!.RecentlyPlayerList);
        // Lets the 15 seconds pass for which a friend who was just invited can't be invited again.
        game.Run(16);

        // The room no longer exists when the player accepts.
        Assert.Equal("Carl", Invite(carl));
        // Carl was alone in his room, so it disappears when he leaves, while his invitation is
        // still on the screen.
        carl.LeaveTeam();
        Click(Scenes.Find<InvitePanel>()!.myAcceptBtn);
        Assert.Equal(LanguageManager.Instance.GetText("join_team_failed"), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);

        Assert.Equal("Ben", Invite(ben));
        Click(Scenes.Find<InvitePanel>()!.myAcceptBtn);
        Assert.Equal(bensRoom, MeManager.MainTeam?.Id);
        Assert.Empty(game.Errors);

        // Returns the first word of the invitation, which is the friend's name. This works because
        // both names were set to single words above.
        string Invite(TestPlayer friend)
        {
            Assert.Equal(0, friend.Invite(MeManager.MainPlayer!.Id));
            game.Run(0.5);
            return Scenes.Find<InvitePanel>()!.myContent.Content.Split(' ')[0];
        }
    }

    [Fact]
    public void A_button_that_has_no_effect_says_why()
    {
        MatchLauncher.CreateTeam(MatchLauncher.Modes[0]);
        game.Until(() => Room != null, "The room");
        // Ben is still in a match of his own.
        ben.StartGame();
        ben.JoinTeam(MeManager.MainTeam!.Id);
        Click(Room!.myStartBtn);
        Assert.Equal(ErrUtils.ErrStr(ErrCode.PLAYER_IN_GAME), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);

        // Requests that the client makes on its own show no error message, and neither do those whose caller handles the error.
        var errorCode = 0;
        // The callback must not run, because the subscription is expected to fail. The join below
        // passes its own error handler, which receives the code instead of a dialog.
        OperPlayerChatSubscribe.DoOperation(uint.MaxValue, (_, _) => Assert.Fail("There is no such channel."));
        OperPlayerTeamJoin.DoOperation(-1, null, (_, errCode) => errorCode = errCode);
        game.Run(0.3);
        Assert.Equal((true, null), (errorCode != 0, RunningGame.Message));

        // An invitation arrived while the player opened this room, and the room of the invitation no longer exists.
        InvitePanel.Popup("", MeManager.MainTeam!.HumanMembers.Last(), 5);
        Click(Scenes.Find<InvitePanel>()!.myAcceptBtn);
        Assert.Equal(LanguageManager.Instance.GetText("join_team_failed"), RunningGame.Message);
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        Assert.NotNull(Room);
        Assert.Empty(game.Errors);
    }

    /// <summary>
    /// A drag of 30 is too short and the image returns. Dragging 41 to the right selects the
    /// previous mode, and 240 to the left the next one.
    /// </summary>
    [Theory]
    [InlineData(30, 0)]
    [InlineData(41, -1)]
    [InlineData(-240, 1)]
    public void A_mode_is_selected_by_swiping_its_image(float distance, int step)
    {
        WindowManager.Instance.Popup(WindowName.TEAM_GAME_PANEL);
        game.Run(0.3);
        var modes = Scenes.Find<GameSelector>()!;
        var image = UGUIEventListener.Get(modes.myGameImage.Obj);
        image.DragStarted(new PointerEvent());
        image.Dragged(new PointerEvent { Delta = new(distance, 0) });
        // The second image fades in with the distance and is fully visible from MaxDrag on.
        Assert.Equal(MathF.Min(1, MathF.Abs(distance) / modes.MaxDrag), modes.myGameImage2.Alpha, 0.01f);
        image.DragEnded(new PointerEvent());
        game.Run(1);
        // The selection starts at the first mode and wraps around: a step of -1 gives Count - 1,
        // the last mode.
        Assert.Equal(
            MatchLauncher.Modes[(step + MatchLauncher.Modes.Count) % MatchLauncher.Modes.Count], MeManager.Instance.SelectedGameInfo);
        Assert.False(modes.myGameImage2.Obj.Active);
    }

    [Fact]
    public void A_room_can_be_entered_by_its_number_or_code()
    {
        var number = OpenRoom();
        (string, string?)[] tries = [("", null), ("abc", "team_id_error"), ("999999999", "join_team_failed"), ($"00{number}", null)];
        // An empty field is ignored without a message, letters are rejected as a malformed number,
        // an unknown number fails to join, and leading zeros don't matter. The valid number comes
        // last, so that the room is open for the checks after the loop.
        foreach (var (text, message) in tries)
        {
            WindowManager.Instance.Popup(WindowName.ENTER_TEAM_ID_PANEL);
            game.Run(0.3);
            var panel = Scenes.Find<EnterTeamIDPanel>()!;
            panel.myInputField.Text = text;
            Click(panel.myConfirmBtn!);
            Assert.Equal(message == null ? null : LanguageManager.Instance.GetText(message), RunningGame.Message);
            // Clears the message before the next try, which would otherwise read the old one.
            WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
            game.Run(0.5);
        }
        Assert.Equal(number, MeManager.MainTeam!.Id);
        Assert.Equal([ben.Id], MeManager.MainPlayer!.RecentlyPlayerList);
        Assert.NotNull(Room);

        // Its QR code works, too, and closes the window that was open before. The code of a room that no longer exists does nothing.
        OperPlayerTeamLeave.DoOperation();
        game.Run(0.5);
        Assert.Null(Room);
        // Unlike a number that was typed in, a scanned code without a room must not open a
        // message.
        QRCodeManager.Instance.OnQRCode(QRCodeUtils.ToQRCode(QRCodeUtils.QR_TEAM, 999999999));
        game.Run(0.5);
        Assert.Null(RunningGame.Message);
        WindowManager.Instance.Popup(WindowName.ENTER_TEAM_ID_PANEL);
        QRCodeManager.Instance.OnQRCode(QRCodeUtils.ToQRCode(QRCodeUtils.QR_TEAM, number));
        game.Run(0.5);
        Assert.NotNull(Room);
        Assert.Null(Scenes.Find<EnterTeamIDPanel>());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void After_a_wrong_room_number_the_next_digit_begins_a_new_one()
    {
        WindowManager.Instance.Popup(WindowName.ENTER_TEAM_ID_PANEL);
        game.Run(0.3);
        var field = Scenes.Find<EnterTeamIDPanel>()!.myInputField;
        // Typed text goes to the field that has the focus.
        field.TakeFocus();
        Type("99999");
        game.Tap(Key.Enter, 0.5);
        Assert.NotNull(RunningGame.Message);
        // Escape closes the message and not the window below it, so typing can go on in the same
        // field.
        game.Tap(Key.Escape, 0.5);
        Type("1");
        // Without the replacement, the field would contain "999991".
        Assert.Equal("1", field.Text);
        Assert.Empty(game.Errors);

        void Type(string text)
        {
            Input.Push(new(InputKind.Text, Text: text));
            game.Run(0.1);
        }
    }
}
