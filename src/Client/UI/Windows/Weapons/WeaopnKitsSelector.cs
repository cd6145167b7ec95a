using Engine;

namespace Client;

/// <summary>
/// Kits of the player, a tile for each copy, the best first. Of several copies of a new kit one is marked, until it is touched.
/// </summary>
public sealed class WeaopnKitsSelector : Component
{
    public WeaponKitIcon myPrefab;
    public ScrollView myScrollRect;

    /// <summary>Stands before the others and takes the kit off; none where nothing can be worn.</summary>
    public WeaponKitIcon? myTakeOff;

    readonly List<WeaponKitIcon> myList = [];

    public event Action<WeaponKitIcon>? OnClick;

    protected override void WhenCreated()
    {
        if (myTakeOff != null) Subscribe(myTakeOff);
    }

    public void Show(List<int> kits)
    {
        List<int> news = [.. MeManager.MainPlayer!.NewCollections];
        myList.Fill(kits, NewIcon, (icon, kit) => icon.Init(kit, isNew: news.Remove(kit)));
    }

    /// <summary>Marks a tile as the chosen one.</summary>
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
