using System.Collections;

namespace Client;

/// <summary>An event about what the own character holds.</summary>
public abstract class HeldWeaponEvent : GuideEventBase
{
    /// <summary>Whether the weapon is put away, and none is in the hand.</summary>
    public bool mySpareWeapon;

    /// <summary>Below 1 for any.</summary>
    [EntityClass] public int myWeaponClassId;

    protected bool IsHeld()
    {
        if (MeManager.MainCharacter?.myEquipAgent is not { } hands) return false;
        if (mySpareWeapon && hands.myWeapon != null) return false;
        var weapon = mySpareWeapon ? hands.mySpareWeapon : hands.myWeapon;
        return weapon != null && (myWeaponClassId < 1 || weapon.myClassId == myWeaponClassId);
    }
}

/// <summary>The own character gets a weapon.</summary>
public sealed class WaitWeaponEvent : HeldWeaponEvent
{
    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        while (!IsHeld()) yield return null;
        Fire();
    }
}
