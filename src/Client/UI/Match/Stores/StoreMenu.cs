using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Shows the menu of the store at which the player's character is standing.</summary>
public sealed class StoreMenuManager : Component
{
    readonly Dictionary<int, StoreMenu> myCacheMenu = [];

    public SceneObject myMenuPrefab;

    public static StoreMenuManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    // Show the menu if a player who reconnects is already standing at a store.
    protected override void WhenStarted()
    {
        if (GameObjectManager.Instance is not { } objects) return;
        foreach (var store in objects.myObjectList.OfType<ManualStore>())
            if (store.IsOpen) store.ShowMenu();
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Shows the menu of a store. It is created each time, because another store of the same class has a different ID.</summary>
    public void Show(int classID, int storeID, List<int> goodsList)
    {
        if (myCacheMenu.Remove(classID, out var old)) old.Obj.Destroy();
        var menu = myCacheMenu[classID] = UIUtils.Instantiate(myMenuPrefab, Obj).Get<StoreMenu>()!;
        menu.Init(storeID, goodsList);
        menu.Show();
    }

    public void Hide(int classID) => myCacheMenu.GetValueOrDefault(classID)?.Hide();
}

public sealed class StoreMenu : Component
{
    /// <summary>
    /// Position outside the screen. A hidden menu stays active there, so that it still reacts when the player's coins change.
    /// </summary>
    static readonly Vector3 hiddenPosition = new(3000, 3000, 0);

    public GoodsGrid myGrid;

    /// <summary><see cref="myEmptyUI"/> replaces <see cref="myMenu"/> if there are no goods.</summary>
    public SceneObject myMenu, myEmptyUI;

    public void Init(int storeId, List<int> goodsList)
    {
        (myMenu.Active, myEmptyUI.Active) = (goodsList.Count > 0, goodsList.Count == 0);
        if (goodsList.Count > 0) myGrid.Init(storeId, goodsList);
    }

    public void Show() => Obj.LocalPosition = Vector3.Zero;
    public void Hide() => Obj.LocalPosition = hiddenPosition;
    public void Refresh() => myGrid.Refresh();
}

public sealed class GoodsGrid : Component
{
    readonly List<GoodsIcon> myObjs = [];

    public SceneObject myGrid, myPrefab;

    public void Init(int storeId, List<int> goodsList)
    {
        foreach (var icon in myObjs) icon.Obj.Destroy();
        myObjs.Clear();
        foreach (var goods in goodsList)
        {
            var icon = UIUtils.Instantiate(myPrefab, myGrid).Get<GoodsIcon>()!;
            icon.Init(storeId, goods);
            myObjs.Add(icon);
        }
    }

    public void Refresh() => myObjs.ForEach(static icon => icon.Refresh());
}

/// <summary>An item for sale. Its colours show whether the player can buy it, but the server decides.</summary>
public sealed class GoodsIcon : Component
{
    int myClassID;
    bool canBuy;

    public int myStoreID { get; private set; }

    public Image myIcon;
    public Text myPrice;
    public Text? myName;
    public Base.Colour myDisableColor, myEnableColor;

    /// <summary>Opacity of the icon when the item can't be bought.</summary>
    public float myDisableOpacity = 1;
    public SceneObject myClickArea;
    public UISound? myBoughtSound, myRefusedSound;

    protected override void WhenCreated() => myClickArea.WhenClicked(Buy);

    void Buy()
    {
        if (!canBuy) myRefusedSound?.Play();
        OperBuyItem.DoOperation(myStoreID, myClassID, () =>
        {
            myBoughtSound?.Play();
            Refresh();
        });
    }

    protected override void WhenEnabled()
    {
        if (MeManager.MainCharacterEntity is { } me) this.Listen(me, nameof(me.OnMoneyUpdated), Refresh);
    }

    public void Init(int storeId, int classId)
    {
        (myStoreID, myClassID) = (storeId, classId);
        myIcon.Sprite = SpriteUtils.GetEntitySprite(classId);
        Refresh();
    }

    public void Refresh()
    {
        if (this.IsAlive() && MeManager.MainGame?.Find<StoreEntity>(myStoreID) is { } store) RefreshTextColor(store);
    }

    public void RefreshTextColor(StoreEntity store)
    {
        if (MeManager.MainCharacterEntity is not { } me) return;
        canBuy = store.CanBuy(me, myClassID) == 0;
        myIcon.Colour = Base.Colour.White.WithAlpha(canBuy ? 1 : myDisableOpacity);
        myPrice.Content = $"{store.GetPrice(myClassID)}";
        myName?.Content = LanguageManager.Instance.GetText(GameEntityManager.Instance.GetEntityInfo(myClassID)!.Name);
        myPrice.Colour = canBuy ? myEnableColor : myDisableColor;
        myName?.Colour = myPrice.Colour;
    }
}
