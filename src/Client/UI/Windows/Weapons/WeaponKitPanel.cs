using Common;
using Engine;

namespace Client;

/// <summary>The slots of a weapon, the kits that fit it, and what those that it wears add up to.</summary>
public sealed class WeaponKitPanel : PlayerUIBase
{
    public List<WeaponKitSlot> mySlots;
    public WeaopnKitsSelector mySelector;
    public Text myCurrentKitName, myCurrentKitDesc;
    public WeaponKitPropUI myProps;
    public Button myAllKitsBtn;

    /// <summary>A kit on its way into a slot or out of it.</summary>
    public FlyingImage myFlight;

    int myWeaponClassId;

    /// <summary>The chosen slot, and the one whose kit is still on its way.</summary>
    int myIndex, myIncomingSlot = -1;

    protected override void WhenCreated()
    {
        for (var i = 0; i < mySlots.Count; i++)
        {
            var slot = i;
            mySlots[i].myKit.myBtn.Changed += on =>
            {
                if (on) SelectSlot(slot);
            };
        }
        mySelector.OnClick += ChangeKit;
        myAllKitsBtn.Clicked += ShowAllKits;
    }

    protected override void Follow(Player player)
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
        var isLocked = MeManager.MainPlayer!.IsSlotLocked(myWeaponClassId, slot);
        if (!isLocked) myIndex = slot;
        else MessageDialog.Popup(LanguageManager.Instance.FormatText("msg_kit_slot_limit", Formula.GET_KIT_WEAPON_LEVEL_LIMIT(slot)));
        RefreshWeaponKits();
    }

    /// <summary>Has the server put a kit into the chosen slot, or take off what is there. The kit flies when it has agreed.</summary>
    void ChangeKit(WeaponKitIcon icon)
    {
        icon.myBtn.SetQuietly(false);
        // By the time of the answer the player may have gone on to others.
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

    void Fly(int kit, SceneObject from, SceneObject to, int awaited)
    {
        myFlight.Fly(ResourceManager.LoadSprite($"weaponKit/{kit}"), from, to, () =>
        {
            if (myIncomingSlot >= 0) mySlots[myIncomingSlot].PlayLanding();
            myIncomingSlot = -1;
            RefreshWeaponKits();
        });
        myIncomingSlot = awaited;
        RefreshWeaponKits();
    }

    static void ShowAllKits()
    {
        var kits = WeaponKitManager.BreakKits(MeManager.MainPlayer!.ActiveWeaponKitIds);
        if (kits.Count > 0) WindowManager.Instance.Popup(WindowName.AllWeaponKitPanel);
        else MessageDialog.PopupTranslated("msg_none_kit");
    }
}

/// <summary>A place for a kit on a weapon. It opens with the weapon's level.</summary>
public sealed class WeaponKitSlot : Component
{
    public WeaponKitIcon myKit;
    public SceneObject myLock;
    public Text myLevel;

    /// <summary>Shown while the player has a kit for it.</summary>
    public SceneObject myRedpoint;

    /// <summary>What is seen and heard when a kit lands.</summary>
    public AutoplayAnimation myLanding;
    public UISound myLandingSound;

    public void Init(Player player, int weapon, int slot, bool isChosen, bool isEmpty)
    {
        var isLocked = player.IsSlotLocked(weapon, slot);
        var showsKit = !isLocked && !isEmpty;
        var kit = showsKit ? player.GetWeaponKitBySlot(weapon, slot) : 0;
        myKit.Init(kit);
        myKit.myBtn.SetQuietly(isChosen);
        myLock.Active = isLocked;
        myLevel.Content = LanguageManager.Instance.FormatText("kit_slot_level", Formula.GET_KIT_WEAPON_LEVEL_LIMIT(slot));
        myRedpoint.Active = showsKit && kit == 0 && player.HasKitFor(weapon);
    }

    public void PlayLanding()
    {
        myLanding.Enabled = false;
        myLanding.Enabled = true;
        myLandingSound.Play();
    }
}
