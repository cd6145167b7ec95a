using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>Things to own, looked at, bought and put on with a real server behind them.</summary>
public sealed class CollectionTests : IDisposable
{
    readonly RunningGame game = new();

    public CollectionTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
        WindowManager.Instance.Popup(WindowName.COLLECTION_PANEL);
        game.Run(0.5);
    }

    public void Dispose() => game.Dispose();

    static Player Me => MeManager.MainPlayer!;
    static CollectionPanel Window => Scenes.Find<CollectionPanel>()!;
    static CollectionItem Item(int id) => Window.Obj.FindAllInChildren<CollectionItem>().First(item => item.Info.Id == id);
    static CollectionTypeBtn Tab(RewardType type) => Window.myBtnList.First(tab => tab.myType == type);

    /// <summary>What the large button says.</summary>
    static string Deal => Window.myBuyPanel.Obj.Children.Single(choice => choice.Active).Name;

    void Look(Toggle at)
    {
        at.Submitted();
        game.Run(0.1);
    }

    void Click(Button button)
    {
        button.Click();
        game.Run(0.5);
    }

    void Earn(int money)
    {
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = money - Me.Money });
        game.Run(0.5);
    }

    [Fact]
    public void What_is_paid_for_can_be_worn_at_once()
    {
        const int pose = 6001;
        Earn(79);
        Look(Tab(RewardType.WinAction).myBtn);
        Assert.Equal((6000, "Worn"), (Me.WinActionId, Deal));
        Look(Item(pose).myBtn);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.Equal((79, "Buy"), (Me.Money, Deal));

        Earn(80);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.Equal((0, "Use"), (Me.Money, Deal));
        Assert.True(Item(pose).myOwnObj.Active && Item(6000).myEquipObj.Active);
        Click(Window.myBuyPanel.myEquipBtn);
        Assert.Equal((pose, "Worn"), (Me.WinActionId, Deal));
        Assert.Equal((true, false), (Item(pose).myEquipObj.Active, Item(6000).myEquipObj.Active));

        // That it has come is celebrated once.
        Assert.True(Window.myActiveEffect!.Active);
        WindowManager.Instance.CloseAll();
        WindowManager.Instance.Popup(WindowName.COLLECTION_PANEL);
        Assert.False(Window.myActiveEffect!.Active);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Only_of_what_is_too_dear_he_is_told_so()
    {
        Earn(50);
        bool IsToldSo() => Window.myBuyPanel.myBuyBtn.Obj.Find("Short")!.Active;
        Look(Item(140).myBtn);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.True(IsToldSo());
        Look(Item(100).myBtn);
        Assert.False(IsToldSo());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Things_are_new_until_their_tab_was_open()
    {
        foreach (var id in new[] { 110, 4101, 1011, 6002 }) Me.NotifyNewCollection(id);
        RewardType[] tabs = [RewardType.Character, RewardType.CharacterSkin, RewardType.Emotion, RewardType.WinAction];
        bool[] Marks() => [.. tabs.Select(type => Tab(type).myContent.Active)];
        Assert.Equal([true, true, true, true], Marks());
        Look(Item(100).myBtn);
        Look(Item(110).myBtn);
        // One of his looks still is.
        Assert.True(Item(110).myNewObj.Active);
        Look(Tab(RewardType.Emotion).myBtn);
        WindowManager.Instance.Close(WindowName.COLLECTION_PANEL);
        Assert.Equal([4101, 6002], Me.NewCollections);
        WindowManager.Instance.Popup(WindowName.COLLECTION_PANEL);
        game.Run(0.1);
        Assert.Equal([true, true, false, true], Marks());
        Assert.True(Tab(RewardType.Character).myBtn.IsOn);
        Assert.Equal(110, Window.Obj.FindInChildren<CollectionModelPanel>()!.myCurrentObj!.myClassId);
    }

    [Fact]
    public void Looks_can_be_tried_on_and_need_their_toy()
    {
        const int toy = 120, look = 4201;
        Earn(100000);
        Look(Item(toy).myBtn);
        Click(Window.myDetailsBtn);
        var details = Scenes.Find<CharacterDetailPanel>()!;
        string Choice() => details.myBuyPanel.Obj.Children.Single(choice => choice.Active).Name;
        Assert.Equal((toy, "Buy"), (details.myViewer.myCurrentObj!.myClassId, Choice()));
        void Turn(int notches)
        {
            details.myScrollRect.Scrolled(new() { Scroll = new(0, notches) });
            game.Run(1);
        }
        Turn(-1);
        Assert.Equal((look, "Need"), (details.myViewer.myCurrentObj!.myClassId, Choice()));

        Turn(1);
        Click(details.myBuyPanel.myBuyBtn);
        // The window behind it, which shows the same toy, knows it too.
        Assert.Equal(("Worn", "Worn"), (Choice(), Deal));
        Assert.True(details.Obj.FindInChildren<SkinUnit>()!.myHasObj.Active);
        Turn(-1);
        Assert.Equal("Buy", Choice());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_toy_with_fewer_looks_shows_none_of_the_one_before()
    {
        CharacterDetailPanel.Popup(110, 110);
        var looks = Scenes.Find<CharacterDetailPanel>()!.myScrollRect.myContent.Children;
        Assert.Equal(7, looks.Count);
        CharacterDetailPanel.Popup(120, 120);
        Assert.Equal([120, 4201, 4202, 4203], looks.Select(look => look.Get<SkinUnit>()!.myClassId));
    }

    [Fact]
    public void The_list_of_toys_leaves_out_those_that_one_lacks_if_wanted()
    {
        var list = WindowManager.Open<CharacterListPanel>();
        int[] Toys() => [.. list.Obj.FindAllInChildren<CollectionItem>().Where(toy => toy.Obj.Active).Select(toy => toy.Info.Id)];
        game.Run(0.1);
        Me.Reward(150);
        Assert.Equal([110, 150, 100, 120, 130, 140, 160, 170], Toys());
        Look(list.myToggle);
        Assert.Equal([110, 150], Toys());
        Look(list.Obj.FindAllInChildren<CollectionItem>().First(toy => toy.Info.Id == 150).myBtn);
        Assert.Equal(150, Scenes.Find<CharacterDetailPanel>()!.myViewer.myCurrentObj!.myClassId);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_toy_wears_one_of_the_looks_its_owner_has()
    {
        const int toy = 110;
        Me.ActiveCharacterSkinIds = [4102, 4201];
        var canvas = new SceneObject("canvas");
        canvas.Add<Canvas>().Order = 500;
        var list = Templates.Copy("Collection/Looks", canvas)!.Get<SkinList>()!;
        List<int> chosen = [];
        list.OnSelected += chosen.Add;
        list.Init(4102);
        var looks = list.Obj.FindAllInChildren<SkinUnit>().ToList();
        Assert.Equal([(toy, false), (4102, true)], looks.Select(look => (look.myClassId, look.myBtn!.IsOn)));
        foreach (var look in new[] { looks[1], looks[0], looks[0] }) Look(look.myBtn!);
        Assert.Equal([toy], chosen);
        Assert.Equal([true, false], looks.Select(look => look.myBtn!.IsOn));
    }
}
