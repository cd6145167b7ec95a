using Common;
using Engine;

namespace Client;

/// <summary>A window in which the player chooses one of the weapons that a kit fits.</summary>
public sealed class KitFitWeaponPanel : Component
{
    public WeaponManualItem myPrefab;
    public ScrollView myScrollRect;

    readonly List<WeaponManualItem> myList = [];
    Action<int>? myConfirmCallback;

    /// <param name="chosen">Called with the chosen weapon.</param>
    public static void Popup(int kitId, Action<int> chosen) =>
        WindowManager.Open<KitFitWeaponPanel>(WindowName.KIT_FIT_WEAPON_PANEL).Init(kitId, chosen);

    void Init(int kitId, Action<int> chosen)
    {
        myConfirmCallback = chosen;
        var weapons = WeaponKitInfo.Find(kitId)!.FitWeapons.Order(new WeaponUnlockComparer());
        myList.Fill([.. weapons], NewItem, static (item, weapon) =>
        {
            item.Init(weapon);
            // The player has already chosen a kit, so the mark for free kit slots isn't needed.
            item.myRedPoint.Active = false;
        });
    }

    WeaponManualItem NewItem()
    {
        var item = myPrefab.Obj.Copy<WeaponManualItem>(myScrollRect.Content);
        item.myButton.Changed += on =>
        {
            if (!on) return;
            item.myButton.SetQuietly(false);
            if (item.IsLocked) MessageDialog.PopupTranslated("kit_weapon_locked");
            else Choose(item.myClassId);
        };
        return item;
    }

    void Choose(int weapon)
    {
        WindowManager.Instance.Close(Obj);
        myConfirmCallback?.Invoke(weapon);
    }
}
