/*
 * Plays small lobby windows in a RunningGame: the server list, the code scanner, the feedback,
 * settings and name windows, and checks the button order of dialog templates. The tests log in
 * where they need a player, open windows through WindowManager and let game.Run pass time, so that
 * clicks, input and requests take effect before the scene is read. Windows are fetched from Scenes
 * after a popup instead of being kept between visits. QRCodeScanPanel.OpenCamera is static and
 * outlives a game, so a test that replaces it must restore it in a finally block.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

public sealed class SmallWindowTests : IDisposable
{
    readonly RunningGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_new_server_address_takes_effect_when_the_window_closes()
    {
        game.LogIn();
        var channel = ChannelManager.Instance;
        // Visit captures this variable and expects this server as long as the window is open. It
        // must therefore be renewed after a change that took effect and before the next visit.
        var before = channel.CurrentServer;
        Visit("");
        game.Run(1);
        // An empty address doesn't touch the connection, even a second after closing.
        Assert.Equal(ConnectStatus.Success, ConnectManager.Instance.Status);
        Visit(" shelf.example ");
        // The blanks around the address are cut off, and without a port 9222 is used. No time
        // passes between Close and this line, so closing itself applies the address.
        Assert.Equal(("shelf.example", 9222), (channel.CurrentServer.ip, channel.Port));
        Assert.NotEqual(ConnectStatus.Success, ConnectManager.Instance.Status);
        before = channel.CurrentServer;
        Visit("10.0.0.5:port");
        Assert.Equal(before, channel.CurrentServer);
        Visit("10.0.0.5:9300");
        Assert.Equal(("10.0.0.5", 9300), (channel.CurrentServer.ip, channel.Port));

        void Visit(string address)
        {
            WindowManager.Instance.Popup(WindowName.SERVER_LIST_PANEL);
            game.Run(0.1);
            var window = Scenes.Find<ServerListPanel>()!;
            window.myAddress.TakeFocus();
            window.myAddress.Text = address;
            // Leaving the field ends the input as a player would, and the next assertion shows
            // that this alone doesn't switch the server.
            Focus.Set(null);
            Assert.Equal(before, channel.CurrentServer);
            Assert.Equal(address == "", window.myGrid.Children[0].Get<Toggle>()!.IsOn);
            WindowManager.Instance.Close(WindowName.SERVER_LIST_PANEL);
        }
    }

    /// <summary>The window closes because the player closes it, or because the camera has seen a code.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_camera_is_turned_off_as_soon_as_its_window_closes(bool seesCode)
    {
        game.LogIn();
        // Kept for the finally block, since the factory is static and later tests would otherwise
        // get the fake camera.
        var openCamera = QRCodeScanPanel.OpenCamera;
        var camera = new FakeCamera();
        var scanned = "";
        // The listener gets only the content behind its key: the code made from "duck" and 7
        // arrives here as "7".
        QRCodeManager.Instance.RegisterListener("duck", content => scanned = content);
        QRCodeScanPanel.OpenCamera = () => camera;
        try
        {
            var window = WindowManager.Instance.Popup(WindowName.QR_CODE_SCAN_PANEL)!;
            game.Run(1);
            Assert.False(camera.IsOff);
            // With a code in the picture nobody calls Close: the scanner has to find the code,
            // tell the listener and shut its window by itself within the next second.
            if (seesCode) camera.LatestFrame = QRCodeUtils.GenerateTexture(QRCodeUtils.ToQRCode("duck", 7));
            else WindowManager.Instance.Close(window);
            game.Run(1);
            Assert.Equal((true, seesCode ? "7" : ""), (camera.IsOff, scanned));
        }
        finally
        {
            QRCodeScanPanel.OpenCamera = openCamera;
        }
    }

    [Fact]
    public void The_main_button_of_each_dialog_is_the_yellow_one_on_the_right()
    {
        // Keeps the templates that have a Column and a child named Buttons, and reduces each
        // button to its colour: "btn-yellow" becomes "yellow". The query is lazy, so it runs once
        // for each of the two assertions.
        var rows =
            from name in TemplateCheck.GetNames("Prefabs/NewUI")
            let dialog = Templates.Find("NewUI/" + name)
            where dialog?.Get<Column>() != null && dialog.Find("Buttons") != null
            select (name, dialog.Find("Buttons")!.Children.Select(button => button.Get<Image>()!.Sprite!.Name["btn-".Length..]).ToArray());
        // The last button is yellow and those before it are cream. Three buttons give cream,
        // cream, yellow, and a single one is just yellow.
        Assert.All(rows.ToArray(), row => Assert.Equal([.. Enumerable.Repeat("cream", row.Item2.Length - 1), "yellow"], row.Item2));
        // Assert.All also passes for an empty list. A dialog with three buttons proves that the
        // query finds something and that the cream part of the rule is tested.
        Assert.Contains(rows, row => row.Item2.Length == 3);
    }

    [Fact]
    public void The_scanner_says_that_there_is_no_camera()
    {
        game.LogIn();
        var openCamera = QRCodeScanPanel.OpenCamera;
        // A factory that returns null stands for a device without a camera.
        QRCodeScanPanel.OpenCamera = static () => null;
        try
        {
            var window = WindowManager.Instance.Popup("EnterTeamIDPanel")!;
            game.Run(0.1);
            // Goes through the button in the team window, so the way from there to the scanner is
            // tested too.
            window.FindInChildren<QRCodeBtn>()!.myButton.Click();
            game.Run(0.1);
            Assert.True(Scenes.Find<QRCodeScanPanel>()!.myNoCamera!.ActiveInTree);
        }
        finally
        {
            QRCodeScanPanel.OpenCamera = openCamera;
        }
    }

    /// <summary>A camera whose image is set by the test.</summary>
    sealed class FakeCamera : IWebCamera
    {
        /// <summary>
        /// The first picture holds no code, so the scanner stays open until the test sets another
        /// one.
        /// </summary>
        public Texture? LatestFrame { get; set; } = new(64, 64);
        public bool? IsAllowed => true;
        /// <summary>
        /// Only Dispose sets this, so true proves that the panel has released its camera.
        /// </summary>
        public bool IsOff { get; private set; }
        public bool TryReadFrame() => true;
        public void Dispose() => IsOff = true;
    }

    /// <summary>A match can end while the player writes, or the player closes the window with Escape.</summary>
    [Fact]
    public void Unsent_feedback_is_kept_when_the_window_closes_or_the_scene_changes()
    {
        game.LogIn();
        Open().TakeFocus();
        Type("The duck hammer ");
        // Text written after an interruption is added to the beginning instead of replacing it.
        MessageDialog.Popup("Soup, everybody!");
        game.Run(0.5);
        // The first Escape closes only the message. The field below must take the next text
        // without being focused again, and the second Escape then closes the feedback window.
        game.Tap(Key.Escape, 0.5);
        Type("squeaks.");
        game.Tap(Key.Escape, 0.5);
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.FEEDBACK_PANEL));
        Assert.Equal("The duck hammer squeaks.", Open().Text);
        // This time the window is still open when the scene goes, so the draft must survive
        // without a regular close.
        LobbyManager.Instance.ReturnToLobby();
        game.Run(2);
        Assert.Equal("The duck hammer squeaks.", Open().Text);
        // Sending is what empties the draft. The scene changes right after the click, and the old
        // text must not come back.
        Scenes.Find<FeedbackPanel>()!.mySubmit.Click();
        LobbyManager.Instance.ReturnToLobby();
        game.Run(2);
        Assert.Equal("", Open().Text);

        InputField Open()
        {
            // The field is looked up after every popup, because the one from before a scene change
            // may be gone.
            WindowManager.Instance.Popup(WindowName.FEEDBACK_PANEL);
            game.Run(0.1);
            return Scenes.Find<FeedbackPanel>()!.myInputText;
        }

        void Type(string text)
        {
            // The text goes through the input queue to whatever has the focus. Setting Text
            // directly would hide a lost focus or a replaced selection.
            Input.Push(new(InputKind.Text, Text: text));
            game.Run(0.1);
        }
    }

    [Fact]
    public void Buttons_that_need_a_player_are_disabled_until_login()
    {
        // Waiting for the login button makes sure that the first visit happens without a player.
        game.Until(() => Scenes.Find<LoginPanel>() is { myLoginBtn.Obj.ActiveInTree: true }, "The login window");
        Assert.Equal((false, false), Visit());
        game.LogIn();
        Assert.Equal((true, true), Visit());

        (bool Logout, bool Feedback) Visit()
        {
            // The window is opened anew for both states, so this tests what it shows on opening
            // and not an update while it is open.
            var window = WindowManager.Instance.Popup("SettingPanel")!;
            game.Run(0.1);
            WindowManager.Instance.Close(window);
            return (window.Find("Logout")!.Get<Button>()!.Interactable, window.Find("Feedback")!.Get<Button>()!.Interactable);
        }
    }

    [Fact]
    public void The_name_window_always_starts_with_the_players_current_name_and_gender()
    {
        game.LogIn();
        var player = MeManager.MainPlayer!;
        // Gives the player a known name before the first round, which then has to show "Pip".
        OperPlayerChangeName.DoOperation("Pip");
        game.Run(0.2);
        (string, bool)[] names =
            [("", false), ("thirteenchars", false), ("七个字太长了啊", false), ("twelve chars", true), ("六个字正好啊", true)];
        foreach (var (name, accepted) in names)
        {
            // Taken in each round, because an accepted name changes it. After a refused one the
            // next window must show the old values again and not the rejected input.
            var before = (player.Name, player.Gender);
            WindowManager.Instance.Popup("EnterNamePanel");
            game.Run(0.1);
            var panel = Scenes.Find<EnterNamePanel>()!;
            Assert.Equal(before, (panel.myInputField.Text, (GenderType)panel.myGenderSelector.myGender));
            // Swaps the two genders, 0 to 1 and 1 to 0, so that each round tries to change the
            // gender as well.
            var other = 1 - panel.myGenderSelector.myGender;
            panel.myGenderSelector.myGenderList[other].Get<Toggle>()!.IsOn = true;
            // Lifts the limit of the field itself, so that a name that is too long gets as far as
            // the confirm button.
            panel.myInputField.Limit = 0;
            panel.myInputField.Text = name;
            panel.myConfirmBtn!.Click();
            game.Run(0.2);
            // Name and gender change together or not at all: a refused name also holds back the
            // new gender.
            Assert.Equal(accepted ? (name, (GenderType)other) : before, (player.Name, player.Gender));
            Assert.Equal(!accepted, panel.Obj.Active);
            // A refused name leaves the panel open, so the next round needs a clean start.
            WindowManager.Instance.CloseAll();
        }
        Assert.Empty(game.Errors);
    }
}
