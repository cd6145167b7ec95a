using Engine;

namespace Client;

/// <summary>
/// Kits of the player, a tile for each copy, the best first. Of several copies of a new kit one is marked, until it is touched.
/// </summary>
public sealed class WeaponKitTiles : Component
{
    public WeaponKitIcon myPrefab;
    public ScrollView mySlot;

    /// <summary>Stands before the others and takes the kit off; none where nothing can be worn.</summary>
    public WeaponKitIcon? myTakeOff;

    readonly List<WeaponKitIcon> myList = [];

    public event Action<WeaponKitIcon>? OnClick;

    protected override void WhenCreated()
    {
        if (myTakeOff != null) Hear(myTakeOff);
    }

    public void Show(List<int> kits)
    {
        List<int> news = [.. MeManager.MainPlayer!.NewCollections];
        while (myList.Count < kits.Count) myList.Add(Hear(myPrefab.Obj.Copy<WeaponKitIcon>(mySlot.Content)));
        for (var i = 0; i < myList.Count; i++)
        {
            myList[i].Obj.Active = i < kits.Count;
            if (i < kits.Count) myList[i].Init(kits[i], news.Remove(kits[i]));
        }
    }

    /// <summary>Marks a tile as the chosen one.</summary>
    public WeaponKitIcon? Choose(int index)
    {
        var chosen = myList.Find(icon => icon.Obj.Active && myList.IndexOf(icon) == index);
        foreach (var icon in myList) icon.myBtn.SetQuietly(icon == chosen);
        return chosen;
    }

    public int IndexOf(WeaponKitIcon icon) => myList.IndexOf(icon);

    WeaponKitIcon Hear(WeaponKitIcon icon)
    {
        icon.myBtn.Changed += on =>
        {
            if (!on) return;
            MeManager.MainPlayer!.NotifyClickCollection(icon.KitID);
            if (icon.myNewObj != null) icon.myNewObj.Active = false;
            OnClick?.Invoke(icon);
        };
        return icon;
    }
}
