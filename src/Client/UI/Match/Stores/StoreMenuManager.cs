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
