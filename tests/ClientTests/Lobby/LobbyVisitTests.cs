using System.Numerics;
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>What a player lives through with the robot, from the first start on, played with pointer and keys.</summary>
public sealed class LobbyVisitTests : IDisposable
{
    readonly RunningGame game = new();

    public LobbyVisitTests() => Screen.Resize(1280, 720);

    public void Dispose() => game.Dispose();

    static LobbyRobotController Robot => LobbyRobotController.Instance!;
    static RobotConsole? Console => Scenes.Find<RobotConsole>();
    static GameInfo? Mode => MeManager.Instance.SelectedGameInfo;

    void Touch(SceneObject thing) => Touch(Camera.Main!.ToScreen(thing.Position));

    void Touch(Vector3 at)
    {
        foreach (var kind in new[] { InputKind.PointerDown, InputKind.PointerUp })
        {
            Input.Push(new(kind, 0, new Vector2(at.X, at.Y)));
            game.Run(0.1);
        }
    }

    /// <summary>Writes into the field that has the focus and presses enter.</summary>
    void Answer(string text)
    {
        var field = Focus.Current!.Get<InputField>()!;
        field.Text = text;
        Input.Push(new(InputKind.KeyDown, Key: Key.Enter));
        game.Run(0.5);
    }

    void MeetTheRobot(string name)
    {
        game.LogIn();
        game.Run(2);
        Touch(Scenes.Find("Start")!);
        game.Until(() => Console?.CurrentLine is RobotInputNameText && Focus.Current != null, "The question for a name");
        Answer(name);
        LeaveLesson();
    }

    void LeaveLesson()
    {
        game.Until(() => LessonPanel.Instance != null, "The lesson");
        LobbyManager.Instance.ReturnToLobby();
        game.Until(() => LobbyUIRoot.Instance is { RootUIReady: true }, "The lobby");
    }

    [Fact]
    public void Somebody_new_wakes_the_robot_tells_his_name_and_gets_a_lesson_and_the_lobby()
    {
        game.LogIn();
        game.Run(2);
        Assert.False(Robot.myScreenOpen);
        Assert.False(LobbyUIRoot.Instance!.RootUIReady);

        Touch(Scenes.Find("Start")!);
        game.Until(() => Console?.CurrentLine is RobotInputNameText && Focus.Current != null, "The question for a name");
        Answer("Momo");
        Assert.Equal("", MeManager.MainPlayer!.Name);
        Assert.IsType<RobotInputNameText>(Console!.CurrentLine);

        // After a lost link the record may come anew: then he asks again, but only once.
        var me = MeManager.Instance;
        var record = MeManager.MainPlayer;
        me.Player = null;
        me.Player = record;
        game.Run(0.2);
        var field = Assert.Single(Scenes.All<RobotInputNameText>()).myInputField;
        Touch(Robot.myBtnLB.Obj);
        Touch(Robot.myBtnLB.Obj);
        var thoughtUp = field.Text;
        Assert.Contains(thoughtUp, NicknameManager.Instance.Names);
        Input.Push(new(InputKind.Text, Text: "!"));
        game.Run(0.1);
        Assert.Equal(thoughtUp + "!", field.Text);
        Answer(" Pip ");
        Assert.Equal("Pip", MeManager.MainPlayer!.Name);

        // Who would rather not say what he is, is not pressed. This one is a he.
        game.Until(() => Console?.CurrentLine is RobotGenderText { IsTyping: false }, "The next question");
        game.Run(0.5);
        Input.Push(new(InputKind.KeyDown, Key: Key.Right));
        LeaveLesson();
        Assert.Equal(GenderType.Male, MeManager.MainPlayer.Gender);
        Assert.Null(Console);
        Assert.Equal(MatchLauncher.Modes[0], Mode);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_robot_steps_through_the_modes_and_locks_those_that_are_closed()
    {
        MeetTheRobot("Pip");
        var modes = MatchLauncher.Modes;

        // While somebody says which button is meant, it is there.
        BottomDialogManager.Instance.Popup(20);
        game.Run(0.1);
        Touch(Robot.myBtnLT.Obj);
        Assert.Equal(modes[^1], Mode);
        Assert.False(Robot.myBtnRB.enableButton);
        Touch(Robot.myBtnRT.Obj);
        Assert.Equal(modes[0], Mode);
        Assert.True(Robot.myBtnRB.enableButton);
        // Teams open later than the first mode.
        Assert.False(Robot.myBtnLB.enableButton);
    }

    /// <summary>By itself the robot hops and turns round, just as somebody aims at PLAY!.</summary>
    [Fact]
    public void Whatever_the_robot_does_its_signs_stay_under_the_pointer()
    {
        MeetTheRobot("Pip");
        game.Run(2);
        var signs = Scenes.All<RobotSign>().Select(sign => (Sign: sign, At: sign.Obj.Position)).ToList();
        // Tab goes from sign to sign in this order.
        Assert.Equal([RobotCorner.LT, RobotCorner.RT, RobotCorner.LB, RobotCorner.RB], signs.Select(static sign => sign.Sign.Corner));
        var robot = RobotAnimator.Instance!;
        var camera = Camera.Main!;
        var button = Robot.myBtnRB;
        var moves = 0f;
        foreach (var motion in robot.myIdleAnim)
        {
            robot.PlayAnimation(motion, robot.myAnimLayer);
            for (var frame = 0; frame < 75; frame++)
            {
                game.Run(1.0 / 30);
                Assert.All(signs, sign => Assert.InRange(Vector3.Distance(sign.Sign.Obj.Position, sign.At), 0, 12));
                moves = Math.Max(moves, Vector3.Distance(camera.ToScreen(button.Obj.Position), camera.ToScreen(button.RestPosition)));
            }
        }
        Assert.InRange(moves, 50, 1000);
    }

    [Fact]
    public void A_start_that_the_server_refuses_is_explained()
    {
        MeetTheRobot("Pip");
        // Only this side believes that he has come so far.
        MeManager.MainPlayer!.Level = 50;
        WindowManager.Instance.CloseAll();
        game.Run(0.4);
        Touch(Robot.myBtnLT.Obj);
        Assert.True(Robot.myBtnRB.enableButton);
        Touch(Robot.myBtnRB.Obj);
        game.Until(() => RunningGame.Message != null, "The refusal");
        Assert.Equal(ErrUtils.ErrStr(ErrCode.PLAYER_FUNCTION_LIMIT), RunningGame.Message);
        Assert.Equal("Lobby", Scenes.Current);

        WindowManager.Instance.Close(WindowName.MESSAGE_DIALOG);
        game.Run(0.4);
        Touch(Robot.myBtnRT.Obj);
        Assert.Equal(MatchLauncher.Modes[0], Mode);
        Assert.Equal((null, null), (RunningGame.Message, MeManager.MainGame));
    }

    [Fact]
    public void Enter_starts_a_match_but_nothing_does_that_has_just_closed_a_window()
    {
        MeetTheRobot("Pip");
        WindowManager.Instance.CloseAll();
        MessageDialog.Popup("Well done!");
        game.Run(0.5);
        for (var press = 0; press < 3; press++) game.Tap(Key.Enter);
        game.Run(1);
        Assert.Equal((false, null), (WindowManager.Instance.HasWindowPopup(), MeManager.MainGame));

        // Nor does the second press of a double click.
        RankChangePanel.Popup(1, 1, 0, 1);
        game.Run(3);
        for (var press = 0; press < 2; press++) Touch(Robot.myBtnRB.Obj);
        game.Run(1);
        Assert.Equal((false, null), (WindowManager.Instance.HasWindowPopup(), MeManager.MainGame));
        game.Tap(Key.Enter);
        game.Until(() => MeManager.MainGame != null, "The match");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_comes_back_finds_the_robot_open_on_the_mode_that_he_left()
    {
        MeetTheRobot("Pip");
        Touch(Robot.myBtnRT.Obj);
        var chosen = Mode;

        var before = LobbyUIRoot.Instance;
        MySceneManager.Instance.EnterLobbyScene();
        game.Until(() => LobbyUIRoot.Instance is { } now && now != before, "The lobby again");
        game.Run(0.5);
        Assert.True(LobbyUIRoot.Instance!.RootUIReady);
        Assert.True(Robot.myScreenOpen);
        Assert.NotNull(Scenes.Find<RobotGameSelector>());
        Assert.Equal(chosen, Mode);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_robot_and_the_window_for_friends_always_show_the_same_mode()
    {
        MeetTheRobot("Pip");
        var robot = Scenes.Find<RobotGameSelector>()!;
        for (var i = 0; i < 2; i++)
        {
            Choice().myNextBtn.Click();
            Assert.Equal(robot.myGameNameText.Content, Choice().myGameNameText.Content);
            WindowManager.Instance.CloseAll();
            game.Run(0.4);
            Touch(Robot.myBtnRT.Obj);
            Assert.Equal(MatchLauncher.Modes[i * 2 + 2], Mode);
            Assert.Equal(robot.myGameNameText.Content, Choice().myGameNameText.Content);
            // Both are for later, and so are their rooms.
            Assert.False(Scenes.Find<TeamGamePanel>()!.myCreateTeamBtn.IsUsable);
        }

        // A window that was open before speaks the new language, too.
        WindowManager.Instance.CloseAll();
        SettingManager.Instance.Language = SettingManager.Instance.Language == "zh_CN" ? "en_US" : "zh_CN";
        Assert.Equal(LanguageManager.Instance.GetText(Mode!.Name), Choice().myGameNameText.Content);
        Assert.Empty(game.Errors);

        GameSelector Choice()
        {
            WindowManager.Instance.Popup(WindowName.TEAM_GAME_PANEL);
            game.Run(0.2);
            return Scenes.Find<GameSelector>()!;
        }
    }

    [Fact]
    public void A_touched_toy_comes_to_the_front_and_one_with_a_price_can_be_bought()
    {
        const int mop = 110, yolk = 100, toastie = 120, fox = 170, sailor = 4002;
        MeetTheRobot("Pip");
        var ring = CharacterSelector.Instance!;
        Assert.Equal([mop, fox, yolk], Ring());
        TouchToy(0);
        Assert.Null(Scenes.Find<CharacterDetailPanel>());
        Assert.False(Price(yolk).myPayable.Active);
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = 200 });
        game.Run(0.5);
        Assert.Equal((true, false), (Price(yolk).myPayable.Active, Price(fox).myPayable.Active));

        // He who is bought stands in front when his window closes.
        TouchToy(2);
        Scenes.Find<CharacterDetailPanel>()!.myBuyPanel.myBuyBtn.Click();
        game.Run(0.5);
        WindowManager.Instance.Close(WindowName.CHARACTER_DETAIL_PANEL);
        game.Run(0.5);
        Assert.Equal([yolk, mop, toastie], Ring());
        TouchToy(1);
        Assert.Equal([mop, yolk, toastie], Ring());
        Assert.Equal(mop, MeManager.MainPlayer!.CharacterClassId);

        MeManager.MainPlayer.Reward(sailor);
        MeManager.MainPlayer.Use(RewardInfo.Find(sailor)!);
        game.Run(0.1);
        Assert.Equal([sailor, mop, toastie], Ring());
        Assert.Empty(game.Errors);

        int[] Ring() => [ring.GetToy(0)!.SkinId, ring.GetToy(1)!.SkinId, ring.GetToy(2)!.SkinId];

        void TouchToy(int place)
        {
            Touch(ring.GetToy(place)!.Obj.FindInChildren<ModelButton>()!.Obj);
            game.Run(3);
            Assert.All([0, 1, 2], at => Assert.True(Vector3.Distance(ring.GetToy(at)!.Obj.Position, ring.mySlotList[at].Position) < 0.01f));
        }

        static ToyPrice Price(int toy)
        {
            var price = $"{RewardInfo.Find(toy)!.Price}";
            return Scenes.All<ToyPrice>().Single(sign => sign.myNumbers[0].Content == price);
        }
    }

    [Theory, InlineData("exit"), InlineData("")]
    public void Who_holds_the_robots_head_long_enough_can_give_it_orders_until_he_says_exit_or_presses_escape(string word)
    {
        MeetTheRobot("Pip");
        var at = Camera.Main!.ToScreen(Scenes.Find("Skull")!.Position);
        Input.Push(new(InputKind.PointerDown, 0, new Vector2(at.X, at.Y)));
        game.Run(4);
        Input.Push(new(InputKind.PointerUp, 0, new Vector2(at.X, at.Y)));
        game.Until(() => Console?.CurrentLine is RobotCommandInputText && Focus.Current != null, "The prompt");

        Answer("Sing");
        game.Until(() => Focus.Current != null, "The next prompt");
        Answer("Dance");
        Touch(Robot.myBtnRB.Obj);
        game.Until(() => Robot.Obj.Get<Animator>()!.Current().Name == "dance", "The dance");
        game.Until(() => Focus.Current != null, "The next prompt");
        game.Run(1);
        // One for the start and one after each order: the press too many gave none.
        Assert.Equal(3, Scenes.All<RobotCommandInputText>().Count());
        if (word != "") Answer(word);
        else
        {
            RunningGame.Press(Key.Escape, true);
            game.Run(0.1);
        }
        Assert.NotNull(Scenes.Find<RobotGameSelector>());
        Assert.Null(Console);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_finger_that_shakes_the_screen_makes_the_robot_dizzy()
    {
        MeetTheRobot("Pip");
        var place = Camera.Main!.ToScreen(Robot.myBtnScreen.Obj.Position);
        void Finger(InputKind kind, float x)
        {
            Input.Push(new(kind, 0, new Vector2(place.X + x, place.Y)));
            game.Run(0.05);
        }

        Finger(InputKind.PointerDown, 0);
        for (var swing = 0; swing < 3; swing++)
        {
            Finger(InputKind.PointerMove, 95);
            Assert.Equal(RobotEmoji.EMOJI_STARE, RobotEmoji.Instance!.Current);
            Finger(InputKind.PointerMove, 10);
        }
        Assert.Equal("shake", Robot.Obj.Get<Animator>()!.Next().Name);
        Finger(InputKind.PointerUp, 10);
        game.Run(0.5);
        Assert.Equal(("shake", RobotEmoji.EMOJI_STUN), (Robot.Obj.Get<Animator>()!.Current().Name, RobotEmoji.Instance!.Current));
        game.Run(4);
        Assert.Equal(("open_loop", RobotEmoji.EMOJI_NORMAL), (Robot.Obj.Get<Animator>()!.Current().Name, RobotEmoji.Instance.Current));
    }

    [Fact]
    public void What_is_new_is_no_longer_marked_once_somebody_has_looked()
    {
        MeetTheRobot("Mia");
        Look(RedPointTrigger.NewFans, Scenes.Find("Friends")!.Find("Tile")!);
        Look(RedPointTrigger.SystemMessage, Scenes.Find<DefaultChatBtn>()!.Obj);
        Assert.Empty(game.Errors);

        void Look(RedPointTrigger what, SceneObject button)
        {
            RedPointManager.Instance.SetTrigger(what, true);
            var at = Canvas.ToScreen(button.Position);
            Touch(new Vector3(at.X, at.Y, 0));
            Assert.False(RedPointManager.Instance.GetTrigger(what));
            WindowManager.Instance.CloseAll();
            game.Run(0.5);
        }
    }
}
