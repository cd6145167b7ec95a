using Common;
using Engine;

namespace Client;

/// <summary>A window that describes all weapons and shows their kits. Each weapon can be tried in the playroom.</summary>
public sealed class WeaponManualPanel : PlayerUIBase
{
    const int TrialModeId = Const.GAME_TRAINING_CLASS_ID, TrialCharacterId = Const.NOVICE_CHARACTER_CLASS_ID;

    public WeaponManualItem myWeaponManualItemPrefab;
    public ScrollView mySlot;
    public Text myWeaponName, myWeaponDes1;
    public WeaponExpUI myWeaponExpUI;
    public SceneObject myModelSlot;
    public ModelViewer myModelViewer;

    /// <summary>The animator that shows and hides the kits.</summary>
    public Animator myAnimator;
    public WeaponKitPanel myKitPanel;

    /// <summary>The background of the window. A click on it or on the model hides the menu of the kits.</summary>
    public SceneObject myBG;
    public Button myTryBtn, myLeftArrow, myRightArrow;
    public KitBtn myKitBtn;

    /// <summary>The button that closes the window. While the kits are visible, it only hides them.</summary>
    public CloseWindowFadeBtn myCloseBtn;

    /// <summary>Shown if the weapon has a free slot for one of the player's kits.</summary>
    public SceneObject myKitRedPoint;

    readonly List<WeaponManualItem> myItems = [];
    WeaponManualItem mySelected = null!;
    UIModel? myModel;
    bool myShowKit;

    /// <summary>The ids of all weapons in the manual.</summary>
    public static IEnumerable<int> Weapons => GameEntityManager.Instance.WeaponIdList.Where(static id =>
        GameEntityManager.Instance.GetEntityInfo(id) is WeaponInfo { ShowInLobby: true });

    protected override void WhenCreated()
    {
        myTryBtn.Clicked += StartTrial;
        myKitBtn.myButton.Clicked += () => ShowKits(true);
        myCloseBtn.myButton.Clicked += () => ShowKits(false);
        myLeftArrow.Clicked += () => Step(-1);
        myRightArrow.Clicked += () => Step(1);
        myBG.WhenClicked(myKitPanel.HideMenu);
        myModelViewer.Obj.WhenClicked(myKitPanel.HideMenu);
    }

    protected override void HandlePlayerUpdate() => Refresh();

    protected override void SubscribeTo(Player player)
    {
        this.Listen(player, nameof(player.OnWeaponKitWearChanged), Refresh);
        this.Listen(player, nameof(player.OnCollectionActive), Refresh);
        this.Listen(player, nameof(player.OnCollectionRemove), Refresh);
    }

    public void OnOpen()
    {
        if (myItems.Count == 0) Fill();
        Refresh();
        Select(myItems[0]);
    }

    public void OnClose()
    {
        myShowKit = false;
        myKitPanel.HideMenu();
        myAnimator.Play("KitIdle");
        myAnimator.Evaluate(0);
    }

    /// <summary>Selects a weapon and shows its slots for kits.</summary>
    /// <param name="openLeftPanel">Whether to show the kits for the first slot as well.</param>
    public void ShowKitPanel(int weaponId, bool openLeftPanel)
    {
        if (myItems.Find(item => item.myClassId == weaponId) is not { } item) return;
        Select(item);
        ShowKits(true);
        if (openLeftPanel) myKitPanel.ShowMenu();
    }

    // A click that hides the kits must not also close the window.
    protected override void LateFrame() => myCloseBtn.Enabled = !myShowKit;

    void Fill()
    {
        var group = mySlot.Content.Get<ToggleGroup>();
        foreach (var id in Weapons.Order(new WeaponUnlockComparer()))
        {
            var item = myWeaponManualItemPrefab.Obj.Copy<WeaponManualItem>(mySlot.Content);
            item.Init(id);
            item.myButton.Group = group;
            item.myButton.Changed += on =>
            {
                if (on) Click(item);
            };
            myItems.Add(item);
        }
    }

    void Click(WeaponManualItem item)
    {
        if (!item.IsLocked)
        {
            Select(item);
            return;
        }
        BroadcastManager.Instance.SystemMsg(item.LockedText);
        mySelected.myButton.SetQuietly(true);
    }

    void Select(WeaponManualItem item)
    {
        mySelected = item;
        foreach (var other in myItems) other.myButton.SetQuietly(other == item);
        var id = item.myClassId;
        myWeaponName.Content = LanguageManager.Instance.GetText($"{id}_name");
        myWeaponDes1.Content = LanguageManager.Instance.GetText($"weapon_manual_des1_{id}");
        myWeaponExpUI.Init(id);
        ShowModel(id);
        myKitPanel.Init(id);
        Refresh();
    }

    void ShowModel(int id)
    {
        myModel?.Obj.Destroy();
        myModel = UIModelManager.Instance?.InstantiateModel(id);
        myModel?.Attach(myModelSlot);
        myModelViewer.Init(myModel?.Obj);
    }

    void Refresh()
    {
        foreach (var item in myItems) item.Refresh();
        if (mySelected == null) return;
        if (myShowKit) myKitBtn.Open();
        else myKitBtn.Close();
        myKitRedPoint.Active = !myShowKit && MeManager.MainPlayer!.CanAddKit(mySelected.myClassId);
        myLeftArrow.Obj.Active = myShowKit && GetNeighbour(-1) != null;
        myRightArrow.Obj.Active = myShowKit && GetNeighbour(1) != null;
    }

    void ShowKits(bool show)
    {
        if (myShowKit != show) myAnimator.Play(show ? "ShowKit" : "HideKit");
        myShowKit = show;
        if (!show) myKitPanel.HideMenu();
        Refresh();
    }

    /// <summary>Returns the weapon before or after the selected one, or null if there is none or it is locked.</summary>
    WeaponManualItem? GetNeighbour(int step)
    {
        var next = myItems.ElementAtOrDefault(myItems.IndexOf(mySelected) + step);
        return next is { IsLocked: false } ? next : null;
    }

    void Step(int step)
    {
        if (GetNeighbour(step) is { } next) Select(next);
    }

    void StartTrial()
    {
        var windows = GlobalWindowManager.Instance!;
        windows.PopupWeaponPanelAfterLobbyInited = true;
        // If the trial doesn't start, the player won't return from it, so the window must not open again.
        OperStartGame.DoOperation(TrialModeId, TrialCharacterId, mySelected.myClassId, (_, errCode) =>
        {
            if (errCode == 0) return;
            windows.PopupWeaponPanelAfterLobbyInited = false;
            ErrUtils.ShowError(errCode);
        });
    }
}

/// <summary>A button that shows the kits. Its icon shows whether they are visible.</summary>
public sealed class KitBtn : Component
{
    public Button myButton;
    public Image myImage;

    /// <summary><see cref="myOpenIcon"/> is shown while the kits are visible.</summary>
    public Sprite myOpenIcon, myCloseIcon;

    public void Open() => myImage.Sprite = myOpenIcon;
    public void Close() => myImage.Sprite = myCloseIcon;
}

/// <summary>The order of the weapons: by the rank that unlocks them, then by their price.</summary>
public sealed class WeaponUnlockComparer : IComparer<int>
{
    public int Compare(int x, int y) => GetSortKey(x).CompareTo(GetSortKey(y));

    static int GetSortKey(int weapon)
    {
        var price = GameEntityManager.Instance.GetEntityInfo(weapon)?.Price ?? 0;
        return EntityLimitManager.Instance.GetUnLimitRank(weapon) * 1000 + price;
    }
}
