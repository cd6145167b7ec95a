using Engine;

namespace Client;

/// <summary>
/// A list of the player's kits, the best first, with a tile for each copy. If there are several copies of a new kit, only one of them is
/// marked, until it is clicked.
/// </summary>
public sealed class WeaopnKitsSelector : Component
{
    public WeaponKitIcon myPrefab;
    public ScrollView myScrollRect;

    /// <summary>The first tile, which takes off the current kit. Null if kits can't be put on here.</summary>
    public WeaponKitIcon? myTakeOff;

    readonly List<WeaponKitIcon> myList = [];

    public event Action<WeaponKitIcon>? OnClick;

    protected override void WhenCreated()
    {
        if (myTakeOff != null) Subscribe(myTakeOff);
    }

    public void Show(List<int> kits)
    {
        List<int> newItems = [.. MeManager.MainPlayer!.NewCollections];
        myList.Fill(kits, NewIcon, (icon, kit) => icon.Init(kit, isNew: newItems.Remove(kit)));
    }

    /// <summary>Selects the tile at an index and returns it, or null if there is none.</summary>
    public WeaponKitIcon? Choose(int index)
    {
        var chosen = myList.Find(icon => icon.Obj.Active && myList.IndexOf(icon) == index);
        foreach (var icon in myList) icon.myBtn.SetQuietly(icon == chosen);
        return chosen;
    }

    public int IndexOf(WeaponKitIcon icon) => myList.IndexOf(icon);

    WeaponKitIcon NewIcon()
    {
        var icon = myPrefab.Obj.Copy<WeaponKitIcon>(myScrollRect.Content);
        Subscribe(icon);
        return icon;
    }

    void Subscribe(WeaponKitIcon icon)
    {
        icon.myBtn.Changed += on =>
        {
            if (!on) return;
            MeManager.MainPlayer!.NotifyClickCollection(icon.KitID);
            if (icon.myNewObj != null) icon.myNewObj.Active = false;
            OnClick?.Invoke(icon);
        };
    }
}
