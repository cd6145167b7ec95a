namespace Client;

// Weapons with little behaviour of their own.

/// <summary>A weapon that can only hit and be thrown.</summary>
public sealed class WeaponNormal : Weapon
{
    public MyWeaponInfo myWeaponInfo;

    public override int myClassId => myWeaponInfo.ClassId;
}

/// <summary>A weapon with combos: attacks in quick succession differ from each other.</summary>
public sealed class WeaponCombo : Weapon
{
    public MyWeaponComboInfo myWeaponInfo;

    public override int myClassId => myWeaponInfo.ClassId;
}
