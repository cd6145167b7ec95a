/*
 * Tests the weapon manual, the kits and the playroom by clicking through the real windows with a
 * server behind them. The constructor logs in at a fixed screen size. Open shows the manual, the
 * Click helpers press something and wait for the answer, and FindKit and FindWeapon pick icons by
 * their id. The tests then compare the player's data with what the windows show.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The weapon manual and the kits of weapons, tested against a real server.</summary>
public sealed class WeaponManualTests : IDisposable
{
    const int Pan = 301;

    readonly RunningGame game = new();

    public WeaponManualTests()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// These three are looked up on each use, so they follow a manual that was closed and opened
    /// again. Manual and Kits need the window to be open.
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
        button.Click();
        // A second is enough for the request, the answer and the update of the window, so callers
        // can assert at once.
        game.Run(1);
    }

    void Click(Toggle toggle)
    {
        toggle.Submitted();
        game.Run(1);
    }

    /// <summary>
    /// First throws if the kit isn't listed, so the selector must have been filled before.
    /// </summary>
    static WeaponKitIcon FindKit(int kit) =>
        Kits.mySelector.myScrollRect.Content.FindAllInChildren<WeaponKitIcon>().First(icon => icon.KitID == kit);
    static WeaponManualItem FindWeapon(int weapon) =>
        Manual.mySlot.Content.FindAllInChildren<WeaponManualItem>().First(item => item.myClassId == weapon);

    [Fact]
    public void A_kit_can_be_put_into_a_slot_and_taken_out_again()
    {
        Open();
        Click(FindWeapon(Pan).myButton);
        Click(Manual.myKitBtn.myButton);
        // The panel with the kits opens without its selector, which appears only after a click on
        // a slot.
        Assert.Equal((false, false), (Manual.myKitBtn.Obj.ActiveInTree, Kits.mySelector.Obj.ActiveInTree));
        Click(Kits.mySlots[0].myKit.myBtn);
        Assert.True(Kits.mySelector.Obj.ActiveInTree);
        var kit = Me.GetOwnKitsByWeapon(Pan)[0];
        // The count before the change. Wearing the kit takes one copy out of the stock, and taking
        // it off puts that copy back.
        var owned = Me.GetKitCount(kit);
        Click(FindKit(kit).myBtn);
        Assert.Equal((kit, owned - 1), (Me.GetWeaponKitBySlot(Pan, 0), Me.GetKitCount(kit)));
        Assert.Equal((kit, true), (Kits.mySlots[0].myKit.KitID, FindWeapon(Pan).myKits.Active));
        Assert.Equal(WeaponKitInfo.Find(kit)!.Name, Kits.myCurrentKitName.Content);
        Assert.Single(Kits.myProps.myGrid.Children);

        // The second slot is still locked.
        Click(Kits.mySlots[1].myKit.myBtn);
        // Slots count from 0, so 1 asks for the level that the second slot needs, and the message
        // must name it.
        Assert.Contains($"{Formula.GET_KIT_WEAPON_LEVEL_LIMIT(1)}", RunningGame.Message);
        WindowManager.Instance.CloseLast();
        // The refused click must not have moved the selection: taking off still empties the first
        // slot.
        Click(Kits.mySelector.myTakeOff!.myBtn);
        // An empty slot is reported as kit 0.
        Assert.Equal((0, owned), (Me.GetWeaponKitBySlot(Pan, 0), Me.GetKitCount(kit)));
        Assert.False(FindWeapon(Pan).myKits.Active);
        Assert.True(Kits.mySelector.Obj.ActiveInTree);

        // The first click only closes the panel with the kits.
        Click(Manual.myCloseBtn.myButton);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.WEAPON_MANUAL_PANEL));
        Assert.Equal((true, false), (Manual.myKitBtn.Obj.ActiveInTree, Kits.mySelector.Obj.Active));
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
        var earned = 0f;
        // Counts copies and not kinds: two of one kit and one of another take three rounds.
        for (var copies = Me.ActiveWeaponKitIds.Values.Sum(); copies > 0; copies--)
        {
            Assert.True(window.myInfoPanel.Active);
            // The price must be read before the sale, because afterwards the label belongs to the
            // next kit or to none.
            earned += float.Parse(window.mySellText.Content);
            Click(window.mySellBtn);
            Click(Scenes.Find<ConfirmDialog>()!.myConfirmBtn!);
        }
        // Selling the last copy has to remove the entry itself. A kit left with a count of 0 would
        // fail here.
        Assert.Empty(Me.ActiveWeaponKitIds);
        Assert.True(window.myEmptyObj.Active);
        Assert.Equal(money + earned, Me.Money);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void After_trying_a_weapon_in_the_playroom_the_manual_is_open_again()
    {
        Open();
        Click(FindWeapon(302).myButton);
        Manual.myTryBtn.Click();
        // The character can exist before its weapon does, so the test waits for a weapon above 0.
        game.Until(() => MeManager.MainCharacterEntity is { Weapon: > 0 }, "The weapon");
        // Weapon is the id of an entity in the match, and its class is found only through
        // GetEntity.
        Assert.Equal(302, MeManager.MainGame!.GetEntity(MeManager.MainCharacterEntity!.Weapon)!.Info.ClassId);
        OperExitGame.DoOperation();
        // Nothing here opens the manual again. The game has to do so after leaving the playroom.
        game.Until(() => Scenes.Find<WeaponManualPanel>() != null, "The manual");
        Assert.Empty(game.Errors);
    }
}
