using System.Numerics;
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
    /// Position outside the screen. A hidden menu stays active there, so that it still reacts when the player's marbles change.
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
