namespace Client;

/// <summary>Base class for events that depend on the weapon of the player's character.</summary>
public abstract class HeldWeaponEvent : GuideEventBase
{
    /// <summary>Whether the weapon must be the spare weapon while the hands are empty.</summary>
    public bool mySpareWeapon;

    /// <summary>The class id of the required weapon, or 0 for any weapon.</summary>
    [EntityClass] public int myWeaponClassId;

    public bool IsHeld()
    {
        if (MeManager.MainCharacter?.myEquipAgent is not { } hands) return false;
        if (mySpareWeapon && hands.myWeapon != null) return false;
        var weapon = mySpareWeapon ? hands.mySpareWeapon : hands.myWeapon;
        return weapon != null && Accepts(weapon);
    }

    public bool Accepts(Weapon weapon) => myWeaponClassId < 1 || weapon.myClassId == myWeaponClassId;
}
