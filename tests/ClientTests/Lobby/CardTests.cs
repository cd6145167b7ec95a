/*
 * Tests the cards of other players and the toy viewer in a running game with a logged-in player.
 * The card tests press buttons, let the game run until the answer has arrived, and then compare
 * the visible buttons with the player's own follower count. The viewer test builds its own canvas
 * and sends pointer input frame by frame. Each test has its own game, which Dispose ends.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The cards of other players, and toys shown in windows.</summary>
public sealed class CardTests : IDisposable
{
    readonly RunningGame game = new();

    public CardTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Searched anew on each access, so it is null while no card is open. Buttons needs an open
    /// card.
    /// </summary>
    static PlayerInfoPanel? Card => Scenes.Find<PlayerInfoPanel>();
    static (bool Follow, bool Unfollow) Buttons => (Card!.myFollowBtn.Obj.Active, Card.myRemoveFollowBtn.Obj.Active);

    /// <summary>
    /// The half second lets the answer arrive and windows open before the caller checks anything.
    /// </summary>
    void Click(Button button)
    {
        button.Click();
        game.Run(0.5);
    }

    [Fact]
    public void Players_can_be_followed_from_their_cards_up_to_a_limit_of_a_hundred()
    {
        var ben = game.NewPlayer("ben").LogIn();
        var icon = new SceneObject("icon");
        icon.Add<Button>();
        // No player has this id, so the click must not open a card. The same icon is filled with a
        // real id afterwards.
        icon.Add<PlayerIcon>().Fill(987654, "", "");
        game.Run(0.1);
        Click(icon.Get<Button>()!);
        Assert.Null(Card);

        icon.Get<PlayerIcon>()!.Fill(ben.Id, "", "");
        Click(icon.Get<Button>()!);
        Assert.Equal(($"{ben.Id}", (true, false)), (Card!.myIDText.Content, Buttons));
        Click(Card.myFollowBtn);
        Assert.Equal(((false, true), 1), (Buttons, MeManager.MainPlayer!.FollowersCount));
        Click(Card.myRemoveFollowBtn);
        Assert.Equal(((true, false), 0), (Buttons, MeManager.MainPlayer.FollowersCount));

        // Sets the count to the limit directly instead of following a hundred players. The next
        // click must show the message and leave the follow button as it was.
        MeManager.MainPlayer.FollowersCount = Const.MAX_FOLLOWER;
        Click(Card.myFollowBtn);
        Assert.Equal(LanguageManager.Instance.GetErrText(ErrCode.PLAYER_MAX_FOLLOWER, "100"), RunningGame.Message);
        Assert.Equal((true, false), Buttons);

        // The player's own card offers neither button.
        PlayerInfoPanel.Popup(MeManager.MainPlayer.Id);
        game.Run(0.5);
        Assert.Equal((false, false), Buttons);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Follow_and_unfollow_can_be_pressed_again_if_the_first_answer_was_lost()
    {
        PlayerInfoPanel.Popup(game.NewPlayer("ben").LogIn().Id);
        game.Run(0.5);
        game.Network.SetConditions(100);
        PressTwice(Card!.myFollowBtn);
        // The null means that no message was shown. A count of 1 instead of 2 shows that the
        // repeated press was not counted twice.
        Assert.Equal((null, (false, true), 1, "1"), Shown());
        PressTwice(Card.myRemoveFollowBtn);
        Assert.Equal((null, (true, false), 0, "0"), Shown());

        (string?, (bool, bool), int, string) Shown() =>
            (RunningGame.Message, Buttons, MeManager.MainPlayer!.FollowersCount, Card!.myFansCountText.Content);

        // The first answer is lost with the connection.
        void PressTwice(Button button)
        {
            // Does not use the Click helper, as its half second would let the answer arrive before
            // the connection is cut.
            button.Click();
            game.Run(0.1);
            game.InterruptNetwork(8);
            // Waits until the connection is back and the reconnect panel is gone, so that the
            // second press happens in a normal state.
            game.Until(
                () => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<ReconnectPanel>() == null, "The connection");
            game.Run(1);
            Click(button);
            game.Run(1);
        }
    }

    [Fact]
    public void A_toy_in_a_window_greets_and_can_be_turned_with_the_finger()
    {
        var canvas = new SceneObject("canvas");
        canvas.Add<Canvas>().Order = 500;
        var stage = Templates.Copy("UI/Stage", canvas)!;
        var toy = UIModelManager.Instance!.InstantiateModel(110)!;
        var viewer = stage.FindInChildren<ModelViewer>()!;
        toy.Attach(stage.Find("Stage/Place")!);
        viewer.Init(toy.Obj);
        game.Run(0.3);
        Assert.Equal("greet", State(toy));
        // Lets the greeting end. Otherwise the state after the first drag would not show whether
        // the drag itself made the toy greet.
        game.Run(4);

        // A press that moves by up to 30 pixels is a tap, which makes the toy greet. One that moves farther only turns it.
        foreach (var (distance, state) in new[] { (31, "idle"), (30, "greet") })
        {
            var before = toy.Obj.LocalAngles.Y;
            Point(InputKind.PointerDown, 0);
            Point(InputKind.PointerMove, distance);
            Point(InputKind.PointerUp, distance);
            // One pixel turns the toy by one degree. Adding 360 handles the wrap past zero: from 0
            // to 329 degrees gives (0 - 329 + 360) % 360 = 31.
            Assert.Equal(distance, (before - toy.Obj.LocalAngles.Y + 360) % 360, 0.01);
            game.Run(0.3);
            Assert.Equal(state, State(toy));
        }
        // Showing the toy again undoes the 61 degrees it was turned by the two drags.
        viewer.Show();
        Assert.Equal(0, toy.Obj.LocalAngles.Y);
        Assert.Empty(game.Errors);

        // The supply crate of a match has a model for windows, the Wobble of the tutorial has none.
        Assert.NotNull(UIModelManager.Instance.InstantiateModel(327));
        Assert.Null(UIModelManager.Instance.InstantiateModel(200));
        // The second request for the same missing model returns null again but logs no further
        // error.
        Assert.Null(UIModelManager.Instance.InstantiateModel(200));
        Assert.Single(game.Errors);

        static string State(UIModel model) => model.GetAnimator().GetCurrentState().Name;

        void Point(InputKind kind, float x)
        {
            // Positions count from the middle of the 1280 by 720 screen, where the toy is pressed.
            // Each event gets a frame of its own.
            Input.Push(new(kind, 0, new(640 + x, 360)));
            game.Run(1.0 / 30);
        }
    }
}
