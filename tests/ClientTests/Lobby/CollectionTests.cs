/*
 * Tests the collection window and the windows for toy details, toy lists and skins in a running
 * game. The constructor logs in and opens the collection, so each test starts with that window
 * open. Tests set the player's money with Earn, choose tabs and items with Select and press
 * buttons with Click. The last two also run the game, so that effects and answers are there when
 * the test compares the windows with the state of the player.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>Viewing, buying and wearing what a player can own, tested against a real server.</summary>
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
    /// <summary>
    /// Found again on each access, because tests close and reopen the window. It must be open when
    /// this is used.
    /// </summary>
    static CollectionPanel Window => Scenes.Find<CollectionPanel>()!;
    /// <summary>
    /// First throws if no such item is listed, so the tab that holds the item has to be selected
    /// before.
    /// </summary>
    static CollectionItem Item(int id) => Window.Obj.FindAllInChildren<CollectionItem>().First(item => item.Info.Id == id);
    static CollectionTypeBtn Tab(RewardType type) => Window.myBtnList.First(tab => tab.myType == type);

    /// <summary>The name of the large button that is shown, which depends on what the player can do with the selected item.</summary>
    static string VisibleButton => Window.myBuyPanel.Obj.Children.Single(choice => choice.Active).Name;

    void Select(Toggle toggle)
    {
        toggle.Submitted();
        game.Run(0.1);
    }

    void Click(Button button)
    {
        button.Click();
        game.Run(0.5);
    }

    /// <summary>
    /// Sets the money to the given amount rather than adding to it. The award is the difference and
    /// can be negative: with 500 owned, Earn(79) awards -421.
    /// </summary>
    void Earn(int money)
    {
        OperDebugAward.DoOperation(new() { [PlayerItemType.Money] = money - Me.Money });
        game.Run(0.5);
    }

    [Fact]
    public void A_bought_item_can_be_worn_immediately()
    {
        const int pose = 6001;
        // One less than the price of the pose. The first attempt to buy must change nothing, while
        // the exact price of 80 leaves 0.
        Earn(79);
        Select(Tab(RewardType.WinAction).myBtn);
        Assert.Equal((6000, "Worn"), (Me.WinActionId, VisibleButton));
        Select(Item(pose).myBtn);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.Equal((79, "Buy"), (Me.Money, VisibleButton));

        Earn(80);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.Equal((0, "Use"), (Me.Money, VisibleButton));
        // Buying does not equip: the new pose is marked as owned, while the old one keeps its mark
        // as worn until the equip button is pressed.
        Assert.True(Item(pose).myOwnObj.Active && Item(6000).myEquipObj.Active);
        Click(Window.myBuyPanel.myEquipBtn);
        Assert.Equal((pose, "Worn"), (Me.WinActionId, VisibleButton));
        Assert.Equal((true, false), (Item(pose).myEquipObj.Active, Item(6000).myEquipObj.Active));

        // The effect for a new item is shown only once.
        Assert.True(Window.myActiveEffect!.Active);
        WindowManager.Instance.CloseAll();
        WindowManager.Instance.Popup(WindowName.COLLECTION_PANEL);
        Assert.False(Window.myActiveEffect!.Active);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_preview_shows_everything_that_belongs_to_a_pose_or_gesture()
    {
        const int confetti = 6005, crown = 7001, throne = 7005, juggle = 1108;
        // The things of a pose are root objects of the scene and not part of the window, so they
        // are found by their TriggerInfo. Each call searches again.
        Renderer[] Things() =>
            [.. Scenes.Roots.Where(root => root.Get<TriggerInfo>() != null).SelectMany(effect => effect.FindAllInChildren<Renderer>())];
        // Each case pairs an item that brings things along with one of the same type that has
        // none, to check that they appear and are removed again.
        foreach (var (type, id, other) in new[]
        {
            (RewardType.WinAction, confetti, 6000), (RewardType.MVPAction, crown, 7000), (RewardType.MVPAction, throne, 7000),
            (RewardType.ExtraAnimation, juggle, 1100),
        })
        {
            Select(Tab(type).myBtn);
            Select(Item(id).myBtn);
            game.Run(1);
            var stage = Window.Obj.FindInChildren<CollectionModelPanel>()!;
            var camera = stage.Obj.FindInChildren<Camera>()!;
            Assert.NotEmpty(Things());
            Assert.All(Things(), thing =>
            {
                // Things on a layer that the camera of the stage leaves out would exist but stay
                // invisible in the preview.
                Assert.True(camera.Layers.Has(thing.Obj.LayerNumber));
                Assert.InRange(System.Numerics.Vector3.Distance(thing.Obj.Position, stage.myCurrentObj!.Obj.Position), 0, 2);
            });
            Select(Item(other).myBtn);
            game.Run(0.5);
            Assert.Empty(Things());
        }
        // The tab of the last case is still selected, so this item is listed. Its things must also
        // vanish when the toy itself is destroyed.
        Select(Item(juggle).myBtn);
        game.Run(0.5);
        Assert.NotEmpty(Things());
        Window.Obj.FindInChildren<CollectionModelPanel>()!.myCurrentObj!.Obj.Destroy();
        game.Run(0.1);
        Assert.Empty(Things());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Only_an_item_that_is_too_expensive_shows_that_money_is_short()
    {
        Earn(50);
        // The hint appears after a failed attempt to buy and must go away when another item is
        // selected.
        bool ShowsShortage() => Window.myBuyPanel.myBuyBtn.Obj.Find("Short")!.Active;
        Select(Item(140).myBtn);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.True(ShowsShortage());
        Select(Item(100).myBtn);
        Assert.False(ShowsShortage());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Items_are_marked_as_new_until_their_tab_has_been_viewed()
    {
        // One new item for each of the tabs below, in the same order: a toy, a skin of that toy,
        // an emotion and a pose.
        foreach (var id in new[] { 110, 4101, 1011, 6002 }) Me.NotifyNewCollection(id);
        RewardType[] tabs = [RewardType.Character, RewardType.CharacterSkin, RewardType.Emotion, RewardType.WinAction];
        bool[] Marks() => [.. tabs.Select(type => Tab(type).myContent.Active)];
        Assert.Equal([true, true, true, true], Marks());
        Select(Item(100).myBtn);
        Select(Item(110).myBtn);
        // One of its skins is still new.
        Assert.True(Item(110).myNewObj.Active);
        Select(Tab(RewardType.Emotion).myBtn);
        WindowManager.Instance.Close(WindowName.COLLECTION_PANEL);
        // The toy was viewed by selecting it and the emotion by visiting its tab. The skin and the
        // pose were not looked at and stay new.
        Assert.Equal([4101, 6002], Me.NewCollections);
        WindowManager.Instance.Popup(WindowName.COLLECTION_PANEL);
        game.Run(0.1);
        // The tab of the toys is marked although toy 110 has been viewed, because its skin 4101 is
        // still new.
        Assert.Equal([true, true, false, true], Marks());
        Assert.True(Tab(RewardType.Character).myBtn.IsOn);
        Assert.Equal(110, Window.Obj.FindInChildren<CollectionModelPanel>()!.myCurrentObj!.myClassId);
    }

    [Fact]
    public void Skins_can_be_previewed_and_need_their_toy()
    {
        const int toy = 120, skin = 4201;
        // More than enough money, so that only the missing toy can keep the skin from being
        // bought.
        Earn(100000);
        Select(Item(toy).myBtn);
        Click(Window.myDetailsBtn);
        var details = Scenes.Find<CharacterDetailPanel>()!;
        // Joins the names of the active controls in the order of the children, so that one
        // comparison also catches controls that should be hidden.
        string GetControls() =>
            string.Join(' ', details.myAnimator.Obj.Children.Where(control => control.Active).Select(control => control.Name));
        Assert.Equal((toy, "Buy Cost"), (details.myViewer.myCurrentObj!.myClassId, GetControls()));
        // One notch moves the selection by one entry: -1 goes from the toy to its first skin and 1
        // goes back.
        void Scroll(int notches)
        {
            details.myScrollRect.Scrolled(new() { Scroll = new(0, notches) });
            game.Run(1);
        }
        Scroll(-1);
        Assert.Equal((skin, "Need Cost"), (details.myViewer.myCurrentObj!.myClassId, GetControls()));

        Scroll(1);
        var price = RewardInfo.Find(toy)!.Price;
        // One coin short must show the shortage, and the exact price must be enough.
        Earn(price - 1);
        Click(details.myUnlockBtn.myButton);
        Assert.Equal("Buy Cost Short", GetControls());
        Earn(price);
        game.Run(1);
        Click(details.myUnlockBtn.myButton);
        // The window behind this one shows the same toy and must have changed, too.
        Assert.Equal(("Own", "Worn"), (GetControls(), VisibleButton));
        Assert.True(details.Obj.FindInChildren<SkinUnit>()!.myHasObj.Active && details.myUnlockEffect.Active);
        Scroll(-1);
        // With the toy owned, the same skin that showed Need before can now be bought.
        Assert.Equal("Buy Cost", GetControls());
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_skin_can_be_chosen_before_its_toy_is_bought()
    {
        const int toy = 120, skin = 4201;
        Earn(100000);
        Select(Tab(RewardType.CharacterSkin).myBtn);
        Select(Item(skin).myBtn);
        Click(Window.myBuyPanel.myBuyBtn);
        Assert.Equal("Use", VisibleButton);
        Click(Window.myBuyPanel.myEquipBtn);
        // The skin counts as worn for its own toy, but the player keeps using toy 110, since toy
        // 120 is not owned yet.
        Assert.Equal(("Worn", true, 110), (VisibleButton, Item(skin).myEquipObj.Active, Me.CharacterClassId));

        // The details show the selected skin, not the toy without it.
        Click(Window.myDetailsBtn);
        var details = Scenes.Find<CharacterDetailPanel>()!;
        Assert.Equal(skin, details.myViewer.myCurrentObj!.myClassId);
        details.myScrollRect.Scrolled(new() { Scroll = new(0, 1) });
        game.Run(1);
        Assert.Equal(toy, details.myViewer.myCurrentObj!.myClassId);
        Click(details.myUnlockBtn.myButton);
        // Buying the toy makes it the current one, and it wears the skin that was chosen
        // beforehand.
        Assert.Equal((toy, skin), (Me.CharacterClassId, Me.GetSelectedSkin(toy)));
        Assert.Equal("Worn", VisibleButton);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_toy_with_fewer_skins_shows_none_of_the_previous_toy()
    {
        CharacterDetailPanel.Popup(110);
        // This list is read again after the second popup, so it has to reflect the current
        // children and not those of the first toy.
        var skins = Scenes.Find<CharacterDetailPanel>()!.myScrollRect.myContent.Children;
        Assert.Equal(7, skins.Count);
        CharacterDetailPanel.Popup(120);
        // The toy itself is the first entry, followed by its three skins.
        Assert.Equal([120, 4201, 4202, 4203], skins.Select(skin => skin.Get<SkinUnit>()!.myClassId));
    }

    [Fact]
    public void The_toy_list_can_hide_toys_that_the_player_does_not_own()
    {
        var list = WindowManager.Open<CharacterListPanel>();
        int[] Toys() => [.. list.Obj.FindAllInChildren<CollectionItem>().Where(toy => toy.Obj.Active).Select(toy => toy.Info.Id)];
        game.Run(0.1);
        // The toy is awarded while the list is already open, and the list has to move it up to the
        // owned ones.
        Me.Reward(150);
        var others = RewardManager.Instance.GetRewardsByType(RewardType.Character).Except([110, 150]);
        // Owned toys come first, then the others, each group sorted by id.
        Assert.Equal([110, 150, .. others.Order()], Toys());
        Select(list.myToggle);
        Assert.Equal([110, 150], Toys());
        Select(list.Obj.FindAllInChildren<CollectionItem>().First(toy => toy.Info.Id == 150).myBtn);
        Assert.Equal(150, Scenes.Find<CharacterDetailPanel>()!.myViewer.myCurrentObj!.myClassId);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Only_owned_skins_of_a_toy_can_be_selected()
    {
        const int toy = 110;
        // Skin 4102 belongs to toy 110 and 4201 to toy 120, so the list may show only the first,
        // next to the toy without a skin.
        Me.ActiveCharacterSkinIds = [4102, 4201];
        var canvas = new SceneObject("canvas");
        canvas.Add<Canvas>().Order = 500;
        var list = Templates.Copy("Collection/Looks", canvas)!.Get<SkinList>()!;
        List<int> chosen = [];
        // Subscribed before Init, so that an event raised by Init would appear in the list and
        // fail the test.
        list.OnSelected += chosen.Add;
        list.Init(4102);
        var skins = list.Obj.FindAllInChildren<SkinUnit>().ToList();
        Assert.Equal([(toy, false), (4102, true)], skins.Select(skin => (skin.myClassId, skin.myBtn!.IsOn)));
        // The first skin is already on and the last selection repeats the one before. Only the
        // middle one is a change, so a single event is expected.
        foreach (var skin in new[] { skins[1], skins[0], skins[0] }) Select(skin.myBtn!);
        Assert.Equal([toy], chosen);
        Assert.Equal([true, false], skins.Select(skin => skin.myBtn!.IsOn));
    }
}
