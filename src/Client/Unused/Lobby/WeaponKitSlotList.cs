using Common;
using Engine;

namespace Client;

/// <summary>The experience with a weapon, and the level that unlocks each of its slots for kits.</summary>
public sealed class WeaponKitSlotList : Component
{
    public Text[] mySlotExpCost = [];
    public Text myCurrentExp;

    public void Init(int weaponClassId)
    {
        myCurrentExp.Content = $"{MeManager.MainPlayer!.GetWeaponExp(weaponClassId)}";
        for (var slot = 0; slot < mySlotExpCost.Length; slot++) mySlotExpCost[slot].Content = $"{Formula.GET_KIT_WEAPON_LEVEL_LIMIT(slot)}";
    }
}

/// <summary>A button that opens the weapon manual.</summary>
public sealed class WeaponManualBtn : Component
{
    public Button myBtn;

    protected override void WhenCreated() => myBtn.Clicked += static () => WindowManager.Instance.Popup(WindowName.WEAPON_MANUAL_PANEL);
}
