/*
 * Walks through the weapon manual as a player does, against a real server: putting a kit in and
 * out of a slot, selling kits and trying a weapon. The constructor logs in at a fixed screen size,
 * and each test opens its window first. Click gives a request time to come back, so the player's
 * data and the window can be compared right after it. Tile and Item find what to click by id.
 */
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The weapon manual and its kits, with a real server behind them.</summary>
public sealed class WeaponTests : IDisposable
{
    const int Pan = 301;

    readonly RunningGame game = new();

    public WeaponTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Me, Manual and Kits search anew whenever they are used, so no reference to a closed window
    /// is kept. The manual must be open for the last two.
    /// </summary>
    static Player Me => MeManager.MainPlayer!;
    static WeaponManualPanel Manual => Scenes.Find<WeaponManualPanel>()!;
    static WeaponKitPanel Kits => Manual.myKitPanel;

    void Open()
    {
        WindowManager.Instance.Popup(WindowName.WEAPON_MANUAL_PANEL);
        game.Run(0.2);
    }

    void Click(Button button)
    {
        // Click alone only starts the action. The second after it lets the server answer and the
        // window redraw.
        button.Click();
        game.Run(1);
    }

    void Click(Toggle toggle)
    {
        toggle.Submitted();
        game.Run(1);
    }

    /// <summary>
    /// The kit has to be in the list already, since First throws when nothing matches.
    /// </summary>
    static WeaponKitIcon Tile(int kit) => Kits.mySelector.myScrollRect.Content.FindAllInChildren<WeaponKitIcon>().First(icon => icon.KitID == kit);
    static WeaponManualItem Item(int weapon) =>
        Manual.mySlot.Content.FindAllInChildren<WeaponManualItem>().First(item => item.myClassId == weapon);

    [Fact]
    public void A_kit_goes_into_a_slot_and_out_again()
    {
        Open();
        Click(Item(Pan).myButton);
        Click(Manual.myKitBtn.myButton);
        var kit = Me.GetOwnKitsByWeapon(Pan)[0];
        var own = Me.GetKitCount(kit);
        // No slot was chosen before this click, so the kit has to go into the first one.
        Click(Tile(kit).myBtn);
        // One copy moves from the stock into the slot. With three owned, two would be left.
        Assert.Equal((kit, own - 1), (Me.GetWeaponKitBySlot(Pan, 0), Me.GetKitCount(kit)));
        Assert.Equal((kit, true), (Kits.mySlots[0].myKit.KitID, Item(Pan).myKits.Active));
        Assert.Equal(WeaponKitInfo.Find(kit)!.Name, Kits.myCurrentKitName.Content);
        Assert.Single(Kits.myProps.myGrid.Children);

        // The second slot is still closed.
        Click(Kits.mySlots[1].myKit.myBtn);
        // The argument is the index of the slot, so 1 belongs to the second, and its level limit
        // must appear in the message.
        Assert.Contains($"{Formula.GET_KIT_WEAPON_LEVEL_LIMIT(1)}", RunningGame.Message);
        // Closes the message, so that the later close buttons act on the manual alone.
        WindowManager.Instance.CloseLast();
        Click(Kits.mySelector.myTakeOff!.myBtn);
        // Kit 0 means that the slot is empty, and the copy is back in the stock.
        Assert.Equal((0, own), (Me.GetWeaponKitBySlot(Pan, 0), Me.GetKitCount(kit)));
        Assert.False(Item(Pan).myKits.Active);

        // The first close puts the kits away.
        Click(Manual.myCloseBtn.myButton);
        // The manual has two levels: with the kits shown, its close button only goes back one, and
        // the window stays until the second click.
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.WEAPON_MANUAL_PANEL));
        Click(Manual.myCloseBtn.myButton);
        Assert.False(WindowManager.Instance.IsWindowPopup(WindowName.WEAPON_MANUAL_PANEL));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Each_copy_of_a_kit_can_be_sold()
    {
        WindowManager.Instance.Popup(WindowName.AllWeaponKitPanel);
        game.Run(0.2);
        var window = Scenes.Find<AllWeaponKitPanel>()!;
        var money = Me.Money;
        var gain = 0f;
        // The sum of all counts gives one round per copy, so kits owned more than once are sold
        // one by one.
        for (var copies = Me.ActiveWeaponKitIds.Values.Sum(); copies > 0; copies--)
        {
            Assert.True(window.myInfoPanel.Active);
            // Read before the click, while the label still shows the price of the copy about to be
            // sold.
            gain += float.Parse(window.mySellText.Content);
            Click(window.mySellBtn);
            // The sale happens only after the confirmation, whose dialog exists once the click
            // above has run.
            Click(Scenes.Find<ConfirmDialog>()!.myConfirmBtn!);
        }
        Assert.Empty(Me.ActiveWeaponKitIds);
        Assert.True(window.myEmptyObj.Active);
        // The sum of the displayed prices must be exactly what the player received.
        Assert.Equal(money + gain, Me.Money);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_weapon_is_tried_in_the_playroom_and_then_the_manual_is_open_again()
    {
        Open();
        Click(Item(302).myButton);
        Manual.myTryBtn.Click();
        // Entering the playroom takes time, and the character may appear before it holds anything.
        game.Until(() => MeManager.MainCharacterEntity is { Weapon: > 0 }, "The weapon");
        Assert.Equal(302, MeManager.MainGame!.GetEntity(MeManager.MainCharacterEntity!.Weapon)!.Info.ClassId);
        OperExitGame.DoOperation();
        // The manual must come back by itself after the exit, as the test doesn't open it.
        game.Until(() => Scenes.Find<WeaponManualPanel>() != null, "The manual");
        Assert.Empty(game.Errors);
    }
}
