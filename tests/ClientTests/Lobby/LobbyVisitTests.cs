/*
 * Plays visits to the lobby from start to end: pointer and key events are pushed into Input, the
 * game runs on for a while, and then the scene, the player's record and the list of errors are
 * checked. Pushed events need such a run before their effect can be seen. Most tests begin with
 * MeetTheRobot, which logs in, answers the robot's question for a name and leaves the tutorial, so
 * that they start in a ready lobby. The steps of a test share one game and the managers'
 * singletons, so each step builds on the state that the one before it has left.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The lobby's robot from the first start on, played with pointer and keys.</summary>
public sealed class LobbyVisitTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so no test sees another one's game.
    /// The initializer runs before the constructor's body, which means that the game exists when
    /// the screen gets its size.
    /// </summary>
    readonly RunningGame game = new();

    /// <summary>
    /// Touches are aimed at pixels computed from positions in the scene, so the tests need a known
    /// screen size.
    /// </summary>
    public LobbyVisitTests() => Screen.Resize(1280, 720);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// These three look their object up at each use, because objects are replaced when the lobby is
    /// entered again. Console is null once the robot's conversation is over, and some tests check
    /// just that.
    /// </summary>
    static LobbyRobotController Robot => LobbyRobotController.Instance!;
    static RobotConsole? Console => Scenes.Find<RobotConsole>();
    static GameInfo? Mode => MeManager.Instance.SelectedGameInfo;

    /// <summary>
    /// Projects with the main camera, so it suits objects in the 3D scene. Buttons on the canvas
    /// need Canvas.ToScreen instead, as in CheckMark.
    /// </summary>
    void Touch(SceneObject thing) => Touch(Camera.Main!.ToScreen(thing.Position));

    /// <summary>
    /// Takes a point in pixels and ignores its Z. Press and release each get their own 0.1 seconds,
    /// so the game sees the button held before it is let go; a touch therefore costs 0.2 seconds of
    /// game time.
    /// </summary>
    void Touch(Vector3 at)
    {
        foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
        {
            Input.Push(new(kind, 0, new Vector2(at.X, at.Y)));
            game.Run(0.1);
        }
    }

    /// <summary>Fills in the focused text field and presses Enter.</summary>
    void SubmitText(string text)
    {
        // The text is set as a whole and not typed, so it replaces what the field held before. A
        // text field must have the focus, or this line throws.
        var field = Focus.Current!.Get<InputField>()!;
        field.Text = text;
        Input.Push(new(InputKind.KeyDown, Key: Key.Enter));
        game.Run(0.5);
    }

    /// <summary>
    /// The name must be one that the game accepts, because the tutorial only follows an accepted
    /// name.
    /// </summary>
    void MeetTheRobot(string name)
    {
        game.LogIn();
        game.Run(2);
        Touch(Scenes.Find("Start")!);
        // The line can be current before its field has the focus, and SubmitText writes to the
        // focused field, so both are awaited.
        game.Until(() => Console?.CurrentLine is RobotInputNameText && Focus.Current != null, "The question for a name");
        SubmitText(name);
        LeaveTutorial();
    }

    /// <summary>
    /// Skips the tutorial by asking LobbyManager to return. The lobby's root can exist before it is
    /// usable, so the wait is for RootUIReady and not just for an instance.
    /// </summary>
    void LeaveTutorial()
    {
        game.Until(() => TutorialPanel.Instance != null, "The tutorial");
        LobbyManager.Instance.ReturnToLobby();
        game.Until(() => LobbyUIRoot.Instance is { RootUIReady: true }, "The lobby");
    }

    [Fact]
    public void The_robots_buttons_stay_visible_when_a_narrow_window_is_widened()
    {
        // The lobby has to be laid out for the narrow window first; starting with the wide one
        // would not test the change.
        Screen.Resize(960, 1000);
        game.LogIn();
        game.Run(2);
        Touch(Scenes.Find("Start")!);
        game.Until(() => Console?.CurrentLine is RobotInputNameText && Focus.Current != null, "The prompt for a name");
        game.Run(2);
        Screen.Resize(1920, 1080);
        game.Run(0.1);
        // Screen.Height is already the new 1080 here. The lower limit of 40 pixels keeps the
        // buttons clear of the screen's edge and not merely inside it.
        foreach (var button in new[] { RobotLight.Instance!.myBoneLB, RobotLight.Instance.myBoneRB })
            Assert.InRange(Camera.Main!.ToScreen(button.Position).Y, 40, Screen.Height);
    }

    [Fact]
    public void A_new_player_wakes_the_robot_enters_a_name_and_gets_the_tutorial_and_the_lobby()
    {
        game.LogIn();
        game.Run(2);
        // Until the robot is touched, its screen is closed and the lobby's interface is not ready,
        // although its root exists.
        Assert.False(Robot.myScreenOpen);
        Assert.False(LobbyUIRoot.Instance!.RootUIReady);

        Touch(Scenes.Find("Start")!);
        // Some players begin to type as soon as the robot speaks, and click or press Space or Enter to make it hurry.
        game.Until(() => Console?.CurrentLine is { IsTyping: true }, "The robot's first line");
        game.Run(0.1);
        // These spaces only hurry the robot and must not end up in the name, while the letters "M"
        // and "o" typed before the field appears must be kept. The field is therefore expected to
        // hold exactly "Mo" later on.
        for (var press = 0; press < 12; press++) Input.Push(new(InputKind.Text, Text: " "));
        game.Run(0.1);
        Input.Push(new(InputKind.Text, Text: "M"));
        game.Run(0.1);
        // A press of a button between the two letters and Enter after them must neither lose a
        // letter nor submit the unfinished name.
        Touch(Robot.myBtnRB.Obj);
        Input.Push(new(InputKind.Text, Text: "o"));
        Input.Push(new(InputKind.KeyDown, Key: Key.Enter));
        game.Until(() => Console?.CurrentLine is RobotInputNameText && Focus.Current != null, "The prompt for a name");
        Assert.Equal("Mo", Focus.Current!.Get<InputField>()!.Text);
        // This name is refused: the player's name stays empty and the same question remains the
        // current line.
        SubmitText("Momo");
        Assert.Equal("", MeManager.MainPlayer!.Name);
        Assert.IsType<RobotInputNameText>(Console!.CurrentLine);

        // After a lost connection the server may send the player's record again. The robot then repeats its question, but shows it once.
        var me = MeManager.Instance;
        var record = MeManager.MainPlayer;
        // Taking the record away first makes its return count as the arrival of a player, although
        // it is the same object.
        me.Player = null;
        me.Player = record;
        game.Run(0.2);
        // Assert.Single fails if the repeated question has left a second line in the scene, and
        // otherwise returns the one whose field is used below.
        var field = Assert.Single(Scenes.All<RobotInputNameText>()).myInputField;
        // Each press of this button puts a suggested name into the field. Which one it is does not
        // matter, so the test only checks that it comes from the list of nicknames.
        Touch(Robot.myBtnLB.Obj);
        Touch(Robot.myBtnLB.Obj);
        var suggestion = field.Text;
        Assert.Contains(suggestion, NicknameManager.Instance.Names);
        // Typing after a suggestion must continue at its end and not replace it.
        Input.Push(new(InputKind.Text, Text: "!"));
        game.Run(0.1);
        Assert.Equal(suggestion + "!", field.Text);
        // The spaces around the name are cut off before it is stored.
        SubmitText(" Pip ");
        Assert.Equal("Pip", MeManager.MainPlayer!.Name);

        // The player may ignore the question about the gender. This one answers that he is male.
        game.Until(() => Console?.CurrentLine is RobotGenderText { IsTyping: false }, "The next question");
        game.Run(0.5);
        Input.Push(new(InputKind.KeyDown, Key: Key.Right));
        LeaveTutorial();
        Assert.Equal(GenderType.Male, MeManager.MainPlayer.Gender);
        // After the tutorial the conversation must not go on, and a new player starts with the
        // first mode.
        Assert.Null(Console);
        Assert.Equal(MatchLauncher.Modes[0], Mode);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_robots_buttons_step_through_the_modes_and_PLAY_is_disabled_for_locked_ones()
    {
        MeetTheRobot("Pip");
        var modes = MatchLauncher.Modes;

        // The robot's buttons must stay usable while the dialog strip talks about them.
        BottomDialogManager.Instance.Popup(20);
        game.Run(0.1);
        // LT steps backwards and wraps around, so from the first mode it reaches the last one.
        // That one is locked for a new player, which disables both lower buttons.
        Touch(Robot.myBtnLT.Obj);
        Assert.Equal(modes[^1], Mode);
        Assert.Equal((false, false), (Robot.myBtnLB.enableButton, Robot.myBtnRB.enableButton));
        // RT steps forwards and wraps around as well, from the last mode to the first, which
        // enables the buttons again.
        Touch(Robot.myBtnRT.Obj);
        Assert.Equal(modes[0], Mode);
        Assert.Equal((true, true), (Robot.myBtnLB.enableButton, Robot.myBtnRB.enableButton));
    }

    /// <summary>The robot hops and turns around on its own, even when the player is just about to click PLAY.</summary>
    [Fact]
    public void The_robots_signs_stay_under_the_pointer_whatever_the_robot_does()
    {
        MeetTheRobot("Pip");
        game.Run(2);
        // The positions are recorded before any motion is played, because every later frame is
        // compared with them.
        var signs = Scenes.All<RobotSign>().Select(sign => (Sign: sign, At: sign.Obj.Position)).ToList();
        // The Tab key goes from sign to sign in this order.
        Assert.Equal([RobotCorner.LT, RobotCorner.RT, RobotCorner.LB, RobotCorner.RB], signs.Select(static sign => sign.Sign.Corner));
        var robot = RobotAnimator.Instance!;
        var camera = Camera.Main!;
        var button = Robot.myBtnRB;
        var maxMove = 0f;
        // Plays each idle motion for 75 frames of 1/30 second, that is 2.5 seconds, and checks the
        // signs after every frame, so a short jump in the middle of a motion is noticed too.
        foreach (var motion in robot.myIdleAnim)
        {
            robot.PlayAnimation(motion, robot.myAnimLayer);
            for (var frame = 0; frame < 75; frame++)
            {
                game.Run(1.0 / 30);
                Assert.All(signs, sign => Assert.InRange(Vector3.Distance(sign.Sign.Obj.Position, sign.At), 0, 12));
                // Measures in pixels how far the robot's own button strays from its place at rest.
                maxMove = Math.Max(maxMove, Vector3.Distance(camera.ToScreen(button.Obj.Position), camera.ToScreen(button.RestPosition)));
            }
        }
        // Proves that the robot really moved: without a lower limit the test would also pass if no
        // motion were played at all. The value is the largest one over all motions, so a single
        // lively motion is enough.
        Assert.InRange(maxMove, 50, 1000);
    }

    [Fact]
    public void The_reason_is_shown_if_the_server_refuses_to_start_a_match()
    {
        MeetTheRobot("Pip");
        // Only the client believes that the player has reached this level.
        MeManager.MainPlayer!.Level = 50;
        // An open window would be in the way of the touches on the robot, so all are closed and
        // get 0.4 seconds to go.
        WindowManager.Instance.CloseAll();
        game.Run(0.4);
        // One step back leads to the last mode, which is locked for a new player. With level 50
        // the client takes it for unlocked, so the button is enabled and the request reaches the
        // server.
        Touch(Robot.myBtnLT.Obj);
        Assert.True(Robot.myBtnRB.enableButton);
        Touch(Robot.myBtnRB.Obj);
        game.Until(() => RunningGame.Message != null, "The message");
        Assert.Equal(ErrUtils.ErrStr(ErrCode.PLAYER_FUNCTION_LIMIT), RunningGame.Message);
        Assert.Equal("Lobby", Scenes.Current);

        // After the refusal the lobby must still work: the robot changes the mode, no message is
        // left and no match has begun.
        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.Run(0.4);
        Touch(Robot.myBtnRT.Obj);
        Assert.Equal(MatchLauncher.Modes[0], Mode);
        Assert.Equal((null, null), (RunningGame.Message, MeManager.MainGame));
    }

    [Fact]
    public void Enter_starts_a_match_but_not_with_the_press_that_has_just_closed_a_window()
    {
        MeetTheRobot("Pip");
        WindowManager.Instance.CloseAll();
        MessageDialog.Popup("Well done!");
        game.Run(0.5);
        // The first press closes the message. The other two follow so closely that they must be
        // ignored, and the second of waiting below gives a match started by mistake the time to
        // appear.
        for (var press = 0; press < 3; press++) game.Tap(Key.Enter);
        game.Run(1);
        Assert.Equal((false, null), (WindowManager.Instance.HasWindowPopup(), MeManager.MainGame));

        // The second press of a double click must not start a match either.
        RankChangePanel.Popup(1, 1, 0, 1);
        // This panel ignores attempts to close it too soon after it has appeared, so it is given
        // three seconds.
        game.Run(3);
        // With the panel open, the first touch closes it instead of reaching the robot's button
        // beneath; the second one hits that button right afterwards.
        for (var press = 0; press < 2; press++) Touch(Robot.myBtnRB.Obj);
        game.Run(1);
        Assert.Equal((false, null), (WindowManager.Instance.HasWindowPopup(), MeManager.MainGame));
        // By now a second has passed since the panel was closed, so the same key does start a
        // match.
        game.Tap(Key.Enter);
        game.Until(() => MeManager.MainGame != null, "The match");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_returning_player_finds_the_robot_open_at_the_last_selected_mode()
    {
        MeetTheRobot("Pip");
        Touch(Robot.myBtnRT.Obj);
        var chosen = Mode;

        // The old root stays in Instance until the new lobby replaces it. Without this comparison
        // the wait would end at once, with the old lobby.
        var before = LobbyUIRoot.Instance;
        MySceneManager.Instance.EnterLobbyScene();
        game.Until(() => LobbyUIRoot.Instance is { } now && now != before, "The lobby again");
        game.Run(0.5);
        // Nobody has touched "Start" this time: the lobby must become ready and the robot's screen
        // must open without it.
        Assert.True(LobbyUIRoot.Instance!.RootUIReady);
        Assert.True(Robot.myScreenOpen);
        Assert.NotNull(Scenes.Find<RobotGameSelector>());
        Assert.Equal(chosen, Mode);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_robot_and_the_team_window_always_show_the_same_mode()
    {
        MeetTheRobot("Pip");
        var robot = Scenes.Find<RobotGameSelector>()!;
        for (var i = 0; i < 2; i++)
        {
            // The mode is changed in the window first and read from the robot, then changed at the
            // robot and read from the window, so both directions are covered.
            OpenSelector().myNextBtn.Click();
            Assert.Equal(robot.myGameNameText.Content, OpenSelector().myGameNameText.Content);
            WindowManager.Instance.CloseAll();
            game.Run(0.4);
            Touch(Robot.myBtnRT.Obj);
            // Each round moves on by two modes, one in the window and one at the robot. Starting
            // from mode 0, the first round ends at 0 * 2 + 2 = 2 and the second at 1 * 2 + 2 = 4.
            Assert.Equal(MatchLauncher.Modes[i * 2 + 2], Mode);
            Assert.Equal(robot.myGameNameText.Content, OpenSelector().myGameNameText.Content);
            // Both modes are still locked, so no room can be created for them.
            Assert.False(Scenes.Find<TeamGamePanel>()!.myCreateTeamBtn.IsUsable);
        }

        // A window that was open before the language changed must be translated, too.
        WindowManager.Instance.CloseAll();
        // Switches to the other of the two languages, whichever is set, so that the text has to
        // change.
        SettingManager.Instance.Language = SettingManager.Instance.Language == "zh_CN" ? "en_US" : "zh_CN";
        Assert.Equal(LanguageManager.Instance.GetText(Mode!.Name), OpenSelector().myGameNameText.Content);
        Assert.Empty(game.Errors);

        // Shows the window before it looks for the selector, so it can be called whether the
        // window is open or has just been closed.
        GameSelector OpenSelector()
        {
            WindowManager.Instance.Popup(WindowName.TEAM_GAME_PANEL);
            game.Run(0.2);
            return Scenes.Find<GameSelector>()!;
        }
    }

    [Fact]
    public void A_clicked_toy_comes_to_the_front_and_one_with_a_price_can_be_bought()
    {
        const int mop = 110, yolk = 100, toastie = 120, sailor = 4002;
        // Looked up and not written as a number, so the test still holds when prices or toys
        // change.
        var mostExpensive = RewardManager.Instance.GetRewardsByType(RewardType.Character).MaxBy(toy => RewardInfo.Find(toy)!.Price);
        MeetTheRobot("Pip");
        var ring = LobbyToys.Instance!;
        // The first entry is the toy in front, which is the player's current character.
        Assert.Equal([mop, mostExpensive, yolk], GetSkins());
        // Touching the toy that already stands in front opens no window.
        TouchToy(0);
        Assert.Null(Scenes.Find<CharacterDetailPanel>());
        Assert.False(Price(yolk).myPayable.Active);
        // The 100 coins are enough for yolk but not for the most expensive toy, so just one of the
        // two signs may change.
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = 100 });
        game.Run(0.5);
        Assert.Equal((true, false), (Price(yolk).myPayable.Active, Price(mostExpensive).myPayable.Active));

        // A toy that was just bought stands in front when its window closes.
        TouchToy(2);
        Scenes.Find<CharacterDetailPanel>()!.myUnlockBtn.myButton.Click();
        game.Run(0.5);
        WindowManager.Instance.Close(WindowName.CHARACTER_DETAIL_PANEL);
        game.Run(0.5);
        // The bought toy takes the front, the former character moves to the second place, and
        // toastie fills the third.
        Assert.Equal([yolk, mop, toastie], GetSkins());
        // The player owns mop, so touching it makes it the current character at once and the two
        // front toys change places.
        TouchToy(1);
        Assert.Equal([mop, yolk, toastie], GetSkins());
        Assert.Equal(mop, MeManager.MainPlayer!.CharacterClassId);

        // A character chosen without touching the ring must come to the front, too.
        MeManager.MainPlayer.Reward(sailor);
        MeManager.MainPlayer.Use(RewardInfo.Find(sailor)!);
        game.Run(0.1);
        Assert.Equal([sailor, mop, toastie], GetSkins());
        Assert.Empty(game.Errors);

        int[] GetSkins() => [ring.GetToy(0)!.SkinId, ring.GetToy(1)!.SkinId, ring.GetToy(2)!.SkinId];

        // Touches the button inside the toy and waits until the ring has settled. Each toy must
        // then stand within 0.01 of its slot, or the next touch could miss it.
        void TouchToy(int index)
        {
            Touch(ring.GetToy(index)!.Obj.FindInChildren<ModelButton>()!.Obj);
            game.Run(3);
            Assert.All([0, 1, 2], slot =>
                Assert.True(Vector3.Distance(ring.GetToy(slot)!.Obj.Position, ring.mySlotList[slot].Position) < 0.01f));
        }

        // Finds a sign by the number it shows, so the price must be unique among the visible
        // signs; otherwise Single throws.
        static ToyPrice Price(int toy)
        {
            var price = $"{RewardInfo.Find(toy)!.Price}";
            return Scenes.All<ToyPrice>().Single(sign => sign.myNumbers[0].Content == price);
        }
    }

    [Fact]
    public void A_click_on_a_toy_in_a_ring_moves_every_toy_by_one_position()
    {
        const int yolk = 100, mop = 110, toastie = 120;
        MeetTheRobot("Pip");
        // The holder stays inactive until the slots are set, so the selector does not start
        // without them.
        var holder = new SceneObject("Ring") { Active = false };
        var ring = holder.Add<CharacterSelector>();
        ring.mySlotList = [.. new[] { -0.8f, 0, 0.8f }.Select(x => new SceneObject("Slot") { Position = new(x, 1.2f, 4) })];
        holder.Active = true;
        game.Run(0.1);
        Assert.Equal([yolk, mop, toastie], GetToys());
        // The toy in the middle slot is the current one, so a click on it changes nothing.
        Click(1);
        Assert.Equal([yolk, mop, toastie], GetToys());
        // A click on the last slot moves each toy up by one slot, and the last one wraps around to
        // the first: yolk goes from 0 to 1, mop from 1 to 2, toastie from 2 to 0. A click on slot
        // 0 undoes this.
        Click(2);
        Assert.Equal([toastie, yolk, mop], GetToys());
        Assert.Equal(yolk, ring.GetCurrentCharacterId());
        Click(0);
        Assert.Equal([yolk, mop, toastie], GetToys());
        Assert.Empty(game.Errors);

        // Reads the toys by where they stand and not by their order in the scene. Single throws if
        // a slot is empty or holds two toys, for example while the ring still turns.
        IEnumerable<int> GetToys() => ring.mySlotList.Select(slot => holder.FindAllInChildren<LobbyToy>()
            .Single(toy => Vector3.Distance(toy.Obj.Position, slot.Position) < 0.01f).SkinId);

        void Click(int slotIndex)
        {
            // Aims 0.6 above the slot's own position, and hands the click straight to a panel
            // instead of going through Input.
            var point = Camera.Main!.ToScreen(ring.mySlotList[slotIndex].Position + new Vector3(0, 0.6f, 0));
            new SceneObject("Panel").Add<SceneInputPanel>().PointerClicked(new PointerEvent { Position = new(point.X, point.Y) });
            game.Run(3);
        }
    }

    [Theory, InlineData("exit"), InlineData("")]
    public void Holding_the_robots_head_opens_a_command_prompt_until_exit_or_Escape(string word)
    {
        MeetTheRobot("Pip");
        var at = Camera.Main!.ToScreen(Scenes.Find("Skull")!.Position);
        // Touch would release after 0.1 seconds, so the press and the release are pushed
        // separately with four seconds between them.
        Input.Push(new(InputKind.PointerDown, 0, new Vector2(at.X, at.Y)));
        game.Run(4);
        Input.Push(new(InputKind.PointerUp, 0, new Vector2(at.X, at.Y)));
        game.Until(() => Console?.CurrentLine is RobotCommandInputText && Focus.Current != null, "The prompt");

        TypeCommand("Sing");
        game.Until(() => Focus.Current != null, "The next prompt");
        TypeCommand("Dance");
        // This press falls between the command and the next prompt, and must not open a prompt of
        // its own.
        Touch(Robot.myBtnRB.Obj);
        game.Until(() => Robot.Obj.Get<Animator>()!.GetCurrentState().Name == "dance", "The dance");
        game.Until(() => Focus.Current != null, "The next prompt");
        game.Run(1);
        // One prompt at the start and one after each command: the extra button press added none.
        Assert.Equal(3, Scenes.All<RobotCommandInputText>().Count());
        if (word != "") TypeCommand(word);
        else
        {
            // The case with the empty word leaves the prompt with Escape instead of a command.
            RunningGame.Press(Key.Escape, true);
            game.Run(0.1);
        }
        Assert.NotNull(Scenes.Find<RobotGameSelector>());
        Assert.Null(Console);
        Assert.Empty(game.Errors);

        // Each prompt must begin with an empty field.
        void TypeCommand(string command)
        {
            // The text is sent as typed input, which is added to what the field holds, so a
            // leftover from the last command would spoil this one.
            Input.Push(new(InputKind.Text, Text: command));
            game.Run(0.1);
            game.Tap(Key.Enter);
            game.Run(0.5);
        }
    }

    [Fact]
    public void Shaking_the_screen_with_a_finger_makes_the_robot_dizzy()
    {
        MeetTheRobot("Pip");
        var centre = Camera.Main!.ToScreen(Robot.myBtnScreen.Obj.Position);
        // Moves in pixels from the centre of the robot's screen, with 0.05 seconds for each event,
        // so that the swings are quick enough to count as shaking.
        void MoveFinger(InputKind kind, float x)
        {
            Input.Push(new(kind, 0, new Vector2(centre.X + x, centre.Y)));
            game.Run(0.05);
        }

        MoveFinger(InputKind.PointerDown, 0);
        for (var swing = 0; swing < 3; swing++)
        {
            MoveFinger(InputKind.PointerMove, 95);
            Assert.Equal(RobotEmoji.EMOJI_STARE, RobotEmoji.Instance!.Current);
            MoveFinger(InputKind.PointerMove, 10);
        }
        // The finger is still down here, and the animator is only blending into the motion, so it
        // is the next state and not yet the current one.
        Assert.Equal("shake", Robot.Obj.Get<Animator>()!.GetNextState().Name);
        MoveFinger(InputKind.PointerUp, 10);
        game.Run(0.5);
        Assert.Equal(("shake", RobotEmoji.EMOJI_STUN), (Robot.Obj.Get<Animator>()!.GetCurrentState().Name, RobotEmoji.Instance!.Current));
        // Four seconds later the motion is over, and both body and face must have returned to
        // normal by themselves.
        game.Run(4);
        Assert.Equal(("open_loop", RobotEmoji.EMOJI_NORMAL),
            (Robot.Obj.Get<Animator>()!.GetCurrentState().Name, RobotEmoji.Instance.Current));
    }

    [Fact]
    public void The_mark_for_something_new_is_gone_once_its_window_has_been_opened()
    {
        MeetTheRobot("Mia");
        CheckMark(RedPointTrigger.NewFans, Scenes.Find("Friends")!.Find("Tile")!);
        CheckMark(RedPointTrigger.SystemMessage, Scenes.Find<DefaultChatBtn>()!.Obj);
        Assert.Empty(game.Errors);

        // Sets the mark by hand, touches the button and expects the opened window to clear the
        // mark. The window is then closed so that it does not cover the next button.
        void CheckMark(RedPointTrigger trigger, SceneObject button)
        {
            RedPointManager.Instance.SetTrigger(trigger, true);
            var at = Canvas.ToScreen(button.Position);
            Touch(new Vector3(at.X, at.Y, 0));
            Assert.False(RedPointManager.Instance.GetTrigger(trigger));
            WindowManager.Instance.CloseAll();
            game.Run(0.5);
        }
    }
}
