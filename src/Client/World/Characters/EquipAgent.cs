using Engine;

namespace Client;

/// <summary>What a character holds and wears. The actions that take and throw decide; this announces it.</summary>
public sealed class EquipAgent : Component
{
    readonly List<Accessory> worn = [];
    Weapon? _myWeapon, _mySpareWeapon;

    public MyCharacter myCharacter;

    /// <summary>These get the old and the new weapon.</summary>
    public event Action<MyCharacter, Weapon?, Weapon?>? OnWeaponUpdated, OnSpareWeaponUpdated;
    public event Action<MyCharacter>? OnWeaponThrowed;

    /// <summary>The weapon in the hand.</summary>
    public Weapon? myWeapon
    {
        get => _myWeapon.OrNone();
        set
        {
            if (_myWeapon.OrNone() == value) return;
            var old = _myWeapon;
            _myWeapon = value;
            FireWeaponUpdated(old, value);
        }
    }

    /// <summary>The weapon put away.</summary>
    public Weapon? mySpareWeapon
    {
        get => _mySpareWeapon.OrNone();
        set
        {
            if (_mySpareWeapon.OrNone() == value) return;
            var old = _mySpareWeapon;
            _mySpareWeapon = value;
            FireSpareWeaponUpdated(old, value);
        }
    }

    public void AddAccessory(Accessory accessory) => worn.Add(accessory);
    public void RemoveAccessory(Accessory accessory) => worn.Remove(accessory);

    /// <summary>In the order in which they were put on.</summary>
    public List<Accessory> GetAllAccessory() => [.. worn];

    // Who fails to hear of it shall not keep the weapon out of the hand.
    public void FireWeaponUpdated(Weapon? old, Weapon? weapon) =>
        Guarded.Tell(OnWeaponUpdated, listener => listener(myCharacter, old, weapon));

    public void FireSpareWeaponUpdated(Weapon? old, Weapon? weapon) =>
        Guarded.Tell(OnSpareWeaponUpdated, listener => listener(myCharacter, old, weapon));

    public void FireWeaponThrowed() => OnWeaponThrowed?.Invoke(myCharacter);

    /// <summary>The actions that hold the weapons let go of them by themselves.</summary>
    public void OnRemove() { }
}
