using Common;
using Engine;

namespace Client;

/// <summary>The kit slots of a weapon, the kits that fit it, and the combined effects of the kits that it uses.</summary>
public sealed class WeaponKitPanel : PlayerUIBase
{
    public List<WeaponKitSlot> mySlots;

    /// <summary>The kits for the selected slot. They are shown after a click on a slot.</summary>
    public WeaopnKitsSelector mySelector;
    public Text myCurrentKitName, myCurrentKitDesc;
    public WeaponKitPropUI myProps;
    public Button myAllKitsBtn;

    /// <summary>The image of a kit that moves into a slot or out of it.</summary>
    public FlyingImage myFlight;

    int myWeaponClassId;

    /// <summary>Index of the selected slot. <see cref="myIncomingSlot"/> is the slot into which a kit is still moving, or -1.</summary>
    int myIndex, myIncomingSlot = -1;

    protected override void WhenCreated()
    {
        for (var i = 0; i < mySlots.Count; i++)
        {
            var slot = i;
            mySlots[i].myKit.myBtn.Changed += _ => SelectSlot(slot);
        }
        mySelector.OnClick += ChangeKit;
        myAllKitsBtn.Clicked += ShowAllKits;
    }

    protected override void HandlePlayerUpdate() => RefreshWeaponKits();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnWeaponKitWearChanged), RefreshWeaponKits);
        this.Listen(player, nameof(player.OnCollectionActive), RefreshWeaponKits);
        this.Listen(player, nameof(player.OnCollectionRemove), RefreshWeaponKits);
    }

    public void Init(int weaponClassId)
    {
        (myWeaponClassId, myIndex) = (weaponClassId, 0);
        RefreshWeaponKits();
    }

    public void ShowMenu() => mySelector.Obj.Active = true;
    public void HideMenu() => mySelector.Obj.Active = false;

    public void RefreshWeaponKits()
    {
        var player = MeManager.MainPlayer!;
        for (var i = 0; i < mySlots.Count; i++)
            mySlots[i].Init(player, myWeaponClassId, i, isChosen: i == myIndex, isEmpty: i == myIncomingSlot);
        mySelector.Show(player.GetOwnKitsByWeapon(myWeaponClassId));
        myProps.Init(myWeaponClassId);
        var worn = WeaponKitInfo.Find(player.GetWeaponKitBySlot(myWeaponClassId, myIndex));
        myCurrentKitName.Content = worn?.Name ?? LanguageManager.Instance.GetText("kit_slot_empty");
        myCurrentKitDesc.Content = worn?.Memo ?? LanguageManager.Instance.GetText("kit_slot_empty_memo");
    }

    void SelectSlot(int slot)
    {
        if (MeManager.MainPlayer!.IsSlotLocked(myWeaponClassId, slot))
            MessageDialog.Popup(LanguageManager.Instance.FormatText("msg_kit_slot_limit", Formula.GET_KIT_WEAPON_LEVEL_LIMIT(slot)));
        else
        {
            myIndex = slot;
            ShowMenu();
        }
        RefreshWeaponKits();
    }

    /// <summary>
    /// Asks the server to put a kit into the selected slot, or to take off the current kit. The kit moves when the server has agreed.
    /// </summary>
    void ChangeKit(WeaponKitIcon icon)
    {
        icon.myBtn.SetQuietly(false);
        // Remember the weapon and the slot, because the player may select others before the answer arrives.
        var (weapon, slot) = (myWeaponClassId, myIndex);
        var kit = icon.KitID;
        if (kit > 0)
        {
            OperPlayerWearWeaponKit.DoOperation(slot, weapon, kit, (_, _) => Fly(kit, icon.Obj, mySlots[slot].Obj, slot));
            return;
        }
        var worn = MeManager.MainPlayer!.GetWeaponKitBySlot(weapon, slot);
        OperPlayerTakeoffWeaponKit.DoOperation(slot, weapon, (_, _) =>
        {
            if (worn > 0) Fly(worn, mySlots[slot].Obj, icon.Obj, -1);
        }, quiet: worn == 0);
    }

    void Fly(int kit, SceneObject from, SceneObject to, int incomingSlot)
    {
        myFlight.Fly(ResourceManager.LoadSprite($"weaponKit/{kit}"), from, to, () =>
        {
            if (myIncomingSlot >= 0) mySlots[myIncomingSlot].PlayLanding();
            myIncomingSlot = -1;
            RefreshWeaponKits();
        });
        myIncomingSlot = incomingSlot;
        RefreshWeaponKits();
    }

    static void ShowAllKits()
    {
        var kits = WeaponKitManager.BreakKits(MeManager.MainPlayer!.ActiveWeaponKitIds);
        if (kits.Count > 0) WindowManager.Instance.Popup(WindowName.AllWeaponKitPanel);
        else MessageDialog.PopupTranslated("msg_none_kit");
    }
}
