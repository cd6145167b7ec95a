using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>What windows show of toys and of other players.</summary>
public sealed class CardTests : IDisposable
{
    readonly RunningGame game = new();

    public CardTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    static PlayerInfoPanel? Card => Scenes.Find<PlayerInfoPanel>();
    static (bool Follow, bool Unfollow) Buttons => (Card!.myFollowBtn.Obj.Active, Card.myRemoveFollowBtn.Obj.Active);

    void Click(Button button)
    {
        button.Click();
        game.Run(0.5);
    }

    [Fact]
    public void The_card_of_a_player_lets_him_be_followed_until_there_are_a_hundred()
    {
        var ben = game.NewPlayer("ben").LogIn();
        var icon = new SceneObject("icon");
        icon.Add<Button>();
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

        MeManager.MainPlayer.FollowersCount = Const.MAX_FOLLOWER;
        Click(Card.myFollowBtn);
        Assert.Equal(LanguageManager.Instance.GetErrText(ErrCode.PLAYER_MAX_FOLLOWER, "100"), RunningGame.Message);
        Assert.Equal((true, false), Buttons);

        PlayerInfoPanel.Popup(MeManager.MainPlayer.Id);
        game.Run(0.5);
        Assert.Equal((false, false), Buttons);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_never_heard_that_he_follows_somebody_or_no_longer_does_can_press_again()
    {
        PlayerInfoPanel.Popup(game.NewPlayer("ben").LogIn().Id);
        game.Run(0.5);
        game.Network.SetConditions(100);
        PressTwice(Card!.myFollowBtn);
        Assert.Equal((null, (false, true), 1, "1"), Shown());
        PressTwice(Card.myRemoveFollowBtn);
        Assert.Equal((null, (true, false), 0, "0"), Shown());

        (string?, (bool, bool), int, string) Shown() =>
            (RunningGame.Message, Buttons, MeManager.MainPlayer!.FollowersCount, Card!.myFansCountText.Content);

        // The first answer is lost with its link.
        void PressTwice(Button button)
        {
            button.Click();
            game.Run(0.1);
            game.Cut(8);
            game.Until(() => ConnectManager.Instance.Status == ConnectStatus.Success && Scenes.Find<ReconnectPanel>() == null, "The link");
            game.Run(1);
            Click(button);
            game.Run(1);
        }
    }

    [Fact]
    public void A_toy_in_a_window_greets_and_turns_against_the_finger()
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
        game.Run(4);

        // A tap while he still answers the last one changes nothing; one that went 31 pixels was a turn.
        foreach (var (way, state) in new[] { (31, "idle"), (30, "greet") })
        {
            var before = toy.Obj.LocalAngles.Y;
            Point(InputKind.PointerDown, 0);
            Point(InputKind.PointerMove, way);
            Point(InputKind.PointerUp, way);
            Assert.Equal(way, (before - toy.Obj.LocalAngles.Y + 360) % 360, 0.01);
            game.Run(0.3);
            Assert.Equal(state, State(toy));
        }
        viewer.Show();
        Assert.Equal(0, toy.Obj.LocalAngles.Y);
        Assert.Empty(game.Errors);

        // The supply crate of a match has a look for windows, the Wobble of the lesson has none.
        Assert.NotNull(UIModelManager.Instance.InstantiateModel(327));
        Assert.Null(UIModelManager.Instance.InstantiateModel(200));
        Assert.Null(UIModelManager.Instance.InstantiateModel(200));
        Assert.Single(game.Errors);

        static string State(UIModel model) => model.GetAnimator().Current().Name;

        void Point(InputKind kind, float x)
        {
            Input.Push(new(kind, 0, new(640 + x, 360)));
            game.Run(1.0 / 30);
        }
    }
}
